#pragma once

#include "ui/controls/widgets/textureload.h"
#include "ui/controls/widgets/zodlgbasicsprite.h"

#include <map>

class UIShaderTexture;

/// A widget with a shader of its own, whose textures and values scripts set.
class ZoDlgShaderTexture : public ZoDlgBasicSprite
{
public:
    using LoadMainTextureDelegate = engine::Callback<void(ZoDlgShaderTexture*)>;
    using LoadTextureDelegate = LoadMainTextureDelegate;

    engine::Texture* mainTexture() const;
    void mainTexture(engine::Texture* value);
    engine::Material* material() const;
    void material(engine::Material* value);
    UIShaderTexture* GetUIShaderTexture() const;
    void SetParamValue(const std::string& paramName, float paramValue);
    void SetColorValue(const std::string& colorName, const Color& colorValue);

    // The main texture. The old one shows until the new one is there.
    void LoadTexture(const std::string& path, const LoadMainTextureDelegate& callback);
    engine::Ref<engine::Object> LoadTextureSync(const std::string& path, bool isFromBundle);
    /// Loads the shader's further textures, unless the layout's are loaded already. The callback comes with each one.
    void SetTextureValues(const std::optional<std::vector<std::string>>& texPaths, const LoadTextureDelegate& callback);
    void ReleaseTexture();

    void OnCreate() override;
    void OnRelease() override;

private:
    UIShaderTexture* mShaderTexture() const;
    /// Turns the path into that of the full picture in the current language; false when there is nothing to load.
    bool CheckLoadTexture(std::string& path, bool isForMainTexture);
    void SetMainTexture(const std::string& path, const engine::Ref<engine::Object>& loaded);
    void OnMainTextureLoaded(const std::string& path, const engine::Ref<engine::Object>& loaded);
    void LoadLayoutTextures();
    void OnTextureValuesLoaded(const std::string& path, const engine::Ref<engine::Object>& loaded);
    void ReleaseTextureArrayRef();

    std::string mMainPath;
    TextureLoad mMainLoad;
    AssetHold mMainHold;
    /// What shows until the next one is there, and loads that a LoadTextureSync has overtaken.
    std::vector<AssetHold> mOvertaken;
    std::map<std::string, AssetHold> mPaths;
    bool mHasGivenBack = false; // the layout's textures: a script may replace them, also once they are loaded anew
    int mLists = 0;             // counts the lists of textures, since a callback may set the next one
    LoadMainTextureDelegate mLoadMainTexCallback;
    LoadTextureDelegate mLoadCallback;
};
