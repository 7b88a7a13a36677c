#pragma once

#include "engine/rendering/renderers/renderer.h"

/// Some renderers, and each one's own copy of its first material: a change to these shows on nothing else.
struct EffectMaterials
{
    std::vector<engine::Ref<engine::Renderer>> renderers;
    std::vector<engine::Ref<engine::Material>> materials;

    /// Whether the renderers have to be looked for: there are none, or one is destroyed.
    bool Changed() const;
    void FindRenderers(const engine::Node* node, bool withInactive);
    void TakeMaterials();
    /// Equal ones keep their order; missing ones go.
    void SortByQueue();
    void DestroyMaterials(bool atOnce);
};
