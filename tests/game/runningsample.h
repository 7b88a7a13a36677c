/*
 * Runs the sample game inside the test's process, where a test moves it on frame by frame. Start()
 * packs the content and loads the first scene; after that the helpers wait by running frames in
 * RunUntil() and read the client state, the script state or the world in between. The main frame
 * is missing at times, as during a restart, and the helpers allow for that.
 */
#pragma once

#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/core/scene.h"
#include "engine/input/inputfeed.h"
#include "engine/services/standinhost.h"
#include "frame/zomainframe.h"
#include "game/living.h"
#include "game/sample.h"
#include "platform/buildsettings.h"
#include "platform/platform.h"
#include "recordedlog.h"
#include "script/state.h"

#include <thread>

/// The sample game, running in the test's own process.
class RunningSampleTest : public SampleTest
{
protected:
    using State = ZoMainFrame::CLIENT_STATE;

    // Changes to the content, the package or hasAgreed have to be made before this call, which
    // uses them up.
    void Start()
    {
        Pack();
        engine::Application::SetFolders(folder.Path("game"), log.Folder());
        Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
        BuildSettings::Load(WriteSettings());
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
        engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", hasAgreed);
        engine::Scenes::Load("Start");
    }
    // The frames end first, so that what they log on the way out is among the lines. Asking a span
    // for more than it has is undefined, hence the smaller number: of 150 lines all 150 are
    // printed.
    ~RunningSampleTest() override
    {
        engine::Frame::End();
        const std::vector<engine::Console::Line> lines = log.Lines();
        if (HasFailure())
            for (const auto& line : std::span(lines).last(std::min<std::size_t>(lines.size(), 200)))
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
    /// The hero walks there among the sheep, the server has answered it, and the game's dialogs have opened.
    static bool ArrivesInTheGame()
    {
        return Arrives(State::GAMEGAME) &&
               RunUntil(
                   []
                   {
                       script::State::Main()->Run(R"(
                           local game = require("Game")
                           isKnown = game.hero ~= nil and game.hero.life ~= nil and require("Dialog").IsShown("DlgMenu")
                           for _, sheep in ipairs(isKnown and game.map.herd.sheep or {}) do
                               isKnown = isKnown and sheep.body ~= nil
                           end)");
                       return script::State::Main()->Globals().Get<bool>("isKnown");
                   }) &&
               WalksOn();
    }
    // The key is let go even when the hero has not moved, so that it does not stay down for what
    // follows.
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
        std::string differences;
        RunUntil([&] { return (differences = Living::Count().DifferencesFrom(wanted)).empty(); });
        EXPECT_TRUE(differences.empty()) << differences;
    }
    // Without a hero this is zero, which fails the strict comparisons the tests make.
    static engine::vec3 Where()
    {
        const engine::Node* hero = engine::Node::FindInWorld("Hero");
        return hero ? hero->GetTransform().Position() : engine::vec3(0);
    }

    RecordedLog log;
    bool hasAgreed = true; // to the user agreement
};
