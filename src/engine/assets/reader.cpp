/*
 * A background thread takes waiting jobs one by one and runs them, while Finish lets a caller take
 * a job out of the list and run it itself. One mutex guards the list, the priorities and the
 * ending flag. One condition variable wakes both the worker, which waits for jobs, and callers of
 * Finish, which wait for a running job to end.
 */
#include "engine/assets/reader.h"

#include <algorithm>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

namespace engine
{

namespace
{

std::mutex lock;
std::condition_variable changed;
bool ending = false;

std::vector<Ref<ReadJob>>& Waiting()
{
    static std::vector<Ref<ReadJob>> jobs;
    return jobs;
}

/// A thread that ends with the program.
struct Thread
{
    explicit Thread(void (*work)()) : thread(work) {}
    ~Thread()
    {
        {
            const std::lock_guard guard(lock);
            ending = true;
        }
        changed.notify_all();
        thread.join();
    }
    std::thread thread;
};

} // namespace

void Reader::Add(const Ref<ReadJob>& job, int priority)
{
    {
        const std::lock_guard guard(lock);
        job->mPriority = priority;
        Waiting().push_back(job);
    }
    // Started by the first Add, after Waiting() has made its list, so at exit the thread is joined
    // before the list is destroyed.
    static Thread thread(Work);
    changed.notify_all();
}

void Reader::Raise(ReadJob& job, int priority)
{
    const std::lock_guard guard(lock);
    job.mPriority = std::max(job.mPriority, priority);
}

void Reader::Finish(ReadJob& job)
{
    // Erasing the job from the list below may drop the last other reference to it.
    const Ref<ReadJob> keep = &job;
    std::unique_lock guard(lock);
    if (job.mState == ReadJob::RUNNING)
        changed.wait(guard, [&] { return job.IsDone(); });
    if (job.IsDone())
        return;
    std::erase_if(Waiting(), [&](const auto& waiting) { return waiting.Identity() == &job; });
    guard.unlock();
    job.Run();
    job.mState = ReadJob::DONE;
}

void Reader::Work()
{
    std::unique_lock guard(lock);
    while (true)
    {
        changed.wait(guard, [] { return ending || !Waiting().empty(); });
        if (ending)
            return;
        // The first job of those with the largest priority.
        const auto next = std::max_element(Waiting().begin(), Waiting().end(),
                                           [](const auto& a, const auto& b) { return a->mPriority < b->mPriority; });
        Ref<ReadJob> job = std::move(*next);
        Waiting().erase(next);
        job->mState = ReadJob::RUNNING;
        guard.unlock();
        job->Run();
        guard.lock();
        job->mState = ReadJob::DONE;
        changed.notify_all();
        // The job is released without the lock, since this may be its last reference and its
        // destructor then runs here.
        guard.unlock();
        job = nullptr;
        guard.lock();
    }
}

} // namespace engine
