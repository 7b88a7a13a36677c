#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Tints the picture, as strongly as the colour's alpha says.
class ZoImageEffectBlendColor : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectBlendColor();

    bool SetBlendColorEffect(bool isblend, const engine::Color& bcolor);

    Parameter<engine::Color> blendColor{engine::BLACK, true};

private:
    void SetValues(engine::Material& material) override;
};
