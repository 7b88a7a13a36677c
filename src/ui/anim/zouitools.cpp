/*
 * Decides whether a UI asset may be loaded and by which way, and builds node paths for names and
 * log lines. GetUIAsset first asks CanLoadAsset, then goes to the resource manager, or to the
 * built-in resources while there is no manager. The form with a hold takes the same decision, but
 * leaves the request to the hold when a manager can serve it.
 */
#include "ui/anim/zouitools.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/assethold.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

#include <unordered_map>

namespace
{

/// By instance id, so that it keeps no node in memory.
std::unordered_map<std::int32_t, std::string> msCachedHierarchys;

} // namespace

// Loading

bool ZoUITools::CanLoadAsset(const std::string& resPath)
{
    HOOK(resPath);
    if (resPath.empty() || resPath.starts_with(ATLAS_SOURCE_PATH))
        return false;
    // No list lets every texture through, while an empty list refuses all of TEXTURES_PATH as long
    // as the switch is off.
    if (!resPath.starts_with(TEXTURES_PATH) || IsLoadUITexture || !ConstTextures)
        return true;
    // The request has to be a part of an entry, so an entry that ends in "icon_10" also admits the
    // path that ends in "icon_1".
    return std::ranges::any_of(*ConstTextures,
                               [&](const std::string& entry) { return entry.find(resPath) != std::string::npos; });
}

bool ZoUITools::GetAsset(const std::string& resPath, const AssetCallback& callback)
{
    HOOK(resPath, callback);
    ZoResourceMan* resources = ZoEngineRoot::ResMgr();
    // Without a manager the answer is false and the callback is not called.
    return resources && resources->GetAsset(resPath, callback, LOADPRIORITY::HIGH);
}

bool ZoUITools::GetUIAsset(const std::string& resPath, const AssetCallback& callback)
{
    HOOK(resPath, callback);
    if (!CanLoadAsset(resPath))
    {
        // The callback has already run when false is returned, so a caller must not answer a
        // second time.
        callback(resPath, nullptr);
        return false;
    }
    if (ZoEngineRoot::ResMgr())
        return GetAsset(resPath, callback);
    const std::string local =
        ZoLanguage::GetPathByCurLanguage(resPath, ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_DEFAULT);
    // The callback gets the path that was asked for, not the one for the language. True is
    // returned even if nothing was found.
    callback(resPath, engine::Resources::Load(ZoEngineFileUtil::GetResourcesLoadPathByName(local)));
    return true;
}

bool ZoUITools::GetUIAsset(AssetHold& hold, const std::string& resPath, const AssetCallback& callback)
{
    HOOK(hold, resPath, callback);
    if (ZoEngineRoot::ResMgr() && CanLoadAsset(resPath))
        return hold.Request(resPath, callback, LOADPRIORITY::HIGH);
    const std::string path = resPath; // it may be the hold's own
    hold.Release();
    return GetUIAsset(path, callback);
}

// Names and log lines

std::string ZoUITools::GetHierarchy(engine::Node* node, bool useCache)
{
    HOOK(node, useCache);
    if (!node)
        return "";
    if (const auto known = msCachedHierarchys.find(node->InstanceId()); useCache && known != msCachedHierarchys.end())
        return known->second;
    std::string path = engine::WivelTools::GetHierarchy(node);
    // Done before the path is stored, so that cached and fresh answers are alike.
    std::erase(path, '"');
    if (useCache)
        msCachedHierarchys[node->InstanceId()] = path;
    return path;
}

void ZoUITools::LogException(const std::string& msg)
{
    HOOK_VOID(msg);
    ZoLogMan::LogException({"~~~~~~~~~~~~~~~~Fatal Error ! ", msg});
}
