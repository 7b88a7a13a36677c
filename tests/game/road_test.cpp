#include "assets/content.h"
#include "engine/core/application.h"
#include "engine/core/file.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/input/inputfeed.h"
#include "engine/services/standinhost.h"
#include "frame/zomainframe.h"
#include "frame/zorestartgame.h"
#include "localserver.h"
#include "platform/platform.h"
#include "recordedlog.h"
#include "script/object.h"
#include "script/state.h"
#include "tools/pack/packer.h"

#include <thread>

namespace
{

using State = ZoMainFrame::CLIENT_STATE;

/// What a run leaves behind when something is not given back.
struct Living
{
    int objects, scripts, held, threads;

    /// What stays from frame to frame: in some of them scripts hold a protocol for the server.
    static Living Count()
    {
        Living least = Now();
        for (int frame = 1; frame < 6; ++frame)
        {
            const Living now = Now();
            least = {std::min(least.objects, now.objects), std::min(least.scripts, now.scripts),
                     std::min(least.held, now.held), std::min(least.threads, now.threads)};
        }
        return least;
    }
    static Living Now()
    {
        script::State::Main()->CollectGarbage();
        engine::Frame::Run(0.02);
        const auto threads = std::filesystem::directory_iterator("/proc/self/task");
        return {engine::Object::CountInMemory(), static_cast<int>(script::References::All().size()),
                static_cast<int>(script::HeldObjects().size()),
                static_cast<int>(std::distance(begin(threads), end(threads)))};
    }
    bool operator==(const Living&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Living& living)
    {
        return out << living.objects << " objects, " << living.scripts << " references into scripts, " << living.held
                   << " objects in scripts' hands, " << living.threads << " threads";
    }
};

/// The sample game with its servers.
class Road : public testing::Test
{
protected:
    Road()
    {
        std::filesystem::copy("content", folder.Path("content"), std::filesystem::copy_options::recursive);
        folder.Write("content/Lua/Settings.lua",
                     "return {host = '127.0.0.1', account = 'player1', password = 'secret', port = " +
                         std::to_string(server.Port()) + "}");
        // What fights and footsteps load, and when, depends on where the hero happens to run; the tour plays them.
        folder.Write("content/Lua/Fight.lua",
                     "return {New = function() ZoEngine.ZoEngineRoot.SoundMan:SetSoundMute(true) end}");
        EXPECT_TRUE(Packer(folder.Path("content"), folder.Path("game")).Pack());
        engine::Application::SetFolders(folder.Path("game"), log.Folder());
        Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
        Platform::ServerPlatformURL = "http://127.0.0.1:" + std::to_string(platform.Port()) + "/opc/init/env";
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
        engine::Scenes::Load("Start");
    }
    ~Road() override
    {
        engine::Frame::End();
        if (HasFailure())
            for (const auto& line : log.Lines())
                std::puts(line.text.c_str());
    }

    static int StateNow() { return ZoMainFrame::Get() ? ZoMainFrame::Get()->ClientState() : -2; }
    /// False when it takes too long.
    static bool RunUntil(const std::function<bool()>& isSo)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!isSo() && std::chrono::steady_clock::now() < end)
        {
            engine::Frame::Run();
            std::this_thread::sleep_for(std::chrono::milliseconds(1)); // loads and servers need the processor too
        }
        return isSo();
    }
    static bool Arrives(int state)
    {
        return RunUntil([state] { return StateNow() == state; });
    }
    /// The hero walks there, and the server has answered it.
    static bool ArrivesInTheGame()
    {
        return Arrives(State::GAMEGAME) &&
               RunUntil(
                   []
                   {
                       script::State::Main()->Run("hero = require('Game').hero "
                                                  "isKnown = (hero and hero.told) ~= nil");
                       return script::State::Main()->Globals().Get<bool>("isKnown");
                   }) &&
               WalksOn();
    }
    static bool WalksOn()
    {
        const engine::vec3 start = Where();
        engine::InputFeed::KeyDown(engine::Key('w'));
        const bool hasWalked = RunUntil([&] { return glm::distance(Where(), start) > 0.2f; });
        engine::InputFeed::KeyUp(engine::Key('w'));
        return hasWalked;
    }
    /// Threads may need a while to end.
    static void ExpectLiving(const Living& wanted)
    {
        Living living = Living::Count();
        RunUntil([&] { return living == wanted || (living = Living::Count()) == wanted; });
        EXPECT_EQ(living, wanted);
    }
    static engine::vec3 Where()
    {
        const engine::Node* hero = engine::Node::FindInWorld("Hero");
        return hero ? hero->GetTransform().Position() : engine::vec3(0);
    }

    Content folder;
    RecordedLog log;
    LocalServer platform{"tools/webservice.py"};
    LocalServer server{"tools/gameserver.py", {"--account", "player1:secret"}};
};

TEST_F(Road, GoesOnWhateverTheScriptsDoOnTheWay)
{
    const auto run = [](const char* text) { script::State::Main()->Run(text); };
    ASSERT_TRUE(ArrivesInTheGame());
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
    run(R"(hotfix("ZoResourceMan.Tick", 2, function() ZoEngine.ZoEngineRoot.Reset() ZoMainFrame.Get():LogoutGame(1) end))");
    ASSERT_TRUE(Arrives(State::UPDATE));
    ASSERT_TRUE(ArrivesInTheGame());

    run(R"(ZoEngine.ZoEngineUtil.SetTimeScale(0 / 0)  ZoEngine.ZoEngineUtil.SetTimeScale(math.huge)
           ZoEngine.ZoEngineRoot.DestroyRoot()
           assert(not pcall(BrascUtil.HasAsset, "x") and not pcall(function() return ZoEngine.ZoEngineRoot.PauseUpdate end)))");
    engine::Frame::Run();
    engine::Time::Scale(1);
}

TEST_F(Road, AnErrorInTheScriptsReleaseStopsNeitherUpdateNorShutdown)
{
    const std::string main = engine::File::ReadAll(folder.Path("content/Lua/ZoLuaMain.lua"));
    folder.Write("content/Lua/ZoLuaMain.lua", main + R"(
        local get = GetLuaMain
        function GetLuaMain()
            local main = get()
            main.ReleaseGame = function() error("no release") end
            return main
        end)");
    ASSERT_TRUE(Packer(folder.Path("content"), folder.Path("game")).Pack());
    ASSERT_TRUE(ArrivesInTheGame());
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT);
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    ZoMainFrame::Get()->AndroidExit();
    engine::Frame::Run();
    EXPECT_EQ(log.Count("no release"), 2);
    EXPECT_FALSE(script::State::Main());
    EXPECT_TRUE(engine::Application::IsQuitAsked());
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

    // Restarts inside the process, without the start scene.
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
        ZoRestartGame::RestartGame();
        ASSERT_TRUE(RunUntil([] { return !ZoMainFrame::Get(); }));
        ASSERT_TRUE(ArrivesInTheGame());
        if (restarted)
            ExpectLiving(*restarted);
        else
            restarted = Living::Count();
    }
}

} // namespace
