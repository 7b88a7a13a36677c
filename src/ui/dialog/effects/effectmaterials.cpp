/*
 * Gathers the renderers below a node, takes the distinct materials they use, and sorts or destroys
 * those. FindRenderers must run before TakeMaterials, which reads the list it leaves.
 */
#include "ui/dialog/effects/effectmaterials.h"

#include "foundation/nodes/zodraxtools.h"

bool EffectMaterials::Changed() const
{
    return renderers.empty() || std::ranges::any_of(renderers, std::logical_not());
}

void EffectMaterials::FindRenderers(const engine::Node* node, bool withInactive)
{
    const auto found = node ? node->GetAllBelow<engine::Renderer>(withInactive) : std::vector<engine::Renderer*>();
    renderers.assign(found.begin(), found.end());
}

void EffectMaterials::TakeMaterials()
{
    materials.clear();
    for (const engine::Ref<engine::Renderer>& renderer : renderers)
        if (engine::Material* const own = renderer ? renderer->Material() : nullptr;
            own && !std::count(materials.begin(), materials.end(), own))
            materials.emplace_back(own);
}

void EffectMaterials::SortByQueue()
{
    // Null entries must go first, because the sort reads Queue() from each one.
    std::erase(materials, nullptr);
    if (!std::ranges::is_sorted(materials, {}, [](const auto& material) { return material->Queue(); }))
        std::ranges::stable_sort(materials, {}, [](const auto& material) { return material->Queue(); });
}

void EffectMaterials::DestroyMaterials(bool atOnce)
{
    renderers.clear();
    // The list is emptied before the destroying starts, and the renderers are gone too, so
    // Changed() then asks for a new search.
    for (const engine::Ref<engine::Material>& material : std::exchange(materials, {}))
        ZoDraxTools::Destroy(material, atOnce);
}
