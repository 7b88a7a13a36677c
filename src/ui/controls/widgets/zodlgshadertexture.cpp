/*
 * Loads textures for a UIShaderTexture on behalf of scripts and keeps the holds on them. The main
 * texture is requested into mMainHold and has to pass mMainLoad.Take before the widget gets it;
 * the further ones are held by path in mPaths and handed over as they arrive. Callbacks may start
 * new loads, so mMainPath and mLists are compared again after calls that can run them.
 * ReleaseTexture ends both ways, and OnRelease then restores the layout's picture.
 */
#include "ui/controls/widgets/zodlgshadertexture.h"

#include "engine/rendering/assets/material.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/panel/zodlgpanel.h"
#include "ui/toolkit/uishadertexture.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{
const auto shaderTextureWrappers =
    WrapperClass<ZoDlgShaderTexture, ZoDlgBasicSprite>("ZoDialog.ZoDlgShaderTexture").OfComponent<UIShaderTexture>();
} // namespace

FORWARD_VIEW(ZoDlgShaderTexture, mShaderTexture, UIShaderTexture)
FORWARD_PROPERTY(ZoDlgShaderTexture, mShaderTexture, engine::Texture*, mainTexture, nullptr)
FORWARD_PROPERTY(ZoDlgShaderTexture, mShaderTexture, engine::Material*, material, nullptr)
FORWARD_AS(ZoDlgShaderTexture, mShaderTexture, SetParamValue, (const std::string& name, float value),
           SetParam(name, value), name, value)
FORWARD_AS(ZoDlgShaderTexture, mShaderTexture, SetColorValue, (const std::string& name, const Color& value),
           SetColor(name, value), name, value)

UIShaderTexture* ZoDlgShaderTexture::GetUIShaderTexture() const
{
    HOOK(this);
    return mShaderTexture();
}

bool ZoDlgShaderTexture::CheckLoadTexture(std::string& path, bool isForMainTexture)
{
    HOOK(this, path, isForMainTexture);
    if (!mShaderTexture() || path.empty())
        return false;
    // Rewrites the caller's string: mMainPath and the keys of mPaths hold paths in this form, so
    // callers go on with it and not with their argument.
    path = TextureLoad::PathOf(path);
    if (isForMainTexture)
        mMainLoad.Begin(*mShaderTexture(), mMainPath = path);
    return true;
}

// The main texture

void ZoDlgShaderTexture::LoadTexture(const std::string& path, const LoadMainTextureDelegate& callback)
{
    HOOK_VOID(this, path, callback);
    std::string wanted = path;
    if (!CheckLoadTexture(wanted, true))
        return;
    mLoadMainTexCallback = callback;
    if (mMainHold.IsHeld())
        mOvertaken.push_back(std::move(mMainHold)); // it shows until the new one is there, which may never come
    ZoUITools::GetUIAsset(mMainHold, wanted, {this, &ZoDlgShaderTexture::OnMainTextureLoaded});
}

Ref<engine::Object> ZoDlgShaderTexture::LoadTextureSync(const std::string& path, bool isFromBundle)
{
    HOOK(this, path, isFromBundle);
    std::string wanted = path;
    if (!CheckLoadTexture(wanted, true))
        return nullptr;
    // The waiting request is moved out and not withdrawn, so its answer can still come. A waiting
    // mMainHold after LoadNow is therefore a newer request.
    if (mMainHold.IsWaiting())
        mOvertaken.push_back(std::move(mMainHold));
    AssetHold hold;
    const Ref<engine::Object> loaded = TextureLoad::LoadNow(hold, wanted, isFromBundle);
    // The path alone does not tell: a callback may have called LoadTexture for the same one. That
    // request then keeps mMainHold, and the local hold is dropped.
    if (mMainPath != wanted || mMainHold.IsWaiting()) // a callback ran meanwhile
        return loaded;
    mMainHold = std::move(hold);
    SetMainTexture(wanted, loaded);
    return loaded;
}

void ZoDlgShaderTexture::OnMainTextureLoaded(const std::string& path, const Ref<engine::Object>& loaded)
{
    HOOK_VOID(this, path, loaded);
    // A failed path ends mMainLoad only while it is still the wanted one; a late failure of an
    // older path must not end the newer load.
    if (loaded && mShaderTexture())
    {
        SetMainTexture(path, loaded);
        std::erase_if(mOvertaken, [](const AssetHold& hold) { return !hold.IsWaiting(); });
        mLoadMainTexCallback(this);
    }
    else if (path == mMainPath)
        mMainLoad.End();
}

void ZoDlgShaderTexture::SetMainTexture(const std::string& path, const Ref<engine::Object>& loaded)
{
    HOOK_VOID(this, path, loaded);
    const Ref widget = mShaderTexture();
    // When Take refuses the path, the widget keeps the picture it has. LoadTextureSync may also
    // pass a null object, which clears the texture.
    if (!widget || !mMainLoad.Take(*widget, path))
        return;
    widget->mainTexture(engine::Cast<engine::Texture>(loaded));
    if (widget->IsUpdateRect())
        widget->Enable(true);
    if (loaded && widget->IsStarted())
        LoadLayoutTextures();
}

// The further ones

/// Loads the layout's own textures anew: ReleaseTexture gives them back too, and nothing is drawn without them.
void ZoDlgShaderTexture::LoadLayoutTextures()
{
    const Ref widget = mShaderTexture();
    if (widget && widget->CheckLoadTextures() && widget->IsLoadDefaultTexture() && !widget->HasLoadedDefaultTexture())
        widget->LoadTextures();
}

void ZoDlgShaderTexture::SetTextureValues(const std::optional<std::vector<std::string>>& texPaths,
                                          const LoadTextureDelegate& callback)
{
    HOOK_VOID(this, texPaths, callback);
    const Ref widget = mShaderTexture();
    if (!widget || !texPaths)
        return;
    if (widget->HasLoadedDefaultTexture() && !mHasGivenBack)
        return ZoLogMan::LogException(
            {"该ShaderTexture已默认加载，如需程序加载，请去掉默认参数，对应组件为: ", GetFullName()});

    std::vector<std::string> paths = *texPaths;
    for (std::string& path : paths)
        CheckLoadTexture(path, false);
    widget->InitUIShaderTexture(paths);
    mLoadCallback = callback;
    ReleaseTextureArrayRef();
    // Read after ReleaseTextureArrayRef has counted up, say to 4. For the paths a, b, a there are
    // two requests, as try_emplace finds the second a in mPaths. If the callback for a sets
    // another list, mLists becomes 5 and the loop ends before b.
    const int list = mLists;
    for (std::size_t i = 0; i < paths.size() && list == mLists; ++i)
        if (const auto [entry, isNew] = mPaths.try_emplace(paths[i]); isNew)
            ZoUITools::GetUIAsset(entry->second, paths[i], {this, &ZoDlgShaderTexture::OnTextureValuesLoaded});
}

void ZoDlgShaderTexture::OnTextureValuesLoaded(const std::string& path, const Ref<engine::Object>& loaded)
{
    HOOK_VOID(this, path, loaded);
    if (!loaded || !mShaderTexture())
        return;
    mShaderTexture()->OnTextureValuesLoaded(path, loaded);
    mLoadCallback(this);
}

void ZoDlgShaderTexture::ReleaseTextureArrayRef()
{
    HOOK_VOID(this);
    // Counting up stops a loop of SetTextureValues that is still running further up the stack.
    ++mLists;
    mPaths.clear();
}

// Life

void ZoDlgShaderTexture::ReleaseTexture()
{
    HOOK_VOID(this);
    const Ref<ZoDlgShaderTexture> keep = this;
    mainTexture(nullptr);
    // Callbacks and path go before the loads are dropped, so that nothing set off by the dropping
    // finds the old ones.
    mLoadCallback = mLoadMainTexCallback = {};
    mMainPath.clear();
    if (mShaderTexture())
        TextureLoad::Drop(*mShaderTexture()); // also what another wrapper loads for it
    mMainLoad.End();
    mMainHold.Release();
    mOvertaken.clear();
    ReleaseTextureArrayRef();
    if (mShaderTexture())
        mShaderTexture()->OnTextureRelease();
    mHasGivenBack = true;
}

void ZoDlgShaderTexture::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgBasicSprite::OnCreate(), this);
    ZoDlgBasicSprite::OnCreate();
    // The widget of a cached dialog may have started long ago, and have given its textures back since.
    if (ParentPanel() && ParentPanel()->IsPanelUseCache())
        LoadLayoutTextures();
}

void ZoDlgShaderTexture::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgBasicSprite::OnRelease(), this);
    ZoDlgBasicSprite::OnRelease();
    ReleaseTexture();
    if (const Ref widget = mShaderTexture()) // a cached dialog or a pool shows it again
    {
        // Has to follow ReleaseTexture, which sets the main texture to null.
        widget->mainTexture(widget->layoutTexture());
        widget->StartAnew();
    }
}
