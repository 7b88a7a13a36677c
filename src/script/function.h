#pragma once

#include "script/error.h"
#include "script/reference.h"

#include <tuple>

namespace script
{

template <class T>
struct Stack; // how a kind of value crosses; see stack.h, which calls need

/// A protected call of a script function. Push the arguments, run it, read the results; then the stack is as before.
class ProtectedCall
{
public:
    /// Tests false when the function is not live.
    explicit ProtectedCall(const Reference* function);
    ProtectedCall(const ProtectedCall&) = delete;
    ~ProtectedCall();

    explicit operator bool() const { return L; }
    /// Throws Error. The results stand from First() on.
    void Run(int arguments, int results);
    int First() const { return mTop + 2; }

    lua_State* L = nullptr;

private:
    int mTop = 0;
};

/// Gives the exception being handled to the client's log. Call it inside a catch block.
void ReportError() noexcept;

namespace detail
{

/// Objects given by reference cross as pointers.
template <class A>
void PushArgument(lua_State* L, const A& argument);

template <class R>
struct Results
{
    static constexpr int COUNT = 1;
    static R Read(const ProtectedCall& call) { return Stack<R>::Read(call.L, call.First()); }
};
template <>
struct Results<void>
{
    static constexpr int COUNT = 0;
    static void Read(const ProtectedCall&) {}
};
template <class... R>
struct Results<std::tuple<R...>>
{
    static constexpr int COUNT = sizeof...(R);
    static std::tuple<R...> Read(const ProtectedCall& call)
    {
        return [&]<int... I>(std::integer_sequence<int, I...>)
        {
            return std::tuple<R...>(Stack<R>::Read(call.L, call.First() + I)...);
        }
        (std::make_integer_sequence<int, COUNT>());
    }
};

template <class R, class... A>
R Call(const Reference* function, const A&... arguments)
{
    ProtectedCall call(function);
    if (!call)
        return R();
    (PushArgument(call.L, arguments), ...);
    call.Run(sizeof...(A), Results<R>::COUNT);
    return Results<R>::Read(call);
}

template <class R, class... A>
R TryCall(const Reference* function, const A&... arguments) noexcept
{
    try
    {
        return Call<R>(function, arguments...);
    }
    catch (...)
    {
        ReportError();
    }
    return R();
}

} // namespace detail

/// A script's function. It keeps the function alive, and is inert once the machine has closed: a call gives the
/// default.
class Function
{
public:
    Function(std::nullptr_t = nullptr) {}
    explicit Function(engine::Ref<Reference> reference) : mReference(std::move(reference)) {}

    bool IsLive() const { return mReference && mReference->IsLive(); }
    explicit operator bool() const { return IsLive(); }
    /// The same function is equal, however often it was passed.
    bool operator==(const Function&) const = default;
    /// Lets go of the function; twice is harmless.
    void Dispose() { mReference = nullptr; }

    /// An error in the script, or a result of another kind, is thrown as Error. Several results are a std::tuple.
    template <class R = void, class... A>
    R Call(const A&... arguments) const
    {
        return detail::Call<R>(mReference.Identity(), arguments...);
    }
    /// An error is logged and the default given.
    template <class R = void, class... A>
    R TryCall(const A&... arguments) const
    {
        return detail::TryCall<R>(mReference.Identity(), arguments...);
    }

    const engine::Ref<Reference>& GetReference() const { return mReference; }

private:
    engine::Ref<Reference> mReference;
};

} // namespace script
