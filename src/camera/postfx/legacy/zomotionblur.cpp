/*
 * Registers the component and hands two vectors to its shader, the reach of the streaks and their
 * centre; each setter writes straight to the material.
 */
#include "camera/postfx/legacy/zomotionblur.h"

#include "script/hook.h"

namespace
{

const auto motionBlurType = engine::Register<ZoMotionBlur>("ZoMotionBlur");

} // namespace

ZoMotionBlur::ZoMotionBlur() : ImageEffectBase("Assets&Resources&shader&ImageEffect&MotionBlurEffect.shader") {}

void ZoMotionBlur::Offset(const engine::vec4& offset)
{
    HOOK_VOID(this, offset);
    Set("_Offset", offset);
}

void ZoMotionBlur::Center(const engine::vec4& center)
{
    HOOK_VOID(this, center);
    Set("_Center", center);
}
