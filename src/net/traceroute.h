#pragma once

#include "engine/core/counted.h"

#include <string>
#include <vector>

/// One router on the way to a host.
struct TracertInfo
{
    std::string IP;
    int IPState = 0;                // a number of engine::Echo::Status
    std::int64_t RoundTripTime = 0; // milliseconds
    bool IsOver = false, IsSave = false;
    bool Cancel = false; // always false: an echo can't be canceled, and a trace that was released doesn't note it
    std::string Error{}; // the error of the echo to the router itself
};

/// Finds the way to a host by echo requests that get one router further each time. It goes up to five routers far.
class TraceRoute
{
public:
    TraceRoute();
    TraceRoute(const TraceRoute&) = delete;
    TraceRoute& operator=(const TraceRoute&) = delete;
    ~TraceRoute();

    /// Traces the way and waits for it. A host without an address throws engine::SocketError.
    static std::vector<TracertInfo> GetTraceRoute(const std::string& host);

    /// Traces the way in the background, from the router at `ttl` on. The routers are also asked directly, which gives
    /// a better time.
    void Tracert(const std::string& host, int ttl);
    void Release();
    bool IsDone() const;
    /// True ends the trace and keeps what it has found.
    void IsDone(bool value);

    /// What the last trace has found so far. A trace in the background that does not reach its host leaves nothing.
    static std::vector<TracertInfo> LstTracert();

private:
    class Trace;

    engine::Ref<Trace> mTrace;
};
