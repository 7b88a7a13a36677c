#include "resources/zowwwloading.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "resources/zoasset.h"
#include "resources/zowwwutil.h"

void ZoWWWLoading::Release()
{
    HOOK_VOID(this);
    if (mLoad)
        mLoad->Abort();
    mLoad = nullptr;
    mParam = {};
    mCallAction = {};
    mBeginLoadTime = 0;
    State = LoadState::None;
}

void ZoWWWLoading::AssetCallBack(ZoAsset* asset)
{
    HOOK_VOID(this, asset);
    mCallAction.Call(std::string(mParam.Name), asset);
}

void ZoWWWLoading::BeginLoad()
{
    HOOK_VOID(this);
    State = LoadState::Loading;
    const std::string& name = mParam.EncodeBundlePathName.empty() ? mParam.Name : mParam.EncodeBundlePathName;
    mLoad = ZoWWWUtil::CreateWWW(name, mParam.FromStreamingAssets);
}

void ZoWWWLoading::Update()
{
    HOOK_VOID(this);
    if (State != LoadState::Loading)
        return;
    mBeginLoadTime += engine::Time::Frame();
    if (mLoad->IsDone())
        State = LoadState::Delete;
    else if (mBeginLoadTime >= static_cast<float>(MaxLoadTime))
    {
        ZoLogMan::LogError({"dead link: ", mParam.Name});
        State = LoadState::Dead;
    }
    if (CanDestroy())
        mParam.LoadingCallAction(*this);
}

ZoWWWLoading& ZoWWWLoadingMan::AddLoader(ZoWWWLoadParam param)
{
    HOOK_REF(this, param);
    const Record loading = NewLoading();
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
