/*
 * Writes properties and keywords to all materials of one renderer. Each setter hands Write the id
 * and a function; Write runs it for every material that is there, by way of OverwrittenValues when
 * that is set, so that a carrier's change can be undone.
 */
#include "effects/material/rendermatinfo.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

void RenderMatInfo::SetFloat(engine::PropertyId nameId, float value)
{
    HOOK_VOID(this, nameId, value);
    Write(nameId, false,
          [&](engine::Material& material) { ZoMaterialUtil::SetFloat(&material, nameId, value, false); });
}

void RenderMatInfo::SetColor(engine::PropertyId nameId, const engine::Color& color)
{
    HOOK_VOID(this, nameId, color);
    Write(nameId, false,
          [&](engine::Material& material) { ZoMaterialUtil::SetColor(&material, nameId, color, false); });
}

void RenderMatInfo::SetVector(engine::PropertyId nameId, const engine::vec4& value)
{
    HOOK_VOID(this, nameId, value);
    Write(nameId, false,
          [&](engine::Material& material) { ZoMaterialUtil::SetVector(&material, nameId, value, false); });
}

void RenderMatInfo::SetTexture(engine::PropertyId nameId, engine::Texture* texture)
{
    HOOK_VOID(this, nameId, texture);
    Write(nameId, false, [&](engine::Material& material) { material.Texture(nameId, texture); });
}

void RenderMatInfo::SetTextureScale(engine::PropertyId nameId, const engine::vec2& scale)
{
    HOOK_VOID(this, nameId, scale);
    // The scale is set through the texture's id but remembered under its tiling id, because the
    // old value is read and put back by the id given to Write.
    Write(nameId.Tiling(), false, [&](engine::Material& material) { material.TextureScale(nameId, scale); });
}

void RenderMatInfo::EnableKeyword(engine::PropertyId keyword)
{
    HOOK_VOID(this, keyword);
    // The flag true makes the old state be read as a keyword, 1 for on and 0 for off, and not as a
    // property.
    Write(keyword, true, [&](engine::Material& material) { material.Keyword(keyword, true); });
}

void RenderMatInfo::DisableKeyword(engine::PropertyId keyword)
{
    HOOK_VOID(this, keyword);
    Write(keyword, true, [&](engine::Material& material) { material.Keyword(keyword, false); });
}

engine::Texture* RenderMatInfo::GetTexture(engine::PropertyId nameId) const
{
    HOOK(this, nameId);
    // Materials after the first one that exists are not asked, even if their texture differs.
    for (const engine::Ref<engine::Material>& material : Mats)
        if (material)
            return material->Texture(nameId);
    return nullptr;
}

void RenderMatInfo::Destroy()
{
    HOOK_VOID(this);
    // Overwritten and Carrier stay as they are.
    Mats.clear();
    SharedMesh = nullptr;
}
