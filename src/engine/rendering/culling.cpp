/*
 * Takes six planes from a matrix: w + x, y, z for side 0 and w - x, y, z for side 1. They stay
 * unnormalised, since Sees tests only signs.
 */
#include "engine/rendering/culling.h"

namespace engine
{

Frustum::Frustum(const mat4& worldToClip)
{
    const auto size = [](Four value) { return value < 0 ? -value : value; };
    for (const int side : {0, 1})
    {
        const auto part = [&](int column)
        { return worldToClip[column].w + ToFour(vec3(worldToClip[column])) * (side ? -1.0f : 1.0f); };
        mPlanes[side] = {part(0), part(1), part(2), part(3), size(part(0)), size(part(1)), size(part(2))};
    }
}

} // namespace engine
