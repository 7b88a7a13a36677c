/*
 * Makes convex hulls from plain bounds or seeded random numbers, and brushes from those hulls.
 * Brush and Brushes turn hulls into what a collision tree takes, so a test can hold both forms of
 * one shape.
 */
#pragma once

#include "engine/core/math.h"
#include "world/collision/cdbrush.h"
#include "world/collision/qbrush.h"
#include "world/collision/zocollisiontree.h"
#include "world/geometry/convexdata.h"
#include "world/geometry/obb.h"
#include "world/geometry/solids.h"

#include <random>

/// Convex hulls and brushes for tests and benchmarks.
namespace shapes
{

using engine::vec3;

inline engine::Ref<ConvexData> BoxHull(const vec3& mins, const vec3& maxs)
{
    OBB box;
    box.Build(AABB(mins, maxs));
    auto hull = engine::Make<ConvexData>();
    hull->Import(box);
    return hull;
}

inline engine::Ref<CDBrush> Brush(const ConvexData& hull)
{
    QBrush builder;
    builder.AddBrushBevels(hull);
    auto brush = engine::Make<CDBrush>();
    builder.Export(*brush);
    return brush;
}

/// Numbers that are the same on every machine.
class Dice
{
public:
    explicit Dice(unsigned seed) : mEngine(seed) {}

    float Number(float low, float high)
    {
        // Scales 24 random bits, which a float holds exactly: 0x800000 between 0.5 and 4 gives 0.5
        // + 3.5 / 2 = 2.25. The standard distributions may differ between libraries, while the
        // values of mt19937 are fixed.
        return low + (high - low) * static_cast<float>(mEngine() & 0xffffff) / 0x1000000;
    }
    vec3 Vector(const vec3& low, const vec3& high)
    {
        // Draws x, y and z in a fixed order, which the arguments of a function call would not
        // guarantee.
        const float x = Number(low.x, high.x), y = Number(low.y, high.y);
        return {x, y, Number(low.z, high.z)};
    }

private:
    std::mt19937 mEngine;
};

/// Boxes, prisms and wedges that stand at any angle.
inline std::vector<engine::Ref<ConvexData>> RandomHulls(int count, float reach, Dice& dice)
{
    std::vector<engine::Ref<ConvexData>> hulls;
    for (int i = 0; i < count; ++i)
    {
        auto hull = engine::Make<ConvexData>();
        CYLINDER cylinder;
        cylinder.AxisX = {1, 0, 0};
        cylinder.AxisY = {0, 1, 0};
        cylinder.AxisZ = {0, 0, 1};
        cylinder.Radius = dice.Number(0.5f, 4);
        cylinder.HalfLen = dice.Number(0.5f, 5);
        // Odd places get a prism, with 4, 6, 8 or 10 as second argument, even ones a box whose
        // faces lie at least 0.5 from its origin.
        if (i % 2)
            hull->Import(cylinder, 3 + i % 8);
        else
            hull = BoxHull(-dice.Vector(vec3(0.5f), vec3(4)), dice.Vector(vec3(0.5f), vec3(4)));
        const vec3 position = dice.Vector({-reach, -10, -reach}, {reach, 10, reach});
        // Every third hull stays unturned, so that faces along the axes occur too.
        const vec3 angles = i % 3 ? dice.Vector(vec3(0), vec3(360)) : vec3(0);
        hull->Transform(engine::Matrix(position, engine::FromEuler(angles), vec3(1)));
        hulls.push_back(hull);
    }
    return hulls;
}

inline ZoCollisionTree::Brushes Brushes(const std::vector<engine::Ref<ConvexData>>& hulls)
{
    ZoCollisionTree::Brushes brushes;
    for (const auto& hull : hulls)
        brushes.push_back(Brush(*hull));
    return brushes;
}

} // namespace shapes
