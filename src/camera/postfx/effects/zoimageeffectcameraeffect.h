#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Changes the colours of the picture. Its shader says which values are possible.
class ZoImageEffectCameraEffect : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectCameraEffect();

    bool SetCameraEffect(bool start, float hue, float saturation, float value, float contrast, float temperature,
                         bool invertOn, bool temperOn);

    Parameter<float> Hue{0, true}, Saturation{0, true}, Value{0, true}, Contrast{1, true}, Temperature{0, true};
    Parameter<bool> InvertOn{false, true}, TemperOn{false, true};

private:
    void SetValues(engine::Material& material) override;
};
