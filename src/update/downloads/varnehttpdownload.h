#pragma once

#include "engine/core/component.h"
#include "engine/web/webrequest.h"

/// One download that uses the engine's web requests.
class ZoHttpDownloadParam : public engine::Counted
{
public:
    using Callback = engine::Callback<void(ZoHttpDownloadParam& param)>;

    std::string URL, LocalPath;
    std::int64_t ResponseCode = -1; // 200 when the whole file is written
    std::int32_t Timeout = 240;     // the longest time without a byte, in seconds
    Callback OnProgress, OnFinish;
    engine::WebRequest::Watcher OnBlock;
    engine::Ref<engine::WebRequest> Request; // set while it runs

    float Progress() const { return mProgress; }
    void Reset();
    void Release();
    void OnTick();
    void FinishDownLoad();

private:
    float mProgress = 0;
};

/// Downloads several files at the same time, over many frames.
class VarneHttpDownload : public engine::Component
{
public:
    static constexpr char cObjName[] = "VarneHttpDownload";

    /// The instance, which is made when first needed, on a node that outlives scene changes.
    static VarneHttpDownload* Instance();
    static void Release();

    /// Starts a download. Null without an address or a path. It never finishes inside this call.
    engine::Ref<engine::RunningSteps> StartDownLoad(const engine::Ref<ZoHttpDownloadParam>& param);
    /// Stops a download without any callback.
    static void StopDownloadCoroutin(engine::RunningSteps* handle);

    void EachFrame();

private:
    static engine::Steps DownloadToLocal(engine::Ref<ZoHttpDownloadParam> param);
    static engine::Steps Download(engine::Ref<ZoHttpDownloadParam> param);
    static std::int64_t ResponseCodeOf(const engine::WebRequest& request, const std::string& localPath);

    static engine::Ref<VarneHttpDownload> sInstance;
    std::vector<engine::Ref<ZoHttpDownloadParam>> mDownloadParams;
};
