#include "ui/controls/widgets/zodlgtexture.h"

#include "engine/rendering/assets/material.h"
#include "frame/zoengineroot.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"
#include "ui/anim/frames/uichangetextureanim.h"
#include "ui/controls/forward.h"
#include "ui/controls/widgets/uitextureautorelease.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{
const auto textureWrappers =
    WrapperClass<ZoDlgTexture, ZoDlgBasicSprite>("ZoDialog.ZoDlgTexture").OfComponent<engine::UITexture>();
} // namespace

ZoDlgTexture::~ZoDlgTexture()
{
    ForgetPath();
}

FORWARD_PROPERTY(ZoDlgTexture, mTexture, engine::Texture*, mainTexture, nullptr)
FORWARD_PROPERTY(ZoDlgTexture, mTexture, engine::Material*, material, nullptr)
FORWARD_PROPERTY(ZoDlgTexture, mTexture, engine::Color, gradientTop, engine::WHITE)
FORWARD_PROPERTY(ZoDlgTexture, mTexture, engine::Color, gradientBottom, engine::WHITE)

engine::UITexture* ZoDlgTexture::GetUITexture() const
{
    HOOK(this);
    return mTexture();
}

void ZoDlgTexture::Snap()
{
    HOOK_VOID(this);
    ZoUITools::SnapTexure(mTexture());
}

// Loading

bool ZoDlgTexture::CheckLoadTexture(std::string& path)
{
    HOOK(this, path);
    const Ref widget = mTexture();
    if (!widget || path.empty())
        return false;
    path = TextureLoad::PathOf(path);
    if (path == mPath)
        return false;
    if (!mPath.empty())
    {
        ReleaseTexture();
        widget->Enable(false); // until the new one is there
    }
    ZoUITools::ForgetTextureFromUrl(widget, false); // of the cell's last item
    if (const auto* const autoRelease = GetOrAddComponent<UITextureAutoRelease>())
    {
        TakeOver();
        // Nor is the last item's picture a stand-in for this one, which may take long or never come. One that is in
        // memory comes in the next tick, and the widget would only blink.
        const Ref<engine::Texture> shown = widget->mainTexture();
        const ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
        if (shown && shown->InstanceId() == autoRelease->loaded &&
            !(resources && resources->DLCMan().HasAssetInLoadedDic(path)))
            widget->mainTexture(nullptr);
    }
    mPath = path;
    mLoad.Begin(*widget, path);
    return true;
}

void ZoDlgTexture::LoadTexture(const std::string& path, const LoadTextureDelegate& callback)
{
    HOOK_VOID(this, path, callback);
    std::string wanted = path;
    if (!CheckLoadTexture(wanted))
        return;
    mLoadCallback = callback;
    ZoUITools::GetUIAsset(mHold, wanted, {this, &ZoDlgTexture::OnTextureLoaded});
}

void ZoDlgTexture::LoadTextureFromStreamingAssets(const std::string& path, const LoadTextureDelegate& callback)
{
    HOOK_VOID(this, path, callback);
    std::string wanted = path;
    if (!ZoEngineRoot::ResMgr() || !CheckLoadTexture(wanted))
        return;
    mLoadCallback = callback;
    mStreamed = Streamed::Awaited;
    ZoEngineRoot::ResMgr()->GetAssetFromStreamingAssets(wanted, {this, &ZoDlgTexture::OnTextureStreamed},
                                                        WWWLOAD_TYPE::TEXTURE, false);
}

Ref<engine::Object> ZoDlgTexture::LoadTextureSync(const std::string& path, bool isFromBundle)
{
    HOOK(this, path, isFromBundle);
    std::string wanted = path;
    if (!CheckLoadTexture(wanted))
        return nullptr;
    AssetHold hold;
    const Ref<engine::Object> loaded = TextureLoad::LoadNow(hold, wanted, isFromBundle);
    if (mPath != wanted) // the callbacks of others ran meanwhile
        return loaded;
    mHold = std::move(hold);
    SetTexture(wanted, loaded);
    if (!loaded)
        ForgetPath();
    return loaded;
}

void ZoDlgTexture::OnTextureStreamed(const std::string& path, const Ref<engine::Object>& loaded)
{
    mStreamed = loaded ? Streamed::Held : Streamed::No;
    OnTextureLoaded(path, loaded);
}

void ZoDlgTexture::OnTextureLoaded(const std::string& path, const Ref<engine::Object>& loaded)
{
    HOOK_VOID(this, path, loaded);
    if (!loaded || !mTexture())
        return ForgetPath();
    SetTexture(path, loaded);
    mLoadCallback(this);
}

void ZoDlgTexture::SetTexture(const std::string& path, const Ref<engine::Object>& loaded)
{
    HOOK_VOID(this, path, loaded);
    const Ref widget = mTexture();
    if (!widget || !mLoad.Take(*widget, path))
        return;
    widget->mainTexture(engine::Cast<engine::Texture>(loaded));
    if (auto* const autoRelease = loaded ? GetComponent<UITextureAutoRelease>() : nullptr)
        autoRelease->loaded = loaded->InstanceId();
    if (widget->IsUpdateRect())
        widget->Enable(true);
}

void ZoDlgTexture::MakeDynamic(float animDeltaTime)
{
    HOOK_VOID(this, animDeltaTime);
    // A load calls back also when the widget has got another wrapper's picture meanwhile.
    auto* const autoRelease = GetComponent<UITextureAutoRelease>();
    if (autoRelease && autoRelease->IsOf(this) && ZoUITools::MakeDynamicTexture(mTexture(), mPath, animDeltaTime))
        autoRelease->hasFrames = true;
}

/// A list's cell has a wrapper for each of its items; the frames of an earlier one end here.
void ZoDlgTexture::TakeOver()
{
    auto* const autoRelease = GetComponent<UITextureAutoRelease>();
    if (!autoRelease)
        return;
    autoRelease->Init(this);
    if (auto* const frames =
            std::exchange(autoRelease->hasFrames, false) ? GetComponent<UIChangeTextureAnim>() : nullptr)
    {
        frames->AnimTexturePaths.clear(); // or it would load them again
        frames->Reset();
        if (const engine::Texture* const frame = mainTexture())
            autoRelease->loaded = frame->InstanceId();
    }
}

// Giving back

void ZoDlgTexture::ForgetPath()
{
    const std::string path = std::exchange(mPath, {});
    mLoad.End();
    mHold.Release();
    const Streamed streamed = std::exchange(mStreamed, Streamed::No);
    ZoResourceMan* const resources =
        streamed == Streamed::No ? nullptr : static_cast<ZoResourceMan*>(ZoEngineRoot::ResMgr());
    // A withdrawn request leaves a reference when the file is loaded, and giving back one that is not does nothing.
    if (resources && (streamed == Streamed::Held ||
                      resources->ReleaseAssetCallbackForWWW(path, {this, &ZoDlgTexture::OnTextureStreamed})))
        resources->ReleaseAssetForWWW(path);
}

void ZoDlgTexture::ReleaseTexture()
{
    HOOK_VOID(this);
    const Ref<ZoDlgTexture> keep = this;
    TakeOver();
    mainTexture(nullptr);
    ZoUITools::ForgetTextureFromUrl(mTexture()); // a cell may show somebody else by then
    if (const Ref widget = mTexture())
    {
        if (TextureLoad::IsAwaitedBy(*widget))
            widget->Enable(true);   // it may be off until the awaited picture is there
        TextureLoad::Drop(*widget); // also what another wrapper loads for it
    }
    mLoadCallback = {};
    ForgetPath();
}

void ZoDlgTexture::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgBasicSprite::OnRelease(), this);
    ZoDlgBasicSprite::OnRelease();
    ReleaseTexture();
    if (const Ref widget = mTexture()) // a cached dialog or a pool shows it again
        widget->mainTexture(widget->layoutTexture());
}
