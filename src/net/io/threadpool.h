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

/// The network's worker, which runs tasks in the order in which they were queued. An error in a task is logged, and the
/// worker goes on.
class ThreadPool
{
public:
    static void AddThread();
    static void AddTask(engine::Ref<Runnable> task);
    /// Drops the queued tasks. Every worker ends after the task that it is running.
    static void ShutDown();
    /// Lets one worker end.
    static void RemoveThread();
    /// An unused task for a received frame.
    static engine::Ref<IO::Task> GetRunnable();

    /// Runs the next task on the calling thread. False when there is none.
    static bool RunNext();
    static bool HasTasks();
    static std::int64_t TaskTotal(); // all that were ever queued
    static int ThreadCount();
    static std::int64_t TimeLastAdd(); // when the last task was queued, in the network's seconds
};

} // namespace YELK::Common
