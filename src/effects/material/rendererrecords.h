#pragma once

#include "effects/material/rendermatinfo.h"

/// One record of materials for each of an effect's few renderers.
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
    /// Empties each record too.
    void Destroy();

    // These reach the records whose renderers still exist.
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
