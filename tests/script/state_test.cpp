/*
 * Exercises the script machine from C++: calls and their results, errors that cross between the
 * languages, references that outlive the machine, module loading, bundled libraries, and routines
 * driven by frames. Scripts mostly leave their findings in globals, which the test reads back
 * afterwards, and a console recording counts what was logged on the way.
 */
#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "fixture.h"
#include "script/class.h"
#include "script/looper.h"
#include "script/modules.h"
#include "script/profiler.h"
#include "script/routines.h"
#include "script/state.h"

#include <map>
#include <thread>

extern "C" int luaopen_cjson(lua_State* L);
extern "C" int luaopen_socket_core(lua_State* L);

namespace
{

using engine::Ref;
using script::Function;
using script::State;
using script::Table;

// Serves scripts from memory and counts how often each name is asked for, which shows whether a
// module was loaded again or came from the cache.
struct MapLoader : script::Loader
{
    std::optional<std::string> ReadFile(const std::string& name) override
    {
        ++reads[name];
        const auto found = scripts.find(name);
        return found == scripts.end() ? std::nullopt : std::optional(found->second);
    }
    std::map<std::string, std::string> scripts{{"HotFix", ""}};
    std::map<std::string, int> reads;
};

class ScriptState : public ScriptTest
{
protected:
    Function Make(const std::string& function) { return Give<Function>(function); }

    engine::Console::Recording console;
};

TEST_F(ScriptState, ResultsOfAnotherKindAreErrors)
{
    // Turns a thrown script::Error into true; an exception of another type passes through and
    // fails the test.
    const auto fails = [](auto call)
    {
        try
        {
            call();
            return false;
        }
        catch (const script::Error&)
        {
            return true;
        }
    };
    const Function nothing = Make("function() end"), nil = Make("function() return nil end"),
                   number = Make("function() return 7 end"), text = Make("function() return 'x' end");
    // No result and a nil result differ: a missing one is an error even for Table, while nil gives
    // an empty Table. Numbers and booleans have no empty value, so nil is an error for them.
    EXPECT_TRUE(fails([&] { nothing.Call<Table>(); }));
    EXPECT_FALSE(nil.Call<Table>());
    EXPECT_TRUE(fails([&] { number.Call<Table>(); }));
    EXPECT_TRUE(fails([&] { nil.Call<int>(); }));
    EXPECT_TRUE(fails([&] { text.Call<int>(); }));
    EXPECT_TRUE(fails([&] { nil.Call<bool>(); }));
    EXPECT_TRUE(fails([&] { number.Call<bool>(); }));
    EXPECT_EQ(number.Call<std::string>(), "7");
    EXPECT_EQ(nil.Call<std::optional<std::string>>(), std::nullopt);
    EXPECT_TRUE(fails([&] { Make("function() return {} end").Call<std::string>(); }));

    EXPECT_EQ(text.TryCall<int>(), 0);
    EXPECT_EQ(console.Count("number expected, got string"), 1);
}

TEST_F(ScriptState, WhatScriptsPrintStandsAmongTheConsolesLines)
{
    const engine::Console::Recording console;
    state.Run("print('a', nil, 2, vec2) print() print(state)");
    ASSERT_EQ(console.Lines().size(), 3u);
    EXPECT_EQ(console.Lines()[0].text.substr(0, 8), "a\tnil\t2\t");
    EXPECT_EQ(console.Lines()[0].level, engine::Console::Level::Information);
}

TEST_F(ScriptState, AnErrorArrivesOnceWithTheInnermostText)
{
    // The error crosses several borders on its way: from Lua into this C++ callback, back into
    // Lua, out of a coroutine, and into C++ again.
    const engine::Callback<void()> inner = [this] { Make("function() error('deep') end").Call(); };
    const Function outer = Make("function(f) local t = coroutine.wrap(function() f() end) t() end");
    try
    {
        outer.Call(inner);
        FAIL();
    }
    catch (const script::Error& error)
    {
        const std::string text = error.what();
        EXPECT_NE(text.find("deep"), text.npos);
        EXPECT_EQ(text.find("stack traceback:"), text.rfind("stack traceback:")) << text;
    }
}

TEST_F(ScriptState, ReferencesTurnInertWhenItCloses)
{
    // Names are taken as whole keys, not as paths, so b.c is found while b finds nothing.
    Table table = Give<Table>("{ a = { 1, 2 }, ['b.c'] = function() return 5 end }");
    EXPECT_EQ(table.Get<Table>("a").Length(), 2);
    EXPECT_EQ(table.GetFunction("b.c").Call<int>(), 5);
    EXPECT_FALSE(table.GetFunction("b"));
    EXPECT_THROW(table.GetFunction("a"), script::Error);
    const Function f = table.GetFunction("b.c"), same = table.GetFunction("b.c");
    EXPECT_EQ(f, same);

    // From here on the references belong to a machine that is gone. They count as empty yet still
    // compare equal, calls give zero, and Dispose may be repeated.
    State::Close();
    EXPECT_FALSE(table || f);
    EXPECT_EQ(f, same);
    EXPECT_EQ(f.Call<int>(), 0);
    EXPECT_FALSE(table.Get<Table>("a") || Table::New());
    EXPECT_EQ(State::Traceback("message"), "message");
    table.Dispose();
    table.Dispose();

    State& fresh = State::Create();
    fresh.Run("x = (x or 0) + 1");
    EXPECT_EQ(fresh.Globals().Get<int>("x"), 1);
}

TEST_F(ScriptState, ClosingFromAScriptWaitsForTheOutermostCall)
{
    const Table globals = state.Globals();
    globals.Set("close", engine::Callback<void()>(&State::Close));
    // The closing is put off while the chunk runs: the statements after close() still work, and
    // the machine is gone once Run returns.
    state.Run("close()  after = 1  assert(vec3(1, 2, 3).x == 1)");
    EXPECT_EQ(State::Main(), nullptr);
    EXPECT_EQ(console.Lines().size(), 0u);
}

TEST_F(ScriptState, ReferencesAreCountedAndLetGoOnAnyThread)
{
    // Clears leftovers first, since garbage collected later would lower the count and spoil the
    // comparison with before.
    state.CollectGarbage();
    const std::size_t before = script::References::All().size();
    Function f = Make("function() end");
    EXPECT_EQ(script::References::All().size(), before + 1);
    // The reference is dropped on another thread. The count is compared after the main thread has
    // run a script again, so the entry need not vanish at once.
    std::thread([f = std::move(f)]() mutable { f = nullptr; }).join();
    state.Run("function result() end");
    EXPECT_EQ(script::References::All().size(), before);
    Table table = Give<Table>("{}");
    table.DebugName("Panel_1");
    const auto all = script::References::All();
    EXPECT_TRUE(std::any_of(all.begin(), all.end(),
                            [](const auto& reference) {
                                return reference->IsTable() && reference->name == "Panel_1" &&
                                       reference->Text().starts_with("table: ");
                            }));

    // Starts at 1 so that the 0 from the refused call can be told from no assignment at all.
    int result = 1;
    std::thread([&, g = Make("function() return 7 end")] { result = g.TryCall<int>(); }).join();
    EXPECT_EQ(result, 0);
    EXPECT_EQ(console.Count("off the main thread"), 1);
}

TEST(ScriptLoader, ModulesComeFromTheInstalledLoader)
{
    engine::Console::Recording console;
    const Ref<MapLoader> loader = engine::Make<MapLoader>();
    loader->scripts = {{"HotFix", "fixed = version"},
                       {"a/b", "return { name = ... }"},
                       {"bad", "tries = (tries or 0) + 1  error('try ' .. tries)"},
                       {"main", "m = require 'a.b'  assert(m == require 'a.b')"}};
    script::Loader::Install(loader);
    State& state = State::Create();
    // The callback runs before HotFix, which is why HotFix can read version and fixed becomes 2.
    state.Start([] { State::Main()->Globals().Set("version", 2); });
    EXPECT_EQ(state.Globals().Get<int>("fixed"), 2);
    state.RunFile("main");
    EXPECT_EQ(loader->reads["a/b"], 1);
    EXPECT_EQ(state.Globals().Get<Table>("m").Get<std::string>("name"), "a.b");
    EXPECT_THROW(state.RunFile("none"), script::Error);
    // A module that fails is not remembered: the second require runs it again, raising tries from
    // 1 to 2.
    state.Run("_, one = pcall(require, 'bad')  _, two = pcall(require, 'bad')  _, gone = pcall(require, 'no.such')");
    EXPECT_NE(state.Globals().Get<std::string>("two").find("try 2"), std::string::npos);
    EXPECT_NE(state.Globals().Get<std::string>("gone").find("script missing: no/such"), std::string::npos);

    const Ref<MapLoader> next = engine::Make<MapLoader>(); // a new one is not disposed with the old machine
    // The path is added before the machine exists and must still be there afterwards. A folder
    // turns into a pattern, and a relative one is refused.
    next->AddSearchPath("/some/folder");
    script::Loader::Install(next);
    State::Create();
    EXPECT_EQ(next->searchPaths, std::vector<std::string>{"/some/folder/?.lua"});
    EXPECT_THROW(next->AddSearchPath("folder"), script::Error);
    State::Close();
    EXPECT_FALSE(script::Loader::Installed());
}

TEST_F(ScriptState, ModulesDoTheirWork)
{
    state.Open(&luaopen_cjson, "cjson");
    EXPECT_EQ(Give<std::string>("require 'cjson'.encode({ 1, 'a' })"), "[1,\"a\"]");
    EXPECT_FALSE(Give<bool>("(pcall(require, 'socket.core'))"));
    state.Preload("socket.core", &luaopen_socket_core);
    EXPECT_TRUE(Give<bool>("require 'socket.core'.tcp ~= nil"));
    EXPECT_FALSE(Give<bool>("(pcall(require, 'ffi'))"));
    state.Open(&script::OpenOctets);
    state.Open(&script::OpenSqlite);
    EXPECT_TRUE(Give<bool>("require 'octets' == octets and require 'lsqlite3' == sqlite3"));
    // Burns 0.03 seconds of processor time so that the profiler has something to sample.
    state.Run("local p = require 'VarneEngine.Profiler'  p:start()  local s = os.clock()"
              "  while os.clock() - s < 0.03 do end  p:stop()");
    EXPECT_FALSE(script::Profiler::Samples().empty());
    script::Profiler::Clear();

    // A read that fails must leave the position where it was. The string \3ab promises three bytes
    // and holds two, so reading it fails and half stays at 0.
    state.Run(R"(
        local o = octets.new()
        o:marshal_short(-2)  o:marshal_float(1)  o:compact_sint32(-64)  o:marshal_string_double('aé')
        bytes = o:tostring()
        assert(o:unmarshal_short() == -2 and o:unmarshal_float() == 1 and o:uncompact_int32() == -64)
        local at = o:position()
        assert(o:unmarshal_string_double() == 'aé' and not pcall(o.unmarshal_int, o) and o:get_remain_size() == 0)
        o:set_position(at)
        assert(not pcall(o.set_position, o, 100) and o:position() == at)
        local half = octets.copy('\3ab')
        assert(not pcall(half.unmarshal_bytes, half) and half:position() == 0))");
    // In order: -2 as two bytes and 1.0 as four, both high byte first; -64 in compact form; then a
    // length of 4 and two UTF-16 characters, low byte first. That makes 13, given explicitly
    // because the text contains zeros. The literal is split because \x04a would be read as one hex
    // escape.
    EXPECT_EQ(state.Globals().Get<std::string>("bytes"), std::string("\xFF\xFE\x3F\x80\0\0\xA0\x40\x04"
                                                                     "a\0\xE9\0",
                                                                     13));

    // The parameters are numbered 1 to 3 with the unnamed one last, so the first row leaves data
    // null and the second passes nil as its name. The nrows loop adds 1o'x and 2nil, then the exec
    // callback adds #1 and #2.
    state.Run(R"(
        local db = sqlite3.open_memory()
        assert(db:exec 'create table t (id integer, name text, data blob)' == sqlite3.OK)
        local insert = db:prepare 'insert into t values (:id, :name, ?)'
        assert(insert:bind_names { id = 1, name = "o'x" } == sqlite3.OK and insert:step() == sqlite3.DONE)
        insert:reset()
        insert:bind_values(2, nil, 'a\0b')
        assert(insert:step() == sqlite3.DONE and db:changes() == 1 and db:last_insert_rowid() == 2)
        names = ''
        for row in db:nrows 'select * from t order by id' do names = names .. row.id .. tostring(row.name) .. ' ' end
        for id, name, data in db:urows 'select * from t where id = 2' do assert(data == 'a\0b' and name == nil) end
        db:exec('select id from t', function(tag, count, values) names = names .. tag .. values[1] return 0 end, '#')
        assert(db:close() == sqlite3.OK and not db:isopen() and not pcall(insert.step, insert)))");
    EXPECT_EQ(state.Globals().Get<std::string>("names"), "1o'x 2nil #1#2");
}

/// LuaJIT's compiler takes over after some rounds, unless it is off.
TEST_F(ScriptState, LoopsOverListsOfNamesStayWholeHoweverOftenTheyRun)
{
    state.Run(R"(
        local items = {}
        for i = 1, 12 do items[i] = { icon = i, name = "item" .. i, price = 3 * i } end
        local function Copies(change)
            local copies = {}
            for i, item in ipairs(items) do
                copies[i] = {}
                for _, field in ipairs { "icon", "name", "price" } do copies[i][field] = change(item[field]) end
            end
            return copies
        end
        incomplete = 0
        for round = 1, 100 do
            for _, copy in ipairs(Copies(function(value) return value end)) do
                if not (copy.icon and copy.name and copy.price) then incomplete = incomplete + 1 end
            end
        end)");
    EXPECT_EQ(Give<int>("incomplete"), 0);
}

TEST_F(ScriptState, FunctionsTakeTheirArgumentsAfterALoopHoweverOftenTheyRun)
{
    // The arguments are read from ... after the loop, so the loop must not disturb them. Opposite
    // signs reveal swapped values, and the extra 0 is dropped.
    state.Run(R"(
        local function Place(...)
            local tries = 0
            while tries < 3 do tries = tries + 1 end
            local x, y = ...
            return x, y
        end
        wrong = 0
        for i = 1, 1000 do
            local x, y = Place(i, -i, 0)
            if x ~= i or y ~= -i then wrong = wrong + 1 end
        end)");
    EXPECT_EQ(Give<int>("wrong"), 0);
}

TEST_F(ScriptState, FrameEventsAndRoutines)
{
    const Ref<engine::Node> node = engine::Node::New("root");
    script::Looper* const looper = node->Add<script::Looper>();
    script::Routines::Host(looper);
    // The handler once removes itself before it fails, so later frames do not call it and its
    // error is logged once. Start runs a routine at once up to its first Wait, hence the a before
    // any frame; the stopped routine ends there and adds no mark.
    state.Run(R"(
        frames, order = 0, ''
        local function once() Looper.everyFrame = Looper.everyFrame - once  error('broken') end
        Looper.everyFrame = Looper.everyFrame + once
        Looper.everyFrame = Looper.everyFrame + function(seconds) frames = frames + seconds end
        Routine.Start(function(name)
            order = order .. name
            Routine.Wait()
            order = order .. 'b'
            Routine.Wait(1)
            order = order .. 'c'
            Routine.Wait(function() return ready end)
            order = order .. 'd'
            error('over')
        end, 'a')
        stopped = Routine.Start(function() while true do Routine.Wait()  order = order .. '!' end end)
        stopped:Stop()
        stopped:Stop()
        Routine.Start(function() Routine.Wait({}) end))");
    EXPECT_EQ(console.Count("in function 'Wait'"), 1); // the error tells where
    const auto order = [&] { return state.Globals().Get<std::string>("order"); };
    EXPECT_EQ(order(), "a");
    // The plain Wait() is over within these two frames, which gives b; Wait(1) then needs a second
    // of frame time, which the five further frames of 0.25 cover.
    engine::Frame::Run(0.25);
    engine::Frame::Run(0.25);
    EXPECT_EQ(order(), "ab");
    looper->Enable(false); // the looper's pause does not stop routines
    for (int i = 0; i < 5; ++i)
        engine::Frame::Run(0.25);
    EXPECT_EQ(order(), "abc");
    state.Run("ready = true");
    engine::Frame::Run(0.25);
    engine::Frame::Run(0.25);
    EXPECT_EQ(order(), "abcd");
    EXPECT_EQ(console.Count("broken"), 1);
    EXPECT_EQ(console.Count("over"), 1);
    // The looper took part in at most two frames of 0.25 before it was disabled; had the later
    // ones counted, the sum would be larger.
    EXPECT_LE(state.Globals().Get<float>("frames"), 0.5f);
    // The looper outlives the machine here, so a frame must also get through without one.
    State::Close();
    engine::Frame::Run(0.25);
    engine::DestroyNow(node);
}

} // namespace
