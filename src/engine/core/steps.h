#pragma once

#include "engine/core/operation.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>

namespace engine
{

/// A sequence of steps with waits in between, written as a coroutine:
///
///     engine::Steps DlgLogo::Show() { co_await engine::Seconds(2); Close(); }
///
/// It waits for the next frame, game time, the next fixed step, a condition, an operation or other steps.
class Steps
{
public:
    struct Wait
    {
        std::function<bool()> isOver; // empty: the wait is over when it is next asked
        bool fixed = false;           // asked in every fixed step instead of every frame
    };

    struct promise_type
    {
        Steps get_return_object() { return Steps(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        struct Suspend
        {
            bool await_ready() const noexcept { return false; }
            void await_suspend(std::coroutine_handle<>) const noexcept {}
            void await_resume() const noexcept {}
        };
        Suspend await_transform(Wait next)
        {
            wait = std::move(next);
            return {};
        }
        Suspend await_transform(Ref<Operation> operation)
        {
            wait = {[operation] { return !operation || operation->IsDone(); }};
            return {};
        }
        struct Nested
        {
            bool await_ready() const noexcept { return !promise.inner; }
            void await_suspend(std::coroutine_handle<>) const noexcept {}
            void await_resume() const
            {
                if (promise.innerError)
                    std::rethrow_exception(std::exchange(promise.innerError, nullptr));
            }
            promise_type& promise;
        };
        Nested await_transform(Steps steps);
        /// Runs the inner steps up to their next wait. False once they have ended.
        bool AdvanceInner();

        Wait wait;
        std::unique_ptr<Steps> inner;
        std::exception_ptr innerError;
        std::exception_ptr error;
    };

    Steps(Steps&& other) noexcept : mHandle(std::exchange(other.mHandle, nullptr)) {}
    Steps& operator=(Steps&& other) noexcept
    {
        std::swap(mHandle, other.mHandle);
        return *this;
    }
    ~Steps();

    bool IsDone() const { return !mHandle || mHandle.done(); }
    bool WaitsForFixedStep() const;
    /// Runs up to the next wait, if the present one is over. False once all steps have run. An exception ends the steps
    /// and reaches the caller.
    bool Advance();

private:
    explicit Steps(std::coroutine_handle<promise_type> handle) : mHandle(handle) {}

    std::coroutine_handle<promise_type> mHandle;
};

/// What steps can wait for: the next frame, seconds of game time (at least one frame), the next fixed step, or a
/// condition.
Steps::Wait NextFrame();
Steps::Wait Seconds(float seconds);
Steps::Wait FixedStep();
Steps::Wait Until(std::function<bool()> condition);

/// Steps that run on a component. They end with the component or when its node turns inactive, even if somebody holds
/// them.
class RunningSteps : public Operation
{
public:
    explicit RunningSteps(Steps steps) : mSteps(std::move(steps)) {}

    bool IsDone() const override { return !mSteps || mStopped; }
    /// Ends the steps and destroys their local variables. Nothing happens when they have ended already.
    void Stop();

private:
    friend class Component;
    friend class Frame;

    /// Runs up to the next wait. An exception goes to the console and ends the steps.
    void Advance();

    std::optional<Steps> mSteps;
    bool mAdvancing = false;
    bool mStopped = false;
};

} // namespace engine
