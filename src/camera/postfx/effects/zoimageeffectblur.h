#pragma once

#include "camera/postfx/effects/temporarytexture.h"
#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Blurs the picture at half its size: up and down and then sideways, as many times as asked. It is also drawn while
/// effects with a lower id are active.
class ZoImageEffectBlur : public ZoImageEffectVolumeComponent
{
public:
    ZoImageEffectBlur();

    /// Switches the blur on or off. False when it stays off, as on a device with little memory.
    bool SetBlur(bool blur, std::int32_t iteration = 1);
    bool CanRender(std::int32_t mask) override;
    void Render(engine::CommandList& list, const engine::FrameData& frame, const engine::TargetId& source,
                const engine::TargetId& destination, std::int32_t mask) override;
    void ResetParam() override;
    void ReleaseTexture() override;
    void Release() override;

    Parameter<float> BlurRadius{1, true}; // only stored
    Parameter<std::int32_t> BlurIteration{1, true};

private:
    void OnSwitchedOff() override { ReleaseTexture(); }

    EffectMaterial mSideways; // a command list does not copy the values of a material, so each direction has its own
    TemporaryTexture mBlurRT1, mBlurRT2;
};
