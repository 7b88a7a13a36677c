#pragma once

#include "engine/web/socket.h"
#include "net/gmanager.h"
#include "net/security.h"
#include "net/stream.h"

#include <atomic>
#include <deque>

namespace YELK::IO
{

/// The bytes of one connection: those received, those to be sent, and the securities that they go through. Only the
/// worker uses the input. The session's lock guards the output and the securities.
class NetSession : public engine::Counted
{
public:
    using Security = Common::Security::Security;

    static constexpr int DEFAULTIOBUF = 8192;
    static constexpr int INPUT_BUFFER_MAX = 65535;
    static constexpr int OUTPUT_BUFFER_MAX = 65535;

    NetSession();
    /// Starts with clones of these securities.
    NetSession(int inputSize, int outputSize, const Security& input, const Security& output);

    /// Prepares the session for a connection: buffers of full size, and no securities.
    void InitSession();
    /// A session for one more connection, with empty buffers; null when that fails.
    virtual engine::Ref<NetSession> Clone() const = 0;
    virtual std::string Identification() const = 0;
    virtual engine::EndPoint OnCheckAddress(const engine::EndPoint& address) const { return address; }
    virtual bool NoMoreData() const = 0;

    /// Starts a new security with that key. It is used for all bytes that have not gone through the old one yet.
    void SetISecurity(const std::string& name, const Common::Octets& key);
    void SetOSecurity(const std::string& name, const Common::Octets& key);

    /// Puts a frame into the output, changed by the security. False, without any change, when there is no room.
    bool Output(Common::Octets& frame);
    /// The input after the security. The caller has to empty it.
    Common::Octets& Input();

    void Close() { closing = true; }
    void CloseManually();

    engine::EndPoint getPeerAddress() const;
    void setPeerAddress(const engine::EndPoint& address);

    // The connection's channel calls these.
    virtual void OnRecv() = 0;
    virtual void OnSend() = 0;
    virtual void OnOpen() = 0;
    virtual void OnClose() = 0;
    virtual void OnAbort() {}

    Common::Octets ibuffer, obuffer;
    std::atomic<bool> closing = false;         // the next pass closes it
    std::atomic<bool> closed = false;          // the connection has ended
    std::atomic<bool> isCloseManually = false; // its owner has closed it and wants no event
    mutable std::recursive_mutex ilock;

protected:
    bool IsInputBad() const { return mISecurity->IsBad(); }

    engine::Ref<Security> mISecurity, mOSecurity;

private:
    engine::EndPoint mPeerAddress;
};

/// One connection of a manager, which sends and receives frames.
class Session : public NetSession
{
public:
    /// Throws when scripts have not set State.InitState.
    explicit Session(GManager& manager);
    Session(GManager& manager, int inputSize, int outputSize, const Security& input, const Security& output);

    engine::Ref<NetSession> Clone() const override;
    std::string Identification() const override { return mManager.Identification(); }
    engine::EndPoint OnCheckAddress(const engine::EndPoint& at) const override { return mManager.OnCheckAddress(at); }
    const std::string& GetHostName() const { return mManager.HostName(); }
    int GetPort() const { return mManager.Port(); }

    /// Sends a protocol. False when its frame is too large for the protocol's own limit or for the output buffer.
    bool Send(Protocol& protocol);
    /// Sends a whole frame. It is copied, since the worker enciphers its own.
    bool Send(const engine::Ref<Common::OctetsStream>& frame);
    bool NoMoreData() const override;
    /// The number of all frames that were ever queued.
    std::int64_t FrameTotal() const { return mFrameTotal; }

    engine::Ref<State> GetCurState() const;
    void ChangeState(engine::Ref<State> state);
    bool StatePolicy(int type) const { return GetCurState()->TypePolicy(type); }
    /// When something was last received, in the network's seconds.
    std::int64_t getTimestamp() const { return mTimestamp; }

    void OnRecv() override;
    void OnSend() override;
    void OnOpen() override;
    void OnClose() override { mManager.DelSession(*this); }
    void OnAbort() override { mManager.AbortSession(*this); }

private:
    bool Queue(const engine::Ref<Common::OctetsStream>& frame);

    GManager& mManager;
    engine::Ref<State> mState;
    Stream mReceived{this};
    std::deque<engine::Ref<Common::OctetsStream>> mToSend;
    std::atomic<std::int64_t> mFrameTotal = 0;
    bool mAnswersPings = false;
    Common::WatchDog mIdle; // since the last receive; until the server has answered a ping, also since the last send
    std::atomic<std::int64_t> mTimestamp = 0;
};

} // namespace YELK::IO
