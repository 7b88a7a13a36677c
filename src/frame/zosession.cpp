/*
 * Carries protocols and connection events from the network's worker to the script functions on the
 * main thread. The worker only appends to two queues under a spin lock; Tick empties them, events
 * first. Protocols move into a second queue that the main thread has to itself, so scripts can run
 * without the lock. mConnection and mNotYetOffered let the loops notice when a script has dropped
 * the queues or begun a new connection.
 */
#include "frame/zosession.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "frame/zomainframe.h"
#include "script/garbage.h"
#include "script/state.h"

#include <mutex>

using YELK::GLinkClient;
using YELK::Common::ProtocolDataPool;

// The functions are looked up in mTableSession, not in the parameter, which has been moved from by
// then. This needs the table to be declared before them.
ZoSession::ZoSession(script::Table tableSession)
    : mTableSession(std::move(tableSession)), mLuaFuncProcess(mTableSession.GetFunction("ProcessProtocol")),
      mLuaFuncNetEvent(mTableSession.GetFunction("OnNetworkEvent"))
{
    mNetManager.Attach({this, &ZoSession::NetworkCallback});
    mNetManager.Receiver(this);
}

void ZoSession::AddNewProtocol(std::uint32_t id, engine::Ref<YELK::Common::OctetsStream> data)
{
    HOOK_VOID(this, id, data);
    engine::Ref<ProtocolData> record = ProtocolDataPool::Get();
    record->prtclID = id;
    record->prtclStream = std::move(data);
    // The record is filled before the lock is taken, which keeps the time under the spin lock
    // short.
    const std::lock_guard lock(mQueueLocker);
    mQueNewProtocol.push_back(std::move(record));
}

int ZoSession::NetworkCallback(const engine::Ref<GLinkClient::Session>& session, int evt)
{
    HOOK(this, session, evt);
    const std::lock_guard lock(mQueueLocker);
    mQueNetworkEvent.push_back(evt);
    return 0;
}

void ZoSession::Tick(std::uint32_t reldeltime)
{
    HOOK_VOID(this, reldeltime);
    OnNetEvents();
    const ZoMainFrame* frame = ZoMainFrame::Get();
    const bool isLeaving = frame && frame->LogoutType() == ZoMainFrame::LOGOUT_TYPE::EXIT;
    if (mNetManager.LinkState() != 0 && !isLeaving)
        ProcessProtocols();
}

void ZoSession::OnNetEvents()
{
    HOOK_VOID(this);
    std::unique_lock lock(mQueueLocker);
    // The count is taken once, so events that arrive during the handlers wait for the next frame.
    // The queue is checked too, because a handler may clear it through ForgetConnection.
    for (std::size_t left = mQueNetworkEvent.size(); left > 0 && !mQueNetworkEvent.empty(); --left)
    {
        const int evt = mQueNetworkEvent.front();
        mQueNetworkEvent.pop_front();
        lock.unlock();
        OnNetEvent(evt);
        lock.lock();
    }
}

void ZoSession::OnNetEvent(int evt)
{
    HOOK_VOID(this, evt);
    if (!mTableSession)
        return;
    const int connection = mConnection;
    // Events and protocols have separate queues, so their order is restored here. Tick wouldn't do
    // it once the link state is 0.
    if (evt == GLinkClient::EVENT_DELSESSION)
        ProcessProtocols(); // they came before the connection went away
    if (connection == mConnection) // else a handler has begun the next one, which has not ended
        mLuaFuncNetEvent.Call(mTableSession, evt);
}

void ZoSession::TakeNewProtocols()
{
    const std::lock_guard lock(mQueueLocker);
    // Swapping is enough when nothing was postponed. Otherwise the new ones go behind, so the
    // postponed ones are offered first.
    if (mQueDelayProtocol.empty())
        return mQueDelayProtocol.swap(mQueNewProtocol);
    std::ranges::move(mQueNewProtocol, std::back_inserter(mQueDelayProtocol));
    mQueNewProtocol.clear();
}

void ZoSession::ProcessProtocols()
{
    HOOK_VOID(this);
    TakeNewProtocols();
    // Fixes the round's length. With A, B and C queued and B postponed, B goes to the back, the
    // count reaches 0 after C, and B is first in the next frame.
    mNotYetOffered = mQueDelayProtocol.size();
    std::size_t bytes = 0;
    while (mNotYetOffered > 0)
    {
        engine::Ref<ProtocolData> record = std::move(mQueDelayProtocol.front());
        mQueDelayProtocol.pop_front();
        --mNotYetOffered;
        const int connection = mConnection;
        // If the script began a new connection meanwhile, a postponed protocol belongs to the old
        // one and is released instead of queued again.
        if (ProcessProtocol(*record) == PrtclRet::POSTPONED && connection == mConnection)
        {
            if (record->prtclStream)
                record->prtclStream->set_position(0); // the script may have read some of it
            mQueDelayProtocol.push_back(std::move(record));
            continue;
        }
        if (record->prtclStream)
            bytes += 2 * static_cast<std::size_t>(record->prtclStream->get_capacity()); // scripts unpack a copy
        record->prtclStream = nullptr; // not for the pool: the script may have kept it
        ProtocolDataPool::Release(std::move(record));
    }
    script::CountGarbage(bytes);
}

int ZoSession::ProcessProtocol(ProtocolData& data)
try
{
    HOOK(this, data);
    return mLuaFuncProcess.Call<int>(mTableSession, data.prtclID, data.prtclStream);
}
catch (const script::Error& error)
{
    ZoLogMan::LogError({"ZoLuaSession Process Exception: id = ", data.prtclID, " : ", error.what()});
    engine::ReportException(); // the terminal shows no mere errors
    // The record is then released like a finished one, so a protocol that raises an error isn't
    // offered again.
    return PrtclRet::IGNORED;
}

void ZoSession::CleanUnHandledProtocols()
{
    HOOK_VOID(this);
    // Done before TakeNewProtocols, so protocols just arrived, which no script has seen, keep
    // their streams when they go to the pool.
    for (const engine::Ref<ProtocolData>& postponed : mQueDelayProtocol)
        postponed->prtclStream = nullptr; // the script may have kept it
    TakeNewProtocols();
    // A script may call this from inside ProcessProtocols. The loop there then ends instead of
    // reading from an empty queue.
    mNotYetOffered = 0;
    for (engine::Ref<ProtocolData>& record : std::exchange(mQueDelayProtocol, {}))
        ProtocolDataPool::Release(std::move(record));
}

void ZoSession::ForgetConnection()
{
    HOOK_VOID(this);
    // Raised before the queues are emptied; OnNetEvent and ProcessProtocols compare it to see that
    // what they hold is from the old connection.
    ++mConnection;
    CleanUnHandledProtocols();
    const std::lock_guard lock(mQueueLocker);
    mQueNetworkEvent.clear();
}

void ZoSession::Release()
{
    HOOK_VOID(this);
    ReleaseLuaFunction();
}

void ZoSession::ReleaseLuaFunction()
{
    HOOK_VOID(this);
    // Leaves the link before the script functions are disposed of, and the table goes last.
    // OnNetEvent checks the table before it calls anything.
    mNetManager.Leave(*this);
    CleanUnHandledProtocols();
    mLuaFuncProcess.Dispose();
    mLuaFuncNetEvent.Dispose();
    mTableSession.Dispose();
}
