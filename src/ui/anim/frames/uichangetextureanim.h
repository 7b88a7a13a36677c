#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "resources/assethold.h"
#include "ui/anim/frames/uiframeanimationbase.h"

#include <map>

/// A frame animation of its node's texture widget: each frame is the path of a texture. The animation waits for each
/// one the first time round.
class UIChangeTextureAnim : public UIFrameAnimationBase
{
public:
    std::vector<std::string> AnimTexturePaths;

    /// To be called after the paths were replaced.
    void Reset();
    /// Gives back the frames that are loaded, and no longer waits for one.
    void ReleaseTexture();
    void UpdateFrame(int ainmIndex) override;
    void Release() override;

    void First();
    void Describe(engine::Fields& f) override;

private:
    void OnTextureLoaded(const std::string& path, const engine::Ref<engine::Object>& obj);

    engine::Ref<engine::UITexture> mTexture;
    std::map<int, engine::Ref<engine::Texture>> mAnimTextures; // by frame
    std::map<std::string, AssetHold> mHolds;
};
