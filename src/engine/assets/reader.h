#pragma once

#include "engine/core/counted.h"

#include <atomic>

namespace engine
{

/// A file to be read and decoded by the reader thread.
class ReadJob : public Counted
{
public:
    /// Reads and decodes, once and on any thread. The job keeps its own errors.
    virtual void Run() noexcept = 0;

    bool IsDone() const { return mState == DONE; }

private:
    friend class Reader;

    enum State
    {
        WAITING,
        RUNNING,
        DONE
    };
    std::atomic<State> mState = WAITING;
    int mPriority = 0;
};

/// The one thread that reads, unpacks and decodes files, those of the largest priority first.
class Reader
{
public:
    static void Add(const Ref<ReadJob>& job, int priority);
    /// Raises the priority of a waiting job, but never lowers it.
    static void Raise(ReadJob& job, int priority);
    /// Finishes a job ahead of all others: runs it in this thread, or waits when it is running already.
    static void Finish(ReadJob& job);

private:
    static void Work();
};

} // namespace engine
