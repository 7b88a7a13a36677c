/*
 * Gives scripts small value types, such as vectors, colours and boxes, and carries them between
 * Lua tables and plain float arrays. OpenVectors runs the script in VALUES, which makes the types
 * as globals and returns their metatables, and keeps those in the registry. It has to run before
 * PushValue, which gives each new table its metatable, and before IsValue, which knows a value by
 * it. ReadValue goes by the part names alone, so a plain table with the right numbers passes too.
 * The entries of LAYOUTS, the results of the script and ValueKind must stay in the same order.
 */
#include "script/stack.h"

#include <array>

namespace script
{

namespace
{

/// Values are tables with numbers under these names; a box and a ray have two vectors.
struct Layout
{
    const char* name;
    // Unused places at the end stay null, and the loops over the parts stop at the first null.
    std::array<const char*, 4> parts;
    bool ofVectors = false;
};
// Indexed by ValueKind, so a new kind needs its entry at the same position here and in the
// script's return line.
constexpr std::array<Layout, static_cast<int>(ValueKind::COUNT)> LAYOUTS{{{"vec2", {"x", "y"}},
                                                                          {"vec3", {"x", "y", "z"}},
                                                                          {"vec4", {"x", "y", "z", "w"}},
                                                                          {"quat", {"x", "y", "z", "w"}},
                                                                          {"Color", {"r", "g", "b", "a"}},
                                                                          {"Rect", {"x", "y", "width", "height"}},
                                                                          {"Box", {"centre", "extents"}, true},
                                                                          {"Ray", {"origin", "direction"}, true}}};
// Indexed by ValueKind; OpenVectors fills it with what luaL_ref gives.
std::array<int, LAYOUTS.size()> metatables{}; // in the machine's registry

// make() replaces every run of two or more capitals in the template and the type's code by its
// WRITTEN_OUT pattern, repeated per part: for vec2, ADD becomes "a.x + b.x, a.y + b.y". Such a
// word without an entry there is an error, even in a Lua comment. make() puts the type into _G and
// returns its metatable, so the `vec3` in quat's code is the global type, not the local metatable.
// A quat turns a vector v by t = 2(q x v) and v + w*t + q x t, which needs unit length: (0, 0, 1,
// 0) turns (1, 0, 0) with t = (0, 2, 0) into (-1, 0, 0).
constexpr char VALUES[] = R"lua(
jit.off(true, true) -- this runs once, and compiling it takes longer than that; what it writes out is compiled
local sqrt, setmetatable, type = math.sqrt, setmetatable, type

-- Makes a type from code that is written out for its parts, so that it compiles well.
local TYPE = [[
    local setmetatable, type, sqrt, defaults = ...
    local values, meta = {}, {}
    meta.__index = values
    local function new(PARTS) return setmetatable({ FIELDS }, meta) end
    setmetatable(values, { __call = function(_, PARTS) return new(DEFAULTS) end })
    function meta.__eq(a, b) return EQUAL end
    function meta.__tostring(a) return "(" .. TEXT .. ")" end
    function values.Copy(a) return new(COPY) end
    %s
    return values, meta
]]
local WRITTEN_OUT = {
    PARTS = { "$", ", " }, FIELDS = { "$ = $", ", " }, DEFAULTS = { "$ == nil and defaults.$ or $", ", " },
    EQUAL = { "a.$ == b.$", " and " }, TEXT = { "tostring(a.$)", ' .. ", " .. ' }, COPY = { "a.$", ", " },
    ADD = { "a.$ + b.$", ", " }, SUBTRACT = { "a.$ - b.$", ", " }, MINUS = { "-a.$", ", " },
    TIMES = { "a.$ * b", ", " }, SCALE = { "a.$ * b.$", ", " }, PRODUCT = { "a.$ * b.$", " + " },
    BLEND = { "a.$ + (b.$ - a.$) * t", ", " },
}
local function make(name, parts, defaults, code)
    local text = TYPE:format(code):gsub("%u%u+", function(word)
        local pattern, texts = WRITTEN_OUT[word], {}
        for i, part in ipairs(parts) do texts[i] = pattern[1]:gsub("%$", part) end
        return table.concat(texts, pattern[2])
    end)
    local values, meta = assert(loadstring(text, "=" .. name))(setmetatable, type, sqrt, defaults)
    _G[name] = values
    return meta
end

local ARITHMETIC = [[
    function meta.__add(a, b) return new(ADD) end
    function meta.__sub(a, b) return new(SUBTRACT) end
    function meta.__unm(a) return new(MINUS) end
    function meta.__mul(a, b)
        if type(a) == "number" then a, b = b, a end
        if type(b) == "number" then return new(TIMES) end
        return new(SCALE)
    end
    function meta.__div(a, b) b = 1 / b return new(TIMES) end
    function values.Lerp(a, b, t) t = t < 0 and 0 or t > 1 and 1 or t return new(BLEND) end
]]
local VECTOR = ARITHMETIC .. [[
    function values.Dot(a, b) return PRODUCT end
    function values.Length(b) local a = b return sqrt(PRODUCT) end
    function values.Distance(a, b) return (a - b):Length() end
    function values.Normalised(a) -- a length up to 1e-5 gives zero
        local length = a:Length()
        return a * (length > 1e-5 and 1 / length or 0)
    end
]]
local ZERO = { x = 0, y = 0, z = 0, w = 0 }

local vec2 = make("vec2", { "x", "y" }, ZERO, VECTOR)
local vec3 = make("vec3", { "x", "y", "z" }, ZERO, VECTOR .. [[
    function values.Cross(a, b)
        return new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x)
    end
]])
local vec4 = make("vec4", { "x", "y", "z", "w" }, ZERO, VECTOR)
local quat = make("quat", { "x", "y", "z", "w" }, { x = 0, y = 0, z = 0, w = 1 }, [[
    function meta.__mul(a, b) -- two rotations, or a vector turned
        local x, y, z, w = a.x, a.y, a.z, a.w
        if b.w then
            return new(w * b.x + x * b.w + y * b.z - z * b.y, w * b.y + y * b.w + z * b.x - x * b.z,
                       w * b.z + z * b.w + x * b.y - y * b.x, w * b.w - x * b.x - y * b.y - z * b.z)
        end
        local tx, ty, tz = 2 * (y * b.z - z * b.y), 2 * (z * b.x - x * b.z), 2 * (x * b.y - y * b.x)
        return vec3(b.x + w * tx + y * tz - z * ty, b.y + w * ty + z * tx - x * tz, b.z + w * tz + x * ty - y * tx)
    end
    function values.Inverse(a) return new(-a.x, -a.y, -a.z, a.w) end
]])
local color = make("Color", { "r", "g", "b", "a" }, { r = 0, g = 0, b = 0, a = 1 }, ARITHMETIC)
local rect = make("Rect", { "x", "y", "width", "height" }, { x = 0, y = 0, width = 0, height = 0 }, "")
local ORIGINS = setmetatable({}, { __index = function() return _G.vec3() end }) -- a new one each time
local box = make("Box", { "centre", "extents" }, ORIGINS, [[
    function values.Copy(a) return new(a.centre:Copy(), a.extents:Copy()) end
    function values.Minimum(a) return a.centre - a.extents end
    function values.Maximum(a) return a.centre + a.extents end
    function values.Size(a) return a.extents * 2 end
]])
local ray = make("Ray", { "origin", "direction" }, ORIGINS, [[
    function values.Copy(a) return new(a.origin:Copy(), a.direction:Copy()) end
    function values.At(a, distance) return a.origin + a.direction * distance end
]])
return vec2, vec3, vec4, quat, color, rect, box, ray
)lua";

const Layout& LayoutOf(ValueKind kind)
{
    return LAYOUTS[static_cast<std::size_t>(kind)];
}

} // namespace

void OpenVectors(lua_State* L)
{
    RunOwnScript(L, "=values", VALUES, 0, static_cast<int>(metatables.size()));
    // luaL_ref takes the value on top of the stack, and the last result lies there, so the kinds
    // are filled from the last to the first.
    for (std::size_t i = metatables.size(); i-- > 0;)
        metatables[i] = luaL_ref(L, LUA_REGISTRYINDEX);
}

// Leaves one new table on the stack. `parts` must hold a float for each number: a vec2 reads two,
// a Box six, the centre's three before those of the extents.
void PushValue(lua_State* L, ValueKind kind, const float* parts)
{
    const Layout& layout = LayoutOf(kind);
    // Asked for at each level, since a box or a ray calls this again while its own table is still
    // on the stack.
    lua_checkstack(L, 6);
    lua_createtable(L, 0, 4);
    for (const char* part : layout.parts)
    {
        if (!part)
            break;
        // The inner call moves only its own copy of the pointer, so it is moved on by three here.
        if (layout.ofVectors)
            PushValue(L, ValueKind::VEC3, parts), parts += 3;
        else
            lua_pushnumber(L, *parts++);
        lua_setfield(L, -2, part);
    }
    // The metatable comes last, so the fields above are set on a plain table and no metamethod can
    // run.
    lua_rawgeti(L, LUA_REGISTRYINDEX, metatables[static_cast<std::size_t>(kind)]);
    lua_setmetatable(L, -2);
}

// Throws WrongKind for anything but a table with a number under each part name. By then the
// earlier floats may be written already, and the stack is left for the caller to restore. `index`
// must not count from the top, because the key pushed below would shift it.
void ReadValue(lua_State* L, int index, ValueKind kind, float* parts)
{
    const Layout& layout = LayoutOf(kind);
    if (!lua_istable(L, index))
        ThrowWrongKind(L, index, layout.name);
    lua_checkstack(L, 6);
    for (const char* part : layout.parts)
    {
        if (!part)
            break;
        lua_pushstring(L, part);
        // A raw read runs no script code and does not look into the metatable, so each part has to
        // lie in the table itself.
        lua_rawget(L, index);
        // The vector just fetched is on top, and its place is passed as an absolute index for the
        // reason given above.
        if (layout.ofVectors)
            ReadValue(L, lua_gettop(L), ValueKind::VEC3, parts), parts += 3;
        else if (lua_type(L, -1) == LUA_TNUMBER)
            *parts++ = static_cast<float>(lua_tonumber(L, -1));
        else
            ThrowWrongKind(L, index, layout.name);
        lua_pop(L, 1);
    }
}

bool IsValue(lua_State* L, int index, ValueKind kind)
{
    // lua_getmetatable pushes nothing when there is no metatable, so this return leaves the stack
    // as it was.
    if (!lua_istable(L, index) || !lua_getmetatable(L, index))
        return false;
    lua_rawgeti(L, LUA_REGISTRYINDEX, metatables[static_cast<std::size_t>(kind)]);
    // Compares identity without metamethods; a table with the same fields but another metatable is
    // not a value of this kind.
    const bool same = lua_rawequal(L, -1, -2);
    lua_pop(L, 2);
    return same;
}

const char* NameOf(ValueKind kind)
{
    return LayoutOf(kind).name;
}

} // namespace script
