/*
 * Starts the script side from loose files in a temporary folder and checks its life cycle.
 * Creating ZoLuaManager runs ZoLuaMain.lua, whose GetLuaMain returns the main table; ZoLuaMain,
 * ZoGame and ZoLogin then call into the tables it supplies. A test therefore writes the script
 * before it creates the manager, and has to release the manager before a changed script is read.
 */
#include "engine/core/meanwhile.h"
#include "engine/services/text.h"
#include "frame/zogame.h"
#include "frame/zologin.h"
#include "frame/zoluamain.h"
#include "frame/zoluamanager.h"
#include "platform/platform.h"
#include "recordedlog.h"

#include <fstream>

namespace
{

/// The scripts of a test as loose files.
class ScriptStart : public testing::Test
{
protected:
    ScriptStart()
    {
        // The folder is created before it becomes the current one, since Write and the loader use
        // paths relative to it.
        std::filesystem::create_directories(log.Folder() + "/Assets/Resources/LuaGen64/Lua");
        std::filesystem::current_path(log.Folder());
    }
    ~ScriptStart() override
    {
        ZoLogin::ReleaseInstance();
        ZoLuaManager::ReleaseInstance();
        std::filesystem::current_path(before);
    }

    static void Write(const std::string& name, const std::string& text)
    {
        std::ofstream("Assets/Resources/LuaGen64/Lua/" + name) << text;
    }
    template <class T>
    static T Global(const char* name)
    {
        return ZoLuaManager::Get()->GetLuaState()->Globals().Get<T>(name);
    }

    Meanwhile<RES_LOAD_TYPE> looseScripts{Platform::CurResLoadType, RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES};
    // Read while the members are initialised, before the constructor's body changes the folder.
    std::filesystem::path before = std::filesystem::current_path();
    RecordedLog log;
};

TEST_F(ScriptStart, HasAllInPlaceBeforeTheEntryScript)
{
    // The script notes what it finds while it runs, so the globals and libraries must be ready
    // before it. cjson.safe gives nil for the broken "{" instead of raising an error, hence
    // "[1,2]", "nil" and twice "table".
    Write("ZoLuaMain.lua", R"(
        seen = ZoG_GAME_VERSION .. "." .. ZoG_BRANCH_VERSION .. " " .. tostring(ZoG_DEBUG_MODE)
        local json = require "cjson"
        text = json.encode({1, 2}) .. tostring(require("cjson.safe").decode("{")) .. type(sqlite3) .. type(octets)
        socket = pcall(require, "socket.core")
        function GetLuaMain() return {NewGame = function() return nil end, GetSDK = function() return 3 end} end)");
    ZoLuaManager* manager = ZoLuaManager::CreateInstance();
    EXPECT_EQ(ZoLuaManager::CreateInstance(), manager);
    EXPECT_EQ(Global<std::string>("seen"), "2.1 false");
    EXPECT_EQ(Global<std::string>("text"), "[1,2]niltabletable");
    EXPECT_FALSE(Global<bool>("socket"));
    manager->OpenLuaSocket();
    manager->GetLuaState()->Run("assert(require('socket.core').tcp)");

    // A nil from the script becomes an empty result, but a number where a table is due is an
    // error.
    EXPECT_FALSE(ZoLuaMain::Get()->NewGame());
    EXPECT_THROW(ZoLuaMain::Get()->GetSDK(), script::Error);
    EXPECT_NO_THROW(ZoLuaMain::Get()->ProfilersTick(16)); // there is no such function
    // Without a script table behind it, the game must still take every call below.
    ZoGame game;
    EXPECT_FALSE(game.GetSession());
    EXPECT_FALSE(game.InitGame());
    game.Tick(16);
    game.Release();

    for (int i = 0; i < 2; ++i)
        manager->AttachProfiler();
    manager->DetachProfiler();

    ZoLuaManager::ReleaseInstance();
    EXPECT_FALSE(ZoLuaMain::NewTable());
    // A new manager has a new state, so the script runs again and sets `seen` anew.
    ZoLuaManager::CreateInstance();
    EXPECT_EQ(Global<std::string>("seen"), "2.1 false");
}

TEST_F(ScriptStart, GivesMethodsTheirTableAndVectorsWhole)
{
    // Any name looked up in the table yields a function that checks its self and notes its
    // arguments, so calls shows which methods were reached and in what order.
    Write("ZoLuaMain.lua", R"(
        calls = {}
        local session = {}
        local game = setmetatable({}, {__index = function(game, name)
            return function(self, ...)
                assert(self == game)
                calls[#calls + 1] = name
                calls[name] = {...}
                if name == "GetSession" then return session end
                return true
            end
        end})
        function GetLuaMain() return {NewGame = function() return game end, GetLogin = function() return game end} end)");
    ZoLuaManager::CreateInstance();
    ZoGame game;
    ASSERT_TRUE(game.GetSession());
    EXPECT_TRUE(game.InitGame());
    game.DoStartGame(7, {1, 2, 3});
    ZoLogin::CreateInstance()->Tick(16);
    game.Release();
    // The vector must arrive as one table with its y, not as three numbers, which would make four
    // arguments. Tick comes from ZoLogin, which was given the same table.
    EXPECT_NO_THROW(ZoLuaManager::Get()->GetLuaState()->Run(R"(
        assert(table.concat(calls, " ") == "GetSession InitGame DoStartGame Tick", table.concat(calls, " "))
        assert(#calls.DoStartGame == 2 and calls.DoStartGame[2].y == 2 and calls.Tick[1] == 16))"));
}

TEST_F(ScriptStart, GoesOnWithoutAMainTable)
{
    Write("ZoLuaMain.lua", "started = true");
    ZoLuaManager::CreateInstance();
    EXPECT_EQ(log.Count("GetLuaMain"), 1);
    EXPECT_FALSE(ZoLuaMain::Get()->NewGame());
    ZoLuaManager::ReleaseInstance();

    Write("ZoLuaMain.lua", "error('first line')");
    // The manager stays although its script failed, so the next call returns it with no main
    // table.
    EXPECT_THROW(ZoLuaManager::CreateInstance(), script::Error);
    EXPECT_TRUE(ZoLuaManager::CreateInstance()); // the script doesn't run again
    EXPECT_FALSE(ZoLuaMain::Get());
}

} // namespace
