#pragma once

#include "engine/core/counted.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <exception>
#include <memory>
#include <type_traits>
#include <vector>

namespace engine
{

/// Writes an exception that ended a callback to the console. Call it inside a catch block.
void ReportException() noexcept;

template <class Signature>
class Callback;

/// A function value that can be compared: two are equal when their target and operation are equal, even if they were
/// made separately. A lambda equals only its copies. A counted target is held, so that calling is always safe. Any
/// other target (a manager) is watched, and the call is skipped once it is gone. Calling an empty callback does nothing
/// and gives the default value.
template <class R, class... A>
class Callback<R(A...)>
{
public:
    Callback(std::nullptr_t = nullptr) {}

    template <class T, class C, class R2, class... B>
    requires std::derived_from<T, C> Callback(T* object, R2 (C::*operation)(B...)) : Callback(object, operation, 0) {}
    template <class T, class C, class R2, class... B>
    requires std::derived_from<T, C> Callback(T* object, R2 (C::*operation)(B...) const)
        : Callback(object, operation, 0)
    {
    }
    template <class T, class Operation>
    Callback(const Ref<T>& object, Operation operation) : Callback(object.Identity(), operation)
    {
    }

    Callback(R (*function)(A...))
    {
        if (!function)
            return;
        Store(function);
        mInvoke = [](const Callback& self, A... arguments) -> R
        { return self.Load<R (*)(A...)>()(std::forward<A>(arguments)...); };
    }

    template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Callback> && !std::is_pointer_v<std::remove_cvref_t<F>> &&
             std::is_invocable_r_v<R, std::remove_cvref_t<F>&, A...>) Callback(F&& function)
    {
        struct Function : Counted
        {
            explicit Function(F&& value) : call(std::forward<F>(value)) {}
            std::remove_cvref_t<F> call;
        };
        mTarget = Make<Function>(std::forward<F>(function));
        mInvoke = [](const Callback& self, A... arguments) -> R {
            return static_cast<R>(static_cast<Function*>(self.mTarget.Identity())->call(std::forward<A>(arguments)...));
        };
    }

    /// Makes a callback for a target that is called in its own way, such as a script function. It equals others with an
    /// equal target.
    using Call = R (*)(Counted& target, A...);
    static Callback Of(Ref<Counted> target, Call call)
    {
        Callback callback;
        callback.mTarget = std::move(target);
        callback.Store(call);
        callback.mInvoke = [](const Callback& self, A... arguments) -> R
        { return self.Load<Call>()(*self.mTarget.Identity(), std::forward<A>(arguments)...); };
        return callback;
    }

    /// Calls the function, which may replace this callback or destroy its owner: the target stays until the call is
    /// over.
    R operator()(A... arguments) const
    {
        const Ref<Counted> held = mTarget;
        if (mInvoke)
            return mInvoke(*this, std::forward<A>(arguments)...);
        if constexpr (!std::is_void_v<R>)
            return R();
    }

    explicit operator bool() const { return mInvoke != nullptr; }
    bool operator==(const Callback& other) const
    {
        return mTarget.Identity() == other.mTarget.Identity() && mInvoke == other.mInvoke &&
               mOperation == other.mOperation;
    }

    /// The held target; null for a plain function and for a watched target.
    Counted* Target() const { return mWatched ? nullptr : mTarget.Identity(); }
    /// Whether the target was destroyed.
    bool IsTargetGone() const
    {
        Counted* target = mTarget.Identity();
        return target && (target->IsDestroyed() || (mWatched && !static_cast<Watched::Watch*>(target)->object));
    }

private:
    using Invoke = R (*)(const Callback&, A...);

    template <class T, class Operation>
    Callback(T* object, Operation operation, int)
    {
        static_assert(std::derived_from<T, Counted> || std::derived_from<T, Watched>,
                      "a callback's target derives from Counted or Watched");
        if (!object)
            return;
        Store(operation);
        if constexpr (std::derived_from<T, Counted>)
        {
            mTarget = Ref<Counted>(object);
            mInvoke = [](const Callback& self, A... arguments) -> R {
                return Run<T>(static_cast<T*>(self.mTarget.Identity()), self.Load<Operation>(),
                              std::forward<A>(arguments)...);
            };
        }
        else
        {
            mTarget = Ref<Counted>(object->GetWatch());
            mWatched = true;
            mInvoke = [](const Callback& self, A... arguments) -> R
            {
                Watched* watched = static_cast<Watched::Watch*>(self.mTarget.Identity())->object;
                if (watched)
                    return Run<T>(static_cast<T*>(watched), self.Load<Operation>(), std::forward<A>(arguments)...);
                if constexpr (!std::is_void_v<R>)
                    return R();
            };
        }
    }

    template <class T, class Operation>
    static R Run(T* object, Operation operation, A... arguments)
    {
        return static_cast<R>((object->*operation)(std::forward<A>(arguments)...));
    }

    template <class Operation>
    void Store(Operation operation)
    {
        static_assert(sizeof operation <= sizeof mOperation);
        std::memcpy(mOperation.data(), &operation, sizeof operation);
    }
    template <class Operation>
    Operation Load() const
    {
        Operation operation;
        std::memcpy(&operation, mOperation.data(), sizeof operation);
        return operation;
    }

    Ref<Counted> mTarget;
    Invoke mInvoke = nullptr;
    std::array<std::byte, 2 * sizeof(void*)> mOperation{};
    bool mWatched = false;
};

/// A list of callbacks, which are called in the order added. Handlers may change the list during a call, or destroy its
/// owner: a handler removed meanwhile is not called any more, and a new one only in the next call. A copy has the same
/// handlers, and is changed by itself.
template <class... A>
class Event
{
public:
    using Handler = Callback<void(A...)>;

    Event() = default;
    Event(const Event& other) { *this = other; }
    Event& operator=(const Event& other)
    {
        if (mList || other.mList)
            List().now = other.Now();
        return *this;
    }

    /// Adds a handler. An empty one is ignored, and one that is added twice runs twice.
    void Add(Handler handler)
    {
        if (handler)
            Own().push_back(std::make_shared<const Handler>(std::move(handler)));
    }
    /// Removes the handler that is equal to this one; of several the one added last.
    void Remove(const Handler& handler)
    {
        for (std::size_t i = Count(); i-- > 0;)
            if (*(*mList->now)[i] == handler)
            {
                Handlers& own = Own();
                own.erase(own.begin() + static_cast<std::ptrdiff_t>(i));
                return;
            }
    }
    void Clear()
    {
        if (mList)
            mList->now = nullptr;
    }

    Event& operator+=(Handler handler)
    {
        Add(std::move(handler));
        return *this;
    }
    Event& operator-=(const Handler& handler)
    {
        Remove(handler);
        return *this;
    }

    bool IsEmpty() const { return Count() == 0; }
    explicit operator bool() const { return !IsEmpty(); }
    std::size_t Count() const { return mList && mList->now ? mList->now->size() : 0; }

    /// Calls every handler; an exception ends the call and reaches the caller.
    void operator()(A... arguments) const
    {
        Each([&](const Handler& handler) { handler(arguments...); });
    }

    /// Calls every handler as the engine does for its own events: those whose target is destroyed are skipped, and an
    /// exception ends only the handler that threw it.
    void Raise(A... arguments) const
    {
        Each(
            [&](const Handler& handler)
            {
                if (handler.IsTargetGone())
                    return;
                try
                {
                    handler(arguments...);
                }
                catch (...)
                {
                    ReportException();
                }
            });
    }

private:
    using Handlers = std::vector<std::shared_ptr<const Handler>>;
    struct Listed
    {
        std::shared_ptr<Handlers> now;
    };

    template <class Step>
    void Each(Step step) const
    {
        const std::shared_ptr<Listed> list = mList; // the event itself may be destroyed meanwhile
        const std::shared_ptr<Handlers> handlers = Now();
        if (!handlers)
            return;
        for (const auto& handler : *handlers)
            if (list->now == handlers || (list->now && std::ranges::find(*list->now, handler) != list->now->end()))
                step(*handler);
    }

    std::shared_ptr<Handlers> Now() const { return mList ? mList->now : nullptr; }
    Listed& List()
    {
        if (!mList)
            mList = std::make_shared<Listed>();
        return *mList;
    }
    /// The handlers for a change. A call or a copy that has them too keeps them as they are.
    Handlers& Own()
    {
        std::shared_ptr<Handlers>& now = List().now;
        if (!now || now.use_count() > 1)
            now = now ? std::make_shared<Handlers>(*now) : std::make_shared<Handlers>();
        return *now;
    }

    std::shared_ptr<Listed> mList;
};

} // namespace engine
