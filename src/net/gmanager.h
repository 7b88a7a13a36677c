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

/// Knows the open sessions and is told what happens to them. OnAddSession runs on the thread that connects, and the
/// other hooks on the worker.
class GManager : public Common::WatchDog::Observer
{
public:
    // The sessions call these. An error in a hook is logged.
    void AddSession(Session& session);
    void DelSession(Session& session);
    void AbortSession(Session& session);

    // These do nothing and give false for a session that is not, or no longer, registered.
    bool Send(Session* session, Protocol& protocol);
    bool Send(Session* session, const engine::Ref<Common::OctetsStream>& frame);
    /// Closes a session for its owner. No event follows.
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

    /// Forgets a session without telling anybody.
    void Forget(Session* session);

private:
    /// Runs a hook and logs its errors.
    template <class Hook>
    void Guarded(Hook hook);
    /// The session, which is then held while it is used; null when it is not registered.
    engine::Ref<Session> Registered(Session* session) const;

    mutable std::mutex mLock;
    std::unordered_set<engine::Ref<Session>> mSessions;
    std::string mHostName;
    int mPort = 0;
};

} // namespace YELK::IO
