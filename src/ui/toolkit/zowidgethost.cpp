/*
 * Answers the widget toolkit's requests by passing them to the client's shader finder, asset
 * loading, hierarchy paths and log. Install has to run before the toolkit can reach any of this.
 */
#include "ui/toolkit/zowidgethost.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/zoenginefileutil.h"
#include "resources/assethold.h"
#include "ui/toolkit/uishaderfinder.h"
#include "ui/tools/zouitools.h"

void ZoWidgetHost::Install()
{
    // The host is static because the toolkit keeps being served by it after this call; installing
    // again sets the same one.
    static ZoWidgetHost host;
    Current(&host);
}

engine::Shader* ZoWidgetHost::FindShader(const std::string& name)
{
    return UIShaderFinder::Find(name);
}

std::unique_ptr<engine::WidgetHost::HeldTexture> ZoWidgetHost::LoadTexture(const std::string& path)
{
    // Texture and hold live in one object, so the asset is given back when the caller drops the
    // result.
    struct FromContent : HeldTexture
    {
        AssetHold hold;
    };
    auto held = std::make_unique<FromContent>();
    // The result itself is not null even for an empty or failed path; only its texture is.
    if (path.empty())
        return held;
    held->texture = engine::Cast<engine::Texture2D>(held->hold.Load(path));
    if (!held->texture)
    {
        // An asset of another type would otherwise stay held for nothing while the built-in
        // resources are tried.
        held->hold.Release();
        held->texture = engine::Resources::Load<engine::Texture2D>(ZoEngineFileUtil::GetResourcesLoadPathByName(path));
    }
    return held;
}

void ZoWidgetHost::SetPosition(engine::Transform& transform, const engine::vec3& position)
{
    TransformExtensions::SetPosition(transform, position);
}

std::string ZoWidgetHost::PathOf(engine::Node* node)
{
    return ZoUITools::GetHierarchy(node, true);
}

void ZoWidgetHost::LogError(const std::string& text)
{
    ZoLogMan::LogError(text);
}

void ZoWidgetHost::LogException(const std::string& text)
{
    ZoLogMan::LogException(text);
}
