#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "resources/assethold.h"

#include <array>

/// Loads the material of its node by path, and holds it. The node's renderers are hidden until the material is there.
class ZoMaterialTextureConf : public engine::Component
{
public:
    std::string TexturePathName;

    /// Sets the path. This must happen before the component is created on an active node.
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
