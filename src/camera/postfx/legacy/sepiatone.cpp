/*
 * Registers the component under its name and passes one value to its shader as "_Gloss".
 */
#include "camera/postfx/legacy/sepiatone.h"

#include "script/hook.h"

namespace
{

const auto sepiaToneType = engine::Register<SepiaTone>("SepiaTone");

} // namespace

SepiaTone::SepiaTone() : ImageEffectBase("Assets&Resources&shader&ImageEffect&SepiaToneEffect.shader") {}

void SepiaTone::SetGlass(float glass)
{
    HOOK_VOID(this, glass);
    Set("_Gloss", glass);
}
