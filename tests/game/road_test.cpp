/*
 * Drives the sample game in the test's own process through logins, logouts, map changes, restarts
 * and script errors, and checks that it comes through them. A test waits for a client state or for
 * the game itself with the helpers of the base class, and steers by Lua or through the main frame.
 * Some take a Living count once the game has warmed up and hold later ones against it, so that
 * whatever is left behind shows as a difference. A logout may replace the script state, so it is
 * fetched anew for each run of a script.
 */
#include "engine/core/file.h"
#include "engine/core/time.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderstate.h"
#include "engine/sequence/sequence.h"
#include "frame/zorestartgame.h"
#include "game/runningsample.h"
#include "platform/sdk/sdkman.h"
#include "scene/cutscene/zoreelixman.h"
#include "ui/dialog/dlgroot.h"

namespace
{

class Road : public RunningSampleTest
{
protected:
    // Start() packs the content, so the two scripts have to be replaced before it. This Fight.lua
    // returns nothing from New; it only mutes the sound.
    Road()
    {
        // What monsters, fights and footsteps load, and when, depends on where the hero happens to run; the tour plays
        // them.
        folder.Write("content/Lua/Monster.lua", R"(
            return {New = function(_, number) return {number = number, Leave = function() end} end})");
        folder.Write("content/Lua/Fight.lua",
                     "return {New = function() ZoEngine.ZoEngineRoot.SoundMan:SetSoundMute(true) end}");
        Start();
    }
};

TEST_F(Road, GoesOnWhateverTheScriptsDoOnTheWay)
{
    const auto run = [](const char* text) { script::State::Main()->Run(text); };
    ASSERT_TRUE(ArrivesInTheGame());
    // The hook asks for a logout of kind 3 while the one of kind 4 is still being handled. The
    // later one must win, so heard has to end as 3.
    run(R"(local frame = ZoMainFrame.Get()
           hotfix("ZoGame.DoLogoutGame", 1, function(game, kind)
               assert(game)
               heard = frame.LogoutType
               if kind == 4 then frame:LogoutGame(3) end
           end)
           hotfix("ZoGame.DoStartLogin", 2, function() hasLoggedIn = true end)
           frame:LogoutGame(4))");
    ASSERT_TRUE(Arrives(State::RECONNECT));
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    run("assert(hasLoggedIn and heard == 3)");

    ASSERT_TRUE(ArrivesInTheGame());
    // Puts much of the engine's shared state out of order and then, from within a tick of the
    // resource manager, resets the root and logs out. The expectations below check that the way
    // back through the update has set these values right again.
    run(R"(ZoEngine.ZoEngineUtil.SetTimeScale(0.1)
           ZoEngine.ZoEngineUtil.SetEnvironmentColor(Color(1, 0, 0, 1))
           ZoEngine.ZoEngineUtil.SetTargetFrameRateMode(5)
           ZoReelixMan.Instance:PauseCurSequencer()
           ZoDialog.ZoUITools.EnableRoot(false)
           hotfix("ZoResourceMan.Tick", 2, function() ZoEngine.ZoEngineRoot.Reset() ZoMainFrame.Get():LogoutGame(1) end))");
    ASSERT_TRUE(Arrives(State::UPDATE));
    EXPECT_TRUE(DlgRoot::Instance().GetNode()->IsActive());
    ASSERT_TRUE(ArrivesInTheGame());
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_EQ(engine::RenderState::values.Vector("G_EnvironmentColor").x, 0);
    EXPECT_EQ(engine::Application::targetFrameRate, 30);
    EXPECT_GT(engine::StandInHost::Get()->Count("RecoverBrightness"), 0);
    run("require('CutScene').Play('Assets&Resources&CutScene&Lookout.prefab', 0)");
    const auto isPlaying = []
    {
        const engine::Sequence* const sequence = ZoReelixMan::Instance().GetCurSequencer();
        return sequence && sequence->IsPlaying();
    };
    EXPECT_TRUE(RunUntil(isPlaying));

    // 0 / 0 is not a number and math.huge is infinite; neither may bring the time to a crash. Once
    // the root is destroyed, scripts that still reach for it must get an error that pcall can
    // catch, and a frame must still run.
    run(R"(ZoEngine.ZoEngineUtil.SetTimeScale(0 / 0)  ZoEngine.ZoEngineUtil.SetTimeScale(math.huge)
           ZoEngine.ZoEngineRoot.DestroyRoot()
           assert(not pcall(BrascUtil.HasAsset, "x") and not pcall(function() return ZoEngine.ZoEngineRoot.PauseUpdate end)))");
    engine::Frame::Run();
    // The scale is shared by the whole process and would reach the tests that follow.
    engine::Time::Scale(1);
}

TEST_F(Road, AnErrorInTheScriptsReleaseStopsNeitherUpdateNorShutdown)
{
    // The constructor has packed already, so the changed script needs a second Pack(), before the
    // first frame runs. The wrapper leaves the rest of the main table as it is and only makes its
    // release raise an error.
    const std::string main = engine::File::ReadAll(folder.Path("content/Lua/ZoLuaMain.lua"));
    folder.Write("content/Lua/ZoLuaMain.lua", main + R"(
        local get = GetLuaMain
        function GetLuaMain()
            local main = get()
            main.ReleaseGame = function() error("no release") end
            return main
        end)");
    Pack();
    ASSERT_TRUE(ArrivesInTheGame());
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT);
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    ZoMainFrame::Get()->AndroidExit();
    engine::Frame::Run();
    // Once from the logout and once from the shutdown, each of which goes on past the error.
    EXPECT_EQ(log.Count("no release"), 2);
    EXPECT_FALSE(script::State::Main());
    EXPECT_TRUE(engine::Application::IsQuitAsked());
}

TEST_F(Road, WhoLogsOutWhileTheTownLoadsDoesNotEnterIt)
{
    const auto run = [](const char* text) { script::State::Main()->Run(text); };
    ASSERT_TRUE(Arrives(State::GAMEGAME));
    // That there is no hero yet shows that the town is still loading. The callback is added to
    // those already there, so the scene does its usual work, and isLoaded tells when the load that
    // was left behind has ended.
    run(R"(assert(not require("Game").hero)
           isLoaded = false
           local scene = ZoEngine.ZoEngineRoot.Scene
           scene.OnEnterSceneCallBack = scene.OnEnterSceneCallBack + function() isLoaded = true end
           require("Login"):LogOut())");
    ASSERT_TRUE(RunUntil([] { return script::State::Main()->Globals().Get<bool>("isLoaded"); }));
    run(R"(assert(not require("Game").hero)
           require("Login"):StartAs("player1", "secret"))");
    EXPECT_TRUE(ArrivesInTheGame());
}

TEST_F(Road, AMapIsAsItWasWhenItIsEnteredAgain)
{
    const auto travel = [](int map, int place)
    {
        script::State::Main()->Run("require('Regions').onTeleport(" + std::to_string(map) + ", " +
                                   std::to_string(place) + ")");
        // The old map's hero has to vanish first. Without that wait ArrivesInTheGame() could be
        // satisfied by the map that is being left.
        return RunUntil([] { return !engine::Node::FindInWorld("Hero"); }) && ArrivesInTheGame();
    };
    ASSERT_TRUE(ArrivesInTheGame());
    std::optional<Living> town, valley;
    // Visit 0 loads what stays, visit 1 takes the counts, and visits 2 and 3 are held against
    // them.
    for (int visit = 0; visit < 4; ++visit)
    {
        ASSERT_TRUE(travel(2, 2));
        EXPECT_GT(Where().x, 2000);
        // The rain may come later than the hero, and a count taken before it would not match the
        // others.
        ASSERT_TRUE(RunUntil([] { return engine::Node::FindInWorld("Rain"); }));
        if (valley)
            ExpectLiving(*valley);
        else if (visit == 1) // by then all has been loaded that stays
            valley = Living::Count();
        ASSERT_TRUE(travel(1, 1));
        EXPECT_LT(Where().x, 0);
        EXPECT_FALSE(engine::Node::FindInWorld("Rain"));
        if (town)
            ExpectLiving(*town);
        else if (visit == 1)
            town = Living::Count();
    }
}

TEST_F(Road, TheTownsGateStaysOpenForOneWhoLogsInAgain)
{
    const auto openGate = []
    {
        script::State::Main()->Run("require('Game').map:OpenGate()");
        return script::State::Main()->Globals().Get<int>("timesOpened");
    };
    ASSERT_TRUE(ArrivesInTheGame());
    // The hook and its count outlive a logout of the kind BACKLOGIN, which keeps the script state.
    // So the second call must still return 1: the gate is open already and plays nothing.
    script::State::Main()->Run("timesOpened = 0 "
                               "hotfix('ZoScene.PlayDynamicBuildingAnim', 3, function() timesOpened = timesOpened + 1 end)");
    EXPECT_EQ(openGate(), 1);
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::BACKLOGIN);
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    ASSERT_TRUE(ArrivesInTheGame());
    EXPECT_EQ(openGate(), 1);
}

TEST_F(Road, CompiledScriptsKeepNothingThroughACollection)
{
    ASSERT_TRUE(ArrivesInTheGame());
    const Living before = Living::Count();
    // When the chunk ends, nothing reaches the stream or the function that captured it. A thousand
    // calls that return it must leave no reference that keeps it alive.
    script::State::Main()->Run(R"(
        function CallOften(call) for _ = 1, 1000 do call() end end
        local captured = YELK.Common.OctetsStream()
        CallOften(function() return captured end))");
    ExpectLiving(before);
}

TEST_F(Road, FromTheStartSceneIntoTheGameAndBack)
{
    ASSERT_TRUE(ArrivesInTheGame());
    EXPECT_GT(Where().y, 1); // on the ground of the town
    const Living first = Living::Count();

    EXPECT_EQ(platform.Line(), "POST /opc/init/env accepted");
    EXPECT_EQ(platform.Line(), "POST /gameUser/login accepted");

    // The player goes back to the login, and logs in again.
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::BACKLOGIN);
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    ASSERT_TRUE(ArrivesInTheGame());
    ExpectLiving(first);

    // The whole way back to the update: the scripts begin anew.
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT);
    ASSERT_TRUE(Arrives(State::UPDATE));
    EXPECT_FALSE(script::State::Main());
    ASSERT_TRUE(ArrivesInTheGame());
    ExpectLiving(first);

    // Restarts inside the process, without the start scene, and in the middle of a film.
    std::filesystem::copy("content/Assets/Resources/Video/Intro.mp4", folder.Path("game/StreamingAssets/film.mp4"));
    // A restart skips the start scene, so it gets a count of its own: the first one sets it and
    // the second is compared.
    std::optional<Living> restarted;
    for (int i = 0; i < 2; ++i)
    {
        script::State::Main()->Run(R"(
            hotfix("UIManager.CloseAllDialogBut", 3, function() end) -- they stay open
            notice, help = require("Dialog").Open("DlgMessage"), require("Dialog").Open("DlgHelp")
            function HasEffect() return help.sparks ~= nil end
            assert(not notice.dialog.IsNull and help.dialog:IsShow()))");
        const script::Function hasEffect = script::State::Main()->Globals().GetFunction("HasEffect");
        ASSERT_TRUE(RunUntil([&] { return hasEffect.Call<bool>(); }));
        SDKMan::GetInstance()->GetVideoPlayer("film.mp4", true, false);
        ASSERT_TRUE(RunUntil([] { return engine::Node::FindInWorld("Film")->Get<engine::Camera>()->Picture(); }));
        ZoRestartGame::RestartGame();
        // The old main frame must be gone first, or the old game would pass for the new one.
        ASSERT_TRUE(RunUntil([] { return !ZoMainFrame::Get(); }));
        ASSERT_TRUE(ArrivesInTheGame());
        if (restarted)
            ExpectLiving(*restarted);
        else
            restarted = Living::Count();
    }
}

} // namespace
