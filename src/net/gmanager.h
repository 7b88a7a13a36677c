#pragma once

#include "engine/web/socket.h"
#include "net/io/watchdog.h"
#include "net/protocol.h"
#include "net/state.h"

#include <mutex>
#include <unordered_set>

namespace YELK::IO
{

class Session;

/// Knows the live sessions and hears what happens to them. The hooks run on the connecting thread (OnAddSession) and on
/// the worker (all others).
class GManager : public Common::WatchDog::Observer
{
public:
    // Called by the sessions. An error in a hook is logged.
    void AddSession(Session& session);
    void DelSession(Session& session);
    void AbortSession(Session& session);

    // False, and nothing happens, for a session that is not (or no longer) registered.
    bool Send(Session* session, Protocol& protocol);
    bool Send(Session* session, const engine::Ref<Common::OctetsStream>& frame);
    /// By its owner: no event follows.
    bool CloseSession(Session* session);
    bool SetISecurity(Session* session, const std::string& name, const Common::Octets& key);
    bool SetOSecurity(Session* session, const std::string& name, const Common::Octets& key);
    virtual bool ChangeState(Session* session, engine::Ref<State> state);
    virtual engine::Ref<State> GetCurState(Session* session);

    int PriorPolicy(int type) const;
    bool InputPolicy(int type, int) const { return Protocol::GetStub(type); }

    const std::string& HostName() const { return mHostName; }
    void HostName(std::string name) { mHostName = std::move(name); }
    int Port() const { return mPort; }
    void Port(int port) { mPort = port; }

    virtual std::string Identification() const = 0;
    virtual engine::EndPoint OnCheckAddress(const engine::EndPoint& address) const { return address; }
    virtual void OnRecvProtocol(Session&, std::uint32_t, const engine::Ref<Common::OctetsStream>&) {}

protected:
    virtual void OnAddSession(Session& session) = 0;
    virtual void OnDelSession(Session& session) = 0;
    virtual void OnAbortSession(Session&) {}

    /// Without a word to anybody.
    void Forget(Session* session);

private:
    /// Runs a hook and keeps its errors in.
    template <class Hook>
    void Guarded(Hook hook);
    /// Held while it is used, none when it is not registered.
    engine::Ref<Session> Registered(Session* session) const;

    mutable std::mutex mLock;
    std::unordered_set<engine::Ref<Session>> mSessions;
    std::string mHostName;
    int mPort = 0;
};

} // namespace YELK::IO
