#include "resources/zoassetloading.h"

#include "diagnostics/zologman.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "platform/platforminternal.h"
#include "resources/zoasset.h"
#include "resources/zoassetman.h"

void ZoAssetLoading::SetParam(ZoAssetLoadParam param)
{
    HOOK_VOID(this, param);
    mParam = std::move(param);
    if (mParam.Bundle)
        mParam.Bundle->AddAssetReference(mParam.Name, this);
}

void ZoAssetLoading::Release()
{
    HOOK_VOID(this);
    if (mParam.Bundle)
    {
        mParam.Bundle->RemoveRequest(mLoadRequest);
        mParam.Bundle->ReleaseAssetReference(mParam.Name, this);
    }
    mParam = {};
    mCallAction = {};
    mLoadRequest = nullptr;
    mLoadCount = 0;
    mDelay = -1;
    State = LoadState::None;
}

void ZoAssetLoading::AddCallBackAndResetStayType(const AssetCallback& callback, ASSET_STAY_TYPE stayType)
{
    HOOK_VOID(this, callback, stayType);
    mParam.StayType = std::max(mParam.StayType, stayType);
    mCallAction.Add(callback);
}

bool ZoAssetLoading::IsBundleLoading() const
{
    HOOK(this);
    return mParam.Bundle->IsLoading();
}

bool ZoAssetLoading::IsBundleLoaded() const
{
    HOOK(this);
    return mParam.Bundle->IsLoaded() && mParam.Bundle->AreDependenciesLoaded();
}

bool ZoAssetLoading::CanLoad() const
{
    HOOK(this);
    return mParam.Bundle->CanLoadAsset();
}

engine::Ref<engine::AssetRequest> ZoAssetLoading::StartRequest()
{
    HOOK(this);
    return mParam.Bundle->LoadAssetAsync(mParam.Name);
}

void ZoAssetLoading::BeginLoad()
{
    HOOK_VOID(this);
    State = LoadState::Loading;
    mBeginLoadTime = 0;
    mLoadRequest = StartRequest();
    if (mLoadRequest)
        mLoadRequest->Priority(static_cast<int>(mParam.Priority));
    else
        Finish();
}

void ZoAssetLoading::Update()
{
    HOOK_VOID(this);
    if (State != LoadState::Loading)
        return;
    if (mLoadRequest->IsDone() && TickDelayLoadFinish())
        return Finish();
    mBeginLoadTime += engine::Time::Frame();
    if (mBeginLoadTime >= static_cast<float>(LongestTime()))
        TimeOut();
}

bool ZoAssetLoading::TickDelayLoadFinish()
{
    HOOK(this);
    const float longest = PlatformInternal::AssetDelayLoadMaxRandomTime;
    if (longest <= 0)
        return true;
    mDelay = mDelay < 0 ? engine::Random::Float(0, longest) : std::max(0.0f, mDelay - engine::Time::Frame());
    return mDelay == 0;
}

void ZoAssetLoading::TimeOut()
{
    HOOK_VOID(this);
    ++mLoadCount;
    ZoLogMan::LogError({"asest loading dead link: ", mParam.Name, " is done: ", mLoadRequest->IsDone(), " progress: ",
                        mLoadRequest->Progress(), " loadcount: ", mLoadCount, " loadtime; ", mBeginLoadTime});
    if (mLoadCount < MostAttempts())
        BeginLoad();
    else
        Finish();
}

void ZoAssetLoading::Finish()
{
    HOOK_VOID(this);
    State = LoadState::Delete; // callbacks may ask for the same asset
    if (mLoadRequest && mParam.Bundle && !mParam.Bundle->IsLoaded())
        ZoLogMan::LogMsg({"loading asset ", mParam.Name, " bundle is null: ", mParam.Bundle->BundleName});
    // Where the request is not done yet, reading its result waits for it.
    CallBack(mParam.AssetMan->AddAsset(mParam.Name, mLoadRequest ? mLoadRequest->Result() : nullptr));
}

void ZoAssetLoading::CallBack(ZoAsset* asset)
{
    HOOK_VOID(this, asset);
    State = LoadState::Delete;
    if (asset)
        asset->SetStayType(mParam.StayType);
    mCallAction.Call(std::string(mParam.Name), asset, HoldTogether());
}
