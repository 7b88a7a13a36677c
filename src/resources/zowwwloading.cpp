/*
 * Carries web requests from the waiting list to their callbacks. A tick of the queue updates the
 * running loads and begins at most one new one. A load ends when its request is done or its time
 * is up, and then runs LoadingCallAction, whose receiver passes the asset on through
 * AssetCallBack.
 */
#include "resources/zowwwloading.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "resources/zoasset.h"
#include "resources/zowwwutil.h"

void ZoWWWLoadParam::AddCallBack(const engine::Callback<void(ZoWWWLoading&)>& callback)
{
    HOOK_VOID(this, callback);
    LoadingCallAction += callback;
}

void ZoWWWLoadParam::LoadingCallBack(ZoWWWLoading& loading)
{
    HOOK_VOID(this, loading);
    // The event is moved out before it runs, so it runs once and survives a callback that releases
    // this record.
    std::exchange(LoadingCallAction, {})(loading);
}

void ZoWWWLoading::Release()
{
    HOOK_VOID(this);
    if (mLoad)
        mLoad->Abort();
    mLoad = nullptr;
    mParam = {};
    mCallAction = {};
    // The timer must restart at zero: with 14 seconds left over, the next request would have only
    // one.
    LoadTime = mBeginLoadTime = 0;
    State = LoadState::None;
}

void ZoWWWLoading::AssetCallBack(ZoAsset* asset)
{
    HOOK_VOID(this, asset);
    // The name is copied because a callback may release this record and so empty mParam.
    mCallAction.Call(std::string(mParam.Name), asset);
}

void ZoWWWLoading::BeginLoad()
{
    HOOK_VOID(this);
    if (mParam.Priority == LOADPRIORITY::HIGHEST)
        ZoLogMan::LogMsg({"load www BeginLoad ", mParam.Name, " use time: ", LoadTime});
    State = LoadState::Loading;
    // Holds the starting moment; Update later puts the duration into the parameter's own LoadTime.
    LoadTime = static_cast<float>(engine::Time::Real());
    const std::string& name = mParam.EncodeBundlePathName.empty() ? mParam.Name : mParam.EncodeBundlePathName;
    mLoad = ZoWWWUtil::CreateWWW(name, mParam.FromStreamingAssets);
}

void ZoWWWLoading::Update()
{
    HOOK_VOID(this);
    if (State != LoadState::Loading)
        return;
    mBeginLoadTime += engine::Time::Frame();
    // Asked before the time limit, so a file that arrives in the last frame still counts. A
    // request that ended with an error also gets here, and IsValid tells them apart.
    if (mLoad->IsDone())
    {
        mParam.LoadTime = static_cast<float>(engine::Time::Real()) - LoadTime;
        State = LoadState::Delete;
    }
    else if (mBeginLoadTime >= static_cast<float>(MaxLoadTime))
    {
        ZoLogMan::LogError({"dead link: ", mParam.Name});
        State = LoadState::Dead;
    }
    // Runs for both endings, and only once, as the state is no longer Loading.
    if (CanDestroy())
        mParam.LoadingCallBack(*this);
}

ZoWWWLoading& ZoWWWLoadingMan::AddLoader(ZoWWWLoadParam param)
{
    HOOK_REF(this, param);
    const Record loading = NewLoading();
    // The parameter is set before queuing, because name lookup and priority read it.
    loading->SetParam(std::move(param));
    Wait(loading);
    return *loading;
}

ZoWWWLoading* ZoWWWLoadingMan::GetLoadingInMan(const std::string& name) const
{
    HOOK(this, name);
    ZoWWWLoading* loading = Find(mLstWaiting, name);
    return loading ? loading : Find(mLstLoading, name);
}

void ZoWWWLoadingMan::Tick()
{
    HOOK_VOID(this);
    // Ended loads are handled first, then the waiting ones are sorted before BeginFirst picks one.
    UpdateUntilOneEnds();
    SortLoader();
    if (CanBegin())
        BeginFirst();
}

void ZoWWWLoadingMan::Release()
{
    HOOK_VOID(this);
    DropAll(mLstWaiting);
    DropAll(mLstLoading);
}

void ZoWWWLoading::SetParam(ZoWWWLoadParam param)
{
    HOOK_VOID(this, param);
    mParam = std::move(param);
}

bool ZoWWWLoading::IsLoading(const std::string& name) const
{
    HOOK(this, name);
    // An ended load no longer matches, even while its record still exists.
    return !CanDestroy() && mParam.Name == name;
}

bool ZoWWWLoading::CanDestroy() const
{
    HOOK(this);
    return State == LoadState::Delete || State == LoadState::Dead;
}

bool ZoWWWLoading::IsValid() const
{
    HOOK(this);
    return mLoad && mLoad->IsDone() && mLoad->Error().empty() && mLoad->Content();
}

void ZoWWWLoading::AddAssetCallBack(const AssetCallback& callback)
{
    HOOK_VOID(this, callback);
    mCallAction.Add(callback);
}

bool ZoWWWLoading::ReleaseAssetCallBack(const AssetCallback& callback)
{
    HOOK(this, callback);
    return mCallAction.Remove(callback);
}

float ZoWWWLoading::GetProgerss() const
{
    HOOK(this);
    // Gives 0 before BeginLoad and after Release, when there is no request.
    return mLoad ? mLoad->Progress() : 0;
}

void ZoWWWLoading::LoadTimeLog() const
{
    HOOK_VOID(this);
    ZoLogMan::LogMsg({"load www ", mParam.Name, " use time: ", mParam.LoadTime});
}
