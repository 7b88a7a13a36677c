#pragma once

#include "camera/postfx/effects/temporarytexture.h"
#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Blurs at half the size, up and down and then sideways, as often as asked. No other effect keeps it from drawing.
class ZoImageEffectBlur : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectBlur();

    /// Refused on a device that is low on memory, but not for its shader.
    bool SetBlur(bool blur, std::int32_t iteration = 1);
    bool CanRender(std::int32_t mask) override;
    void Render(engine::CommandList& list, const engine::FrameData& frame, const engine::TargetId& source,
                const engine::TargetId& destination, std::int32_t mask) override;
    void ResetParam() override;
    void ReleaseTexture() override;
    void Release() override;

    Parameter<float> BlurRadius{1, true}; // only kept
    Parameter<std::int32_t> BlurIteration{1, true};

private:
    void OnSwitchedOff() override { ReleaseTexture(); }

    EffectMaterial mSideways; // a command list keeps materials, not their values: one for each direction
    TemporaryTexture mBlurRT1, mBlurRT2;
};
