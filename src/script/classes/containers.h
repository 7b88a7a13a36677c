#pragma once

#include "script/stack.h"

#include <map>
#include <unordered_map>

namespace script
{

/// An object's own list or map in a script's hands: it is asked for anew at each use, so it always shows what is there
/// now. Lists have #list and list[i] from 1, maps map[key], and both work with pairs.
struct View
{
    struct Calls
    {
        int (*length)(const View&);
        /// The entry for the key at an index of the stack; nil when there is none.
        void (*get)(lua_State*, const View&, int key);
        /// Pushes the key and the entry that follow the key at an index; nothing after the last.
        int (*next)(lua_State*, const View&, int key);
    };

    engine::Ref<engine::Counted> owner; // the object or the watch of a manager; none for a class-wide one
    const void* source;                 // what asks the owner for it
    const Calls* calls;

    static const Metamethod METAMETHODS[];
};

namespace detail
{

template <class T>
inline constexpr bool IS_LIST = false;
template <class T>
inline constexpr bool IS_LIST<std::vector<T>> = !Byte<T>;

template <class T>
concept Map = requires
{
    typename T::key_type;
    typename T::mapped_type;
};

/// What scripts can do with a view of a list. SOURCE gives the view's container, or null.
template <class Container, const Container* (*SOURCE)(const View&)>
struct ListCalls
{
    static int Length(const View& view)
    {
        const Container* list = SOURCE(view);
        return list ? static_cast<int>(list->size()) : 0;
    }
    static void Push(lua_State* L, const View& view, std::size_t place)
    {
        const Container* list = SOURCE(view);
        if (list && place < list->size())
            Stack<typename Container::value_type>::Push(L, (*list)[place]);
        else
            lua_pushnil(L);
    }
    static void Get(lua_State* L, const View& view, int key) { Push(L, view, Stack<std::size_t>::Read(L, key) - 1); }
    static int Next(lua_State* L, const View& view, int key)
    {
        const auto place = lua_isnil(L, key) ? 0 : Stack<int>::Read(L, key);
        if (place >= Length(view))
            return 0;
        lua_pushinteger(L, place + 1);
        Push(L, view, static_cast<std::size_t>(place));
        return 2;
    }
    static constexpr View::Calls CALLS{&Length, &Get, &Next};
};

template <class Container, const Container* (*SOURCE)(const View&)>
struct MapCalls
{
    using Key = typename Container::key_type;
    using Entry = typename Container::mapped_type;

    static int Length(const View& view)
    {
        const Container* map = SOURCE(view);
        return map ? static_cast<int>(map->size()) : 0;
    }
    static void Get(lua_State* L, const View& view, int key)
    {
        const Container* map = SOURCE(view);
        if (!map || !Stack<Key>::Fits(L, key))
            return lua_pushnil(L);
        const auto found = map->find(Stack<Key>::Read(L, key));
        if (found == map->end())
            lua_pushnil(L);
        else
            Stack<Entry>::Push(L, found->second);
    }
    static int Next(lua_State* L, const View& view, int key)
    {
        const Container* map = SOURCE(view);
        if (!map)
            return 0;
        auto at = lua_isnil(L, key) ? map->begin() : map->find(Stack<Key>::Read(L, key));
        if (at != map->end() && !lua_isnil(L, key))
            ++at;
        if (at == map->end())
            return 0;
        Stack<Key>::Push(L, at->first);
        Stack<Entry>::Push(L, at->second);
        return 2;
    }
    static constexpr View::Calls CALLS{&Length, &Get, &Next};
};

} // namespace detail

namespace detail
{

template <class R>
inline constexpr bool IsContainer = IS_LIST<std::remove_cvref_t<R>> || Map<std::remove_cvref_t<R>>;

/// Reads what stands in the table at `table`: a wrong kind there makes that one wrong.
template <class T>
T ReadEntry(lua_State* L, int index, int table)
try
{
    return Stack<T>::Read(L, index);
}
catch (const WrongKind& error)
{
    throw WrongKind(table, std::string("in it ") + error.what());
}

template <class R, const std::remove_cvref_t<R>* (*SOURCE)(const View&)>
using ViewCalls = std::conditional_t<IS_LIST<std::remove_cvref_t<R>>, ListCalls<std::remove_cvref_t<R>, SOURCE>,
                                     MapCalls<std::remove_cvref_t<R>, SOURCE>>;

} // namespace detail

/// A list that is made for the call becomes a new table, which counts from 1. Nil is read as an empty list.
template <class T>
requires(!Byte<T>) struct Stack<std::vector<T>>
{
    static void Push(lua_State* L, const std::vector<T>& list)
    {
        luaL_checkstack(L, 8, "a list in a list");
        lua_createtable(L, static_cast<int>(list.size()), 0);
        for (std::size_t i = 0; i < list.size(); ++i)
        {
            Stack<T>::Push(L, list[i]);
            lua_rawseti(L, -2, static_cast<int>(i) + 1);
        }
    }
    static std::vector<T> Read(lua_State* L, int index)
    {
        std::vector<T> list;
        if (const View* view = ObjectAt<View>(L, index))
        {
            const StackGuard guard(L);
            for (lua_pushnil(L); view->calls->next(L, *view, lua_gettop(L)); lua_pop(L, 1))
                list.push_back(detail::ReadEntry<T>(L, lua_gettop(L), index));
            return list;
        }
        if (lua_isnoneornil(L, index))
            return list;
        if (!lua_istable(L, index))
            ThrowWrongKind(L, index, "list");
        luaL_checkstack(L, 8, "a list in a list");
        const int count = static_cast<int>(lua_objlen(L, index));
        list.reserve(static_cast<std::size_t>(count));
        for (int i = 1; i <= count; ++i)
        {
            lua_rawgeti(L, index, i);
            list.push_back(detail::ReadEntry<T>(L, lua_gettop(L), index));
            lua_pop(L, 1);
        }
        return list;
    }
    static bool Fits(lua_State* L, int index)
    {
        return lua_istable(L, index) || lua_isnoneornil(L, index) || ObjectAt<View>(L, index);
    }
    static std::string Kind() { return "list of " + Stack<T>::Kind(); }
};

/// A map that is made for the call becomes a new table with the same keys.
template <detail::Map T>
struct Stack<T>
{
    using Key = typename T::key_type;
    using Entry = typename T::mapped_type;

    static void Push(lua_State* L, const T& map)
    {
        lua_checkstack(L, 8);
        lua_createtable(L, 0, static_cast<int>(map.size()));
        for (const auto& [key, entry] : map)
        {
            Stack<Key>::Push(L, key);
            Stack<Entry>::Push(L, entry);
            lua_rawset(L, -3);
        }
    }
    static T Read(lua_State* L, int index)
    {
        T map;
        if (const View* view = ObjectAt<View>(L, index))
        {
            const StackGuard guard(L);
            for (lua_pushnil(L); view->calls->next(L, *view, lua_gettop(L)); lua_pop(L, 1))
                Add(L, map, index);
            return map;
        }
        if (lua_isnoneornil(L, index))
            return map;
        if (!lua_istable(L, index))
            ThrowWrongKind(L, index, "table");
        const StackGuard guard(L);
        lua_checkstack(L, 8);
        for (lua_pushnil(L); lua_next(L, index); lua_pop(L, 1))
            Add(L, map, index);
        return map;
    }
    static bool Fits(lua_State* L, int index)
    {
        return lua_istable(L, index) || lua_isnoneornil(L, index) || ObjectAt<View>(L, index);
    }
    static std::string Kind() { return "table"; }

private:
    static void Add(lua_State* L, T& map, int index)
    {
        lua_pushvalue(L, -2); // a key that is read as text must not change in its place
        const int top = lua_gettop(L);
        map.insert_or_assign(detail::ReadEntry<Key>(L, top, index), detail::ReadEntry<Entry>(L, top - 1, index));
        lua_pop(L, 1);
    }
};

} // namespace script
