#pragma once

#include "engine/rendering/renderers/renderer.h"

/// Copies of the materials of an actor's renderers, so that a change of them shows on this actor alone.
class OwnMaterials
{
public:
    OwnMaterials() = default;
    OwnMaterials(const OwnMaterials&) = delete;
    OwnMaterials& operator=(const OwnMaterials&) = delete;
    ~OwnMaterials() { Release(); }

    /// Gives the renderer copies of its materials.
    void Copy(engine::Renderer& renderer);
    /// Gives each renderer its copies again, and makes these like the materials of the assets.
    void Reset() const;
    /// Destroys the copies.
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
