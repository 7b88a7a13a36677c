#pragma once

#include "engine/core/counted.h"

#include <string>
#include <vector>

/// One router on the way to a host.
struct TracertInfo
{
    std::string IP;
    int IPState = 0;                // as engine::Echo::Status
    std::int64_t RoundTripTime = 0; // ms
    bool IsOver = false, IsSave = false;
    bool Cancel = false; // an echo is never canceled: a released trace just doesn't take it down
    std::string Error{}; // of the echo to the router itself
};

/// Finds the way to a host by echoes with a growing time to live, up to five routers far.
class TraceRoute
{
public:
    TraceRoute();
    TraceRoute(const TraceRoute&) = delete;
    ~TraceRoute();

    /// Blocks. A host without an address is an engine::SocketError.
    static std::vector<TracertInfo> GetTraceRoute(const std::string& host);

    /// Traces in the background, from that time to live on. The routers are asked directly too, for a better time.
    void Tracert(const std::string& host, int ttl);
    void Release();
    bool IsDone() const;
    /// True ends the trace and keeps what it found.
    void IsDone(bool value);

    /// What the last trace of all has found so far. A background one that does not reach its host leaves nothing.
    static std::vector<TracertInfo> LstTracert();

private:
    class Trace;

    engine::Ref<Trace> mTrace;
};
