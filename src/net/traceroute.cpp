/*
 * Finds the routers toward a host by sending echoes whose ttl grows by one. GetTraceRoute does
 * this on the caller's thread, while Tracert starts a detached thread that runs a Trace. Both put
 * what they find into one list that the whole process shares, under listLock. A running trace is
 * stopped by a flag, which it looks at between its echoes.
 */
#include "net/traceroute.h"

#include "diagnostics/zologman.h"
#include "engine/web/echo.h"
#include "script/hook.h"

#include <mutex>
#include <thread>

namespace
{

using engine::Echo;

constexpr const char* DATA = "trypingaddress";
constexpr std::size_t MAX_TRY = 5;

std::mutex listLock;
std::vector<TracertInfo> list;

const char* NameOf(int status)
{
    switch (status)
    {
    case Echo::SUCCESS:
        return "Success";
    case Echo::TIMED_OUT:
        return "TimedOut";
    case Echo::EXPIRED:
        return "TtlExpired";
    default:
        return "DestinationUnreachable";
    }
}

bool MayTrace(bool threadcall)
{
    const bool may = Echo::IsAllowed();
    if (!may)
        ZoLogMan::LogError("TraceRoute: this process has no right to send echoes", threadcall);
    return may;
}

} // namespace

/// A trace in the background. When it is released, it ends by itself after its last echo.
class TraceRoute::Trace : public engine::Counted
{
public:
    void Run(const std::string& host, int ttl)
    try
    {
        // The flag comes first, so a trace that has ended sends no further echo. Starting with a
        // ttl of 1, the echoes go out with 1, 2, 3 and so on.
        while (!mIsDone && MayTrace(true) && ProcessNode(Echo::Send(host, DATA, ttl++)))
            ;
        mIsDone = true;
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception, true);
        mIsDone = true;
    }

    void Release()
    {
        // ProcessNode tests the flag and appends under the same lock. Once this returns, the trace
        // adds nothing more unless IsDone(false) revives it.
        const std::lock_guard lock(listLock);
        mIsDone = mIsReleased = true;
    }
    void IsDone(bool value)
    {
        const std::lock_guard lock(listLock);
        mIsDone = value;
    }
    bool IsDone() const { return mIsDone; }

private:
    /// Notes one router. False when the trace is over.
    bool ProcessNode(Echo echo)
    {
        // Kept now, because the direct echo below overwrites the status: a router on the way that
        // answers it is listed with SUCCESS, not EXPIRED.
        const bool isThere = echo.status == Echo::SUCCESS;
        std::string error;
        if (isThere || echo.status == Echo::EXPIRED)
            try
            {
                const Echo direct = Echo::Send(echo.address, DATA);
                echo.status = direct.status;
                echo.milliseconds = direct.milliseconds;
            }
            catch (const std::exception& exception)
            {
                // A failed direct echo doesn't end the trace. The router keeps the status and time
                // of the first echo, and the error is noted with it.
                ZoLogMan::LogException(exception, true);
                error = exception.what();
            }
        // Taken only after the slow echoes, so that readers of the list don't wait for the
        // network. The trace may have been ended meanwhile, hence the new test.
        const std::lock_guard lock(listLock);
        if (mIsDone)
            return false;
        ZoLogMan::LogMsg({"tracertnode: 第", list.size(), " 点 ip: ", echo.address, " stat: ", NameOf(echo.status),
                          " roundtriptime: ", echo.milliseconds, " 是否到目的地：", isThere, " 是否取消：", false,
                          " 是否错误：", error},
                         true);
        list.push_back(
            {.IP = echo.address, .IPState = echo.status, .RoundTripTime = echo.milliseconds, .Error = error});
        if (!isThere && mIsReleased) // and a script has taken back that it is done
        {
            list.push_back({.IP = echo.address, .IPState = -1});
            return false;
        }
        // The first four routers let the trace go on. A fifth that isn't the host makes the size
        // 5, which ends the trace and empties the list.
        if (!isThere && list.size() < MAX_TRY)
            return true;
        if (!isThere)
            list.clear();
        return false;
    }

    std::atomic<bool> mIsDone = false;
    bool mIsReleased = false;
};

TraceRoute::TraceRoute() = default;

TraceRoute::~TraceRoute()
{
    if (mTrace)
        mTrace->Release();
}

std::vector<TracertInfo> TraceRoute::LstTracert()
{
    HOOK();
    const std::lock_guard lock(listLock);
    return list;
}

std::vector<TracertInfo> TraceRoute::GetTraceRoute(const std::string& host)
{
    HOOK(host);
    std::vector<TracertInfo> hops;
    bool isOver = !MayTrace(false);
    while (!isOver)
    {
        const Echo echo = Echo::Send(host, DATA, static_cast<int>(hops.size()) + 1);
        isOver = echo.status == Echo::SUCCESS;
        // After five routers a sixth echo still goes out with ttl 6. If it reaches the host, that
        // becomes the sixth entry; otherwise the five found so far are the result. An unreachable
        // answer is not listed.
        if (echo.status == Echo::UNREACHABLE || (!isOver && hops.size() == MAX_TRY))
            break;
        ZoLogMan::LogMsg({"tracertnode: 第", hops.size(), " 点 ip: ", echo.address, " stat: ", NameOf(echo.status),
                          " roundtriptime: ", echo.milliseconds, " 是否到目的地：", isOver});
        hops.push_back({echo.address, echo.status, echo.milliseconds});
    }
    const std::lock_guard lock(listLock);
    return list = hops;
}

void TraceRoute::Tracert(const std::string& host, int ttl)
{
    HOOK_VOID(this, host, ttl);
    // Ends the previous trace before the list is emptied, so that its late results can't mix with
    // the new ones.
    Release();
    mTrace = engine::Make<Trace>();
    // The thread holds its own reference, so the Trace outlives this object if need be.
    std::thread([trace = mTrace, host, ttl] { trace->Run(host, ttl); }).detach();
}

void TraceRoute::Release()
{
    HOOK_VOID(this);
    if (mTrace)
        mTrace->Release();
    const std::lock_guard lock(listLock);
    list.clear();
}

bool TraceRoute::IsDone() const
{
    HOOK(this);
    return mTrace && mTrace->IsDone();
}

void TraceRoute::IsDone(bool value)
{
    HOOK_VOID(this, value);
    // The flag can be set before any trace was started. This Trace never runs and only holds the
    // flag until Tracert replaces it.
    if (!mTrace)
        mTrace = engine::Make<Trace>();
    mTrace->IsDone(value);
}
