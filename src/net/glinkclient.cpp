/*
 * Keeps one session to the game server and passes its frames to a receiver and its events to a
 * callback. Connect closes the earlier session, drops its waiting frames and makes a new one. A
 * login then needs GenResponseParam before GenKeyExchangeNonce, because the keys are derived from
 * mNonce; after the exchange, Update sends the pings. Of the three locks, mEventLock orders the
 * events, mReceiverLock keeps the frames in order and mStateLock guards the session and wakes
 * Disconnect. When mStateLock is held together with one of the others, it is taken last.
 */
#include "net/glinkclient.h"

#include "diagnostics/zologman.h"
#include "engine/core/time.h"
#include "net/io/pollio.h"
#include "net/octets/octetsstreampool.h"

#include <chrono>
#include <sstream>
#include <thread>

namespace YELK
{

using Common::Octets;
using Common::OctetsStream;
using Common::OctetsStreamPool;

namespace
{

constexpr int TICKS_PER_KEEP_ALIVE = 15;
constexpr int LONGEST_DISCONNECT = 3000; // ms
constexpr int DISCONNECT_STEP = 100;     // ms

void Log(const LogText& text)
{
    ZoLogMan::LogMsg(text, true);
}

void LogError(const LogText& text)
{
    ZoLogMan::LogError(text, true);
}

std::string ThreadName()
{
    // A thread id has no direct conversion to a string, only stream output.
    std::ostringstream text;
    text << std::this_thread::get_id();
    return text.str();
}

} // namespace

std::atomic<std::int64_t (*)()> GLinkClient::runMilliSecond = &engine::Time::Milliseconds;

GLinkClient& GLinkClient::GetInstance()
{
    static GLinkClient& instance = *new GLinkClient; // the worker may outlive the statics
    return instance;
}

GLinkClient::GLinkClient() : mOutKey(engine::Make<Octets>()), mInKey(engine::Make<Octets>())
{
    Common::WatchDog::Attach(*this);
}

void GLinkClient::Attach(IOCallback callback)
{
    const std::lock_guard lock(mEventLock);
    mCallback = std::move(callback);
}

void GLinkClient::Receiver(engine::Ref<ProtocolReceiver> receiver)
{
    const std::lock_guard lock(mReceiverLock);
    mReceiver = std::move(receiver);
}

// The two locks are taken one after the other, never nested. Raise runs under mEventLock, so this
// waits for a handler that is running on another thread before it removes the callback.
void GLinkClient::Leave(const ProtocolReceiver& receiver)
{
    {
        const std::lock_guard lock(mEventLock);
        if (mCallback.Target() == &receiver)
            mCallback = nullptr;
    }
    const std::lock_guard lock(mReceiverLock);
    if (mReceiver.Identity() == &receiver)
        mReceiver = nullptr;
}

engine::Ref<IO::Session> GLinkClient::session() const
{
    const std::lock_guard lock(mStateLock);
    return mSession;
}

void GLinkClient::SetSession(engine::Ref<Session> session)
{
    const std::lock_guard lock(mStateLock);
    // The old session moves into the parameter, which is destroyed after the lock is released, so
    // its last reference is not dropped under mStateLock.
    std::swap(mSession, session);
    mClosed.notify_all();
}

bool GLinkClient::ResetSession(Session& ended)
{
    engine::Ref<Session> released; // after the lock
    const std::lock_guard lock(mStateLock);
    // A late end of an earlier session must not clear the state of the one that has replaced it.
    if (mSession != &ended)
        return false;
    std::swap(released, mSession);
    mOutKeyUpdated = false;
    mLinkState = 0;
    mClosed.notify_all();
    return true;
}

void GLinkClient::LinkState(int state)
{
    const std::lock_guard lock(mStateLock);
    mLinkState = state;
    mClosed.notify_all();
}

bool GLinkClient::Connect(const std::string& host, std::uint16_t port)
{
    {
        const std::lock_guard lock(mEventLock);
        CloseSession(session());
        SetSession(nullptr);
        // OnDelSession compares with mTold, so the session closed here ends without an event.
        mTold = nullptr;
        mOutKeyUpdated = false;
        mFramesBeforeNonce = -1;
        LinkState(1);
    }
    DropWaiting();
    return ConnectTo(host, port);
}

/// Drops the frames that an earlier connection has left. The new one would take them for its own, and its challenge for
/// a new one.
void GLinkClient::DropWaiting()
{
    engine::Ref<ProtocolReceiver> receiver;
    {
        const std::lock_guard lock(mReceiverLock);
        for (const auto& [type, frame] : std::exchange(mDelayed, {}))
            OctetsStreamPool::Release(frame);
        receiver = mReceiver;
    }
    // Called outside mReceiverLock, which is not recursive, so that the receiver may call back
    // into this client.
    if (receiver)
        receiver->ForgetConnection();
}

bool GLinkClient::ConnectTo(const std::string& host, std::uint16_t port)
try
{
    HostName(host);
    Port(port);
    const engine::Ref<Session> added = Protocol::Client(*this);
    if (!added)
        return false;
    IO::PollIO::Init();
    TellOfConnection(added);
    return session(); // also when a handler of its event has begun another one
}
catch (const std::exception& exception)
{
    Log(exception.what());
    return false;
}

void GLinkClient::Disconnect()
{
    LogError("Disconnect1");
    // Holding the session keeps its address from being reused, so the comparison in isOpen cannot
    // mistake a new session for this one.
    if (const engine::Ref<Session> closing = session())
    {
        LogError("Disconnect2");
        CloseSession(closing);
        LogError("Disconnect3");
        std::unique_lock lock(mStateLock);
        const auto isOpen = [&] { return mSession == closing || mLinkState != 0; }; // scripts may set the state
        for (int waited = DISCONNECT_STEP; isOpen(); waited += DISCONNECT_STEP)
        {
            mClosed.wait_for(lock, std::chrono::milliseconds(DISCONNECT_STEP), [&] { return !isOpen(); });
            LogError({"Disconnect loop ", waited});
            // The rounds with waited from 100 to 2900 go on waiting. The thirtieth, with 3000,
            // clears the state by hand if the link is still open, and that ends the loop as well.
            if (waited < LONGEST_DISCONNECT || !isOpen())
                continue;
            LogError("ssssssssssssssssssssss Disconnect and linkState != LinkState.CLOSED");
            mLinkState = 0;
            mOutKeyUpdated = false;
            mSession = nullptr;
            // This takes the lock of the session set while mStateLock is held, so mStateLock must
            // never be taken under that lock.
            Forget(closing);
        }
    }
    IO::PollIO::CloseIO();
}

bool GLinkClient::SendProtocol(Protocol& protocol)
{
    const engine::Ref<Session> current = session();
    if (!current)
        return false;
    if (Send(current, protocol))
        return true;
    LogError({"Protocol Send Error: ", protocol.getProtocolType()});
    return false;
}

bool GLinkClient::SendProtocolData(const engine::Ref<OctetsStream>& frame)
{
    return frame && Send(session(), frame);
}

void GLinkClient::CleanUnHandledProtocol()
{
    engine::Ref<ProtocolReceiver> receiver;
    {
        const std::lock_guard lock(mReceiverLock);
        receiver = mReceiver;
    }
    if (receiver)
        receiver->CleanUnHandledProtocols();
}

ResponseParam GLinkClient::GenResponseParam(const std::string& account, const std::string& password,
                                            const Octets& challenge)
{
    Octets credentials, more;
    credentials.set_string_single(account);
    more.set_string_single(password);
    credentials.insert(credentials.get_size(), more);
    // The key is the MD5 digest of account and password joined in that order, and the challenge is
    // the message. The result stays in mNonce, from which both session keys are made later.
    GenerateKey(*Common::Security::MD5Hash::Digest(credentials), challenge, mNonce);
    return {engine::Make<Octets>(mNonce), account};
}

Octets& GLinkClient::GenerateKey(const Octets& material, const Octets& nonce, Octets& target)
{
    Common::Security::HMAC_MD5Hash hash;
    hash.SetParameter(material);
    Octets message(nonce);
    hash.Update(message);
    return hash.Final(target);
}

// `nonce` goes in as the server's and comes out as the client's, so the caller has to send back
// what it holds after the call.
Octets& GLinkClient::GenKeyExchangeNonce(Octets& nonce, bool realDo)
{
    if (realDo)
    {
        // IsPinging holds the pings back while the total equals this number. With 7 frames counted
        // here, they stay away until the total moves on to 8.
        if (const engine::Ref<Session> current = session())
            mFramesBeforeNonce = current->FrameTotal();
        // The outgoing key needs the server's nonce, so it is made before the 16 random bytes
        // overwrite it. The incoming key is made from those bytes.
        GenerateKey(mNonce, nonce, *mOutKey);
        SetOSecurity(session(), "ARCFOURSECURITY", *mOutKey);
        Common::Security::Random().Update(nonce.reserve(16).resize(16));
        GenerateKey(mNonce, nonce, *mInKey);
        SetISecurity(session(), "DECOMPRESSARCFOURSECURITY", *mInKey);
    }
    // Set after the keys and the frame count, because the worker may start to ping as soon as it
    // sees this flag.
    mOutKeyUpdated = true;
    return nonce;
}

void GLinkClient::SetOutKeyExchange(bool realDo)
{
    if (realDo)
        SetOSecurity(session(), "ARCFOURSECURITY", *mOutKey);
    mOutKeyUpdated = true;
}

void GLinkClient::SetInKeyExchange(bool realDo)
{
    if (realDo)
        SetISecurity(session(), "DECOMPRESSARCFOURSECURITY", *mInKey);
}

bool GLinkClient::IsPinging() const
{
    const engine::Ref<Session> current = session();
    return current && mOutKeyUpdated && (mLinkState == 1 || mLinkState == 2) &&
           current->FrameTotal() != mFramesBeforeNonce;
}

void GLinkClient::Update()
{
    if (IsPinging())
        Send(session(), *engine::Make<PingCounter>(static_cast<float>(runMilliSecond.load()())));
    // Asked again, since the connection may have ended after the ping. Ticks 0, 15, 30 and so on
    // send a keep-alive; the count also runs on while there is no link.
    if (IsPinging() && mAliveCount % TICKS_PER_KEEP_ALIVE == 0)
        Send(session(), *engine::Make<KeepAlive>());
    ++mAliveCount;
}

void GLinkClient::OnRecvProtocol(Session& from, std::uint32_t type, const engine::Ref<OctetsStream>& frame)
{
    const std::lock_guard lock(mReceiverLock);
    // A frame of a session that has been replaced goes back to the pool, because no receiver will
    // take it over.
    if (!frame || session() != &from)
        return OctetsStreamPool::Release(frame);
    // The frame is queued even when there is a receiver, so that older ones go first: if A and B
    // are waiting when C arrives, the receiver gets A, B, C.
    mDelayed.emplace_back(type, frame);
    if (!mReceiver)
        return;
    // AddNewProtocol runs under mReceiverLock, so it must not call Receiver, Leave or
    // CleanUnHandledProtocol on the same thread.
    for (auto& [delayedType, delayed] : mDelayed)
        mReceiver->AddNewProtocol(delayedType, std::move(delayed));
    mDelayed.clear();
}

// The caller holds mEventLock. What the callback returns is ignored.
void GLinkClient::Raise(const char* name, Session& session, int event)
{
    if (!mCallback)
        return;
    Log({"IOCallback ", name, ", Thread: ", ThreadName()});
    try
    {
        mCallback(&session, event);
    }
    catch (const std::exception& exception) // the connection goes on
    {
        ZoLogMan::LogException(exception, true);
    }
}

void GLinkClient::OnAddSession(Session& added)
{
    Log("GLinkClient::OnAddSession");
    // No event yet: ConnectTo raises it through TellOfConnection after PollIO::Init.
    SetSession(&added);
}

/// Tells that a connection has begun. This comes only when the worker serves it, so that a handler can end it.
void GLinkClient::TellOfConnection(const engine::Ref<Session>& added)
{
    const std::lock_guard lock(mEventLock);
    // The session may have ended or been replaced already, and then its beginning is not told.
    if (session() != added)
        return;
    // Set before the event goes out. If the session ends during the handler, OnDelSession finds it
    // here, waits for the lock and raises its own event afterwards.
    mTold = added.Get();
    if (mLinkState == 1)
        Raise("EVENT_ADDSESSION", *added, EVENT_ADDSESSION);
}

void GLinkClient::OnDelSession(Session& removed)
{
    if (!ResetSession(removed))
        return Log("OnDelSession session != this.session");
    Log({"GLinkClient::OnDelSession ", removed.getPeerAddress().Text()});
    // Checked before the lock is taken, so that after a manual close the worker does not wait for
    // a handler that is itself waiting for the worker.
    if (removed.isCloseManually || mTold != &removed)
        return;
    const std::lock_guard lock(mEventLock);
    if (mTold == &removed) // else a new connection has begun meanwhile
        Raise("EVENT_DELSESSION", removed, EVENT_DELSESSION);
}

void GLinkClient::OnAbortSession(Session& aborted)
{
    if (const engine::Ref<Session> current = session())
        Log({"GLinkClient::OnAbortSession ", current->getPeerAddress().Text()});
    // Cleared before the event, so that the handler finds no session. An abort while the link
    // state is still 1 raises nothing.
    SetSession(nullptr);
    const std::lock_guard lock(mEventLock);
    if (mLinkState == 2)
        Raise("EVENT_ABORTSESSION", aborted, EVENT_ABORTSESSION);
}

} // namespace YELK
