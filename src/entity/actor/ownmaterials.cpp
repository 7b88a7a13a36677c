/*
 * Gives renderers copies of their materials and remembers both sets, so that the copies can be
 * made like the originals again or destroyed. Reset works on what Copy has entered and finds
 * nothing after Release.
 */
#include "entity/actor/ownmaterials.h"

#include "foundation/nodes/zostelletutil.h"
#include "model/assets/zotextureconfig.h"

void OwnMaterials::Copy(engine::Renderer& renderer)
{
    Entry& entry = mEntries.emplace_back(Entry{&renderer, renderer.SharedMaterials(), {}});
    // One copy is entered for each original, in the same order, because Reset pairs them by index.
    for (const engine::Ref<engine::Material>& original : entry.originals)
        entry.copies.push_back(ZoStelletUtil::Instantiate(original));
    renderer.Materials(entry.copies);
}

void OwnMaterials::Reset() const
{
    for (const Entry& entry : mEntries)
    {
        if (!entry.renderer)
            continue;
        entry.renderer->Materials(entry.copies);
        const auto* const later = entry.renderer->Get<ZoTextureConfig>(); // its textures are on the copies alone
        for (std::size_t i = 0; i < entry.copies.size(); ++i)
            if (entry.copies[i] && entry.originals[i])
            {
                // Comes before SetAgain, since taking over the original would wipe the textures
                // set on the copy.
                entry.copies[i]->BecomeLike(*entry.originals[i]);
                if (later)
                    later->SetAgain(*entry.copies[i]);
            }
    }
}

void OwnMaterials::Release()
{
    // The list is emptied first, so a second call, such as that of the destructor, destroys
    // nothing twice.
    for (const Entry& entry : std::exchange(mEntries, {}))
        for (const engine::Ref<engine::Material>& copy : entry.copies)
            ZoStelletUtil::Destroy(copy);
}
