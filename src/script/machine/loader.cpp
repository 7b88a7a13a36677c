/*
 * Finds script files along the search paths and gives scripts their `require`. A required name is
 * looked up in package.loaded, then in package.preload, and last goes through PushScript to the
 * installed loader's ReadFile, which by default reads what FindFile found.
 */
#include "script/loader.h"

#include "script/machine.h"
#include "script/state.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace script
{

namespace
{

// LOADING marks a module whose chunk still runs, so a circle of requires ends in an error instead
// of endless recursion. If the chunk returns nothing, a value it put into package.loaded itself is
// kept, otherwise the module becomes true.
constexpr char REQUIRE[] = R"lua(
local load, add_traceback = ...
local loaded, preload = package.loaded, package.preload
local LOADING = {}

function require(name)
    local module = loaded[name]
    if module == LOADING then error("'" .. name .. "' is required by itself", 2) end
    if module then return module end

    local chunk = rawget(preload, name) or load((name:gsub("%.", "/")))
    loaded[name] = LOADING
    local well, result = xpcall(chunk, add_traceback, name)
    if not well then
        loaded[name] = nil -- the next one tries again
        error(result, 0)
    end
    if result ~= nil then
        loaded[name] = result
    elseif loaded[name] == LOADING then
        loaded[name] = true
    end
    return loaded[name]
end
)lua";

} // namespace

void Loader::AddSearchPath(std::string folder)
{
    std::replace(folder.begin(), folder.end(), '\\', '/');
    if (!std::filesystem::path(folder).is_absolute())
        throw Error(folder + " is not a full path");
    if (!folder.ends_with('/'))
        folder += '/';
    folder += "?.lua";
    if (std::find(searchPaths.begin(), searchPaths.end(), folder) == searchPaths.end())
        searchPaths.push_back(std::move(folder));
}

std::string Loader::FindFile(const std::string& name) const
{
    if (name.empty())
        return "";
    const std::string bare = name.ends_with(".lua") ? name.substr(0, name.size() - 4) : name;
    if (std::filesystem::path(name).is_absolute())
        return bare + ".lua";
    for (std::string path : searchPaths)
    {
        // Takes the last question mark, since the folder may contain one too: "/data/?.lua" and
        // "ui/panel" give "/data/ui/panel.lua".
        path.replace(path.rfind('?'), 1, bare);
        std::error_code error;
        if (std::filesystem::is_regular_file(path, error))
            return path;
    }
    return "";
}

std::optional<std::string> Loader::ReadFile(const std::string& name)
{
    std::ifstream file(FindFile(name), std::ios::binary);
    if (!file)
        return {};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

void Loader::Dispose()
{
    if (sInstalled.Identity() == this)
        sInstalled = nullptr;
    searchPaths.clear();
}

// Machine::traceback must be set by now; the two pushed values become the script's `load` and
// `add_traceback`, in this order.
void Loader::OpenRequire(lua_State* L)
{
    const auto load = [](lua_State* inner) { return PushScript(inner, Stack<std::string>::Read(inner, 1)), 1; };
    PushFunction(L, +load);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::traceback);
    RunOwnScript(L, "=require", REQUIRE, 2, 0);
}

} // namespace script
