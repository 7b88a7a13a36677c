/*
 * Gets dialog layouts and other UI assets by path, from the resource manager when there is one and
 * otherwise from the built-in assets of CommonUtility. A layout passes through LoadAllRefrence
 * before it is handed out; GetUIAsset hands its asset to a callback, once CanLoadAsset has let the
 * path through. Callers of the plain methods give a bundle asset back with ReleaseUIAssets, while
 * the overloads with an AssetHold leave that to the hold.
 */
#include "ui/tools/zouitools.h"

#include "engine/widgets/events/eventdelegate.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/config/commonutility.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/assethold.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"
#include "ui/toolkit/uiresconfig.h"

namespace
{

engine::Ref<engine::Object> BuiltInUIAsset(const std::string& resPath)
{
    return CommonUtility::GetAsset(resPath, false);
}

bool IsInBundles(const std::string& resPath)
{
    const ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    return resources && resources->HasAsset(resPath);
}

engine::Ref<engine::Node> AsLoadedLayout(const engine::Ref<engine::Object>& asset)
{
    const engine::Ref<engine::Node> layout = engine::Cast<engine::Node>(asset);
    if (layout)
        UIResConfig::LoadAllRefrence(layout);
    return layout;
}

} // namespace

engine::Ref<engine::Node> ZoUITools::GetPanelPrefab(const std::string& resPath, bool fromBundle)
{
    HOOK(resPath, fromBundle);
    // IsInBundles is false without a resource manager, so behind this test the manager can be used
    // unchecked for a bundle path.
    if (resPath.empty() || (fromBundle && !IsInBundles(resPath)))
        return nullptr;
    if (!fromBundle)
        return AsLoadedLayout(BuiltInUIAsset(resPath));
    const engine::Ref<engine::Object> asset = ZoEngineRoot::ResMgr()->GetAsset(resPath);
    const engine::Ref<Node> layout = AsLoadedLayout(asset);
    if (asset && !layout) // the caller gets none, and so gives nothing back
        ReleaseUIAssets(resPath);
    return layout;
}

engine::Ref<engine::Node> ZoUITools::GetPanelPrefab(AssetHold& hold, const std::string& resPath, bool fromBundle)
{
    HOOK(hold, resPath, fromBundle);
    const std::string path = resPath; // it may be the hold's own
    if (fromBundle && IsInBundles(path))
        return AsLoadedLayout(hold.Load(path));
    // This way does not load through the hold, so the hold lets go of its former asset. For a
    // bundle path that IsInBundles has refused, the plain overload returns null and there is
    // nothing to give back.
    hold.Release();
    return GetPanelPrefab(path, fromBundle);
}

engine::Ref<engine::Node> ZoUITools::GetPrefab(const std::string& resPath, bool isPanel)
{
    HOOK(resPath, isPanel);
    return GetPanelPrefab(resPath, ZoEngineRoot::ResMgr() != nullptr);
}

engine::Ref<engine::Node> ZoUITools::GetPrefab(AssetHold& hold, const std::string& resPath)
{
    HOOK(hold, resPath);
    return GetPanelPrefab(hold, resPath, ZoEngineRoot::ResMgr() != nullptr);
}

void ZoUITools::ReleaseUIAssets(const std::string& resPath)
{
    HOOK_VOID(resPath);
    if (ZoResourceMan* resources = ZoEngineRoot::ResMgr(); resources && !resPath.empty())
        resources->ReleaseAsset(resPath);
}

bool ZoUITools::CanLoadAsset(const std::string& resPath)
{
    HOOK(resPath);
    if (resPath.empty() || resPath.starts_with(ATLAS_SOURCE_PATH))
        return false;
    // Paths under TEXTURES_PATH are held back just while IsLoadUITexture is off and ConstTextures
    // is there; then one of its entries must contain the path. The entry may be longer: "a/b" is
    // found in "x/a/b.png".
    if (!resPath.starts_with(TEXTURES_PATH) || IsLoadUITexture || !ConstTextures)
        return true;
    return std::ranges::any_of(*ConstTextures,
                               [&](const std::string& entry) { return entry.find(resPath) != std::string::npos; });
}

bool ZoUITools::GetAsset(const std::string& resPath, const AssetCallback& callback)
{
    HOOK(resPath, callback);
    ZoResourceMan* resources = ZoEngineRoot::ResMgr();
    return resources && resources->GetAsset(resPath, callback, LOADPRIORITY::HIGH);
}

bool ZoUITools::GetUIAsset(const std::string& resPath, const AssetCallback& callback)
{
    HOOK(resPath, callback);
    // A refused path still gets its callback, with null, so a caller waiting for it hears an
    // answer; the false result says that nothing is loaded.
    if (!CanLoadAsset(resPath))
    {
        callback(resPath, nullptr);
        return false;
    }
    if (ZoEngineRoot::ResMgr())
        return GetAsset(resPath, callback);
    // Without a resource manager the callback runs before this method returns, and the result is
    // true even if the asset is null.
    callback(resPath, BuiltInUIAsset(ZoLanguage::GetPathByCurLanguage(
                          resPath, ZoLanguage::ENUM_LANGUAGE_RES::LANGUAGE_RES_DEFAULT)));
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

bool ZoUITools::HasUIAsset(const std::string& resPath)
{
    HOOK(resPath);
    return CanLoadAsset(resPath) &&
           (ZoEngineRoot::ResMgr() ? IsInBundles(resPath) : BuiltInUIAsset(resPath) != nullptr);
}

bool ZoUITools::IsFullPath(const std::string& path)
{
    HOOK(path);
    return path.find('.') != std::string::npos;
}

void ZoUITools::ClearCache()
{
    HOOK_VOID();
    engine::WivelMath::ClearCache();
    engine::EventDelegate::ClearCache();
}
