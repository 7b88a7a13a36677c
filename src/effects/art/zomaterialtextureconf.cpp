/*
 * Puts a material, loaded by its path, on the particle, mesh and trail renderers of the node.
 * Created collects the renderers, turns them off and sends the request. The answer arrives in
 * OnLoadTexture, which hands the material to the renderers and turns them on, or passes the
 * component to Destroy if there is no usable material or node. Destroyed gives up the hold on the
 * material and the path.
 */
#include "effects/art/zomaterialtextureconf.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

namespace
{

const auto registeredZoMaterialTextureConf = engine::Register<ZoMaterialTextureConf>("ZoMaterialTextureConf");

} // namespace

void ZoMaterialTextureConf::SetMatPathName(const std::string& path)
{
    HOOK_VOID(this, path);
    TexturePathName = path;
}

void ZoMaterialTextureConf::Created()
{
    HOOK_VOID(this);
    // Without a path the renderers are neither collected nor turned off, so they keep showing what
    // they have.
    if (TexturePathName.empty())
        return;
    // Both steps come before the request: if the answer came at once, turning the renderers off
    // afterwards would leave them hidden.
    SetRenderInfo();
    SetRenderEnable(false);
    mMaterial.Request(std::string(TexturePathName), {this, &ZoMaterialTextureConf::OnLoadTexture});
}

void ZoMaterialTextureConf::SetRenderInfo()
{
    HOOK_VOID(this);
    mRenderers = {Get<engine::ParticleRenderer>(), Get<engine::MeshRenderer>(), Get<engine::TrailRenderer>()};
}

void ZoMaterialTextureConf::SetRenderEnable(bool on)
{
    HOOK_VOID(this, on);
    for (const auto& renderer : mRenderers)
        if (renderer)
            renderer->Enable(on);
}

void ZoMaterialTextureConf::OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& object)
{
    HOOK_VOID(this, name, object);
    try
    {
        if (const auto material = engine::Cast<engine::Material>(object); material && GetNode())
        {
            for (const auto& renderer : mRenderers)
                if (renderer)
                    renderer->SharedMaterial(material);
            SetRenderEnable(true);
        }
        else
            ZoStelletUtil::Destroy(this);
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
}

void ZoMaterialTextureConf::Destroyed()
{
    HOOK_VOID(this);
    mMaterial.Release();
    TexturePathName.clear();
}

void ZoMaterialTextureConf::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("TexturePathName", TexturePathName);
}
