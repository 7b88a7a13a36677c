#pragma once

#include "engine/web/webrequest.h"
#include "resources/assetcallbacks.h"
#include "resources/loadingqueue.h"

class ZoWWWLoading;

/// A request for one file.
struct ZoWWWLoadParam
{
    std::string Name;
    std::string EncodeBundlePathName; // what it is called where it lies, if that is another name
    LOADPRIORITY Priority = LOADPRIORITY::LOW;
    WWWLOAD_TYPE AssetType = WWWLOAD_TYPE::BYTES;
    bool FromStreamingAssets = false; // the application's own copy, whatever an update brought
    engine::Event<ZoWWWLoading&> LoadingCallAction{};
    float LoadTime = 0; // seconds that it took

    /// Adds a callback for when the request is over.
    void AddCallBack(const engine::Callback<void(ZoWWWLoading&)>& callback);
    void LoadingCallBack(ZoWWWLoading& loading);
};

/// One web request for a file. It works in its queue, or alone: begin it, and update it in each frame until it can be
/// destroyed.
class ZoWWWLoading : public engine::Counted
{
public:
    static inline std::int32_t MaxLoadTime = 15; // seconds

    LoadState State = LoadState::None;
    float LoadTime = 0; // real time at which it began

    const ZoWWWLoadParam& Param() const { return mParam; }
    void SetParam(ZoWWWLoadParam param);
    /// Empties this record for the next request.
    void Release();

    LOADPRIORITY Priority() const { return mParam.Priority; }
    bool IsLoading(const std::string& name) const;
    bool CanDestroy() const;
    /// Whether the whole file is there.
    bool IsValid() const;
    engine::WebRequest* WWWLoad() const { return mLoad; }

    void AddAssetCallBack(const AssetCallback& callback);
    bool ReleaseAssetCallBack(const AssetCallback& callback);
    void AssetCallBack(ZoAsset* asset);

    void LoadTimeLog() const;
    void BeginLoad();
    void Update();
    float Progress() const { return GetProgerss(); }
    float GetProgerss() const;

private:
    ZoWWWLoadParam mParam;
    AssetCallbacks mCallAction;
    engine::Ref<engine::WebRequest> mLoad;
    float mBeginLoadTime = 0; // seconds of game time since it began
};

/// Fetches files, one load for each name, beginning one in a tick.
class ZoWWWLoadingMan : public LoadingQueue<ZoWWWLoading>
{
public:
    ZoWWWLoadingMan() : LoadingQueue(3) {}

    ZoWWWLoading& AddLoader(ZoWWWLoadParam param);
    /// The request for a file; null when there is none.
    ZoWWWLoading* GetLoadingInMan(const std::string& name) const;

    void Tick();
    /// Drops every load.
    void Release();
};
