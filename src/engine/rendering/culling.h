#pragma once

#include "engine/core/four.h"

#include <array>

namespace engine
{

/// What a camera can see: everything on the inner side of six planes.
class Frustum
{
public:
    explicit Frustum(const mat4& worldToClip);

    /// Whether the camera may see the box. It is also true for some boxes just outside the corners.
    bool Sees(const Box& box) const
    {
        const auto isOutside = (mPlanes[0].Reach(box) < 0) | (mPlanes[1].Reach(box) < 0);
        return !(isOutside[0] | isOutside[1] | isOutside[2]);
    }

private:
    /// Three planes, one for each axis of the picture. They are tested at once.
    struct Planes
    {
        Four x, y, z, distance;
        Four sizeX, sizeY, sizeZ; // the sizes of the normals' parts

        /// How far a box reaches to the inner side of each plane.
        Four Reach(const Box& box) const
        {
            return (x * box.centre.x + y * box.centre.y + z * box.centre.z) +
                   (sizeX * box.extents.x + sizeY * box.extents.y + sizeZ * box.extents.z) + distance;
        }
    };

    std::array<Planes, 2> mPlanes;
};

} // namespace engine
