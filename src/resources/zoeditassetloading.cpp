/*
 * Loads built-in resources through asynchronous requests of the engine. LoadAsset joins a load
 * that exists for the path or puts a new one among those that wait, and Tick updates the running
 * loads and begins waiting ones while CanBegin allows it.
 */
#include "resources/zoeditassetloading.h"

#include "engine/assets/resources.h"
#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

void ZoEditAssetLoadParam::AddCallBackAction(const AssetCallback& callback)
{
    HOOK_VOID(this, callback);
    CallAction.Add(callback);
}

void ZoEditAssetLoading::ResetCallBackAndStayType(const AssetCallback& callback, ASSET_STAY_TYPE stayType)
{
    HOOK_VOID(this, callback, stayType);
    AddCallBackAndResetStayType(callback, stayType);
}

engine::Ref<engine::AssetRequest> ZoEditAssetLoading::StartRequest()
{
    HOOK_OVER(ZoAssetLoading::StartRequest(), this);
    return engine::Resources::LoadAsync(ZoEngineFileUtil::GetResourcesLoadPathByName(mParam.Name));
}

ZoEditAssetLoading* ZoEditAssetLoadingMan::GetLoadAsset(const std::string& path) const
{
    HOOK(this, path);
    // Running loads are searched before waiting ones.
    ZoEditAssetLoading* loading = Find(mLstLoading, path);
    return loading ? loading : Find(mLstWaiting, path);
}

void ZoEditAssetLoadingMan::LoadAsset(const ZoEditAssetLoadParam& param)
{
    HOOK_VOID(this, param);
    Record loading = GetLoadAsset(param.Name);
    if (!loading)
    {
        loading = NewLoading();
        loading->SetParam(param);
        Wait(loading);
    }
    loading->ResetParamInfo(param, nullptr);
    // A synchronous request takes its load out of the waiting list and begins it at once, without
    // asking CanBegin. When nothing is erased the load is running already, and must not begin
    // twice.
    if (param.Mode == LOAD_ASYNC::SYNC && std::erase(mLstWaiting, loading) > 0)
    {
        mLstLoading.push_back(loading);
        loading->BeginLoad();
    }
}

void ZoEditAssetLoadingMan::BeginLoad()
{
    HOOK_VOID(this);
    while (!mLstWaiting.empty())
        BeginFirst();
}

bool ZoEditAssetLoadingMan::ReleaseAssetCallback(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    ZoEditAssetLoading* loading = GetLoadAsset(path);
    return loading && loading->ReleaseCallBack(callback);
}

void ZoEditAssetLoadingMan::Tick()
{
    HOOK_VOID(this);
    // Running loads are updated first, so that a place that becomes free can be filled in the same
    // tick.
    UpdateUntilOneEnds();
    SortLoader();
    while (CanBegin())
        BeginFirst();
}

void ZoEditAssetLoadingMan::Release()
{
    HOOK_VOID(this);
    DropAll(mLstWaiting);
    DropAll(mLstLoading);
}
