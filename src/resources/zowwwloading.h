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
    engine::Callback<void(ZoWWWLoading& loading)> LoadingCallAction; // when it is over
};

/// A file on its way by web request. Works in its queue, or alone: begin it, and update it each frame until it can be
/// destroyed.
class ZoWWWLoading : public engine::Counted
{
public:
    static inline std::int32_t MaxLoadTime = 15; // seconds

    LoadState State = LoadState::None;

    const ZoWWWLoadParam& Param() const { return mParam; }
    void SetParam(ZoWWWLoadParam param) { mParam = std::move(param); }
    /// Makes it as new.
    void Release();

    LOADPRIORITY Priority() const { return mParam.Priority; }
    bool IsLoading(const std::string& name) const { return !CanDestroy() && mParam.Name == name; }
    bool CanDestroy() const { return State == LoadState::Delete || State == LoadState::Dead; }
    /// Whether the whole file is there.
    bool IsValid() const { return mLoad && mLoad->IsDone() && mLoad->Error().empty() && mLoad->Content(); }
    engine::WebRequest* WWWLoad() const { return mLoad; }

    void AddAssetCallBack(const AssetCallback& callback) { mCallAction.Add(callback); }
    bool ReleaseAssetCallBack(const AssetCallback& callback) { return mCallAction.Remove(callback); }
    void AssetCallBack(ZoAsset* asset);

    void BeginLoad();
    void Update();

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
    /// Null when it is not on its way.
    ZoWWWLoading* GetLoadingInMan(const std::string& name) const;

    void Tick();
    /// Drops every load.
    void Release();
};
