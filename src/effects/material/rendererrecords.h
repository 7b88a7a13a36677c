#pragma once

#include "effects/material/rendermatinfo.h"

/// The materials of the few renderers that an effect changes, one record for each renderer.
class RendererRecords
{
public:
    RenderMatInfo* Find(const engine::Renderer* renderer) const;
    void Add(engine::Renderer* renderer, engine::Ref<RenderMatInfo> info)
    {
        mEntries.push_back({renderer, std::move(info)});
    }
    bool IsEmpty() const { return mEntries.empty(); }
    void Clear() { mEntries.clear(); }
    /// Clears the list, and empties each record for those who still hold it.
    void Destroy();

    // These write to the materials of all renderers that still exist.
    void SetFloat(engine::PropertyId nameId, float value) const;
    void SetColor(engine::PropertyId nameId, const engine::Color& color) const;
    void SetTexture(engine::PropertyId nameId, engine::Texture* texture) const;
    template <class F>
    void ForEach(F&& visit) const
    {
        for (std::size_t i = 0; i < mEntries.size(); ++i)
            if (const Entry entry = mEntries[i]; entry.renderer)
                visit(*entry.renderer, *entry.info);
    }
    template <class F>
    void ForEachMaterial(F&& visit) const
    {
        ForEach([&](engine::Renderer&, RenderMatInfo& info) { info.ForEach(visit); });
    }

private:
    struct Entry
    {
        engine::Ref<engine::Renderer> renderer;
        engine::Ref<RenderMatInfo> info;
    };

    std::vector<Entry> mEntries;
};
