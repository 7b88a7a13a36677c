/*
 * Small helpers without state that turn an offset, build a rotation and colour a style. A null
 * transform or style is accepted: the offset comes back unchanged, or nothing is coloured.
 */
#include "foundation/zovarneutil.h"

#include "engine/core/transform.h"
#include "engine/input/gui.h"
#include "script/hook.h"

engine::vec3 ZoVarneUtil::StelletMatrixMultiply(const engine::Transform* transform, const engine::vec3& offset)
{
    HOOK(transform, offset);
    return transform ? transform->DirectionToWorld(offset) : offset;
}

void ZoVarneUtil::LookRotation(float forwardX, float forwardY, float forwardZ, float upX, float upY, float upZ,
                               float& x, float& y, float& z, float& w)
{
    const engine::quat rotation = engine::LookRotation({forwardX, forwardY, forwardZ}, {upX, upY, upZ});
    // The parts go out through four references, which the script binding lists as its out
    // parameters.
    x = rotation.x, y = rotation.y, z = rotation.z, w = rotation.w;
}

void ZoVarneUtil::SetGUIStateStyleTextColor(engine::GuiStyle* style, const engine::Color& color)
{
    HOOK_VOID(style, color);
    if (style)
        style->textColor = color;
}
