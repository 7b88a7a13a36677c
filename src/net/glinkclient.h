#pragma once

#include "engine/core/callback.h"
#include "net/gmanager.h"
#include "net/session.h"

#include <atomic>
#include <condition_variable>

namespace YELK
{

/// The game's end of the link. It queues what arrives until the main thread has time for it.
class ProtocolReceiver : public engine::Counted
{
public:
    /// Takes a received frame, on the network's worker. The receiver now owns the frame, and has to give it back to the
    /// pool.
    virtual void AddNewProtocol(std::uint32_t id, engine::Ref<Common::OctetsStream> data) = 0;
    /// Gives back everything that is queued. Called on the main thread.
    virtual void CleanUnHandledProtocols() = 0;
    /// Called when a new connection begins. What is left of an earlier one would be taken for its own.
    virtual void ForgetConnection() {}
};

struct ResponseParam
{
    engine::Ref<Common::Octets> response;
    std::string accountname;
};

/// The one connection to the game server. Scripts connect, log in, exchange the keys and send frames on the main
/// thread; received frames and events come on the network's worker. It never connects again by itself.
class GLinkClient : public IO::GManager, public engine::Watched
{
public:
    using Session = IO::Session;
    using IOCallback = engine::Callback<int(const engine::Ref<Session>&, int)>;

    static constexpr int EVENT_ADDSESSION = 1;
    static constexpr int EVENT_DELSESSION = 2;
    static constexpr int EVENT_ABORTSESSION = 3;
    static constexpr int EVENT_PINGRETURN = 4;
    static constexpr int EVENT_DISCONNECT = 5;

    static GLinkClient& GetInstance();

    /// Sets who is told of events: one callback at a time, on any thread.
    void Attach(IOCallback callback);
    void Detach() { Attach(nullptr); }
    /// Sets who gets the frames. Without a receiver, frames wait for the next one.
    void Receiver(engine::Ref<ProtocolReceiver> receiver);
    /// Sends no more frames and events to this receiver. If another one has taken its place, that one stays.
    void Leave(const ProtocolReceiver& receiver);

    /// Connects and waits for it. False when there is no connection in the end. One that was never made causes no
    /// event.
    bool Connect(const std::string& host, std::uint16_t port);
    /// Connect calls this once the earlier connection has been closed.
    bool ConnectTo(const std::string& host, std::uint16_t port);
    /// Closes the connection, and waits up to 3 s until the worker has done so.
    void Disconnect();

    /// False without a connection, and for a protocol that cannot be sent.
    bool SendProtocol(Protocol& protocol);
    /// Sends a whole frame, which still belongs to the caller.
    bool SendProtocolData(const engine::Ref<Common::OctetsStream>& frame);
    void CleanUnHandledProtocol();

    /// Makes the answer to the server's challenge. Both keys of the session are made from it too.
    ResponseParam GenResponseParam(const std::string& account, const std::string& password,
                                   const Common::Octets& challenge);
    static Common::Octets& GenerateKey(const Common::Octets& material, const Common::Octets& nonce,
                                       Common::Octets& target);
    /// Makes both keys from the server's nonce, starts using them, and puts the client's own nonce in the place of the
    /// server's. Without `realDo` it only lets the pings begin.
    Common::Octets& GenKeyExchangeNonce(Common::Octets& nonce, bool realDo);
    /// Enciphers everything that is sent from now on with osKey. Without `realDo` it only lets the pings begin.
    void SetOutKeyExchange(bool realDo);
    /// Deciphers everything that is received from now on with isKey. Without `realDo` it does nothing.
    void SetInKeyExchange(bool realDo);

    /// 1 from Connect on, though it may fail and leave no session; 0 once closed. Only scripts set 2.
    int LinkState() const { return mLinkState; }
    void LinkState(int state);
    /// Whether the keys were exchanged. Pings and keep-alives are sent only then.
    bool OutKeyUpdated() const { return mOutKeyUpdated; }
    void OutKeyUpdated(bool updated) { mOutKeyUpdated = updated; }
    double idZone() const { return mIdZone; }
    void idZone(double id) { mIdZone = id; }
    const engine::Ref<Common::Octets>& osKey() const { return mOutKey; }
    void osKey(engine::Ref<Common::Octets> key) { mOutKey = key ? std::move(key) : engine::Make<Common::Octets>(); }
    const engine::Ref<Common::Octets>& isKey() const { return mInKey; }
    void isKey(engine::Ref<Common::Octets> key) { mInKey = key ? std::move(key) : engine::Make<Common::Octets>(); }
    engine::Ref<Session> session() const;
    /// Whether no other connection has begun since this one.
    bool IsLatest(const Session* session) const { return mTold == session; }

    std::string Identification() const override { return "GLinkClient"; }
    void Update() override;
    /// Called with each frame that has arrived. The receiver gets it.
    void OnRecvProtocol(Session& session, std::uint32_t type, const engine::Ref<Common::OctetsStream>& frame) override;

    /// The clock that pings carry. The frame sets its own at each start, while the worker may be reading it.
    static std::atomic<std::int64_t (*)()> runMilliSecond;

protected:
    void OnAddSession(Session& session) override;
    void OnDelSession(Session& session) override;
    void OnAbortSession(Session& session) override;

private:
    GLinkClient();

    void DropWaiting();
    void SetSession(engine::Ref<Session> session);
    /// Does nothing and gives false for a session that is not the present one.
    bool ResetSession(Session& ended);
    void TellOfConnection(const engine::Ref<Session>& added);
    void Raise(const char* name, Session& session, int event);
    bool IsPinging() const;

    // Events are sent one by one, in their order. A handler may wait for the worker, so the worker takes this lock only
    // when it has an event to send.
    std::recursive_mutex mEventLock;
    IOCallback mCallback;
    std::atomic<const Session*> mTold = nullptr; // the session whose beginning was told, and whose end will be

    std::atomic<std::int64_t> mAliveCount = 0; // ticks since the start

    mutable std::mutex mStateLock;
    std::condition_variable mClosed;
    engine::Ref<Session> mSession;
    std::atomic<int> mLinkState = 0;
    std::atomic<bool> mOutKeyUpdated = false;
    std::atomic<std::int64_t> mFramesBeforeNonce = -1; // no ping goes between the new keys and the nonce

    std::mutex mReceiverLock;
    engine::Ref<ProtocolReceiver> mReceiver;
    std::vector<std::pair<std::uint32_t, engine::Ref<Common::OctetsStream>>> mDelayed; // while there is no receiver

    // Only the main thread uses these.
    double mIdZone = 0;
    engine::Ref<Common::Octets> mOutKey, mInKey;
    Common::Octets mNonce; // the answer to the server's challenge
};

} // namespace YELK
