#pragma once

#include "engine/core/component.h"
#include "engine/web/webrequest.h"

/// One download through the engine's web requests.
class ZoHttpDownloadParam : public engine::Counted
{
public:
    using Callback = engine::Callback<void(ZoHttpDownloadParam& param)>;

    std::string URL, LocalPath;
    std::int64_t ResponseCode = -1; // 200 means that the whole file is written
    std::int32_t Timeout = 240;     // s without a byte
    Callback OnProgress, OnFinish;
    engine::WebRequest::Watcher OnBlock;
    engine::Ref<engine::WebRequest> Request; // while it runs

    float Progress() const { return mProgress; }
    void Reset();
    void Release();
    void OnTick();
    void FinishDownLoad();

private:
    float mProgress = 0;
};

/// Fetches files side by side, across frames.
class VarneHttpDownload : public engine::Component
{
public:
    static constexpr char cObjName[] = "VarneHttpDownload";

    /// Made on first use, on a node of its own that outlives scenes.
    static VarneHttpDownload* Instance();
    static void Release();

    /// None without an address or a path. It never finishes inside this call.
    engine::Ref<engine::RunningSteps> StartDownLoad(const engine::Ref<ZoHttpDownloadParam>& param);
    /// Nobody is called back.
    static void StopDownloadCoroutin(engine::RunningSteps* handle);

    void EachFrame();

private:
    static engine::Steps DownloadToLocal(engine::Ref<ZoHttpDownloadParam> param);
    static engine::Steps Download(engine::Ref<ZoHttpDownloadParam> param);
    static std::int64_t ResponseCodeOf(const engine::WebRequest& request, const std::string& localPath);

    static engine::Ref<VarneHttpDownload> sInstance;
    std::vector<engine::Ref<ZoHttpDownloadParam>> mDownloadParams;
};
