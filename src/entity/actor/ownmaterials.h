#pragma once

#include "engine/rendering/renderers/renderer.h"

/// Copies of the materials of an actor's renderers, so that what is written on them shows on that actor alone.
class OwnMaterials
{
public:
    OwnMaterials() = default;
    OwnMaterials(const OwnMaterials&) = delete;
    ~OwnMaterials() { Release(); }

    /// Gives the renderer copies of its materials.
    void Copy(engine::Renderer& renderer);
    /// Each renderer has its copies again, and these are like the assets' materials.
    void Reset() const;
    void Release();

private:
    using Materials = std::vector<engine::Ref<engine::Material>>;

    struct Entry
    {
        engine::Ref<engine::Renderer> renderer;
        Materials originals, copies;
    };

    std::vector<Entry> mEntries;
};
