#pragma once

#include <map>
#include <string>

struct lua_State;

namespace script
{

/// Samples which functions of scripts run. For scripts:
///
///     local profiler = require "VarneEngine.Profiler"
///     profiler:start() ... profiler:stop()
///     for name, count in pairs(profiler.samples) do ... end
class Profiler
{
public:
    static void Start(lua_State* L);
    static void Stop(lua_State* L);
    /// How often each function was found running.
    static const std::map<std::string, int>& Samples() { return sSamples; }
    static void Clear() { sSamples.clear(); }

private:
    static inline std::map<std::string, int> sSamples;
};

} // namespace script
