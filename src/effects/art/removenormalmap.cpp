/*
 * Takes the normal map out of each listed material by setting that texture to null; empty entries
 * are skipped, and nothing here remembers the old textures or puts them back.
 */
#include "effects/art/removenormalmap.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "script/hook.h"

namespace
{

const auto registeredRemoveNormalMap = engine::Register<RemoveNormalMap>("RemoveNormalMap");

} // namespace

void RemoveNormalMap::RemoveNormalMapFromMat()
{
    HOOK_VOID(this);
    for (const engine::Ref<engine::Material>& material : NormalMat)
        if (material)
            material->Texture(ZoMaterialUtil::Property_Normal, nullptr);
}

void RemoveNormalMap::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("NormalMat", NormalMat);
}
