/*
 * Lends out materials by shader and takes them back, so that a draw call that changes its shader
 * or ends leaves its material for another. A returned material keeps its other values but loses
 * its textures; the borrower has to set what it needs.
 */
#include "engine/widgets/drawing/uidrawcallmatpool.h"

#include "engine/widgets/widgethost.h"
#include "script/hook.h"

namespace engine
{

UIDrawcallMatPool& UIDrawcallMatPool::Instance()
{
    static auto& instance = *new UIDrawcallMatPool; // draw calls may end after all statics
    return instance;
}

Ref<Material> UIDrawcallMatPool::GetMatFromPool(Shader* shader)
{
    HOOK(this, shader);
    if (!shader)
        return nullptr;
    if (const auto spares = pool.find(shader); spares != pool.end())
        while (!spares->second.empty())
        {
            const Ref<Material> spare = std::move(spares->second.back());
            spares->second.pop_back();
            // A spare may have been unloaded or have another shader by now. Such a one is dropped
            // and the next is tried.
            if (spare && spare->Shader() == shader)
                return spare;
        }
    // Reached only when no spare fits, which is a good time to drop the entries of unloaded
    // shaders.
    std::erase_if(pool, [](const auto& entry) { return !entry.first; });
    return Make<Material>(shader);
}

void UIDrawcallMatPool::ReturnMatToPool(Material* material)
{
    HOOK_VOID(this, material);
    if (!material || !material->Shader())
        return WidgetHost::Current().LogError("shader error! ReturnMatToPool");
    // A waiting material must not refer to textures that nobody draws any more.
    for (const ShaderProperty& property : material->Shader()->Properties())
        if (property.kind == PropertyKind::Texture)
            material->Texture(property.id, nullptr);
    pool[material->Shader()].push_back(material);
}

void UIDrawcallMatPool::Clear()
{
    HOOK_VOID(this);
    pool.clear();
}

} // namespace engine
