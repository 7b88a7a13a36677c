#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "resources/assethold.h"

#include <array>

/// Names its node's material by path: the renderers are hidden until it has come, then the component goes.
class ZoMaterialTextureConf : public engine::Component
{
public:
    std::string TexturePathName;

    /// Of use only before it is created.
    void SetMatPathName(const std::string& path);

    void Created();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    void SetRenderInfo();
    void SetRenderEnable(bool on);
    void OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& object);

    std::array<engine::Ref<engine::Renderer>, 3> mRenderers; // of particles, mesh and trail
    AssetHold mMaterial;
};
