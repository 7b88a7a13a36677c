/*
 * Checks the main frame's state changes, logout, resolution, pause and low-memory handling. The
 * first tests use a bare instance and call its Update by hand; the others put the client on a root
 * node and run whole engine frames. Preferences and the hand-driven clock are set before Start, so
 * that the client finds them when it comes up.
 */
#include "engine/core/application.h"
#include "engine/core/frame.h"
#include "engine/core/preferences.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/services/standinhost.h"
#include "frame/zomainframe.h"
#include "frame/zoroot.h"
#include "platform/platform.h"
#include "recordedlog.h"
#include "script/state.h"
#include "script/table.h"

namespace
{

using State = ZoMainFrame::CLIENT_STATE;
using Logout = ZoMainFrame::LOGOUT_TYPE;

TEST(MainFrame, EntersTheLastStateAskedForInTheNextFrame)
{
    const RecordedLog log;
    ZoMainFrame::CreateInstance();
    ZoMainFrame& frame = *ZoMainFrame::Get();
    // A request is only noted: the state stays LOGO until Update, and by then RECONNECT has
    // replaced GAMEGAME.
    frame.SetClientState(State::GAMEGAME);
    frame.SetClientState(State::RECONNECT);
    EXPECT_EQ(frame.ClientState(), State::LOGO);
    frame.Update();
    EXPECT_EQ(frame.ClientState(), State::RECONNECT);

    frame.SetClientState(State::WAIT_FOR_SDK_LOGO); // only the start does that
    frame.Update();
    frame.Update();
    EXPECT_EQ(log.Count("error condition!"), 2);
    EXPECT_EQ(frame.ClientState(), State::RECONNECT);
}

TEST(MainFrame, LeavesALogoutWithoutAGameAlone)
{
    const RecordedLog log;
    ZoMainFrame::CreateInstance();
    ZoMainFrame& frame = *ZoMainFrame::Get();
    for (const int type : {Logout::BACKLOGIN, Logout::RESELROLE})
        frame.LogoutGame(type);
    EXPECT_EQ(log.Count("without a game"), 2);
    EXPECT_EQ(frame.LogoutType(), Logout::NONE);
    frame.Update();
    EXPECT_EQ(frame.ClientState(), State::LOGO);
}

/// The client on its root node.
class Root : public testing::Test
{
protected:
    // Clock mode and preferences are global and would otherwise reach the next test.
    ~Root() override
    {
        engine::Frame::End();
        engine::Time::ByHand(false);
        engine::Preferences::Clear();
    }
    void Start()
    {
        engine::HostActivity::Current(std::make_unique<engine::StandInHost>());
        Platform::LogType = LOG_TYPE::LOG_FILE_AND_CONSOLE;
        engine::Node::New("Root")->Add<ZoRoot>();
        engine::Frame::Run(0.02);
    }
    RecordedLog log;
};

TEST_F(Root, TakesTheResolutionThatThePlayerChose)
{
    engine::Preferences::SetInt("ScreenLevel", 1);
    engine::Preferences::SetFloat("ResolutionScale", 0); // counts as 1.2
    Start();
    // 750 lines at 16:9 are 1333 columns, the fraction cut off. The later 900 is 1080 / 1.2; taken
    // from the 750 already set, it would be 625.
    EXPECT_EQ(engine::Screen::Width(), 1333);
    EXPECT_EQ(engine::Screen::Height(), 750);
    ZoMainFrame::Get()->SetUpResolution(1 / 1.2f); // of the screen, not of what is set
    engine::Frame::Run(0.02);
    EXPECT_EQ(engine::Screen::Height(), 900);
}

TEST_F(Root, CountsAPauseInTheNextFrameTime)
{
    engine::Time::ByHand(true);
    Start();
    script::State& scripts = script::State::Create();
    scripts.Start();
    scripts.Run("hotfix('ZoEngineRoot.Update', 2, function(_, milliseconds) passed = milliseconds end)");
    ZoMainFrame::Get()->Pause();
    engine::Time::Advance(5);
    ZoMainFrame::Get()->Resume();
    engine::Frame::Run(0.25);
    // The 5 s of the pause and the 0.25 s of the frame arrive together, as 5250 ms.
    EXPECT_EQ(scripts.Globals().Get<int>("passed"), 5250);
    script::State::Close();
}

TEST_F(Root, PassesOnALowMemorySignalEveryThreeSeconds)
{
    engine::Time::ByHand(true);
    Start();
    // Pairs of clock time and messages so far. The signal at 3.5 is passed on; at 6.5 exactly 3 s
    // have gone by, which is not yet enough, and at 6.6 it is.
    const std::pair<double, int> CASES[] = {{2, 0}, {3.5, 1}, {6.5, 1}, {6.6, 2}};
    for (const auto& [time, passedOn] : CASES)
    {
        engine::Time::Advance(time - engine::Time::Real());
        engine::Application::RaiseLowMemory();
        EXPECT_EQ(log.Count("mainframe 收到低内存警报！"), passedOn) << time;
    }
    // The root logs all four signals; only the main frame holds some back.
    EXPECT_EQ(log.Count("zoroot 收到低内存警报！"), 4);
}

} // namespace
