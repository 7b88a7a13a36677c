#pragma once

#include "net/io/threadpool.h"
#include "net/session.h"

namespace YELK::IO
{

/// Passes one received frame to its manager.
class Task : public Common::Runnable
{
public:
    static void Dispatch(GManager& manager, Session& session, std::uint32_t type,
                         const engine::Ref<Common::OctetsStream>& frame);

    void SetManager(GManager* manager, Session* session, std::uint32_t type,
                    const engine::Ref<Common::OctetsStream>& frame);
    void Reset() override { SetManager(nullptr, nullptr, 0, nullptr); }
    void run() override;

private:
    GManager* mManager = nullptr;
    engine::Ref<Session> mSession;
    std::uint32_t mType = 0;
    engine::Ref<Common::OctetsStream> mFrame;
};

/// Has nothing in it; WatchDog is the network's timer.
class Timer
{
};

/// Opens a new connection for a manager. The client itself never queues it: GLinkClient::Connect opens its link.
class ReconnectTask : public Common::Runnable
{
public:
    explicit ReconnectTask(GManager& manager, [[maybe_unused]] int priority = 0) : mManager(manager) {}
    void run() override { Protocol::Client(mManager); }

private:
    GManager& mManager;
};

} // namespace YELK::IO
