/*
 * Holds the loaded assets by path and the open bundles by name, and lets go of them when their use
 * ends. Tick frees at most one asset and one bundle, then runs the callbacks that were put off,
 * while OnLeaveScene frees all that is unused in one go and Release frees even what is in use.
 * Asset records are recycled: Drop empties one into mLstCachedAsset and NewAsset takes it out
 * again. A bundle points back to its manager through Keeper, so ReleaseBundle works from another
 * manager too.
 */
#include "resources/zoassetman.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "foundation/files/zotextfile.h"
#include "frame/zoengineroot.h"
#include "resources/assetcallbacks.h"
#include "resources/zoassetloadingman.h"
#include "resources/zobundleloadingman.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

using engine::Ref;

// Assets

ZoAsset* ZoAssetMan::GetLoadedAsset(const std::string& path) const
{
    HOOK(this, path);
    const auto found = mDicLoadedAsset.find(path);
    return found == mDicLoadedAsset.end() ? nullptr : found->second.Identity();
}

ZoAsset* ZoAssetMan::AddAsset(const std::string& path, const Ref<Object>& object)
{
    HOOK(this, path, object);
    if (!object)
        return nullptr;
    // The first object stays. A second one for the same path is logged and ignored, and the caller
    // gets the asset that is there.
    if (ZoAsset* loaded = GetLoadedAsset(path))
    {
        ZoLogMan::LogError({"这是什么情况，请程序查看！assetname = ", path});
        return loaded;
    }
    ZoBundle* bundle = GetBundle(path);
    // Only logged: the asset is still kept, with a null bundle.
    if (!bundle && ZoEngineRoot::LoadFromBundle())
        ZoLogMan::LogError({"这是什么情况，请程序查看！no bundle, assetname = ", path});

    const Ref<ZoAsset> asset = NewAsset();
    // The name has to be there before SetAsset, which may need it to read the object.
    // AddAssetToDic uses the opposite order to prevent just that.
    asset->SetAssetName(path, bundle);
    if (asset->SetAsset(object))
        return mDicLoadedAsset.emplace(path, asset).first->second.Identity();
    // The record never entered the map, so it can go straight back for reuse.
    Drop(asset);
    return nullptr;
}

ZoAsset* ZoAssetMan::AddAssetToDic(const std::string& name, const Ref<Object>& object)
{
    HOOK(this, name, object);
    // Unlike in AddAsset, a name that is already taken is no error here: the existing asset is
    // returned without a log.
    if (!object || HasAssetInLoadedDic(name))
        return object ? GetLoadedAsset(name) : nullptr;
    const Ref<ZoAsset> asset = NewAsset();
    asset->SetAsset(object); // before it has a name by which the object would be read
    asset->SetAssetName(name, nullptr);
    return mDicLoadedAsset.emplace(name, asset).first->second.Identity();
}

std::vector<Ref<ZoAsset>> ZoAssetMan::AssetsWhere(bool (*fits)(const ZoAsset&)) const
{
    std::vector<Ref<ZoAsset>> found;
    for (const auto& [path, asset] : mDicLoadedAsset)
        if (fits(*asset))
            found.push_back(asset);
    return found;
}

Ref<ZoAsset> ZoAssetMan::NewAsset()
{
    if (mLstCachedAsset.empty())
        return engine::Make<ZoAsset>();
    Ref<ZoAsset> asset = std::move(mLstCachedAsset.back());
    mLstCachedAsset.pop_back();
    return asset;
}

// Does not touch mDicLoadedAsset; the caller takes the entry out. The record is emptied first
// because NewAsset hands it out as it is.
void ZoAssetMan::Drop(const Ref<ZoAsset>& asset)
{
    asset->Release();
    mLstCachedAsset.push_back(asset);
}

bool ZoAssetMan::ReleaseAssetReference(const std::string& path, bool releaseNow)
{
    HOOK(this, path, releaseNow);
    const auto found = mDicLoadedAsset.find(path);
    if (found == mDicLoadedAsset.end())
        return false;
    found->second->ReleaseAssetReference();
    // The extracted node lives until the end of the statement, so the reference passed to Drop
    // stays valid although the map has let go of the entry.
    if (releaseNow && found->second->CanRelease(true))
        Drop(mDicLoadedAsset.extract(found).mapped());
    // True means that the path was loaded, not that the asset is gone.
    return true;
}

void ZoAssetMan::SaveLoadedAssets(ZoTextFile& file) const
{
    HOOK_VOID(this, file);
    for (const auto& [path, asset] : mDicLoadedAsset)
        asset->SaveLoadedAssets(file);
}

// Callbacks

void ZoAssetMan::CallBackLoaded(ZoAsset& asset, const AssetCallback& callback, ASSET_STAY_TYPE stayType,
                                LOAD_ASYNC mode)
{
    HOOK_VOID(this, asset, callback, stayType, mode);
    // The stay type is set even when there is no callback to call.
    asset.SetStayType(stayType);
    if (!callback)
        return;
    // GetAsset(true) takes the reference now, not when the callback runs, so the asset cannot
    // become idle while it waits for the tick. The direct call gets its own copy of the name,
    // since the callback may release the asset that owns it.
    if (mode == LOAD_ASYNC::ASYNC)
        InvokeAssetLoadedCallbackNextFrame(asset.AssetName(), asset.GetAsset(true), callback);
    else
        AssetCallbacks::Call(callback, std::string(asset.AssetName()), asset.GetAsset(true));
}

void ZoAssetMan::InvokeAssetLoadedCallbackNextFrame(const std::string& path, const Ref<Object>& object,
                                                    const AssetCallback& callback)
{
    HOOK_VOID(this, path, object, callback);
    mAssetCallbackLst.push_back({path, object, callback});
}

bool ZoAssetMan::ReleaseCallbackOfNextTick(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    // Path and callback must both match, and one call withdraws one entry: a callback that was
    // queued twice for a path still runs once.
    const auto found = std::find_if(mAssetCallbackLst.begin(), mAssetCallbackLst.end(),
                                    [&](const ZoAssetCallbackData& data)
                                    { return data.assetPathName == path && data.callback == callback; });
    if (found == mAssetCallbackLst.end())
        return false;
    *found = {}; // callbacks may be running, and their places must stay
    return true;
}

void ZoAssetMan::TickInvokeAssetLoadedCallback()
{
    HOOK_VOID(this);
    // An index is used because a callback may append and move the whole vector. The size is read
    // again on each pass, so callbacks added during the loop run in this same tick.
    for (std::size_t i = 0; i < mAssetCallbackLst.size(); ++i) // which grows with what callbacks ask for
    {
        // Taken out before the call, so that the data survives a change of the vector and
        // ReleaseCallbackOfNextTick no longer finds an entry that is already running.
        const ZoAssetCallbackData data = std::exchange(mAssetCallbackLst[i], {});
        AssetCallbacks::Call(data.callback, data.assetPathName, data.asset);
    }
    mAssetCallbackLst.clear();
}

// Bundles

ZoBundle* ZoAssetMan::GetBundle(const std::string& path) const
{
    HOOK(this, path);
    return mParent.BundleMap().GetBundleByAssetName(path);
}

void ZoAssetMan::LoadBundleAndDependencies(ZoBundle& bundle, LOADPRIORITY priority, LOAD_ASYNC mode)
{
    HOOK_VOID(this, bundle, priority, mode);
    ZoBundleLoadingMan& queue = ZoEngineRoot::ResMgr()->BundleLoadingMan();
    // The bundle is announced first, then what it needs is requested, and only then is it queued
    // itself. The mode applies to this bundle alone and is not passed on to its dependencies.
    queue.PrepareAddLoader(bundle, *this, priority, mode);
    mParent.CompressedAssetMan().LoadDependencyBundles(bundle, priority);
    queue.AddLoader(bundle, *this, priority, mode);
}

void ZoAssetMan::AddLoadingBundle(ZoBundle& bundle, ZoBundleLoading& loading)
{
    HOOK_VOID(this, bundle, loading);
    // The load that came first stays in place, because those who wait for the bundle look it up
    // through this pointer.
    if (bundle.Loading)
        ZoLogMan::LogError({"load bundle error: ", bundle.BundleName,
                            " has already add to loadingdic by load asset: ", bundle.BundleName});
    else
        bundle.Loading = &loading;
}

void ZoAssetMan::AddLoadedBundle(ZoBundle& bundle)
{
    HOOK_VOID(this, bundle);
    mDicLoadedBundle.emplace(bundle.BundleName, &bundle);
    // ReleaseBundle follows this pointer to find the map that holds the bundle.
    bundle.Keeper = this;
}

void ZoAssetMan::ReleaseInLoadBundleError(ZoBundle& bundle)
{
    HOOK_VOID(this, bundle);
    if (bundle.Loading)
        bundle.Loading->Release();
}

void ZoAssetMan::ReleaseBundle(ZoBundle& bundle)
{
    HOOK_VOID(this, bundle);
    // The map may hold the last reference, and both the name used to erase and the later Release
    // need the bundle alive.
    const Ref<ZoBundle> keep = &bundle;
    // Read before the bundle's Release, which sets Keeper to null.
    if (bundle.Keeper)
        bundle.Keeper->mDicLoadedBundle.erase(bundle.BundleName);
    bundle.Release();
}

ZoBundle* ZoAssetMan::FindBundleToUnload() const
{
    HOOK(this);
    ZoBundle* oldest = nullptr;
    // Picks the bundle that has been free longest: of two that are past the delay, with FreeTime
    // 100 and 120, the first is returned.
    for (const auto& [name, bundle] : mDicLoadedBundle)
        if (bundle->CanUnLoad(false) && (!oldest || bundle->FreeTime < oldest->FreeTime))
            oldest = bundle;
    return oldest;
}

// Letting go

void ZoAssetMan::Tick()
{
    HOOK_VOID(this);
    // Callbacks run last, so what they release is seen by the two freeing steps in the next tick
    // at the earliest.
    TickAsset();
    TickUnLoadBundle();
    TickInvokeAssetLoadedCallback();
}

void ZoAssetMan::TickAsset()
{
    HOOK_VOID(this);
    const double now = engine::Time::Real();
    // Zero means that the clock has not started. If the first tick comes at 50 and
    // ReleaseAssetTime is 1, the first search is made at 51 or later.
    if (mLastClearTime == 0)
        mLastClearTime = now;
    if (now - mLastClearTime < ReleaseAssetTime)
        return;
    mLastClearTime = now;
    // One asset at most for each interval, in the map's order and not by age. With an interval of
    // 1 second, 20 idle assets take about 20 seconds.
    const auto idle = std::find_if(mDicLoadedAsset.begin(), mDicLoadedAsset.end(),
                                   [](const auto& entry) { return entry.second->CanRelease(false); });
    if (idle != mDicLoadedAsset.end())
        Drop(mDicLoadedAsset.extract(idle).mapped());
}

void ZoAssetMan::TickUnLoadBundle()
{
    HOOK_VOID(this);
    // The counterpart is in ZoAssetLoadingMan::Tick, which begins no new loads while a bundle of
    // the compressed asset manager is due.
    if (ZoEngineRoot::ResMgr()->AssetLoadingMan().HasAssetsLoading())
        return;
    if (ZoBundle* bundle = FindBundleToUnload())
        ReleaseBundle(*bundle);
}

void ZoAssetMan::OnLeaveScene()
{
    HOOK_VOID(this);
    // Assets go before bundles, since a bundle does not become free while a loaded asset is
    // entered in it.
    std::erase_if(mDicLoadedAsset,
                  [this](const auto& entry)
                  {
                      if (!entry.second->CanRelease(true))
                          return false;
                      Drop(entry.second);
                      return true;
                  });
    // Release is called directly because ReleaseBundle would erase from this map during the pass.
    // One pass is enough for dependencies as well: a bundle withdraws from them when it becomes
    // free, not when it is closed.
    std::erase_if(mDicLoadedBundle,
                  [](const auto& entry)
                  {
                      if (!entry.second->CanUnLoad(true))
                          return false;
                      entry.second->Release();
                      return true;
                  });
    ZoAsset::UnLoadUnUsedAssets();
}

void ZoAssetMan::Release()
{
    HOOK_VOID(this);
    // The map is emptied before the first Release, so nothing that a release sets off can disturb
    // the loop or find a half-released entry.
    for (const auto& [path, asset] : std::exchange(mDicLoadedAsset, {}))
        asset->Release();
    for (const auto& [name, bundle] : std::exchange(mDicLoadedBundle, {}))
        bundle->Release();
    mLstCachedAsset.clear();
    // Callbacks that are still waiting are discarded without being called.
    mAssetCallbackLst.clear();
    ZoAsset::UnLoadUnUsedAssets();
}

bool ZoAssetMan::HasUnloadBundle() const
{
    HOOK(this);
    return FindBundleToUnload();
}

std::size_t ZoAssetMan::GetLoadedBundleCount() const
{
    HOOK(this);
    return mDicLoadedBundle.size();
}

bool ZoAssetMan::HasAssetInLoadedDic(const std::string& path) const
{
    HOOK(this, path);
    return mDicLoadedAsset.contains(path);
}

bool ZoAssetMan::HasAssetLoaded(const std::string& path) const
{
    HOOK(this, path);
    return HasAssetInLoadedDic(path);
}

std::vector<engine::Ref<ZoAsset>> ZoAssetMan::GetRefAssetLst() const
{
    HOOK(this);
    return AssetsWhere([](const ZoAsset& asset) { return asset.GetReference() > 0; });
}

std::vector<engine::Ref<ZoAsset>> ZoAssetMan::GetStayAssetLst() const
{
    HOOK(this);
    return AssetsWhere([](const ZoAsset& asset) { return asset.AssetStayType() == ASSET_STAY_TYPE::GAME_LIFE; });
}

ZoBundle* ZoAssetMan::GetBundleByIndex(std::int32_t index) const
{
    HOOK(this, index);
    return mParent.BundleMap().GetBundleByIndex(index);
}

ZoBundle* ZoAssetMan::GetLoadedBundle(const std::string& name) const
{
    HOOK(this, name);
    const auto found = mDicLoadedBundle.find(name);
    return found == mDicLoadedBundle.end() ? nullptr : found->second.Get();
}

ZoBundle* ZoAssetMan::GetLoadingBundle(const std::string& name) const
{
    HOOK(this, name);
    // Asks the parent by name, so a bundle that loads for another manager is found too.
    // GetLoadedBundle sees only what this manager keeps.
    ZoBundle* bundle = mParent.GetBundleByBundleName(name);
    return bundle && bundle->Loading ? bundle : nullptr;
}

bool ZoAssetMan::InLoadedDic(const std::string& name) const
{
    HOOK(this, name);
    return GetLoadedBundle(name);
}

bool ZoAssetMan::InLoadingBundle(const std::string& name) const
{
    HOOK(this, name);
    return GetLoadingBundle(name);
}

ZoBundleLoading* ZoAssetMan::GetBundleLoading(const std::string& name) const
{
    HOOK(this, name);
    const ZoBundle* bundle = GetLoadingBundle(name);
    return bundle ? bundle->Loading : nullptr;
}

ZoBundle* ZoAssetMan::GetLoadedBundleByAssetName(const std::string& path) const
{
    HOOK(this, path);
    const ZoBundle* bundle = GetBundle(path);
    // Also null when the bundle is open but kept by another manager.
    return bundle ? GetLoadedBundle(bundle->BundleName) : nullptr;
}

ZoBundle* ZoAssetMan::GetLoadingBundleByAssetName(const std::string& path) const
{
    HOOK(this, path);
    ZoBundle* bundle = GetBundle(path);
    return bundle && bundle->Loading ? bundle : nullptr;
}
