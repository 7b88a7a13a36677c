#pragma once

#include "engine/core/component.h"
#include "resources/assethold.h"

#include <map>

namespace engine
{
class Material;
class Renderer;
} // namespace engine

struct MaterialTextureArray
{
    std::string MaterialName; // any part of the name of the material
    std::string TextureName;  // the shader property that gets the texture
    std::string TexturePathName;
    bool Loaded = false;

    bool IsMaterial(const std::string& name) const;
    void Describe(engine::Fields& f);
};

/// Loads the textures of the renderer on its node later than the asset itself. The renderer is hidden until all are
/// there.
class ZoTextureConfig : public engine::Component
{
public:
    ZoTextureConfig();
    ~ZoTextureConfig() override;

    std::vector<MaterialTextureArray> TextureArray;
    engine::Callback<void()> OnShown; // called once, when all textures are there

    /// The shader property that gets this texture; empty when there is none.
    std::string GetTextureName(const std::string& path) const;
    bool IsAllLoaded() const;
    /// Gives a material of the renderer the textures that have come, after it has become like that of the asset.
    void SetAgain(engine::Material& material) const;

    void First();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    engine::Renderer* FindRenderer() const;
    void OnTextureLoaded(const std::string& path, engine::Object* asset);
    void SetTexture(engine::Material& material, const std::string& path, engine::Object& asset);

    engine::Ref<engine::Renderer> mRenderer;
    std::map<std::string, AssetHold> mTextures;
};
