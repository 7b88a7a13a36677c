/*
 * Keeps a set of colour grading values and passes them to the material of the effect.
 * SetCameraEffect only stores them; they reach the shader when SetValues runs.
 */
#include "camera/postfx/effects/zoimageeffectcameraeffect.h"

#include "script/hook.h"

ZoImageEffectCameraEffect::ZoImageEffectCameraEffect()
    : ZoImageEffectVolumeComponent(CAMERA_EFFECT, "Assets&Resources&shader&ImageEffect&ColorGradingBasic.shader")
{
}

bool ZoImageEffectCameraEffect::SetCameraEffect(bool start, float hue, float saturation, float value, float contrast,
                                                float temperature, bool invertOn, bool temperOn)
{
    HOOK(this, start, hue, saturation, value, contrast, temperature, invertOn, temperOn);
    // When this returns false, none of the values below are changed, so the earlier settings
    // remain.
    if (!Switch(start))
        return false;
    Hue.value = hue;
    Saturation.value = saturation;
    Value.value = value;
    Contrast.value = contrast;
    Temperature.value = temperature;
    InvertOn.value = invertOn;
    TemperOn.value = temperOn;
    return IsActive();
}

void ZoImageEffectCameraEffect::SetValues(engine::Material& material)
{
    static const engine::PropertyId HUE = "_Hue", SATURATION = "_Saturation", VALUE = "_Value", CONTRAST = "_Contrast",
                                    TEMPERATURE = "_temperature", INVERTS = "INVERT_ON", WARMS = "TEMPERATURE_ON";
    // The values go to the shader as they were given; nothing here limits their range.
    material.Float(HUE, Hue.value);
    material.Float(SATURATION, Saturation.value);
    material.Float(VALUE, Value.value);
    material.Float(CONTRAST, Contrast.value);
    material.Float(TEMPERATURE, Temperature.value);
    // The two switches are shader keywords, not numbers, so they turn parts of the shader on or
    // off.
    material.Keyword(INVERTS, InvertOn.value);
    material.Keyword(WARMS, TemperOn.value);
}
