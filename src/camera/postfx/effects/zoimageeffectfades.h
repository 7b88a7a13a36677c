#pragma once

#include "camera/postfx/zoimageeffectvolumecomponent.h"

/// Its shader's "_GrayFactor" rises from 0 to 1, and stays there until the effect is switched off.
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

    /// A negative time is the default one.
    void Begin(float changeTime);

private:
    void SetValues(engine::Material& material) override;

    double mStartTime = 0;
    float mFactor = 0;
};

/// The colours drain away.
class ZoImageEffectDeadGray : public ZoImageEffectFade
{
public:
    ZoImageEffectDeadGray();

    bool SetDeadEffect(bool isDead, float changeTime = -1);
    float DestGrayFactor() const { return Factor(); }
};

class ZoImageEffectBlackFade : public ZoImageEffectFade
{
public:
    ZoImageEffectBlackFade();

    bool SetBlackFadeEffect(bool isFadeInBlack, float changeTime = -1);
    float DestBlackFactor() const { return Factor(); }
};
