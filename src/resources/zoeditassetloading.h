#pragma once

#include "resources/loadingqueue.h"
#include "resources/zoassetloading.h"

/// A request for a built-in resource.
struct ZoEditAssetLoadParam : ZoAssetLoadParam
{
    void AddCallBackAction(const AssetCallback& callback);
};

/// The load of one of the application's built-in resources.
class ZoEditAssetLoading : public ZoAssetLoading
{
public:
    static inline std::int32_t MaxLoadTime = 4;        // seconds for each attempt
    static constexpr std::int32_t MAX_LOAD_COUNT = 50; // attempts after the first one

    void ResetCallBackAndStayType(const AssetCallback& callback, ASSET_STAY_TYPE stayType);

protected:
    engine::Ref<engine::AssetRequest> StartRequest() override;
    std::int32_t LongestTime() const override { return MaxLoadTime; }
    std::int32_t MostAttempts() const override { return MAX_LOAD_COUNT + 1; }
    bool HoldTogether() const override { return true; }
};

/// Loads built-in resources, one load for each path.
class ZoEditAssetLoadingMan : public LoadingQueue<ZoEditAssetLoading>
{
public:
    ZoEditAssetLoadingMan() : LoadingQueue(3) {}

    /// Loads a built-in resource. Whoever asks for a path that is being loaded waits with the others.
    void LoadAsset(const ZoEditAssetLoadParam& param);
    bool ReleaseAssetCallback(const std::string& path, const AssetCallback& callback);

    /// Begins all loads that wait, however many are running.
    void BeginLoad();
    void Tick();
    /// Drops every load.
    void Release();

private:
    ZoEditAssetLoading* GetLoadAsset(const std::string& path) const;
};
