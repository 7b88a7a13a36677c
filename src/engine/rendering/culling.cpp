#include "engine/rendering/culling.h"

namespace engine
{

Frustum::Frustum(const mat4& worldToClip)
{
    const mat4 rows = glm::transpose(worldToClip);
    for (int axis = 0; axis < 3; ++axis)
    {
        mPlanes[2 * axis] = rows[3] + rows[axis];
        mPlanes[2 * axis + 1] = rows[3] - rows[axis];
    }
}

} // namespace engine
