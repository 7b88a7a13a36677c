#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "ui/controls/widgets/textureload.h"
#include "ui/controls/widgets/zodlgbasicsprite.h"

/// A texture widget that loads its picture by path, and gives it back for the next one or when it goes.
class ZoDlgTexture : public ZoDlgBasicSprite
{
public:
    using LoadTextureDelegate = engine::Callback<void(ZoDlgTexture*)>;

    ~ZoDlgTexture() override;

    engine::Texture* mainTexture() const;
    void mainTexture(engine::Texture* value);
    engine::Material* material() const;
    void material(engine::Material* value);
    Color gradientTop() const;
    void gradientTop(Color value);
    Color gradientBottom() const;
    void gradientBottom(Color value);
    engine::UITexture* GetUITexture() const;
    /// Gives the widget the size of its picture.
    void Snap();

    // These do nothing for the path that the widget has or awaits already, also when a face from the web has taken the
    // picture's place: a script may refresh its view. Before another one's picture it calls ReleaseTexture.
    /// Loads a picture and shows it. The callback comes only if there is such a picture.
    void LoadTexture(const std::string& path, const LoadTextureDelegate& callback);
    void LoadTextureFromStreamingAssets(const std::string& path, const LoadTextureDelegate& callback);
    engine::Ref<engine::Object> LoadTextureSync(const std::string& path, bool isFromBundle);

    /// Plays the pictures "fx_1.png", "fx_2.png" and so on one after another, each for so many seconds.
    void MakeDynamic(float animDeltaTime);
    void ReleaseTexture();

    void OnRelease() override;

private:
    enum class Streamed
    {
        No,
        Awaited,
        Held
    };

    engine::UITexture* mTexture() const { return Wrapped<engine::UITexture>(); }
    /// Turns the path into that of the full picture in the current language; false when there is nothing to load.
    bool CheckLoadTexture(std::string& path);
    void SetTexture(const std::string& path, const engine::Ref<engine::Object>& loaded);
    void OnTextureLoaded(const std::string& path, const engine::Ref<engine::Object>& loaded);
    void OnTextureStreamed(const std::string& path, const engine::Ref<engine::Object>& loaded);
    void TakeOver();
    void ForgetPath();

    std::string mPath;
    TextureLoad mLoad;
    AssetHold mHold;
    Streamed mStreamed = Streamed::No; // references to files beside the application are counted apart
    LoadTextureDelegate mLoadCallback;
};
