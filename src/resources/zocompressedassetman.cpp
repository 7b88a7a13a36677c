/*
 * Gives out assets that lie in bundles, either on the spot or through a callback. Requests are
 * answered from the loaded assets where possible; otherwise the bundle is found and the asset is
 * loaded by LoadAsset or queued by LoadAssetAsyn behind the bundles it needs. A queued load of the
 * same path may exist when an asset is loaded at once, so the asset queue is then told of the
 * result.
 */
#include "resources/zocompressedassetman.h"

#include "diagnostics/zologman.h"
#include "frame/zoengineroot.h"
#include "resources/assetcallbacks.h"
#include "resources/zoassetloadingman.h"
#include "resources/zobundleloadingman.h"
#include "resources/zoresourceman.h"

using engine::Ref;

// True means that the request was accepted, not that the asset exists. A load at once that fails
// still gives true, and its callback receives null.
bool ZoCompressedAssetMan::GetAsset(const std::string& path, const AssetCallback& callback, ASSET_STAY_TYPE stayType,
                                    LOADPRIORITY priority, LOAD_ASYNC mode)
{
    HOOK(this, path, callback, stayType, priority, mode);
    if (path.empty())
        return false;
    if (ZoAsset* asset = GetLoadedAsset(path))
    {
        CallBackLoaded(*asset, callback, stayType, mode);
        return true;
    }
    ZoBundle* bundle = FindBundle(path);
    if (!bundle)
    {
        ZoLogMan::LogError({"there is no asset ", path});
        AssetCallbacks::Call(callback, path, nullptr);
        return false;
    }
    if (mode == LOAD_ASYNC::ASYNC)
    {
        LoadAssetAsyn(path, *bundle, callback, stayType, priority);
        return true;
    }
    if (ZoAsset* asset = LoadAsset(path, *bundle, "GetAssetInTime"))
    {
        // Others may be waiting for the same path in the queue. Their references are passed to the
        // asset before the callback runs.
        if (ZoAssetLoading* loading = ZoEngineRoot::ResMgr()->AssetLoadingMan().GetLoadAsset(path))
            loading->TakeReferences(*asset);
        CallBackLoaded(*asset, callback, stayType, mode);
    }
    else
        AssetCallbacks::Call(callback, path, nullptr);
    // Looked up again instead of using the pointer from above, because the callback may have
    // released the asset.
    if (ZoAsset* asset = GetLoadedAsset(path))
        ZoEngineRoot::ResMgr()->AssetLoadingMan().SetAssetLoaded(path, *asset);
    return true;
}

Ref<engine::Object> ZoCompressedAssetMan::LoadAssetSynchronous(const std::string& path, ASSET_STAY_TYPE stayType)
{
    HOOK(this, path, stayType);
    if (path.empty())
        return nullptr;
    if (ZoAsset* asset = GetLoadedAsset(path))
    {
        asset->SetStayType(stayType);
        return asset->GetAsset(true);
    }
    ZoBundle* bundle = FindBundle(path);
    if (!bundle)
    {
        ZoLogMan::LogError({"LoadAssetSynchronous of get bundle error: ", path});
        return nullptr;
    }
    ZoAsset* asset = LoadAsset(path, *bundle, "LoadAssetSynchronous");
    if (!asset)
        return nullptr;
    // The higher of the two stay types wins, so a request cannot lower what the bundle prescribes.
    asset->SetStayType(std::max(stayType, bundle->StayType));
    // Taken before the queue is told, so that the returned object stays alive even if those who
    // waited let go of the asset.
    const Ref<Object> object = asset->GetAsset(true);
    ZoEngineRoot::ResMgr()->AssetLoadingMan().SetAssetLoaded(path, *asset);
    return object;
}

// A bundle released here is still returned, now unloaded, and the caller loads it again. One that
// is referenced is left as it is, even when a bundle it needs is gone.
ZoBundle* ZoCompressedAssetMan::FindBundle(const std::string& path)
{
    HOOK(this, path);
    ZoBundle* bundle = GetBundle(path);
    // Where a bundle that it needs went first, its objects have lost what they had from there, and must be made anew.
    if (bundle && bundle->IsLoaded() && !bundle->IsReferenced() && !bundle->AreDependenciesLoaded())
        ReleaseBundle(*bundle);
    return bundle;
}

ZoAsset* ZoCompressedAssetMan::LoadAsset(const std::string& path, ZoBundle& bundle, const char* operation)
{
    HOOK(this, path, bundle, operation);
    ZoEngineRoot::ResMgr()->AssetLoadingMan().CheckAssetLoadingFinished(path);
    ZoAsset* asset = AddAsset(path, bundle.LoadAsset(path, *this));
    if (!asset)
        ZoLogMan::LogMsg(
            {operation, " of get asset from bundle error! bundlename: ", bundle.BundleName, " assetname: ", path});
    return asset;
}

void ZoCompressedAssetMan::LoadAssetAsyn(const std::string& path, ZoBundle& bundle, const AssetCallback& callback,
                                         ASSET_STAY_TYPE stayType, LOADPRIORITY priority)
{
    HOOK_VOID(this, path, bundle, callback, stayType, priority);
    // Marks the bundle as loading without starting it, so that the asset's request can be entered
    // first. If the load began earlier, it could end before anybody was entered as waiting for it.
    ZoEngineRoot::ResMgr()->BundleLoadingMan().PrepareAddLoader(bundle, *this, priority, LOAD_ASYNC::ASYNC);
    ZoAssetLoadingMan& queue = ZoEngineRoot::ResMgr()->AssetLoadingMan();
    ZoAssetLoadParam param{path, this, &bundle, priority, stayType};
    param.AddCallBackAction(callback);
    // The request goes where it will be noticed: through the bundle's load while there is one, to
    // an entry that already exists for the path, or straight to loading when all bundles are
    // there. What remains is, for example, a loaded bundle whose dependency is missing; its asset
    // is only prepared and waits.
    if (bundle.Loading)
        bundle.Loading->AddAssetCallBack(param);
    else if (ZoAssetLoading* const loading = queue.GetLoadAsset(path))
        loading->ResetParamInfo(param, nullptr);
    else if (bundle.IsLoaded() && bundle.AreDependenciesLoaded())
        queue.LoadAsset(param);
    else
        queue.PrepareLoadAsset(param);
    // Needed even when the bundle itself is loaded, since one of those it depends on may not be.
    LoadBundleAndDependencies(bundle, priority);
}

void ZoCompressedAssetMan::LoadDependencyBundles(const ZoBundle& bundle, LOADPRIORITY priority)
{
    HOOK_VOID(this, bundle, priority);
    for (const Ref<ZoBundle>& needed : bundle.GetDependencyBundles())
        ZoEngineRoot::ResMgr()->BundleLoadingMan().AddLoader(*needed, *this, priority);
}

bool ZoCompressedAssetMan::ReleaseAssetCallback(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    const ZoBundle* const bundle = GetLoadingBundleByAssetName(path);
    const bool waited = bundle ? bundle->Loading->ReleaseAssetCallBack(path, callback)
                               : ZoEngineRoot::ResMgr()->AssetLoadingMan().ReleaseAssetCallback(path, callback);
    // A callback can also be due in the next tick for an asset that is already loaded. That place
    // is searched only if the queue did not have it.
    return waited || ReleaseCallbackOfNextTick(path, callback);
}

bool ZoCompressedAssetMan::PreloadBundleAssets(const std::string& path, ASSET_STAY_TYPE stayType, ZoBundle& bundle,
                                               const AssetCallback& callback)
{
    HOOK(this, path, stayType, bundle, callback);
    // GetAsset makes no call for an empty path, so it is made here. Whoever counts the answers, as
    // the pretreatment does, would otherwise wait for ever.
    if (path.empty())
        AssetCallbacks::Call(callback, path, nullptr);
    return GetAsset(path, callback, stayType, LOADPRIORITY::NORMAL, LOAD_ASYNC::ASYNC);
}
