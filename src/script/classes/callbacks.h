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

/// An event as scripts hold it: `X.OnMove = X.OnMove + f`. What was added and taken off happens to the event itself
/// when the value is assigned to it. A value that was only read gives it its handlers of that time again.
template <class... A>
struct EventValue
{
    using Event = engine::Event<A...>;
    struct Change
    {
        typename Event::Handler handler;
        bool added;
    };

    void ApplyTo(Event& event) const
    {
        if (replaces)
            event.Clear();
        else if (changes.empty())
            event.Restore(this->event);
        for (const Change& change : changes)
        {
            if (change.added)
                event.Add(change.handler);
            else
                event.Remove(change.handler);
        }
    }

    Event event{};
    std::vector<Change> changes{};
    bool replaces = false; // given as a function or nil
};

template <class... A>
struct Stack<EventValue<A...>>
{
    using Value = EventValue<A...>;
    using Handler = typename engine::Event<A...>::Handler;

    static Value Read(lua_State* L, int index)
    {
        if (const Value* value = ObjectAt<Value>(L, index))
            return *value;
        Value value{{}, {}, true};
        if (const Handler handler = Stack<Handler>::Read(L, index))
            value.changes.push_back({handler, true});
        return value;
    }
    static bool Fits(lua_State* L, int index) { return ObjectAt<Value>(L, index) || Stack<Handler>::Fits(L, index); }
    static std::string Kind() { return "event"; }

private:
    template <bool ADD>
    static int Change(lua_State* L)
    {
        Value value = Read(L, 1);
        if (const Handler handler = Stack<Handler>::Read(L, 2))
            value.changes.push_back({handler, ADD});
        detail::NewRecord(L, value);
        return 1;
    }
    static int Call(lua_State* L) { return Call(L, std::index_sequence_for<A...>()); }
    template <std::size_t... I>
    static int Call(lua_State* L, std::index_sequence<I...>)
    {
        const engine::Event<A...> event = detail::RecordAt<Value>(L, 1).event;
        lua_remove(L, 1); // the arguments count from 1
        event(detail::ReadArgument<A>(L, I + 1)...);
        return 0;
    }

public:
    static constexpr Metamethod METAMETHODS[] = {
        {"__add", &Change<true>}, {"__sub", &Change<false>}, {"__call", &Call}, {nullptr, nullptr}};
};

template <class... A>
struct Stack<engine::Event<A...>>
{
    static void Push(lua_State* L, const engine::Event<A...>& event) { detail::NewRecord(L, EventValue<A...>{event}); }
};

} // namespace script
