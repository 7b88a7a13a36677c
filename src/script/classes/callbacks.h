#pragma once

#include "script/stack.h"

#include "engine/core/callback.h"

namespace script
{

/// A script function as a callback: equal whenever it is the same function, errors in it are logged. Callbacks of the
/// client's own arrive in scripts as values that can be called.
template <class R, class... A>
struct Stack<engine::Callback<R(A...)>>
{
    using Callback = engine::Callback<R(A...)>;

    static void Push(lua_State* L, const Callback& callback)
    {
        if (!callback)
            lua_pushnil(L);
        else if (const auto* function = dynamic_cast<const Reference*>(callback.Target()))
            function->Push(L);
        else
            detail::NewRecord(L, callback);
    }
    static Callback Read(lua_State* L, int index)
    {
        if (const Callback* own = ObjectAt<Callback>(L, index))
            return *own;
        const Function function = Stack<Function>::Read(L, index);
        return function.GetReference() ? Callback::Of(function.GetReference(), &Run) : Callback();
    }
    static bool Fits(lua_State* L, int index)
    {
        return Stack<Function>::Fits(L, index) || ObjectAt<Callback>(L, index);
    }
    static std::string Kind() { return "function"; }

private:
    static R Run(engine::Counted& target, A... arguments)
    {
        return detail::TryCall<R>(static_cast<const Reference*>(&target), arguments...);
    }
    static int Call(lua_State* L) { return Call(L, std::index_sequence_for<A...>()); }
    template <std::size_t... I>
    static int Call(lua_State* L, std::index_sequence<I...>)
    {
        const Callback callback = detail::RecordAt<Callback>(L, 1);
        lua_remove(L, 1); // the arguments count from 1
        if constexpr (std::is_void_v<R>)
        {
            callback(detail::ReadArgument<A>(L, I + 1)...);
            return 0;
        }
        else
        {
            detail::PushArgument(L, callback(detail::ReadArgument<A>(L, I + 1)...));
            return 1;
        }
    }

public:
    static constexpr Metamethod METAMETHODS[] = {{"__call", &Call}, {nullptr, nullptr}};
};

/// Scripts hold a copy of an event, and change the event itself by giving it another one: `X.OnMove = X.OnMove + f`. A
/// function or nil stands for an event with that alone.
template <class... A>
struct Stack<engine::Event<A...>>
{
    using Event = engine::Event<A...>;
    using Handler = typename Event::Handler;

    static void Push(lua_State* L, const Event& event) { detail::NewRecord(L, event); }
    static Event Read(lua_State* L, int index)
    {
        if (const Event* event = ObjectAt<Event>(L, index))
            return *event;
        Event event;
        event += Stack<Handler>::Read(L, index);
        return event;
    }
    static bool Fits(lua_State* L, int index) { return ObjectAt<Event>(L, index) || Stack<Handler>::Fits(L, index); }
    static std::string Kind() { return "event"; }

private:
    static int Add(lua_State* L)
    {
        Push(L, Read(L, 1) += Stack<Handler>::Read(L, 2));
        return 1;
    }
    static int Remove(lua_State* L)
    {
        Push(L, Read(L, 1) -= Stack<Handler>::Read(L, 2));
        return 1;
    }
    static int Call(lua_State* L) { return Call(L, std::index_sequence_for<A...>()); }
    template <std::size_t... I>
    static int Call(lua_State* L, std::index_sequence<I...>)
    {
        const Event event = detail::RecordAt<Event>(L, 1);
        lua_remove(L, 1); // the arguments count from 1
        event(detail::ReadArgument<A>(L, I + 1)...);
        return 0;
    }

public:
    static constexpr Metamethod METAMETHODS[] = {
        {"__add", &Add}, {"__sub", &Remove}, {"__call", &Call}, {nullptr, nullptr}};
};

} // namespace script
