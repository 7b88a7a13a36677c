/*
 * Checks the overlays that draw script references, script memory, log lines and touches over the
 * running sample. Each test starts the sample, waits until it arrives at the login or in the game,
 * then changes something through a script, an input or the log type and looks at the items drawn
 * or the lines kept. Fixes put in by scripts stand for the case that the log's own display fails.
 */
#include "devtools/console/dlgtouchscreen.h"
#include "devtools/console/zoruntimeconsole.h"
#include "devtools/overlays/luacsrefdisplay.h"
#include "engine/input/gestures.h"
#include "engine/input/gui.h"
#include "engine/services/text.h"
#include "frame/zoroot.h"
#include "game/runningsample.h"
#include "script/reference.h"

#include <gmock/gmock.h>

namespace
{

using DeveloperOverlays = RunningSampleTest;

TEST_F(DeveloperOverlays, ShowWhatScriptsHold)
{
    Start();
    ASSERT_TRUE(ArrivesInTheGame());
    std::vector<script::Table> held;
    for (int i = 0; i < 450; ++i)
    {
        // Each run overwrites the global, so the earlier tables stay alive only through the
        // handles in held.
        script::State::Main()->Run("fresh = {}");
        held.push_back(script::State::Main()->Globals().Get<script::Table>("fresh"));
    }
    script::State::Main()->Run("BrascUtil.ToggleShowLuaCsRef()");
    engine::Frame::Run(0.1);
    ASSERT_EQ(engine::Gui::Items().size(), 2u);
    EXPECT_THAT(engine::Gui::Items()[0].text, testing::ContainsRegex("ZoDialog.ZoDlgPanel : [0-9][^\n]*, DlgMain"));
    const std::string tables = engine::Gui::Items()[1].text;
    EXPECT_EQ(std::ranges::count(tables, '\n'), 101);
    EXPECT_GT(std::stoi(tables), 300);

    // The references are switched off first, so the memory text becomes the only item, at index 0.
    // The string of 20e6 bytes is 19.07 MB, hence the limit of 19.
    script::State::Main()->Run("BrascUtil.ToggleShowLuaCsRef() BrascUtil.ToggleShowLuaMemory()"
                               "ballast = string.rep('x', 20e6)");
    const auto megabytes = []
    { return std::stof(engine::Gui::Items()[0].text.substr(std::string_view("Lua Memory (MB) : ").size())); };
    for (int frame = 0; frame < 6; ++frame)
        engine::Frame::Run(0.1);
    ASSERT_EQ(engine::Gui::Items().size(), 1u);
    EXPECT_GT(megabytes(), 19);
    script::State::Main()->Run("ballast = nil");
    engine::Gui::Press("Lua Memory");
    engine::Frame::Run(0.01);
    engine::Frame::Run(0.01);
    EXPECT_EQ(megabytes(), 0);
}

// The two lines are the logged one and the one the fix causes, by its own call or by its error. A
// third would mean that the fix had been entered again for the line it caused. The list is emptied
// before each round and the fix removed after it.
TEST_F(DeveloperOverlays, AFixOfTheConsoleThatLogsOrFailsAddsOneLineForEach)
{
    Start();
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    const auto console = ZoRuntimeConsole::GetInstance();
    for (const std::string operation : {"AddLogIntoDataLst", "AddSingleLogData", "NotifyLogChange"})
        for (const std::string body : {"ZoLogMan.LogMsg('from the fix')", "error('on purpose')"})
        {
            const std::string fix = "hotfix('ZoRuntimeConsole." + operation + "', 2, ";
            console->CleanLogDataLst();
            script::State::Main()->Run(fix + "function() " + body + " end)");
            ZoLogMan::LogMsg("a line");
            EXPECT_EQ(console->GetLogDataLst().size(), 2u) << operation << " " << body;
            engine::Frame::Run(0.1);
            script::State::Main()->Run(fix + "nil)");
        }
}

TEST_F(DeveloperOverlays, AFixThatFailsInWhatShowsTheLinesEndsWithTheFrame)
{
    Start();
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    script::State& state = *script::State::Main();
    // Each error is logged, and a new line can make the display update again and fail again. The
    // fix gives up failing at 20000 calls, so an endless round ends in a failed check and not in a
    // hang.
    state.Run("calls = 0  hotfix('UIRect._Update', 2, function()"
              " calls = calls + 1  if calls < 20000 then error('on purpose') end end)");
    for (int frame = 0; frame < 5; ++frame)
        engine::Frame::Run(0.1);
    EXPECT_GT(state.Globals().Get<int>("calls"), 5);
    EXPECT_LT(state.Globals().Get<int>("calls"), 2000);
}

TEST_F(DeveloperOverlays, AGameWithoutALogHasNoneOfThem)
{
    Start();
    // The type has to change before the game is reached, since the checks are about what gets set
    // up on the way there.
    Platform::LogType = LOG_TYPE::LOG_NO;
    ASSERT_TRUE(ArrivesInTheGame());
    EXPECT_FALSE(ZoRuntimeConsole::GetInstance()->AlreadyShowDebugConsole());
    EXPECT_FALSE(ZoLogMan::runtimeConsole.load());
    engine::InputFeed::FingerDown(0, {900, 600});
    engine::Frame::Run(0.1);
    EXPECT_FALSE(DlgTouchScreen::DlgInstance);
    EXPECT_TRUE(engine::Gui::Items().empty());
}

TEST_F(DeveloperOverlays, TheRootStopsMarkingTouchesWhateverTheLogTypeIsByThen)
{
    Start();
    ASSERT_TRUE(Arrives(State::GAMELOGIN));
    // Counted while logging is still on. The root must take its one handler away even though the
    // log type has changed since it was added.
    const std::size_t handlers = engine::Gestures::touchStart.Count();
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);
    ZoRoot::GetInstance()->Enable(false);
    EXPECT_EQ(engine::Gestures::touchStart.Count(), handlers - 1);
}

} // namespace
