#include "net/traceroute.h"

#include "diagnostics/zologman.h"
#include "script/hook.h"

namespace
{

constexpr const char* DATA = "trypingaddress";
constexpr std::size_t MAX_TRY = 5;
constexpr int MAX_TIMEOUT_TIME = 5000; // ms

std::mutex listLock;
std::vector<TracertInfo> list;

const char* NameOf(engine::EchoStatus status)
{
    switch (status)
    {
    case engine::EchoStatus::SUCCESS:
        return "Success";
    case engine::EchoStatus::TIMED_OUT:
        return "TimedOut";
    case engine::EchoStatus::EXPIRED:
        return "TtlExpired";
    default:
        return "DestinationUnreachable";
    }
}

engine::Echo SendEcho(const std::string& host, int ttl, const std::atomic<bool>& canceled)
{
    return engine::Echo::Send({host, DATA, ttl, true, MAX_TIMEOUT_TIME}, canceled);
}

/// Returns how many there are now.
std::size_t Record(const engine::Echo& echo)
{
    const std::lock_guard lock(listLock);
    list.push_back({echo.address, echo.status, echo.milliseconds});
    return list.size();
}

void Clear()
{
    const std::lock_guard lock(listLock);
    list.clear();
}

} // namespace

std::vector<TracertInfo> TraceRoute::LstTracert()
{
    HOOK();
    const std::lock_guard lock(listLock);
    return list;
}

std::vector<TracertInfo> TraceRoute::GetTraceRoute(const std::string& host)
{
    HOOK(host);
    Clear();
    try
    {
        for (std::size_t hops = 0; hops < MAX_TRY;)
        {
            const engine::Echo echo = SendEcho(host, static_cast<int>(hops) + 1, false);
            if (echo.status == engine::EchoStatus::UNREACHABLE)
                break;
            const bool isThere = echo.status == engine::EchoStatus::SUCCESS;
            ZoLogMan::LogMsg({"tracertnode: 第", hops, " 点 ip: ", echo.address, " stat: ", NameOf(echo.status),
                              " roundtriptime: ", echo.milliseconds, " 是否到目的地：", isThere});
            hops = Record(echo);
            if (isThere)
                break;
        }
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
    }
    return LstTracert();
}

void TraceRoute::Tracert(const std::string& host, int ttl)
{
    HOOK_VOID(this, host, ttl);
    Release();
    mIsDone = false;
    mThread = std::thread([this, host, ttl] { Run(host, ttl); });
}

void TraceRoute::Release()
{
    HOOK_VOID(this);
    Stop();
    Clear();
}

void TraceRoute::Stop()
{
    mIsDone = true;
    if (mThread.joinable())
        mThread.join();
}

void TraceRoute::Run(const std::string& host, int ttl)
try
{
    while (ProcessNode(SendEcho(host, ttl++, mIsDone)))
        ;
    mIsDone = true;
}
catch (const std::exception& exception)
{
    ZoLogMan::LogException(exception, true);
    mIsDone = true;
}

bool TraceRoute::ProcessNode(const engine::Echo& echo)
{
    const bool isThere = echo.status == engine::EchoStatus::SUCCESS;
    engine::Echo node = echo;
    if (isThere || echo.status == engine::EchoStatus::EXPIRED)
        try
        {
            const engine::Echo direct = engine::Echo::Send({echo.address, DATA}, mIsDone);
            node.status = direct.status;
            node.milliseconds = direct.milliseconds;
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogException(exception, true);
        }
    if (mIsDone)
        return false;
    const std::size_t hops = Record(node);
    ZoLogMan::LogMsg({"tracertnode: 第", hops - 1, " 点 ip: ", node.address, " stat: ", NameOf(node.status),
                      " roundtriptime: ", node.milliseconds, " 是否到目的地：", isThere, " 是否取消：", false,
                      " 是否错误："},
                     true);
    if (!isThere && hops >= MAX_TRY)
        Clear();
    return !isThere && hops < MAX_TRY;
}
