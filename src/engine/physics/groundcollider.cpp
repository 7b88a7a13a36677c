/*
 * Registers the ground's height field and its collider as types and names their fields for reading
 * and writing; the collider holds only a reference to its shape, so several colliders can share
 * one ground.
 */
#include "engine/physics/groundcollider.h"

#include "engine/core/fields.h"

namespace engine
{

namespace
{

const auto groundShapeClass = Register<GroundShape>("GroundShape").Base<Object>();
const auto groundColliderClass = Register<GroundCollider>("GroundCollider").Base<Collider>();

} // namespace

void GroundShape::Solid::Describe(Fields& f)
{
    f("position", position);
    f("euler", euler);
    f("size", size);
    f("isRound", isRound);
}

void GroundShape::Describe(Fields& f)
{
    f("corner", corner);
    f("cellSize", cellSize);
    f("columns", columns);
    f("heights", heights);
    f("solids", solids);
}

void GroundCollider::Describe(Fields& f)
{
    Collider::Describe(f);
    f("shape", shape);
}

} // namespace engine
