/*
 * Stores a tint colour and writes it into the effect's material for drawing.
 */
#include "camera/postfx/effects/zoimageeffectblendcolor.h"

#include "script/hook.h"

ZoImageEffectBlendColor::ZoImageEffectBlendColor()
    : ZoImageEffectVolumeComponent(BLEND_COLOR, "Assets&Resources&shader&ImageEffect&BlendColor.shader")
{
}

// If Switch returns false, the stored colour stays as it was and the result is false.
bool ZoImageEffectBlendColor::SetBlendColorEffect(bool isblend, const engine::Color& bcolor)
{
    HOOK(this, isblend, bcolor);
    if (!Switch(isblend))
        return false;
    blendColor.value = bcolor;
    return IsActive();
}

void ZoImageEffectBlendColor::SetValues(engine::Material& material)
{
    static const engine::PropertyId TINT = "_TintColor";
    material.Color(TINT, blendColor.value);
}
