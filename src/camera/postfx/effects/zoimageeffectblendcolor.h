#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Tints the picture. The colour's alpha says how strongly.
class ZoImageEffectBlendColor : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectBlendColor();

    bool SetBlendColorEffect(bool isblend, const engine::Color& bcolor);

    Parameter<engine::Color> blendColor{engine::BLACK, true};

private:
    void SetValues(engine::Material& material) override;
};
