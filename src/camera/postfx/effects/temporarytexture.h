#pragma once

#include "engine/rendering/assets/rendertexture.h"

/// A texture from the pool that an effect keeps from frame to frame.
class TemporaryTexture
{
public:
    /// The texture that is held, or a new one when there is none or the size has changed.
    engine::RenderTexture* Take(const char* name, const engine::TargetInfo& info)
    {
        if (mTexture && info == mInfo)
            return mTexture;
        Release();
        mInfo = info;
        mTexture = engine::RenderTexture::Take(info);
        mTexture->Name(name);
        mTexture->Filter(engine::Filter::Bilinear);
        return mTexture;
    }
    engine::RenderTexture* Get() const { return mTexture; }
    void Release() { engine::RenderTexture::GiveBack(std::exchange(mTexture, nullptr)); }

private:
    engine::Ref<engine::RenderTexture> mTexture;
    engine::TargetInfo mInfo;
};
