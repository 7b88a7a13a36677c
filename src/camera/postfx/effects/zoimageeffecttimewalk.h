#pragma once

#include "camera/postfx/effects/temporarytexture.h"
#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Freezes the picture and lets it rush into the dark, or come out of it. The effect ends by itself.
class ZoImageEffectTimeWalk : public ZoImageEffectVolumeComponent
{
public:
    static constexpr float SHOWTIME = 2;

    ZoImageEffectTimeWalk();

    /// Starts the effect or ends it. True in both cases; false without its shader or a camera.
    bool SetTimeWalk(bool isActive, bool blurToBlack);
    bool Update() override;
    void Setup(engine::Camera* camera) override;
    void ResetParam() override;
    void ReleaseTexture() override;

    Parameter<bool> IsForward{true, true};

private:
    void SetValues(engine::Material& material) override;
    void OnSwitchedOff() override { ReleaseTexture(); }
    engine::RenderTexture* FreezeTexture();
    void Capture();
    /// How far the effect is, from 0 to 1.
    float Progress() const;

    TemporaryTexture mCurWorldTexture;
    double mStartTime = 0;
};
