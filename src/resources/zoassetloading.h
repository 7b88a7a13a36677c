#pragma once

#include "engine/assets/assetrequest.h"
#include "resources/assetcallbacks.h"
#include "resources/zobundle.h"

/// A request for one asset.
struct ZoAssetLoadParam
{
    std::string Name;
    ZoAssetMan* AssetMan = nullptr; // the manager that keeps the asset
    engine::Ref<ZoBundle> Bundle;   // null for one of the built-in resources
    LOADPRIORITY Priority = LOADPRIORITY::NORMAL;
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    LOAD_ASYNC Mode = LOAD_ASYNC::ASYNC; // SYNC: a built-in one begins without waiting for its turn
    AssetCallbacks CallAction{};

    bool IsAssetLoadParam(const std::string& path) const;
    /// Another request for the same asset: the higher priority and the longer stay count, and its callbacks wait too.
    void CollectParam(const ZoAssetLoadParam& other);
    /// Adds a callback. One that is there already is still called only once.
    void AddCallBackAction(const AssetCallback& callback);
    /// Withdraws a callback. False when it does not wait for the path.
    bool ReleaseParam(const std::string& path, const AssetCallback& callback);
    /// Starts to load the asset. Null when the bundle is not loaded.
    engine::Ref<engine::AssetRequest> LoadAssetASynchronousFromBundle() const;
};

/// The load of one asset out of a bundle, for everybody who waits for the asset. While it lasts, the bundle is needed.
class ZoAssetLoading : public engine::Counted
{
public:
    static inline std::int32_t MaxLoadTime = 10; // seconds

    LoadState State = LoadState::None;
    float LoadTime = 0; // real time at which it began

    void SetParam(ZoAssetLoadParam param);
    /// Empties this record for the next load.
    void Release();

    LOADPRIORITY Priority() const { return mParam.Priority; }
    bool IsLoading(const std::string& path) const;
    /// Whether the engine has done its part.
    bool IsAssetLoaded() const;
    bool CanDestroy() const;

    void AddCallBackAndResetStayType(const AssetCallback& callback, ASSET_STAY_TYPE stayType);
    bool ReleaseCallBack(const AssetCallback& callback);
    /// Called when somebody else has loaded the asset: takes references for those who wait here, since the other one's
    /// callback runs first.
    void TakeReferences(ZoAsset& asset) { mParam.CallAction.TakeReferences(asset); }

    void ResetParamInfo(const ZoAssetLoadParam& other, const AssetCallback& callback);
    void ResetPriority();

    /// Whether its bundle, or one that the bundle needs, is still loading.
    bool IsBundleLoading() const;
    bool IsBundleLoaded() const;
    /// False while the bundle has too many requests.
    bool CanLoad() const;

    void BeginLoad();
    void Update();
    float Progress() const { return GetProgerss(); }
    float GetProgerss() const;
    /// Ends the load, and calls back with the asset or with null.
    void CallBack(ZoAsset* asset);

protected:
    virtual engine::Ref<engine::AssetRequest> StartRequest();
    virtual std::int32_t LongestTime() const { return MaxLoadTime; }
    virtual std::int32_t MostAttempts() const { return 1; }
    /// Whether all callbacks together hold the asset once.
    virtual bool HoldTogether() const { return false; }

    ZoAssetLoadParam mParam;

private:
    bool TickDelayLoadFinish();
    void TimeOut();
    void Finish();

    engine::Ref<engine::AssetRequest> mLoadRequest;
    float mBeginLoadTime = 0; // seconds of game time since it began
    std::int32_t mLoadCount = 0;
    float mDelay = -1; // what is left of the developers' delay; below 0 until it is drawn
};
