#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// An effect that grows stronger: the "_GrayFactor" of its shader rises from 0 to 1 and stays there until the effect is
/// switched off.
class ZoImageEffectFade : public ZoImageEffectVolumeComponent
{
public:
    static constexpr float DefaultChangeTime = 1;

    bool Update() override;
    void ResetParam() override;
    float Factor() const { return mFactor; }

    Parameter<float> ChangeTime{DefaultChangeTime, true};
    Parameter<bool> IsIncrease{true, true};

protected:
    using ZoImageEffectVolumeComponent::ZoImageEffectVolumeComponent;

    /// Starts the effect. `changeTime` are the seconds until it has its full strength; a negative time stands for
    /// DefaultChangeTime.
    void Begin(float changeTime);

private:
    void SetValues(engine::Material& material) override;

    double mStartTime = 0;
    float mFactor = 0;
};

/// Drains the colours from the picture, as for a dead player.
class ZoImageEffectDeadGray : public ZoImageEffectFade
{
public:
    ZoImageEffectDeadGray();

    bool SetDeadEffect(bool isDead, float changeTime = -1);
    float DestGrayFactor() const { return Factor(); }
};

/// Fades the picture to black.
class ZoImageEffectBlackFade : public ZoImageEffectFade
{
public:
    ZoImageEffectBlackFade();

    bool SetBlackFadeEffect(bool isFadeInBlack, float changeTime = -1);
    float DestBlackFactor() const { return Factor(); }
};
