#pragma once

#include "engine/rendering/renderers/renderer.h"

/// Some renderers and their materials. Each renderer has copies of its own, so a change shows on nothing else.
struct EffectMaterials
{
    std::vector<engine::Ref<engine::Renderer>> renderers;
    std::vector<engine::Ref<engine::Material>> materials;

    /// Whether FindRenderers should be called again: there are no renderers, or one of them is destroyed.
    bool Changed() const;
    void FindRenderers(const engine::Node* node, bool withInactive);
    void TakeMaterials();
    /// Sorts the materials by their render queues and drops those that are gone. Materials of the same queue keep their
    /// order.
    void SortByQueue();
    void DestroyMaterials(bool atOnce);
};
