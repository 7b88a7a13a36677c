#pragma once

#include "engine/assets/asset.h"
#include "engine/physics/collider.h"

namespace engine
{

/// All of a map that bodies fall on: a height field, and boxes that stand on it. It stays as it is once it is in use.
class GroundShape : public Asset
{
public:
    struct Solid
    {
        vec3 position{0}, euler{0}, size{1};
        bool isRound = false; // a cylinder along y in the box

        void Describe(Fields& f);
    };

    vec2 corner{0}; // x and z of the first height
    float cellSize = 1;
    int columns = 0;            // heights in a row
    std::vector<float> heights; // row by row; x rises along a row, z from row to row
    std::vector<Solid> solids;

    int Rows() const { return columns > 0 ? static_cast<int>(heights.size()) / columns : 0; }
    void Describe(Fields& f) override;
};

/// For bodies only: rays pass through it. The node's scale doesn't count.
class GroundCollider : public Collider
{
public:
    Ref<GroundShape> shape;

    void Describe(Fields& f) override;
};

} // namespace engine
