/*
 * Looks up, empties and writes through the records that pair a renderer with its materials. The
 * setters go through ForEach, which skips renderers that are gone.
 */
#include "effects/material/rendererrecords.h"

RenderMatInfo* RendererRecords::Find(const engine::Renderer* renderer) const
{
    for (const Entry& entry : mEntries)
        if (entry.renderer.Identity() == renderer)
            return entry.info;
    return nullptr;
}

void RendererRecords::Destroy()
{
    // The list is emptied before the first record is, so code that looks at it meanwhile finds no
    // half-destroyed records.
    for (const Entry& entry : std::exchange(mEntries, {}))
        entry.info->Destroy();
}

void RendererRecords::SetFloat(engine::PropertyId nameId, float value) const
{
    ForEach([&](engine::Renderer&, RenderMatInfo& info) { info.SetFloat(nameId, value); });
}

void RendererRecords::SetColor(engine::PropertyId nameId, const engine::Color& color) const
{
    ForEach([&](engine::Renderer&, RenderMatInfo& info) { info.SetColor(nameId, color); });
}

void RendererRecords::SetTexture(engine::PropertyId nameId, engine::Texture* texture) const
{
    ForEach([&](engine::Renderer&, RenderMatInfo& info) { info.SetTexture(nameId, texture); });
}
