#pragma once

#include "script/machine.h"

#include <tuple>

namespace script
{

/// A protected call of a script function. Push the arguments, run it, read the results; then the stack is as before.
class ProtectedCall
{
public:
    /// Tests false when the function is not live.
    explicit ProtectedCall(const Reference* function)
    {
        if (!function || !function->IsLive())
            return;
        if (!Machine::isMainThread)
            ThrowWrongThread();
        Machine::CheckDepth();
        L = Machine::running;
        if (Machine::depth++ > 0)
        {
            mTop = lua_gettop(L);
            lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::traceback);
            mHandler = mTop + 1;
        }
        lua_rawgeti(L, LUA_REGISTRYINDEX, function->Index());
    }
    ProtectedCall(const ProtectedCall&) = delete;
    ProtectedCall& operator=(const ProtectedCall&) = delete;
    ~ProtectedCall()
    {
        if (!L)
            return;
        lua_settop(L, mTop);
        Machine::Leave();
    }

    explicit operator bool() const { return L; }
    /// Throws Error. The results stand from First() on.
    void Run(int arguments, int results)
    {
        if (lua_pcall(L, arguments, results, mHandler) != 0)
            ThrowError(L);
    }
    int First() const { return mHandler + 1; }

    lua_State* L = nullptr;

private:
    [[noreturn]] static void ThrowWrongThread();

    // Outside of all calls only the error handler stands on the stack.
    int mTop = 1, mHandler = 1;
};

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
    try
    {
        return Results<R>::Read(call);
    }
    catch (const WrongKind& error)
    {
        ThrowWrongResult(*function, error);
    }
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

template <class R, class... A>
R Function::Call(const A&... arguments) const
{
    return detail::Call<R>(mReference.Identity(), arguments...);
}

template <class R, class... A>
R Function::TryCall(const A&... arguments) const
{
    return detail::TryCall<R>(mReference.Identity(), arguments...);
}

} // namespace script
