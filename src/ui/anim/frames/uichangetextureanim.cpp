/*
 * Plays textures that are loaded when their frame first comes up. UpdateFrame shows a frame that
 * is already in mAnimTextures; otherwise it stops the animation and asks for the path.
 * OnTextureLoaded then shows the texture, notes it for later rounds and lets the animation go on.
 */
#include "ui/anim/frames/uichangetextureanim.h"

#include "engine/core/fields.h"
#include "script/hook.h"
#include "ui/tools/zouitools.h"

namespace
{
const auto textureAnimType = engine::Register<UIChangeTextureAnim>("UIChangeTextureAnim").Base<UIFrameAnimationBase>();
} // namespace

void UIChangeTextureAnim::First()
{
    HOOK_VOID(this);
    if (!mTexture)
        mTexture = Get<engine::UITexture>();
    Reset();
}

void UIChangeTextureAnim::Reset()
{
    HOOK_VOID(this);
    Init(static_cast<int>(AnimTexturePaths.size()));
    ReleaseTexture();
}

void UIChangeTextureAnim::ReleaseTexture()
{
    HOOK_VOID(this);
    // Both go together: the textures are noted by frame number, and after a change of paths an old
    // entry would show the wrong picture.
    mHolds.clear();
    mAnimTextures.clear();
}

void UIChangeTextureAnim::Release()
{
    HOOK_OVER_VOID(UIFrameAnimationBase::Release(), this);
    UIFrameAnimationBase::Release();
    ReleaseTexture();
}

void UIChangeTextureAnim::UpdateFrame(int ainmIndex)
{
    HOOK_VOID(this, ainmIndex);
    if (!mTexture || !mTexture->isVisible())
        return;
    if (const auto loaded = mAnimTextures.find(ainmIndex); loaded != mAnimTextures.end())
        return mTexture->mainTexture(loaded->second);
    if (!HasFrame(AnimTexturePaths, ainmIndex))
        return;
    // Stopped before the request, as a Stop after it could undo the Play of an answer that came at
    // once.
    Stop();
    const std::string path = AnimTexturePaths[static_cast<std::size_t>(ainmIndex)];
    ZoUITools::GetUIAsset(mHolds[path], path, {this, &UIChangeTextureAnim::OnTextureLoaded});
}

void UIChangeTextureAnim::OnTextureLoaded(const std::string& path, const engine::Ref<engine::Object>& obj)
{
    HOOK_VOID(this, path, obj);
    if (!obj || !mTexture)
        return;
    const engine::Ref<engine::Texture> texture = engine::Cast<engine::Texture>(obj);
    mTexture->mainTexture(texture);
    // A path may stand for several frames: with the paths a, b, a the arrival of a fills frames 0
    // and 2.
    for (std::size_t frame = 0; frame < AnimTexturePaths.size(); ++frame)
        if (AnimTexturePaths[frame] == path)
            mAnimTextures[static_cast<int>(frame)] = texture;
    // Without a reset, so that the next step goes on from this frame and not from the first.
    Play(false);
}

void UIChangeTextureAnim::Describe(engine::Fields& f)
{
    UIFrameAnimationBase::Describe(f);
    f("AnimTexturePaths", AnimTexturePaths);
}
