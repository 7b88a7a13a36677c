#pragma once

#include "engine/core/callback.h"
#include "net/gmanager.h"
#include "net/session.h"

#include <atomic>
#include <condition_variable>

namespace YELK
{

/// The game's end of the link: it queues what arrives until the main thread has time for it.
class ProtocolReceiver : public engine::Counted
{
public:
    /// On the network's worker. The frame, and its way back to the pool, are the receiver's from now on.
    virtual void AddNewProtocol(std::uint32_t id, engine::Ref<Common::OctetsStream> data) = 0;
    /// On the main thread: gives back all that is queued.
    virtual void CleanUnHandledProtocols() = 0;
    /// A new connection begins: what an earlier one has left would be taken for its own.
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

    /// Who hears of connections: one at a time, on any thread.
    void Attach(IOCallback callback);
    void Detach() { Attach(nullptr); }
    /// Who gets the frames, or none: what arrives then waits for the next one.
    void Receiver(engine::Ref<ProtocolReceiver> receiver);
    /// Neither frames nor events any more for this one. What another one has taken over stays.
    void Leave(const ProtocolReceiver& receiver);

    /// Blocks. False when no connection stands at its end; no event tells of one that was never made.
    bool Connect(const std::string& host, std::uint16_t port);
    bool ConnectTo(const std::string& host, std::uint16_t port);
    /// Waits for up to 3 s until the worker has closed the connection.
    void Disconnect();

    bool SendProtocol(Protocol& protocol);
    /// A whole frame, which stays the caller's.
    bool SendProtocolData(const engine::Ref<Common::OctetsStream>& frame);
    void CleanUnHandledProtocol();

    /// The answer to the server's challenge. Both session keys derive from it too.
    ResponseParam GenResponseParam(const std::string& account, const std::string& password,
                                   const Common::Octets& challenge);
    static Common::Octets& GenerateKey(const Common::Octets& material, const Common::Octets& nonce,
                                       Common::Octets& target);
    /// Makes both keys from the server's nonce, installs them and replaces that nonce by the client's own. Without
    /// `realDo` it only lets the pings begin.
    Common::Octets& GenKeyExchangeNonce(Common::Octets& nonce, bool realDo);
    // Install the keys as they are.
    void SetOutKeyExchange(bool realDo);
    void SetInKeyExchange(bool realDo);

    /// 0 closed, 1 connected; scripts alone set 2.
    int LinkState() const { return mLinkState; }
    void LinkState(int state);
    /// Pings and keep-alives go out only then.
    bool OutKeyUpdated() const { return mOutKeyUpdated; }
    void OutKeyUpdated(bool updated) { mOutKeyUpdated = updated; }
    double idZone() const { return mIdZone; }
    void idZone(double id) { mIdZone = id; }
    const engine::Ref<Common::Octets>& osKey() const { return mOutKey; }
    void osKey(engine::Ref<Common::Octets> key) { mOutKey = key ? std::move(key) : engine::Make<Common::Octets>(); }
    const engine::Ref<Common::Octets>& isKey() const { return mInKey; }
    void isKey(engine::Ref<Common::Octets> key) { mInKey = key ? std::move(key) : engine::Make<Common::Octets>(); }
    engine::Ref<Session> session() const;
    /// Whether no other connection has begun since the events of this one.
    bool IsLatest(const Session* session) const { return mTold == session; }

    std::string Identification() const override { return "GLinkClient"; }
    void Update() override;
    void OnRecvProtocol(Session& session, std::uint32_t type, const engine::Ref<Common::OctetsStream>& frame) override;

    /// What the ping counts; the frame sets its own clock at each start, when the worker may be asking.
    static std::atomic<std::int64_t (*)()> runMilliSecond;

protected:
    void OnAddSession(Session& session) override;
    void OnDelSession(Session& session) override;
    void OnAbortSession(Session& session) override;

private:
    GLinkClient();

    void DropWaiting();
    void SetSession(engine::Ref<Session> session);
    /// False, and nothing happens, for one that is not the current session.
    bool ResetSession(Session& ended);
    void TellOfConnection(const engine::Ref<Session>& added);
    void Raise(const char* name, Session& session, int event);
    bool IsPinging() const;

    // Events go out one by one, in their order. Who hears of one may wait for the worker, so the worker takes this lock
    // only when it has to tell something itself.
    std::recursive_mutex mEventLock;
    IOCallback mCallback;
    std::atomic<const Session*> mTold = nullptr; // whose end will be told of, since its beginning was

    std::atomic<std::int64_t> mAliveCount = 0; // ticks since the start

    mutable std::mutex mStateLock;
    std::condition_variable mClosed;
    engine::Ref<Session> mSession;
    std::atomic<int> mLinkState = 0;
    std::atomic<bool> mOutKeyUpdated = false;
    std::atomic<std::int64_t> mFramesBeforeNonce = -1; // none goes between the new keys and the client's nonce

    std::mutex mReceiverLock;
    engine::Ref<ProtocolReceiver> mReceiver;
    std::vector<std::pair<std::uint32_t, engine::Ref<Common::OctetsStream>>> mDelayed; // while there is no receiver

    // The main thread's.
    double mIdZone = 0;
    engine::Ref<Common::Octets> mOutKey, mInKey;
    Common::Octets mNonce; // the login digest
};

} // namespace YELK
