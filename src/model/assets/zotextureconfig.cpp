/*
 * Fetches textures by path after the node has appeared and puts them into the materials of its
 * renderer. First hides the renderer and requests each path, and every arrival goes through
 * OnTextureLoaded and SetTexture, which marks the entries it has served. When all entries are
 * marked, the renderer is shown and OnShown is called. The loaded textures stay held in mTextures,
 * so that SetAgain can apply them once more.
 */
#include "model/assets/zotextureconfig.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "engine/rendering/renderers/skinnedmeshrenderer.h"

namespace
{
const auto textureConfigRegistered = engine::Register<ZoTextureConfig>("ZoTextureConfig");
}

// Compares the full name, unlike SetTexture and SetAgain, for which a part of the material's name
// is enough.
bool MaterialTextureArray::IsMaterial(const std::string& name) const
{
    HOOK(this, name);
    return MaterialName == name;
}

void MaterialTextureArray::Describe(engine::Fields& f)
{
    f("MaterialName", MaterialName);
    f("TextureName", TextureName);
    f("TexturePathName", TexturePathName);
}

ZoTextureConfig::ZoTextureConfig() = default;
ZoTextureConfig::~ZoTextureConfig() = default;

std::string ZoTextureConfig::GetTextureName(const std::string& path) const
{
    HOOK(this, path);
    // If several entries share the path, the first one decides.
    const auto found = std::ranges::find(TextureArray, path, &MaterialTextureArray::TexturePathName);
    return found == TextureArray.end() ? "" : found->TextureName;
}

bool ZoTextureConfig::IsAllLoaded() const
{
    HOOK(this);
    // An empty list counts as loaded.
    return std::ranges::all_of(TextureArray, &MaterialTextureArray::Loaded);
}

void ZoTextureConfig::SetAgain(engine::Material& material) const
{
    // Entries still waiting are passed over; their textures come through OnTextureLoaded.
    for (const MaterialTextureArray& entry : TextureArray)
        if (const auto texture = mTextures.find(entry.TexturePathName);
            entry.Loaded && texture != mTextures.end() && material.Name().find(entry.MaterialName) != std::string::npos)
            material.Texture(entry.TextureName, texture->second.Get<engine::Texture>());
}

void ZoTextureConfig::First()
{
    HOOK_VOID(this);
    // Without entries there is nothing to wait for: the renderer is left as it is and OnShown is
    // not called.
    if (TextureArray.empty())
        return;
    mRenderer = FindRenderer();
    if (mRenderer)
        mRenderer->Enable(false);
    else
        ZoLogMan::LogError({"set render enable error :", Name()});

    for (MaterialTextureArray& entry : TextureArray)
    {
        entry.Loaded = false;
        // Entries with the same path share one request. Three entries with two different paths
        // lead to two requests.
        if (const auto [texture, isNew] = mTextures.try_emplace(entry.TexturePathName); isNew)
            texture->second.Request(entry.TexturePathName, {this, &ZoTextureConfig::OnTextureLoaded});
    }
}

void ZoTextureConfig::Destroyed()
{
    HOOK_VOID(this);
    mTextures.clear();
    TextureArray.clear();
    OnShown = nullptr;
}

void ZoTextureConfig::Describe(engine::Fields& f)
{
    f("TextureArray", TextureArray);
}

engine::Renderer* ZoTextureConfig::FindRenderer() const
{
    // The order decides when a node has several renderers: particles come before meshes, then
    // trails, then skinned meshes.
    for (engine::Renderer* const renderer :
         std::initializer_list<engine::Renderer*>{Get<engine::ParticleRenderer>(), Get<engine::MeshRenderer>(),
                                                  Get<engine::TrailRenderer>(), Get<engine::SkinnedMeshRenderer>()})
        if (renderer)
            return renderer;
    return nullptr;
}

void ZoTextureConfig::OnTextureLoaded(const std::string& path, engine::Object* asset)
{
    HOOK_VOID(this, path, asset);
    // When a texture does not come, its entries stay unmarked, and the renderer therefore stays
    // hidden.
    if (!asset || !mRenderer)
        return;
    for (engine::Material* const material : mRenderer->SharedMaterials())
        if (material)
            SetTexture(*material, path, *asset);
    if (!IsAllLoaded())
        return;
    mRenderer->Enable(true);
    // The callback is taken out before it runs, so a later call of this method cannot run it
    // again.
    std::exchange(OnShown, nullptr)();
}

void ZoTextureConfig::SetTexture(engine::Material& material, const std::string& path, engine::Object& asset)
{
    bool hasEntry = false;
    for (MaterialTextureArray& entry : TextureArray) // one texture may serve several properties
    {
        // An entry for "body" also matches a material named "body_01", because a part of the name
        // suffices.
        if (entry.TexturePathName != path || material.Name().find(entry.MaterialName) == std::string::npos)
            continue;
        hasEntry = true;
        // An entry is marked only if the material has the property. One fitting material is enough
        // to mark it.
        if (material.Has(entry.TextureName))
        {
            material.Texture(entry.TextureName, dynamic_cast<engine::Texture*>(&asset));
            entry.Loaded = true;
        }
        else
            ZoLogMan::LogError({"mat not has property by mat name: ", material.Name(), " texname: ", path});
    }
    if (!hasEntry)
        ZoLogMan::LogError({"get mat error by mat name: ", material.Name(), " texname: ", path});
}
