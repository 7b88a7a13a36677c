/*
 * Drives coroutines from wait to wait. Steps::Advance asks whether the present wait is over and,
 * if so, resumes the coroutine, which stores its next wait in the promise. Nested steps belong to
 * the outer promise and go first, so the innermost wait decides. RunningSteps adds stopping and
 * the reporting of exceptions.
 */
#include "engine/core/steps.h"

#include "engine/core/callback.h"
#include "engine/core/time.h"

namespace engine
{

Steps::promise_type::Nested Steps::promise_type::await_transform(Steps steps)
{
    inner = std::make_unique<Steps>(std::move(steps));
    // Inner steps start at once. If they end without waiting, `inner` is null again and the outer
    // steps go on without a pause.
    AdvanceInner();
    return {*this};
}

bool Steps::promise_type::AdvanceInner()
{
    try
    {
        if (inner->Advance())
            return true;
    }
    catch (...)
    {
        // Kept until the outer coroutine goes on, where co_await throws it again.
        innerError = std::current_exception();
    }
    inner = nullptr;
    return false;
}

Steps::~Steps()
{
    if (!mHandle)
        return;
    mHandle.promise().inner = nullptr; // before the variables that it may refer to
    mHandle.destroy();
}

bool Steps::WaitsForFixedStep() const
{
    if (!mHandle)
        return false;
    const promise_type& promise = mHandle.promise();
    return promise.inner ? promise.inner->WaitsForFixedStep() : promise.wait.fixed;
}

bool Steps::Advance()
{
    if (IsDone())
        return false;
    promise_type& promise = mHandle.promise();
    if (promise.inner ? promise.AdvanceInner() : promise.wait.isOver && !promise.wait.isOver())
        return true;

    // Cleared before resuming, because the coroutine sets its next wait while it runs.
    promise.wait = {};
    mHandle.resume();
    // A copy, since destroying the coroutine also destroys the promise that holds the error.
    if (std::exception_ptr error = promise.error)
    {
        mHandle.destroy();
        mHandle = nullptr;
        std::rethrow_exception(error);
    }
    return !mHandle.done();
}

Steps::Wait NextFrame()
{
    return Seconds(0);
}

Steps::Wait Seconds(float seconds)
{
    // The frame number makes even Seconds(0) wait: asked for in frame 7, it ends in frame 8 at the
    // earliest.
    return {[frame = Time::FrameNumber(), end = Time::Game() + static_cast<double>(seconds)]
            { return Time::FrameNumber() > frame && Time::Game() >= end; }};
}

Steps::Wait FixedStep()
{
    return {{}, true};
}

Steps::Wait Until(std::function<bool()> condition)
{
    return {std::move(condition)};
}

void RunningSteps::Stop()
{
    mStopped = true;
    if (!mAdvancing) // steps that stop themselves are cleaned up when they next wait
        mSteps.reset();
}

void RunningSteps::Advance()
{
    if (IsDone() || mAdvancing)
        return;
    // The steps may drop the last other reference to this object while they run.
    const Ref<RunningSteps> keep = this;
    bool goesOn = false;
    mAdvancing = true;
    try
    {
        goesOn = mSteps->Advance();
    }
    catch (...)
    {
        ReportException();
    }
    mAdvancing = false;
    if (!goesOn || mStopped)
        Stop();
}

} // namespace engine
