#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "resources/assethold.h"

#include <map>

/// A sprite with a material of its own, made from a chosen shader. It loads that shader's textures by path and stays
/// hidden until all of them have answered.
class UIShaderTexture : public engine::UIBasicTexture
{
public:
    /// Whether the widget makes a material of its own even where the layout gives it one.
    bool IsReCreateMaterial = false;

    // These values are remembered, and so given to a later material too.
    void SetParam(const std::string& name, float value);
    void SetColor(const std::string& name, const engine::Color& color);

    bool CheckLoadTextures() const;
    void LoadTextures();
    /// Sets other texture paths, which the caller loads itself and hands to OnTextureValuesLoaded.
    void InitUIShaderTexture(const std::vector<std::string>& paths);
    /// Takes a loaded texture, for every place where its path stands.
    void OnTextureValuesLoaded(const std::string& path, const engine::Ref<engine::Object>& asset);
    void OnTextureRelease();
    /// Lets the widget start once more when it is drawn again, and so load its layout's textures.
    void StartAnew() { mStarted = false; }
    /// Gives back the textures that the widget has loaded itself.
    void ReleaseDefaultTexRef();
    bool HasLoadedDefaultTexture() const { return mHasLoadedDefaultTexture; }
    bool IsLoadDefaultTexture() const { return mIsLoadDefaultTexture; }

    /// Writes everything into the material anew.
    void UpdateTempMaterial();
    /// Gives the widget the size of its main texture, if the layout or UseRawSizeValue asks for that.
    void UseRawSize();
    bool UseRawSizeValue() const { return mUseRawSize; }
    void UseRawSizeValue(bool on) { mUseRawSize = on; }
    void Test(bool on) { mTest = on; }

    using UIBasicTexture::mainTexture;
    using UIBasicTexture::material;
    /// The widget's material; null while textures are awaited, and without a shader.
    engine::Material* material() override;
    void mainTexture(engine::Texture* value) override;
    engine::Shader* shader() override;
    void shader(engine::Shader* value) override;
    bool premultipliedAlpha() override;
    engine::vec4 drawingDimensions() const override;
    void OnFill(Verts& verts, UVs& uvs, Cols& cols) override;

    void Describe(engine::Fields& f) override;

protected:
    void OnStart() override;
    void OnLocalToPanelChange() override;
    void OnChange() override;
    void Dead() override;

private:
    void AwaitTextures();
    void WriteValues(engine::Material& material) const;
    void WriteSize(engine::Material& material) const;
    /// The widget's draw call, if it has that to itself.
    engine::UIDrawCall* OwnDrawCall() const;

    std::vector<std::string> mTexNames, mTexPathValues;
    std::vector<std::string> mParmNames, mColorNames;
    std::vector<float> mParmValues;
    std::vector<engine::Color> mColorValues;
    bool mUseRawSize = false, mSetWidgetSizeToShader = true, mTest = false;

    bool mIsInited = false;
    /// The texture of each path; without a value until it has answered.
    std::vector<std::optional<engine::Ref<engine::Texture>>> mTextures;
    std::size_t mTextLoadedCount = 0;
    std::map<std::string, AssetHold> mHolds;
    bool mHasLoadedDefaultTexture = false, mIsLoadDefaultTexture = true;
};
