#pragma once

#include "engine/assets/asset.h"
#include "engine/physics/collider.h"

namespace engine
{

/// The ground of a map for bodies: a height field, and solids that stand on it. It must not change once it is in use.
class GroundShape : public Asset
{
public:
    struct Solid
    {
        vec3 position{0}, euler{0}, size{1};
        bool isRound = false; // a cylinder along y instead of a box

        void Describe(Fields& f);
    };

    vec2 corner{0}; // the x and z of the first height
    float cellSize = 1;
    int columns = 0;            // the number of heights in a row
    std::vector<float> heights; // row by row; x rises along a row, z from row to row
    std::vector<Solid> solids;

    int Rows() const { return columns > 0 ? static_cast<int>(heights.size()) / columns : 0; }
    void Describe(Fields& f) override;
};

/// The ground that bodies fall on. Rays pass through it, and the node's scale doesn't count.
class GroundCollider : public Collider
{
public:
    Ref<GroundShape> shape;

    void Describe(Fields& f) override;
};

} // namespace engine
