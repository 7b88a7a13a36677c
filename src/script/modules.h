#pragma once

struct lua_State;

namespace script
{

// Openers of the modules that are our own, for State::Open and State::Preload. Each leaves its table on the stack, and
// `require` finds the first two from then on.

/// `octets`: byte buffers in Lua's own hands.
int OpenOctets(lua_State* L);
/// `lsqlite3`, also the global `sqlite3`: databases.
int OpenSqlite(lua_State* L);
/// "VarneEngine.Profiler": see Profiler.
int OpenProfiler(lua_State* L);

} // namespace script
