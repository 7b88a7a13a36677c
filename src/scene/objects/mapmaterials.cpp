/*
 * Note clones a material the first time it meets it, and PutBack copies those values back into the
 * shared materials and then destroys the clones.
 */
#include "scene/objects/mapmaterials.h"

#include "engine/core/node.h"
#include "engine/rendering/renderers/renderer.h"

#include <algorithm>

void MapMaterials::Note(const engine::Node& node)
{
    for (const engine::Renderer* const renderer : node.GetAllBelow<engine::Renderer>(true))
        for (const engine::Ref<engine::Material>& material : renderer->SharedMaterials())
            if (material && std::ranges::find(mEntries, material, &Entry::material) == mEntries.end())
                mEntries.push_back({material, engine::Clone(material)});
}

void MapMaterials::PutBack()
{
    // The list is emptied before the loop, so a second call finds nothing to do.
    for (const auto& [material, before] : std::exchange(mEntries, {}))
    {
        if (material)
            material->BecomeLike(*before);
        engine::DestroyNow(before);
    }
}
