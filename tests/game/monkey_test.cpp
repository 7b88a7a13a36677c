// A player without a plan, on a device that misbehaves. For a longer or another stretch:
//
//     MONKEY_MINUTES=30 MONKEY_SEED=7 build/release/tests/tests --gtest_filter='Monkey.Breaks*'
//
// The same for ten others beside a quiet player: --gtest_filter='Crowd.*'
//
// With MONKEY_DRAWS=1 the frames are really drawn, which takes far longer without a graphics card.

#include "diagnostics/zologman.h"
#include "effects/zoeffectsettingmanager.h"
#include "engine/assets/loadrequest.h"
#include "engine/core/file.h"
#include "engine/core/node.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/rendering/display.h"
#include "engine/services/regex.h"
#include "engine/widgets/uiwidget.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "foundation/zolanguage.h"
#include "frame/zorestartgame.h"
#include "game/runningsample.h"
#include "rendering/keepingdevice.h"
#include "seen.h"
#include "ui/tools/zouitools.h"

#include <gmock/gmock.h>

#include <random>

namespace
{

using engine::InputFeed;
using engine::vec2;

int FromEnvironment(const char* name, int otherwise)
{
    const char* text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

class Monkey : public RunningSampleTest
{
protected:
    static constexpr int FRAMES_A_SECOND = 20, FINGERS = 3;
    static constexpr int SECONDS_A_LIFE = 40; // between two restarts

    Monkey()
    {
        if (FromEnvironment("MONKEY_DRAWS", 0))
            engine::Display::OpenOffScreen(320, 180);
        else
            engine::Frame::Add(engine::Frame::Phase::Show,
                               [&device = engine::KeepingDevice::Start()] { device.Forget(); });
        engine::Time::ByHand(true);
        engine::Frame::Add(engine::Frame::Phase::Show, [] { engine::Time::Advance(1.0 / FRAMES_A_SECOND); });
        // By this clock the server is silent for a minute now and then, which must not end the connection.
        std::string login = engine::File::ReadAll(folder.Path("content/Lua/Login.lua"));
        folder.Write("content/Lua/Login.lua", login.replace(login.find("State(60,"), 8, "State(9999"));
        Serve();
        Start();
    }
    void TearDown() override
    {
        engine::Frame::End();
        engine::Display::Close();
    }

    void Play(int seconds)
    {
        const float calm = Below(3) ? 4 : 0.5f; // seconds; the short ones also hit what has only just begun
        for (int frame = 0; frame < seconds * FRAMES_A_SECOND; ++frame)
        {
            if (OnceIn(0.2f))
                UseAFinger();
            if (OnceIn(0.4f))
                UseAKey();
            if (OnceIn(calm))
                Disturb();
            LogInAgain();
            engine::Frame::Run();
        }
        InputFeed::CancelAll();
        engine::Application::Pause(false);
    }

    /// Until the hero stands in the town again, as at first.
    void Restart()
    {
        // The player's choices outlive a restart, and these decide what is loaded and how many textures a frame takes.
        ZoLanguage::SetCurLanguage(ZoLanguage::LAN_EN);
        engine::Preferences::SetInt("shadows", 1);
        engine::Preferences::SetInt("edges", 1);
        engine::Preferences::SetInt("bloom", 0);
        for (const char* worn : {"worn coat", "worn weapon", "worn dye"}) // a monkey can drag them onto the hero
            engine::Preferences::SetInt(worn, 0);
        ZoRestartGame::RestartGame();
        ASSERT_TRUE(RunUntil([] { return !ZoMainFrame::Get(); }));
        server.Tell("forget"); // or he comes back where he was, maybe in the valley
        ASSERT_TRUE(RunUntil([this] { return LogInAgain(), StateNow() == State::GAMEGAME; }));
        ASSERT_TRUE(ArrivesInTheGame());
        // What is made when it is first needed is there in some lives already.
        script::State::Main()->Run("require('DlgLogin')");
        ZoEffectSettingManager::Instance();
        Rest();
    }

    /// Until what nobody holds has gone.
    void Rest()
    {
        for (LocalServer* const each : {&platform, &*contentServer, &server})
            each->Lines(); // one whose words nobody reads stops after some hours
        for (int frame = 0; frame < 15 * FRAMES_A_SECOND; ++frame)
        {
            if (frame % (5 * FRAMES_A_SECOND) == 0)
                engine::Application::RaiseLowMemory();
            engine::Frame::Run();
            while (!engine::LoadRequest::Running().empty()) // what takes ten seconds of the game's time is given up
            {
                std::this_thread::sleep_for(std::chrono::milliseconds(1));
                engine::LoadRequest::AdvanceAll();
            }
        }
    }

    /// The lines of the log that tell of an exception or of an error in a script.
    std::vector<std::string> Troubles() const
    {
        // The client's log gives its exceptions to the console as errors, and so it does much of its ordinary work.
        const engine::Regex trouble(R"(--Exception: |\.lua"?\]?:\d+: (?!in ))");
        std::vector<std::string> found;
        for (const auto& line : log.Lines())
        {
            const std::string message = line.text.substr(0, std::min<std::size_t>(line.text.find("traceback"), 400));
            if (message.starts_with("MarshalException")) // the server's garbage can look like a protocol
                continue;
            if (line.level == engine::Console::Level::Exception || trouble.Matches(message))
                found.push_back(line.text);
        }
        return found;
    }

private:
    int Below(int count) { return static_cast<int>(mRandom() % count); }
    float Share() { return Below(1001) / 1000.f; }
    bool OnceIn(float seconds) { return Below(static_cast<int>(seconds * FRAMES_A_SECOND)) == 0; }

    /// Mostly something that can be touched.
    vec2 Somewhere()
    {
        std::vector<engine::Collider*> targets;
        std::ranges::copy_if(engine::Collider::All(), std::back_inserter(targets),
                             [](engine::Collider* collider) { return collider->Get<engine::UIWidget>(); });
        if (targets.empty() || Below(3) == 0)
            return vec2(Share(), Share()) * engine::Screen::Size();
        return ZoUITools::WorldToScreenPoint(
            targets[Below(static_cast<int>(targets.size()))]->GetTransform().Position());
    }

    void UseAFinger()
    {
        const int finger = Below(4) ? 0 : Below(FINGERS);
        const vec2 place = engine::Screen::ToPanel(Somewhere());
        if (mIsDown[finger] && Below(3) == 0)
            return InputFeed::FingerMove(finger, place);
        if ((mIsDown[finger] = !mIsDown[finger]))
            InputFeed::FingerDown(finger, place);
        else
            InputFeed::FingerUp(finger);
    }

    void UseAKey()
    {
        static const std::string KEYS = "wwwaaasd112233 \b\r\t\x1b";
        static const char* const TEXTS[] = {"hello", "你好", ":)", "[ff0000]", "[-][url=", "*#size=999:", "\xff\xfe"};
        const auto key = static_cast<engine::Key>(KEYS[Below(static_cast<int>(KEYS.size()))]);
        if (Below(6) == 0)
            InputFeed::Text(TEXTS[Below(std::size(TEXTS))]);
        else if (Below(5) < 2)
            InputFeed::KeyDown(key);
        else
            InputFeed::KeyUp(key);
    }

    void Disturb()
    {
        using Logout = ZoMainFrame::LOGOUT_TYPE;
        static const char* const FAULTS[] = {"close", "cut", "garbage 40", "talk"};
        const int kind = Below(18);
        if (kind < 3)
            engine::Application::Pause(!engine::Application::IsPaused());
        else if (kind < 5)
            engine::Application::Focus(Below(2));
        else if (kind < 8)
            engine::Application::RaiseLowMemory();
        else if (kind < 11)
            engine::Screen::panel = {.width = 200 + Below(250), .height = 120 + Below(150), .notch = Below(2) * 12};
        else if (kind < 13)
            server.Tell(FAULTS[Below(std::size(FAULTS))]);
        else if (kind < 15 && StateNow() == State::GAMEGAME)
            ZoMainFrame::Get()->LogoutGame(kind == 13 ? Logout::BACKLOGIN : Logout::EXIT);
        else if (StateNow() == State::GAMEGAME) // the meadow, the portals and the chest are too far for aimless steps
        {
            static const char* const WAYS[] = {"hero.move.Center = vec3(-8, 3, 0)", "Regions.onTeleport(1, 1)",
                                               "Regions.onTeleport(2, 1)", "Regions.onTeleport(2, 2)",
                                               "Dialog.Open('DlgChest'):Play(1)"};
            script::State::Main()->Run(R"(local hero, Regions = require("Game").hero, require("Regions")
                                          local Dialog = require("Dialog")
                                          if hero and hero.isThere then )" +
                                       std::string(WAYS[Below(std::size(WAYS))]) + " end");
        }
    }

    /// Nobody guesses a password.
    void LogInAgain()
    {
        if (StateNow() == State::GAMELOGIN && OnceIn(3))
            script::State::Main()->Run(R"(if require("Dialog").Find("DlgLogin") then
                                              require("Login"):StartAs("player1", "secret")
                                          end)");
    }

    std::mt19937 mRandom{static_cast<std::uint32_t>(FromEnvironment("MONKEY_SEED", 1))};
    bool mIsDown[FINGERS] = {};
};

TEST_F(Monkey, BreaksNothingAndLeavesNothingBehind)
{
    ASSERT_TRUE(ArrivesInTheGame());
    Restart();
    const Living first = Living::Count();

    const int lives = FromEnvironment("MONKEY_MINUTES", 6) * 60 / SECONDS_A_LIFE;
    for (int life = 0; life < lives && !HasFailure(); ++life)
    {
        Play(SECONDS_A_LIFE);
        Restart();
        ExpectLiving(first);
    }
    EXPECT_THAT(Troubles(), testing::IsEmpty());
}

/// Made-up players (guests.lua), of whom the game hears all that the server could tell.
class Crowd : public Monkey
{
protected:
    static constexpr int COUNT = 10;

    static void Run(const std::string& text) { script::State::Main()->Run(text); }
    static void Pass(int seconds)
    {
        for (int frame = 0; frame < seconds * FRAMES_A_SECOND; ++frame)
            engine::Frame::Run();
    }
    /// The same ones each time, when they have come.
    static std::vector<Seen> LookAtAll()
    {
        Run("math.randomseed(1) Guests.Invite(" + std::to_string(COUNT) + ", {})");
        Pass(5);
        std::vector<Seen> looks;
        for (int guest = 1; guest <= COUNT; ++guest)
            looks.emplace_back(*script::State::Main()
                                    ->Globals()
                                    .GetFunction("ActorOf")
                                    .Call<engine::Ref<ZoActorEntity>>(guest)
                                    ->Stellet());
        Run("Guests.Dismiss()");
        return looks;
    }
    /// Each breathes in his own time, and those who are near the hero look at him and cast shadows.
    static std::string DifferencesInClothes(const Seen& now, const Seen& before)
    {
        std::istringstream all(now.DifferencesFrom(before));
        std::string clothes;
        for (std::string line; std::getline(all, line);)
            if (line.find(" Transform.") == line.npos && line.find("shadowCasting") == line.npos)
                clothes += line + "\n";
        return clothes;
    }
};

TEST_F(Crowd, LeavesNothingBehindAndNobodyInTheWrongClothes)
{
    ASSERT_TRUE(ArrivesInTheGame());
    Run(R"(
        ZoEngine.ZoEngineRoot.SoundMan:SetSoundMute(true) -- how many sounds are kept for the next depends on chance
        require("Player").Step = nil -- whom a wall hides depends on where the camera is
        Guests = dofile "tests/game/guests.lua"
        function ActorOf(guest)
            local actor = require("Online").beings[Guests.all[guest].number].actor
            assert(actor:GetModelTransform(BONE_DEFINE_ID.HEAD).Position.y > actor.Position.y + 1, "he does not stand")
            return actor
        end)");
    std::optional<Living> living;
    std::vector<Seen> looks;
    const int lives = FromEnvironment("MONKEY_MINUTES", 2) * 60 / SECONDS_A_LIFE;
    for (int life = 0; life < lives && !HasFailure(); ++life)
    {
        const int seed = FromEnvironment("MONKEY_SEED", 1) + life;
        SCOPED_TRACE("MONKEY_SEED=" + std::to_string(seed));
        Run("math.randomseed(" + std::to_string(seed) + ") Guests.Invite(" + std::to_string(COUNT) +
            ", {'Run', 'Cast', 'Run', 'Cast', 'Dress', 'Ride', 'Suffer', 'Fall', 'Leave'})");
        Pass(SECONDS_A_LIFE);
        Run("Guests.Dismiss()");
        Rest();
        const std::vector<Seen> now = LookAtAll();
        Run("require('Regions').onTeleport(1, 1)"); // what hit the hero has left its traces on him
        ASSERT_TRUE(RunUntil([] { return !engine::Node::FindInWorld("Hero"); }));
        ASSERT_TRUE(ArrivesInTheGame());
        Pass(5);
        Run(R"(for _, being in pairs(require("Online").beings) do -- what that needs is else there by chance
                   if being.isThere then require("Actions").Play(being.actor, "hit") end
               end)");
        Rest();
        ZoDraxHelperUtil::Destroy(); // it keeps as many looks as there ever were at once

        if (life == 0)
            looks = now;
        for (std::size_t guest = 0; guest < looks.size(); ++guest)
            EXPECT_EQ(DifferencesInClothes(now[guest], looks[guest]), "");
        if (living)
            ExpectLiving(*living);
        else if (life == 1) // by then all has been loaded that stays
            living = Living::Count();
    }
    EXPECT_THAT(Troubles(), testing::IsEmpty());
}

TEST_F(Monkey, NoticesExceptionsAndErrorsInScripts)
{
    ASSERT_TRUE(ArrivesInTheGame());
    ZoLogMan::LogException(std::runtime_error("of the client"));
    engine::Console::Exception("of the engine");
    script::State::Main()->Run(R"(require("Game").fight:After(0, function() error("of a script") end))");
    RunUntil([this] { return log.Count("of a script") > 0; });
    using testing::HasSubstr;
    EXPECT_THAT(Troubles(),
                testing::ElementsAre(HasSubstr("of the client"), HasSubstr("of the engine"), HasSubstr("of a script")));
}

} // namespace
