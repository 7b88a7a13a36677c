#pragma once

#include "engine/core/math.h"

#include <array>

namespace engine
{

/// What a camera can see: everything on the inner side of six planes.
class Frustum
{
public:
    explicit Frustum(const mat4& worldToClip);

    /// True also for some boxes just outside the corners.
    bool Sees(const Box& box) const
    {
        for (const vec4& plane : mPlanes)
        {
            const vec3 normal(plane);
            if (glm::dot(normal, box.centre) + glm::dot(glm::abs(normal), box.extents) + plane.w < 0)
                return false;
        }
        return true;
    }

private:
    std::array<vec4, 6> mPlanes;
};

} // namespace engine
