/*
 * Runs queued tasks, oldest first, on detached workers or on the thread that calls RunNext. One
 * shared pool holds the queue and the counts under a single lock, and workers sleep on its
 * condition variable until a task comes or one of them has to end. Tasks run outside the lock, so
 * a task may queue others or itself again. Without a worker, tasks stay queued until RunNext takes
 * them.
 */
#include "net/io/threadpool.h"

#include "diagnostics/zologman.h"
#include "net/io/task.h"
#include "net/io/watchdog.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace YELK::Common
{

namespace
{

struct Pool
{
    std::mutex lock;
    std::condition_variable changed;
    std::deque<engine::Ref<Runnable>> tasks;
    int count = 0;       // workers
    int removeCount = 0; // how many of them are asked to end
    std::int64_t total = 0;
    std::atomic<std::int64_t> lastAdd = 0;
};
Pool& ThePool()
{
    static Pool& pool = *new Pool; // a worker may outlive the statics
    return pool;
}

// The caller holds the lock and has made sure that the queue isn't empty.
engine::Ref<Runnable> Take(Pool& pool)
{
    engine::Ref<Runnable> task = std::move(pool.tasks.front());
    pool.tasks.pop_front();
    return task;
}

/// Waits for the next task. Null when the worker has to end.
engine::Ref<Runnable> WaitForTask(Pool& pool)
{
    std::unique_lock lock(pool.lock);
    pool.changed.wait(lock, [&] { return !pool.tasks.empty() || pool.removeCount > 0; });
    // A request to end goes before waiting tasks, which stay queued for others. With 3 workers and
    // 1 request, the first to get here leaves 2 and 0.
    if (pool.removeCount == 0)
        return Take(pool);
    --pool.removeCount;
    --pool.count;
    // Ending waits on the same condition variable for the count to reach 0.
    pool.changed.notify_all();
    return nullptr;
}

void Run(Runnable& task)
try
{
    task.run();
}
catch (const std::exception& exception)
{
    // An exception that left a worker's thread function would terminate the program.
    ZoLogMan::LogError(exception.what(), true);
    ZoLogMan::LogError(ZoLogMan::GetStackTrace(), true);
}

void Work()
{
    while (const engine::Ref<Runnable> task = WaitForTask(ThePool()))
        Run(*task);
}

/// Ends the workers with the program, before the objects that they use.
struct Ending
{
    ~Ending()
    {
        Pool& pool = ThePool();
        std::unique_lock lock(pool.lock);
        pool.tasks.clear();
        pool.removeCount = pool.count;
        pool.changed.notify_all();
        // The limit keeps a worker stuck in a long task from holding up the program's exit for
        // good.
        pool.changed.wait_for(lock, std::chrono::seconds(3), [&] { return pool.count == 0; });
    }
};

} // namespace

void ThreadPool::AddThread()
{
    ZoLogMan::LogMsg({"Start thread", ThreadCount() + 1});
    // Statics are destroyed in reverse order, so those completed before this one still exist while
    // the workers end.
    static const Ending ending;
    Pool& pool = ThePool();
    const std::lock_guard lock(pool.lock);
    // The new worker needs this lock before it can lower the count, so the count is raised first.
    std::thread(Work).detach();
    ++pool.count;
}

void ThreadPool::AddTask(engine::Ref<Runnable> task)
{
    Pool& pool = ThePool();
    const std::lock_guard lock(pool.lock);
    pool.tasks.push_back(std::move(task));
    ++pool.total;
    pool.lastAdd = WatchDog::GetTime();
    pool.changed.notify_one();
}

void ThreadPool::ShutDown()
{
    Pool& pool = ThePool();
    std::deque<engine::Ref<Runnable>> dropped; // goes after the lock
    {
        const std::lock_guard lock(pool.lock);
        // Doesn't wait for the workers: one that is busy finishes its task and ends when it next
        // asks for work.
        pool.removeCount = pool.count;
        dropped.swap(pool.tasks);
        pool.changed.notify_all();
    }
    ZoLogMan::LogError("ShutDown thread pool !!! ", true);
}

void ThreadPool::RemoveThread()
{
    Pool& pool = ThePool();
    const std::lock_guard lock(pool.lock);
    // Requests never exceed the workers, or a worker added later would end at once.
    if (pool.count > pool.removeCount)
        ++pool.removeCount;
    pool.changed.notify_one();
}

engine::Ref<IO::Task> ThreadPool::GetRunnable()
{
    return engine::Make<IO::Task>();
}

bool ThreadPool::RunNext()
{
    engine::Ref<Runnable> task;
    {
        const std::lock_guard lock(ThePool().lock);
        // Returns instead of waiting, so the calling thread isn't blocked by an empty queue.
        if (ThePool().tasks.empty())
            return false;
        task = Take(ThePool());
    }
    Run(*task);
    return true;
}

bool ThreadPool::HasTasks()
{
    const std::lock_guard lock(ThePool().lock);
    return !ThePool().tasks.empty();
}

std::int64_t ThreadPool::TaskTotal()
{
    const std::lock_guard lock(ThePool().lock);
    return ThePool().total;
}

int ThreadPool::ThreadCount()
{
    const std::lock_guard lock(ThePool().lock);
    return ThePool().count;
}

std::int64_t ThreadPool::TimeLastAdd()
{
    return ThePool().lastAdd;
}

} // namespace YELK::Common
