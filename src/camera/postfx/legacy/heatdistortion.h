#pragma once

#include "camera/postfx/legacy/imageeffectbase.h"

/// Air that shimmers with heat, once LoadResources has brought its noise.
class HeatDistortion : public ImageEffectBase
{
public:
    HeatDistortion();

    void HeatTime(float speed);
    void HeatForce(float force);
    void HeatScale(float scale);
    /// How long it has run; whoever drives it moves this on.
    void RealTime(float seconds);

    void LoadResources() override;
    void LoadTextureCallBack(const std::string& name, const engine::Ref<engine::Object>& obj);

protected:
    void Dead() override;

private:
    AssetHold mNoise;
};
