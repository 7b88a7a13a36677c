#pragma once

#include "engine/core/counted.h"

#include <atomic>

namespace engine
{

/// A piece of reading and decoding for the reader thread.
class ReadJob : public Counted
{
public:
    /// Any thread, once; keeps its own errors.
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

/// The one thread that reads, unpacks and decodes, largest priority first.
class Reader
{
public:
    static void Add(const Ref<ReadJob>& job, int priority);
    /// A waiting job moves up, never down.
    static void Raise(ReadJob& job, int priority);
    /// Ahead of all others: runs it here, or waits for it when it runs already.
    static void Finish(ReadJob& job);

private:
    static void Work();
};

} // namespace engine
