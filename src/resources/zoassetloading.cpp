/*
 * Carries one asset load from its parameters to its callbacks. SetParam ties the record to a
 * bundle, BeginLoad starts the request, and Update watches it until it is done or late. A late
 * load is tried again by TimeOut or ended there. Finish hands the result to the asset manager and
 * CallBack passes the asset on to those who wait. State guides all this: Update works only in
 * Loading, and Delete tells the queue to take the record out, after which Release empties it for
 * reuse.
 */
#include "resources/zoassetloading.h"

#include "diagnostics/zologman.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "foundation/zoenginefileutil.h"
#include "platform/platforminternal.h"
#include "resources/zoasset.h"
#include "resources/zoassetman.h"

bool ZoAssetLoadParam::IsAssetLoadParam(const std::string& path) const
{
    HOOK(this, path);
    return !path.empty() && Name == path;
}

void ZoAssetLoadParam::CollectParam(const ZoAssetLoadParam& other)
{
    HOOK_VOID(this, other);
    // An empty name matches nothing, so two empty parameter sets are never merged. For equal names
    // the higher value wins: NORMAL (1) and HIGH (2) give HIGH.
    if (!IsAssetLoadParam(other.Name))
        return;
    Priority = std::max(Priority, other.Priority);
    StayType = std::max(StayType, other.StayType);
    CallAction.Add(other.CallAction);
}

void ZoAssetLoadParam::AddCallBackAction(const AssetCallback& callback)
{
    HOOK_VOID(this, callback);
    CallAction.Add(callback);
}

bool ZoAssetLoadParam::ReleaseParam(const std::string& path, const AssetCallback& callback)
{
    HOOK(this, path, callback);
    return IsAssetLoadParam(path) && CallAction.Remove(callback);
}

engine::Ref<engine::AssetRequest> ZoAssetLoadParam::LoadAssetASynchronousFromBundle() const
{
    HOOK(this);
    return Bundle ? Bundle->LoadAssetAsync(Name) : nullptr;
}

void ZoAssetLoading::SetParam(ZoAssetLoadParam param)
{
    HOOK_VOID(this, param);
    mParam = std::move(param);
    // Release gives this reference back with the same name and record. A used record must
    // therefore be released before it gets new parameters.
    if (mParam.Bundle)
        mParam.Bundle->AddAssetReference(mParam.Name, this);
}

void ZoAssetLoading::Release()
{
    HOOK_VOID(this);
    if (mParam.Bundle)
    {
        // The request, the name and the bundle are all needed here, so the fields are cleared only
        // afterwards.
        mParam.Bundle->RemoveRequest(mLoadRequest);
        mParam.Bundle->ReleaseAssetReference(mParam.Name, this);
    }
    mParam = {};
    mLoadRequest = nullptr;
    mLoadCount = 0;
    mDelay = -1;
    State = LoadState::None;
}

void ZoAssetLoading::AddCallBackAndResetStayType(const AssetCallback& callback, ASSET_STAY_TYPE stayType)
{
    HOOK_VOID(this, callback, stayType);
    mParam.StayType = std::max(mParam.StayType, stayType);
    mParam.AddCallBackAction(callback);
}

bool ZoAssetLoading::IsBundleLoading() const
{
    HOOK(this);
    return mParam.Bundle->IsLoading();
}

bool ZoAssetLoading::IsBundleLoaded() const
{
    HOOK(this);
    // A loaded bundle is not enough, as its assets may need others from the bundles it depends on.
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
    return mParam.LoadAssetASynchronousFromBundle();
}

void ZoAssetLoading::BeginLoad()
{
    HOOK_VOID(this);
    State = LoadState::Loading;
    LoadTime = static_cast<float>(engine::Time::Real());
    // Each attempt gets the full time again. mLoadCount stays as it is, or the attempts would
    // never run out.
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
    if (IsAssetLoaded() && TickDelayLoadFinish())
        return Finish();
    // Despite its name this adds up the frame times of the present attempt. The artificial delay
    // counts towards the limit too.
    mBeginLoadTime += engine::Time::Frame();
    if (mBeginLoadTime >= static_cast<float>(LongestTime()))
        TimeOut();
}

bool ZoAssetLoading::TickDelayLoadFinish()
{
    HOOK(this);
    const float longest = PlatformInternal::AssetDelayLoadMaxRandomTime;
    if (longest <= 0 || !mParam.Bundle)
        return true;
    // Below zero means that no delay has been drawn yet, so the countdown must stop at exactly 0.
    // A draw of 0.5 with frames of 0.2 goes 0.5, 0.3, 0.1, 0 and lets the load finish on the
    // fourth call.
    mDelay = mDelay < 0 ? engine::Random::Float(0, longest) : std::max(0.0f, mDelay - engine::Time::Frame());
    return mDelay == 0;
}

void ZoAssetLoading::TimeOut()
{
    HOOK_VOID(this);
    static int frame = 0; // one a frame: the game waits for each, and many may be late at once
    // The frame number is shared by all records. One that is turned away keeps its elapsed time,
    // so it comes back here with its next Update.
    if (std::exchange(frame, engine::Time::FrameNumber()) == engine::Time::FrameNumber())
        return;
    ++mLoadCount;
    ZoLogMan::LogError({"asest loading dead link: ", mParam.Name, " is done: ", mLoadRequest->IsDone(), " progress: ",
                        mLoadRequest->Progress(), " loadcount: ", mLoadCount, " loadtime; ", mBeginLoadTime});
    // If MostAttempts() is 3, the first and second time-out start a new request and the third one
    // finishes.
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
    ZoAsset* const asset = mParam.AssetMan->AddAsset(mParam.Name, mLoadRequest ? mLoadRequest->Result() : nullptr);
    if (!asset && !mParam.Bundle)
        ZoLogMan::LogError({"editassetloading CallBack error:  path: ", mParam.Name,
                            " loadpath: ", ZoEngineFileUtil::GetResourcesLoadPathByName(mParam.Name)});
    CallBack(asset);
}

void ZoAssetLoading::CallBack(ZoAsset* asset)
{
    HOOK_VOID(this, asset);
    State = LoadState::Delete;
    // Set before the callbacks run, since one of them may give the asset back at once.
    if (asset)
        asset->SetStayType(mParam.StayType);
    // The name is copied because the delivery keeps only a reference to the path, which must stay
    // valid even if a callback leads to this record being emptied.
    mParam.CallAction.Call(std::string(mParam.Name), asset, HoldTogether());
}

bool ZoAssetLoading::IsLoading(const std::string& path) const
{
    HOOK(this, path);
    // A finished record no longer answers to its name, so the queue's Find does not attach new
    // callbacks to a load that has already called its own.
    return State != LoadState::Delete && mParam.IsAssetLoadParam(path);
}

bool ZoAssetLoading::IsAssetLoaded() const
{
    HOOK(this);
    // Done does not mean successful: a request that ended without an object also counts, and its
    // null result goes on to Finish.
    return mLoadRequest && mLoadRequest->IsDone();
}

bool ZoAssetLoading::CanDestroy() const
{
    HOOK(this);
    return State == LoadState::Delete;
}

bool ZoAssetLoading::ReleaseCallBack(const AssetCallback& callback)
{
    HOOK(this, callback);
    return mParam.ReleaseParam(mParam.Name, callback);
}

float ZoAssetLoading::GetProgerss() const
{
    HOOK(this);
    return mLoadRequest ? mLoadRequest->Progress() : 0;
}

void ZoAssetLoading::ResetParamInfo(const ZoAssetLoadParam& other, const AssetCallback& callback)
{
    HOOK_VOID(this, other, callback);
    mParam.CollectParam(other);
    // CollectParam ignores another asset's parameters, but this step does not check the name, so
    // the caller must have matched the record first.
    AddCallBackAndResetStayType(callback, other.StayType);
    ResetPriority();
}

void ZoAssetLoading::ResetPriority()
{
    HOOK_VOID(this);
    // The running request has its own copy of the priority. It is only raised, so a less urgent
    // request that joins does not slow the load.
    if (mLoadRequest && mLoadRequest->Priority() < static_cast<int>(mParam.Priority))
        mLoadRequest->Priority(static_cast<int>(mParam.Priority));
}
