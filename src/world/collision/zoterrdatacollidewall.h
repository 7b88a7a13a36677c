#pragma once

#include "engine/core/math.h"
#include "world/collision/zoterrdata.h"

#include <vector>

namespace engine
{
class Mesh;
}

enum class COLLIDE_SHAPE
{
    COLLIDE_WALL = 0,
    COLLIDE_BOX = 1,
    COLLIDE_CLINDER = 2,
    COLLIDE_MESH = 3
};

/// A wall along a path, a box or an upright cylinder. Only files before version 3 hold such shapes.
class ZoTerrDataCollideWall : public ZoTerrData
{
public:
    using vec3 = engine::vec3;

    ZoTerrDataCollideWall() : ZoTerrData(TERRAINDATA_TYPE::COLLIDE_WALL) {}

    // Stored in the file; nothing in the client reads them.
    bool SkipCameraCollide = false;
    bool SkipRayTrace = false;

    COLLIDE_SHAPE CollideShape() const { return mShape; }
    void CollideShape(COLLIDE_SHAPE value) { mShape = value; }
    const vec3& Position() const { return mPosition; }
    float Radius() const { return mRadius; }
    float Length() const { return mLength; } // the size of a box along x
    float Width() const { return mWidth; }   // the size of a box along z
    float Height() const { return mHeight; }
    const std::vector<vec3>& LstPoints() const { return mLstPoints; }
    // Each of these also rebuilds the box around the shape.
    void Position(const vec3& value);
    void Radius(float value);
    void Length(float value);
    void Width(float value);
    void Height(float value);
    void LstPoints(const std::vector<vec3>& value);
    /// Sets length (x), height (y) and width (z).
    void SetScaleValue(const vec3& scale);
    /// Takes another path for the wall. False when it is the same one. Call BuildBound afterwards.
    bool UpdatePointLst(const std::vector<vec3>& list);

    engine::Box GetAABB() const;
    void BuildBound();

    /// Makes a mesh for each straight piece of the wall.
    std::vector<engine::Ref<engine::Mesh>> CreateMeshList();
    engine::Ref<engine::Mesh> BuildBoxMesh(const vec3& start, const vec3& end);

    bool Load(ZoBinaryFile* fs, std::uint32_t version) override;
    bool Save(ZoBinaryFile* fs) override;
    void Describe(engine::Fields& f);

private:
    COLLIDE_SHAPE mShape = COLLIDE_SHAPE::COLLIDE_WALL;
    vec3 mPosition{0};
    float mRadius = 2, mLength = 1, mWidth = 0.5f, mHeight = 50;
    std::vector<vec3> mLstPoints;
    engine::Box mAABB;
};
