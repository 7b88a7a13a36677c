/*
 * Each frame moves the node to the position of `parent` and copies its y angle, while the node's
 * own x and z angles stay.
 */
#include "effects/art/zorain.h"

#include "engine/core/type.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

namespace
{

const auto registeredRain = engine::Register<ZoRain>("ZoRain");

} // namespace

void ZoRain::EachFrame()
{
    HOOK_VOID(this);
    if (!parent)
        return;
    engine::Transform& own = GetTransform();
    const engine::vec3 tilt = own.Euler();
    TransformExtensions::SetPosition(own, parent->Position());
    own.Euler({tilt.x, parent->Euler().y, tilt.z});
}
