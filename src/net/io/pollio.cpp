#include "net/io/pollio.h"

#include "diagnostics/zologman.h"
#include "engine/web/wakeup.h"
#include "net/io/threadpool.h"
#include "net/io/watchdog.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <vector>

namespace YELK::IO
{

namespace
{

struct Shared
{
    std::mutex passLock; // one pass at a time, even while an old worker is ending
    std::mutex lock;     // for the rest
    std::vector<engine::Ref<PollIO>> channels;
    bool running = false;
    std::atomic<int> start = 0; // tasks of an earlier start end
    engine::Wakeup wakeup;
};
Shared& It()
{
    static Shared& shared = *new Shared; // the worker may outlive the statics
    return shared;
}

std::vector<engine::Ref<PollIO>> Channels()
{
    const std::lock_guard lock(It().lock);
    return It().channels;
}

} // namespace

/// Runs one pass after the other. Each is queued behind the frames that the last one has received.
class PollIO::Task : public Common::Runnable
{
public:
    explicit Task(int start) : mStart(start) {}

    void run() override
    {
        Guarded(Poll, CloseAll);
        Guarded([] { Common::WatchDog::Update(true); }, [] {});
        if (mStart == It().start)
            Common::ThreadPool::AddTask(this);
    }

private:
    template <class Step, class OnError>
    static void Guarded(Step step, OnError onError)
    try
    {
        step();
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogError(exception.what(), true);
        onError();
    }

    const int mStart;
};

void PollIO::Register(const engine::Ref<PollIO>& channel)
{
    {
        const std::lock_guard lock(It().lock);
        It().channels.push_back(channel);
    }
    Wake();
}

void PollIO::Init()
{
    {
        const std::lock_guard lock(It().lock);
        if (std::exchange(It().running, true))
            return;
    }
    Common::ThreadPool::AddThread();
    Common::ThreadPool::AddTask(GetTask());
}

engine::Ref<Common::Runnable> PollIO::GetTask()
{
    return engine::Make<Task>(It().start);
}

void PollIO::CloseIO()
{
    {
        const std::lock_guard lock(It().lock);
        It().running = false;
        ++It().start;
    }
    Common::ThreadPool::ShutDown();
    ShutDown();
}

void PollIO::ShutDown()
{
    std::vector<engine::Ref<PollIO>> dropped;
    {
        const std::lock_guard lock(It().lock);
        dropped.swap(It().channels);
    }
    Wake();
    for (const auto& channel : dropped)
        channel->Shutdown(); // the socket itself goes with the last who uses it
}

void PollIO::Wake()
{
    It().wakeup.Raise();
}

void PollIO::Drop(const engine::Ref<PollIO>& channel)
{
    const std::lock_guard lock(It().lock);
    std::erase(It().channels, channel);
}

void PollIO::CloseAll()
{
    for (const auto& channel : Channels())
    {
        Drop(channel);
        channel->Shutdown();
        channel->Close();
    }
}

void PollIO::Poll()
{
    const std::lock_guard pass(It().passLock);
    engine::Ref<PollIO> current;
    PollEvent wanted;
    for (const auto& channel : Channels())
    {
        const PollEvent event = channel->UpdateEvent();
        if (event.CheckEvent(PollEvent::POLLCLOSE))
        {
            channel->Close();
            Drop(channel);
            continue;
        }
        current = channel;
        wanted = event;
    }

    // Received frames go first. Pings and time-outs count in whole seconds.
    const int wait = Common::ThreadPool::HasTasks() ? 0 : Common::WatchDog::UntilNext();
    const bool in = wanted.CheckEvent(PollEvent::POLLIN), out = wanted.CheckEvent(PollEvent::POLLOUT);
    const auto ready = It().wakeup.Wait(in || out ? &current->channel() : nullptr, out, wait);
    if (in && ready.receive)
        current->PollIn();
    if (out && ready.send)
        current->PollOut();
    if (wanted.CheckEvent(PollEvent::POLLERR))
        current->PollErr();
}

} // namespace YELK::IO
