#pragma once

#include "net/io/threadpool.h"
#include "net/session.h"

namespace YELK::IO
{

/// Brings one received frame to its manager.
class Task : public Common::Runnable
{
public:
    static void Dispatch(GManager& manager, Session& session, std::uint32_t type,
                         const engine::Ref<Common::OctetsStream>& frame);

    Task(GManager& manager, Session& session, std::uint32_t type, const engine::Ref<Common::OctetsStream>& frame)
        : mManager(manager), mSession(&session), mType(type), mFrame(frame)
    {
    }
    void run() override;

private:
    GManager& mManager;
    engine::Ref<Session> mSession;
    std::uint32_t mType;
    engine::Ref<Common::OctetsStream> mFrame;
};

/// Opens a new connection for a manager.
class ReconnectTask : public Common::Runnable
{
public:
    explicit ReconnectTask(GManager& manager) : mManager(manager) {}
    void run() override { Protocol::Client(mManager); }

private:
    GManager& mManager;
};

} // namespace YELK::IO
