/*
 * Queues the loads of assets and hands each result to those who wait. A record whose bundle is
 * still loading sits in mLstPreparing, moves to mLstWaiting once OnLoadBundle finds the bundle
 * loaded, and is started by Tick when there is room. OnLoadBundle and SetAssetLoaded run
 * callbacks, so a record leaves the preparing and waiting lists before it calls back.
 */
#include "resources/zoassetloadingman.h"

#include "frame/zoengineroot.h"
#include "resources/zocompressedassetman.h"
#include "resources/zodlcman.h"
#include "resources/zoresourceman.h"

ZoAssetLoading& ZoAssetLoadingMan::LoadAsset(ZoAssetLoadParam param)
{
    HOOK_REF(this, param);
    // No search for the same path is made here. To keep one load for each path, a caller has to
    // ask GetLoadAsset first.
    const Record record = NewLoading();
    record->SetParam(std::move(param));
    Wait(record);
    return *record;
}

ZoAssetLoading& ZoAssetLoadingMan::PrepareLoadAsset(ZoAssetLoadParam param)
{
    HOOK_REF(this, param);
    const Record record = NewLoading();
    record->SetParam(std::move(param));
    mLstPreparing.push_back(record);
    return *record;
}

ZoAssetLoading* ZoAssetLoadingMan::GetLoadAsset(const std::string& path) const
{
    HOOK(this, path);
    for (const Records* records : {&mLstLoading, &mLstWaiting, &mLstPreparing})
        if (ZoAssetLoading* record = Find(*records, path))
            return record;
    return nullptr;
}

bool ZoAssetLoadingMan::ReleaseAssetCallback(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    ZoAssetLoading* const loading = GetLoadAsset(path);
    return loading && loading->ReleaseCallBack(callback);
}

void ZoAssetLoadingMan::OnLoadBundle()
{
    HOOK_VOID(this);
    Records failed;
    std::erase_if(mLstPreparing,
                  [&](const Record& record)
                  {
                      if (record->IsBundleLoading())
                          return false;
                      const bool isReady = record->IsBundleLoaded();
                      if (isReady)
                          Wait(record);
                      else
                          failed.push_back(record);
                      return isReady;
                  });
    // Each stays in the list until its turn, so that its callbacks can still be withdrawn.
    for (const Record& record : failed)
    {
        // A callback of an earlier failure may have taken this record out already, for example
        // through Release. It must not be called back or dropped a second time.
        if (std::erase(mLstPreparing, record) == 0)
            continue;
        record->CallBack(nullptr);
        Drop(record);
    }
}

void ZoAssetLoadingMan::CheckAssetLoadingFinished(const std::string& path) const
{
    HOOK_VOID(this, path);
    if (const ZoAssetLoading* loading = Find(mLstLoading, path); loading && loading->IsAssetLoaded())
        ZoLogMan::LogError({"CheckBundleLoadingFinished assetLoading, assetPathName = ", path});
}

void ZoAssetLoadingMan::SetAssetLoaded(const std::string& path, ZoAsset& asset)
{
    HOOK_VOID(this, path, asset);
    const Record record = GetLoadAsset(path);
    if (!record)
        return;
    // The sum is 1 for a record that was still preparing or waiting, and 0 for one that has begun.
    const bool isLoading = std::erase(mLstPreparing, record) + std::erase(mLstWaiting, record) == 0;
    ZoLogMan::LogError({"CancelAsynLoadingCallbackSuccess , assetloading, asset name = ", path});
    record->CallBack(&asset);
    if (!isLoading) // else it leaves with the next tick
        Drop(record);
}

void ZoAssetLoadingMan::Tick()
{
    HOOK_VOID(this);
    UpdateLoading();
    // Nothing new begins while a bundle is due to be closed. TickUnLoadBundle waits until no asset
    // is loading, so the running loads have to run out first.
    if (!CanBegin() || ZoEngineRoot::ResMgr()->DLCMan().CompressedAssetMan().HasUnloadBundle())
        return;
    // Sorted just before the start, since only the front record is tried. With a limit of 5 and 3
    // running, at most 2 begin.
    SortLoader();
    // The first one holds up all others until its bundle takes it.
    for (std::int32_t room = MaxLoadingNum - GetDownLoadingCount();
         room > 0 && !mLstWaiting.empty() && mLstWaiting.front()->CanLoad(); --room)
        BeginFirst();
}

void ZoAssetLoadingMan::Release()
{
    HOOK_VOID(this);
    DropAll(mLstPreparing);
    DropAll(mLstWaiting);
    DropAll(mLstLoading);
}
