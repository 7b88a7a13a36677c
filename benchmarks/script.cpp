/*
 * Measures calls between Lua and C++ in two ways: through the script layer, and through functions
 * written by hand on the Lua C API that do the same work. The class Thing is offered to Lua by
 * both, and RunLine runs one line of Lua against either, so each LINE gives a pair of timings for
 * the same call. The hand-made side needs Open first, as New relies on the metatable and the
 * registry table that Open puts in place. Two more pairs time a call from C++ into a Lua function
 * and a hook inside a C++ method.
 */
#include "ratio.h"

#include "script/class.h"
#include "script/hook.h"
#include "script/state.h"

#include <map>

namespace
{

using engine::Ref;
using engine::vec3;

constexpr const char* LIMIT = "plain Lua C API";

struct Thing : engine::Counted
{
    // The result depends on the object as well as on the arguments: with a size of 3, Add(1, 2)
    // gives 6.
    float Add(float a, float b) const { return a + b + size; }
    float Sum(float a, float b, float c) const { return a + b + c + size; }
    int Length(const std::string& text) const { return static_cast<int>(text.size()); }
    // Reads the other object without a check, so callers must pass one. Two objects of equal size
    // give false.
    bool IsLarger(const Thing* other) const { return size > other->size; }
    float Size() const { return size; }
    vec3 Where() const { return where; }
    Thing* Next() const { return next; }

    float size = 3;
    vec3 where{1, 2, 3};
    // Only t gets a next, namely u, so the counted references form no cycle.
    Ref<Thing> next;
};

void Describe(script::Members<Thing>& c)
{
    c.Constructor();
    c.Operation("Add", &Thing::Add);
    c.Operation("Sum", &Thing::Sum);
    c.Operation("Length", &Thing::Length);
    c.Operation("IsLarger", &Thing::IsLarger);
    c.Operation("Where", &Thing::Where);
    c.Operation("Next", &Thing::Next);
    c.Property("Size", &Thing::Size);
}
// The name given here is the constructor that RunLine calls in its Lua text, so the two have to
// change together.
const script::Class<Thing> offered("BenchmarkThing", Describe);

/// The same class as one offers it by hand.
namespace byhand
{

// The userdata holds a pointer to the object and not the object itself, hence the two
// dereferences. For a value without the "thing" metatable luaL_checkudata raises a Lua error and
// does not return.
Thing& Self(lua_State* L, int index = 1)
{
    return **static_cast<Thing**>(luaL_checkudata(L, index, "thing"));
}
int Add(lua_State* L)
{
    const Thing& self = Self(L);
    lua_pushnumber(L, self.Add(static_cast<float>(luaL_checknumber(L, 2)), static_cast<float>(luaL_checknumber(L, 3))));
    return 1;
}
int Sum(lua_State* L)
{
    const Thing& self = Self(L);
    lua_pushnumber(L, self.Sum(static_cast<float>(luaL_checknumber(L, 2)), static_cast<float>(luaL_checknumber(L, 3)),
                               static_cast<float>(luaL_checknumber(L, 4))));
    return 1;
}
int Length(lua_State* L)
{
    const Thing& self = Self(L);
    std::size_t size = 0;
    // Taking the length along saves a search for the end and keeps zero bytes inside the text.
    const char* const text = luaL_checklstring(L, 2, &size);
    lua_pushinteger(L, self.Length(std::string(text, size)));
    return 1;
}
int IsLarger(lua_State* L)
{
    lua_pushboolean(L, Self(L).IsLarger(&Self(L, 2)));
    return 1;
}
int Where(lua_State* L)
{
    const vec3 where = Self(L).Where();
    // Asks for room for three named fields at once, so that setting them need not grow the table.
    // Each lua_setfield below pops its value, which leaves the table on top again.
    lua_createtable(L, 0, 3);
    lua_pushnumber(L, where.x);
    lua_setfield(L, -2, "x");
    lua_pushnumber(L, where.y);
    lua_setfield(L, -2, "y");
    lua_pushnumber(L, where.z);
    lua_setfield(L, -2, "z");
    luaL_getmetatable(L, "vector");
    lua_setmetatable(L, -2);
    return 1;
}
int Next(lua_State* L)
{
    // Makes no new userdata: it looks up the one that New stored under the object's address, so
    // Lua gets the identical object back. An address that was never stored, null among them, gives
    // nil.
    Thing* const next = Self(L).Next();
    lua_getfield(L, LUA_REGISTRYINDEX, "things");
    lua_pushlightuserdata(L, next);
    lua_rawget(L, -2);
    return 1;
}
/// Operations are found first, then the one property.
int Index(lua_State* L)
{
    // The key is copied because lua_rawget replaces it with the value it finds, and the original
    // is needed again for the property. For t:Add the function is found here and returned at once;
    // for t.Size this leaves nil, and the comparison of names follows. Any other name returns no
    // value, which Lua reads as nil.
    lua_pushvalue(L, 2);
    lua_rawget(L, lua_upvalueindex(1));
    if (!lua_isnil(L, -1))
        return 1;
    const Thing& self = Self(L);
    if (std::string_view(luaL_checkstring(L, 2)) == "Size")
    {
        lua_pushnumber(L, self.Size());
        return 1;
    }
    return 0;
}

// Leaves the new userdata on top of the stack for the caller to name. It stores a bare pointer and
// takes no reference, so the caller must keep the object alive for as long as Lua may use it. The
// "things" table holds the userdata strongly, so it is not collected while that table stands.
void New(lua_State* L, Thing* thing)
{
    *static_cast<Thing**>(lua_newuserdata(L, sizeof(Thing*))) = thing;
    luaL_getmetatable(L, "thing");
    lua_setmetatable(L, -2);
    lua_getfield(L, LUA_REGISTRYINDEX, "things");
    lua_pushlightuserdata(L, thing);
    lua_pushvalue(L, -3);
    lua_rawset(L, -3);
    lua_pop(L, 1);
}

void Open(lua_State* L)
{
    const luaL_Reg operations[] = {{"Add", Add},     {"Sum", Sum},   {"Length", Length}, {"IsLarger", IsLarger},
                                   {"Where", Where}, {"Next", Next}, {nullptr, nullptr}};
    // Next to each other on the stack, "vector" lies below "thing", so the later lua_setfield puts
    // __index into "thing". "vector" stays empty and only marks the tables that Where returns.
    luaL_newmetatable(L, "vector");
    luaL_newmetatable(L, "thing");
    lua_newtable(L);
    // With a null name luaL_register fills the table on top of the stack. The closure then takes
    // that table off as its upvalue, where Index looks for operations.
    luaL_register(L, nullptr, operations);
    lua_pushcclosure(L, Index, 1);
    lua_setfield(L, -2, "__index");
    lua_newtable(L);
    lua_setfield(L, LUA_REGISTRYINDEX, "things");
    // Drops the two metatables that are still on the stack; the registry keeps them.
    lua_settop(L, 0);
}

} // namespace byhand

/// A thousand runs of a line of Lua, for `t` of our kind or made by hand.
template <bool OURS>
void RunLine(benchmark::State& state, const std::string& line)
{
    script::State& machine = script::State::Create();
    // These references own the objects of the hand-made side, whose userdata only point to them.
    // They go at the end of the function, after the state has been closed.
    const Ref<Thing> thing = engine::Make<Thing>(), next = engine::Make<Thing>();
    thing->next = next;
    if (OURS)
        machine.Run("t, u = BenchmarkThing(), BenchmarkThing()");
    else
    {
        lua_State* const L = script::Machine::running;
        byhand::Open(L);
        byhand::New(L, thing);
        lua_setglobal(L, "t");
        byhand::New(L, next);
        lua_setglobal(L, "u");
    }
    // Here Lua made the objects, so they are linked through its globals, to give t:Next()
    // something to return.
    if (OURS)
        machine.Globals().Get<Ref<Thing>>("t")->next = machine.Globals().Get<Ref<Thing>>("u");
    // The globals are copied into locals first, so the loop does not time looking them up. A
    // thousand turns make the one call from C++ small beside the calls in Lua. With "r = t:Add(1,
    // i)" the last turn leaves r at 1 + 1000 + 3 = 1004.
    machine.Run("function run() local t, u, r = t, u for i = 1, 1000 do " + line + " end return r end");
    const script::Function run = machine.Globals().GetFunction("run");
    for (auto _ : state)
        run.Call();
    script::State::Close();
}

// The line is pasted into both lambdas as a literal, so they need no capture.
#define LINE(name, text, line)                                                                                         \
    const Ratio name(                                                                                                  \
        "a script " text, LIMIT, [](benchmark::State& state) { RunLine<true>(state, line); },                          \
        [](benchmark::State& state) { RunLine<false>(state, line); })

LINE(twoNumbers, "calls with two numbers", "r = t:Add(1, i)");
LINE(threeNumbers, "calls with three numbers", "r = t:Sum(1, i, 3)");
LINE(text, "calls with a text", "r = t:Length('some text')");
LINE(object, "calls with an object", "r = t:IsLarger(u)");
LINE(property, "reads a property", "r = t.Size");
LINE(vectorResult, "gets a vector", "r = t:Where()");
LINE(knownObject, "gets an object that it knows", "r = t:Next()");

const Ratio callIntoScript(
    "calling a script function", LIMIT,
    [](benchmark::State& state)
    {
        script::State& machine = script::State::Create();
        machine.Run("function f(a, b) return a + b end");
        const script::Function f = machine.Globals().GetFunction("f");
        for (auto _ : state)
            benchmark::DoNotOptimize(f.Call<double>(1.0, 2.0));
        script::State::Close();
    },
    [](benchmark::State& state)
    {
        script::State& machine = script::State::Create();
        machine.Run("function f(a, b) return a + b end");
        lua_State* const L = script::Machine::running;
        lua_getglobal(L, "f");
        // Takes the function off the stack and keeps it in the registry under a number, so that
        // each run fetches it by index and not by name.
        const int f = luaL_ref(L, LUA_REGISTRYINDEX);
        for (auto _ : state)
        {
            lua_rawgeti(L, LUA_REGISTRYINDEX, f);
            lua_pushnumber(L, 1);
            lua_pushnumber(L, 2);
            // Takes the function and both arguments off the stack and leaves one value, the sum or
            // an error message. The lua_pop below removes it, so the stack does not grow from run
            // to run.
            if (lua_pcall(L, 2, 1, 0) != 0)
                state.SkipWithError(lua_tostring(L, -1));
            benchmark::DoNotOptimize(luaL_checknumber(L, -1));
            lua_pop(L, 1);
        }
        script::State::Close();
    });

/// An operation that looks a name up in a map.
struct Names
{
    Names()
    {
        for (int i = 0; i < 1000; ++i)
            numbers["name" + std::to_string(i)] = i;
    }
    // Kept out of line like Plain, so that both are real calls and differ by the hook alone.
    [[gnu::noinline]] int Hooked(const std::string& name)
    {
        HOOK(this, name);
        // The name must be in the map, as the result of the search is used unchecked; "name500"
        // gives 500.
        return numbers.find(name)->second;
    }
    [[gnu::noinline]] int Plain(const std::string& name) { return numbers.find(name)->second; }

    std::map<std::string, int> numbers;
};

// The operation is a template argument, so both sides run the same loop and the compiler knows the
// target of each.
template <int (Names::*operation)(const std::string&)>
void LookUp(benchmark::State& state)
{
    Names names;
    const std::string name = "name500";
    for (auto _ : state)
        benchmark::DoNotOptimize((names.*operation)(name));
}
const Ratio hook("a hook without a script", "the same operation without the hook", LookUp<&Names::Hooked>,
                 LookUp<&Names::Plain>);

} // namespace
