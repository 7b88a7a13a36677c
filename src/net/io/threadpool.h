#pragma once

#include "engine/core/counted.h"

#include <cstdint>

namespace YELK::IO
{
class Task;
}

namespace YELK::Common
{

class Runnable : public engine::Counted
{
public:
    virtual void run() = 0;
    virtual void Reset() {}
};

/// The worker of the network: it runs tasks in the order they were queued. An error in a task is logged and ends
/// nothing else.
class ThreadPool
{
public:
    static void AddThread();
    static void AddTask(engine::Ref<Runnable> task);
    /// Drops what is queued; every worker ends after the task it is running.
    static void ShutDown();
    /// Asks one worker to end.
    static void RemoveThread();
    /// An empty task for a received frame.
    static engine::Ref<IO::Task> GetRunnable();

    /// Runs the next task on the calling thread; false when there is none.
    static bool RunNext();
    static bool HasTasks();
    static std::int64_t TaskTotal(); // ever queued
    static int ThreadCount();
    static std::int64_t TimeLastAdd(); // second of the last task
};

} // namespace YELK::Common
