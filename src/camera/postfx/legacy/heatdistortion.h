#pragma once

#include "camera/postfx/legacy/imageeffectbase.h"

/// Lets the air shimmer with heat. Call LoadResources first, which loads its noise texture.
class HeatDistortion : public ImageEffectBase
{
public:
    HeatDistortion();

    void HeatTime(float speed);
    void HeatForce(float force);
    void HeatScale(float scale);
    /// Sets how many seconds the effect has run. Whoever uses it must move this on.
    void RealTime(float seconds);

    void LoadResources() override;
    void LoadTextureCallBack(const std::string& name, const engine::Ref<engine::Object>& obj);

protected:
    void Dead() override;

private:
    AssetHold mNoise;
};
