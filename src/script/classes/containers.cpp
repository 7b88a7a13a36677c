/*
 * Forwards length, indexing and iteration of a View to its own table of calls, with the view at 1
 * and the key at 2.
 */
#include "script/classes/containers.h"

namespace script
{

namespace
{

const View& ViewAt(lua_State* L)
{
    return Stack<View>::Read(L, 1);
}

int Length(lua_State* L)
{
    const View& view = ViewAt(L);
    lua_pushinteger(L, view.calls->length(view));
    return 1;
}

int Get(lua_State* L)
{
    const View& view = ViewAt(L);
    view.calls->get(L, view, 2);
    return 1;
}

int Next(lua_State* L)
{
    const View& view = ViewAt(L);
    // Makes index 2 exist: a missing key becomes nil, which starts the walk.
    lua_settop(L, 2);
    return view.calls->next(L, view, 2);
}

} // namespace

const Metamethod View::METAMETHODS[] = {{"__len", &Length}, {"__index", &Get}, {"__next", &Next}, {nullptr, nullptr}};

} // namespace script
