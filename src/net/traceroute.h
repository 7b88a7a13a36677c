#pragma once

#include "engine/assets/echo.h"

#include <mutex>
#include <thread>
#include <vector>

/// One router on the way to a host.
struct TracertInfo
{
    std::string IP;
    engine::EchoStatus IPState = engine::EchoStatus::TIMED_OUT;
    std::int64_t RoundTripTime = 0; // ms
};

/// Finds the way to a host by echoes with a growing time to live, up to five routers far.
class TraceRoute
{
public:
    TraceRoute() = default;
    TraceRoute(const TraceRoute&) = delete;
    ~TraceRoute() { Stop(); }

    /// Blocks.
    static std::vector<TracertInfo> GetTraceRoute(const std::string& host);

    /// Traces in the background, from that time to live on. The routers are asked directly too, for a better time.
    void Tracert(const std::string& host, int ttl);
    void Release();
    bool IsDone() const { return mIsDone; }
    void IsDone(bool done) { mIsDone = done; }

    /// What the last trace of all has found so far. It is empty again when that did not reach its host.
    static std::vector<TracertInfo> LstTracert();

private:
    void Stop();
    void Run(const std::string& host, int ttl);
    /// False when the trace is over.
    bool ProcessNode(const engine::Echo& echo);

    std::atomic<bool> mIsDone = false;
    std::thread mThread;
};
