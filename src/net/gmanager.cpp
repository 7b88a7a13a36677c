/*
 * Keeps the set of registered sessions and runs the manager's hooks when one begins, ends or
 * aborts. The calls that take a session pointer look it up through Registered first and do nothing
 * when it is absent. The lock covers the set alone and is free again before a hook or a session
 * runs, so both may call back into the manager.
 */
#include "net/gmanager.h"

#include "diagnostics/zologman.h"
#include "net/session.h"

namespace YELK::IO
{

template <class Hook>
void GManager::Guarded(Hook hook)
try
{
    hook();
}
catch (const std::exception& exception)
{
    ZoLogMan::LogError(exception.what(), true);
    ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
}

void GManager::AddSession(Session& session)
{
    {
        const std::lock_guard lock(mLock);
        // Entered before the hook runs, so that the hook can already send on the session.
        mSessions.insert(&session);
    }
    Guarded([&] { OnAddSession(session); });
}

void GManager::DelSession(Session& session)
{
    // The session is still registered during the hook. It is forgotten afterwards even if the hook
    // throws, since Guarded catches standard exceptions.
    Guarded([&] { OnDelSession(session); });
    Forget(&session);
}

void GManager::AbortSession(Session& session)
{
    Guarded([&] { OnAbortSession(session); });
}

void GManager::Forget(Session* session)
{
    const std::lock_guard lock(mLock);
    mSessions.erase(session);
}

engine::Ref<Session> GManager::Registered(Session* session) const
{
    const std::lock_guard lock(mLock);
    // The reference is taken under the lock, so a Forget on another thread cannot release the
    // session while the caller uses it.
    return mSessions.contains(session) ? session : nullptr;
}

bool GManager::Send(Session* session, Protocol& protocol)
{
    const engine::Ref<Session> registered = Registered(session);
    return registered && registered->Send(protocol);
}

bool GManager::Send(Session* session, const engine::Ref<Common::OctetsStream>& frame)
{
    const engine::Ref<Session> registered = Registered(session);
    return registered && registered->Send(frame);
}

bool GManager::CloseSession(Session* session)
{
    const engine::Ref<Session> registered = Registered(session);
    if (registered)
        registered->CloseManually();
    return registered;
}

bool GManager::SetISecurity(Session* session, const std::string& name, const Common::Octets& key)
{
    const engine::Ref<Session> registered = Registered(session);
    if (registered)
        registered->SetISecurity(name, key);
    return registered;
}

bool GManager::SetOSecurity(Session* session, const std::string& name, const Common::Octets& key)
{
    const engine::Ref<Session> registered = Registered(session);
    if (registered)
        registered->SetOSecurity(name, key);
    return registered;
}

bool GManager::ChangeState(Session* session, engine::Ref<State> state)
{
    // A null state is refused in the same way as an unregistered session.
    const engine::Ref<Session> registered = state ? Registered(session) : nullptr;
    if (registered)
        registered->ChangeState(std::move(state));
    return registered;
}

engine::Ref<State> GManager::GetCurState(Session* session)
{
    const engine::Ref<Session> registered = Registered(session);
    return registered ? registered->GetCurState() : nullptr;
}

int GManager::PriorPolicy(int type) const
{
    const engine::Ref<Protocol> stub = Protocol::GetStub(type);
    // A type without a stub gets policy 1.
    return stub ? stub->PriorPolicy() : 1;
}

} // namespace YELK::IO
