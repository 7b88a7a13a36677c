/*
 * Follows a player from the start into the game while one thing on the way fails: the platform,
 * the publisher, the game server, a map or a script. Each test brings about the fault, waits until
 * the game names the problem or falls back to an earlier state, then removes the cause and expects
 * the next try to get in. The helpers speak to the game through its own Lua state, sending text
 * with Run() and reading globals back, so scripts must be running before they are used.
 */
#include "engine/core/file.h"
#include "engine/core/time.h"
#include "game/runningsample.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "update/zoupdate.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

namespace
{

/// A start on which something fails at first and works when it is tried again.
class WayIn : public RunningSampleTest
{
protected:
    // The main script state must exist, as it isn't checked for null here.
    static void Run(const std::string& text) { script::State::Main()->Run(text); }
    /// The login's dialog opens and says this.
    static bool IsAskedBecause(const std::string& problem)
    {
        return RunUntil(
            [&]
            {
                // Checked first on every pass, because before the login there may be no script
                // state for Run() to use.
                if (StateNow() != State::GAMELOGIN)
                    return false;
                // The problem is a key of the Texts table: "noMap" becomes require('Texts').noMap.
                // The result goes through the global isAsked, and since this is asked again on
                // each pass, a text that changes later is still found.
                Run("dialog = require('Dialog').Find('DlgLogin') "
                    "isAsked = dialog ~= nil and dialog.problem.text == require('Texts')." +
                    problem);
                return script::State::Main()->Globals().Get<bool>("isAsked");
            });
    }
    static void TryAgain()
    {
        Run("require('Login'):StartAs('player1', 'secret')");
        engine::Frame::Run(); // it may lead back to the update
    }
    static bool GetsInAtTheNextTry()
    {
        TryAgain();
        return ArrivesInTheGame();
    }
};

TEST_F(WayIn, TheUpdateComesWhenThePlatformAnswersAtLast)
{
    Serve();
    // Without the platform there is no address for an update, so the game goes on to the login
    // with what it has.
    platform.Tell("500");
    Start();
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    platform.Tell("normal");
    platform.Tell("SLB:"); // of no use
    TryAgain();
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    platform.Tell("SLB:" + ContentAddress());
    ASSERT_TRUE(GetsInAtTheNextTry());
    // Getting in isn't enough: the text must come from the patch, which shows that the update was
    // made up for.
    Run("assert(require('News').text:find('patch'), require('News').text)");
}

TEST_F(WayIn, ALoginServiceThatHasMovedIsFoundAtTheNextTry)
{
    Serve();
    platform.Tell("USER_LOGIN:http://127.0.0.1:1/");
    Start();
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    // The platform's own server takes the login as well, so its port is the right one.
    platform.Tell("USER_LOGIN:http://127.0.0.1:" + std::to_string(platform.Port()) + "/gameUser/login");
    EXPECT_TRUE(GetsInAtTheNextTry());
}

/// What is typed before an update, and isn't what the game knows by itself.
class TypedBeforeTheUpdate : public WayIn, public testing::WithParamInterface<std::pair<std::string, std::string>>
{
};
// One pair has another account, the other a known account with a wrong password, so neither can
// get in by the game's own settings.
INSTANTIATE_TEST_SUITE_P(WayIn, TypedBeforeTheUpdate,
                         testing::Values(std::pair("guest", "secret"), std::pair("player1", "wrong")));

TEST_P(TypedBeforeTheUpdate, ThePlayerIsAskedAgainByHisName)
{
    const auto& [account, password] = GetParam();
    Serve();
    platform.Tell("500");
    Start();
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    platform.Tell("normal");
    platform.Tell("SLB:" + ContentAddress());
    // Name and password are put into Lua text between single quotes, so a parameter must not
    // contain one.
    Run("require('Login'):StartAs('" + account + "', '" + password + "')");
    ASSERT_TRUE(Arrives(State::UPDATE));
    // The update replaces the scripts that knew the typed name, so waiting for the login state and
    // the dialog shows that the new ones have come this far.
    ASSERT_TRUE(RunUntil([] { return StateNow() == State::GAMELOGIN && engine::Node::FindInWorld("DlgLogin"); }));
    Run("assert(require('Dialog').Find('DlgLogin').account.value == '" + account + "')");
    engine::Frame::Run();
    // Lua's own runtime errors contain these words, as in "attempt to index a nil value". The
    // frame before gives such an error the time to show up.
    EXPECT_EQ(log.Count("attempt to"), 0);
    EXPECT_TRUE(GetsInAtTheNextTry());
    // The fixture doesn't clear the preferences, so what this test left in them is removed here.
    engine::Preferences::Clear();
}

TEST_F(WayIn, ThePlayerHearsThatThePublisherRefuses)
{
    Start();
    engine::StandInHost& host = *engine::StandInHost::Get();
    // Decides which callback answers the game's SDKLogin call. The later Follow() turns the
    // refusal into a success for the next try.
    host.Follow("SDKLogin", {{"LoginFailCallBack", "refused"}});
    ASSERT_TRUE(IsAskedBecause("publisherRefused"));
    host.Follow("SDKLogin", {{"LoginSuccessCallBack", "token,1,5"}});
    EXPECT_TRUE(GetsInAtTheNextTry());
}

TEST_F(WayIn, APublisherThatAnswersAgainDisturbsNoGame)
{
    Start();
    ASSERT_TRUE(ArrivesInTheGame());
    // This answer comes without a question, while the player is already in the game, and must not
    // start a second login.
    engine::StandInHost::Get()->Tell("LoginSuccessCallBack", "token,1,5");
    engine::Frame::Run();
    Run("assert(require('Login').isOnline)");
}

TEST_F(WayIn, ThePlayerHearsOfAGameServerThatStaysSilent)
{
    const int silent = ::socket(AF_INET, SOCK_STREAM, 0); // the system takes its connections, and nobody answers
    // Port 0 lets the system choose a free one, which getsockname() reads back after the bind.
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof(address);
    ASSERT_EQ(::bind(silent, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(::listen(silent, 8), 0);
    ::getsockname(silent, reinterpret_cast<sockaddr*>(&address), &size);
    // Written before the start, so the first connection already goes to the silent port. The
    // shorter patience keeps the test from waiting long.
    folder.Write(
        "content/Lua/Settings.lua",
        "require('SDK').PATIENCE = 3 return {host = '127.0.0.1', account = 'player1', password = 'secret', port = " +
            std::to_string(ntohs(address.sin_port)) + "}");
    Start();
    ASSERT_TRUE(IsAskedBecause("noServer"));
    EXPECT_TRUE(engine::Node::FindInWorld("DlgLoading"));

    // Takes the connection that the game opened first, so that something can be sent over it after
    // the game has turned to the real server.
    const int first = ::accept(silent, nullptr, nullptr);
    Run("require('Settings').port = " + std::to_string(server.Port()) +
        " require('Login'):StartAs('player1', 'secret')");
    // The game may have closed its end by now. MSG_NOSIGNAL makes the send fail quietly in that
    // case, where SIGPIPE would end the test process.
    const char refusal[] = {5, 4, 0, 0, 0, 1}; // too late
    ::send(first, refusal, sizeof(refusal), MSG_NOSIGNAL);
    EXPECT_TRUE(ArrivesInTheGame());
    EXPECT_FALSE(engine::Node::FindInWorld("DlgLoading") || engine::Node::FindInWorld("DlgLogin"));
    ::close(first);
    ::close(silent);
}

TEST_F(WayIn, AMapThatNeverComesLeadsBackToTheLogin)
{
    Start();
    ASSERT_TRUE(ArrivesInTheGame());
    // Damaged only after the player is in, so the first map loads and the next one can't.
    engine::File::Replace(folder.Path("game/StreamingAssets/valley.bundle"), "damaged");
    Run("require('Regions').onTeleport(2, 1)");
    engine::Time::Scale(20); // not the connection's time, or a server that is a little slow would seem silent
    ASSERT_TRUE(IsAskedBecause("noMap"));
    // Put back before the next try, which should run at normal speed.
    engine::Time::Scale(1);
    EXPECT_TRUE(GetsInAtTheNextTry());
    EXPECT_FALSE(engine::Node::FindInWorld("DlgLoading"));
}

TEST_F(WayIn, AnErrorInALoginScriptLeadsBackToTheUpdate)
{
    // Wraps the login's first step so that it fails once. The preference outlives the scripts: the
    // first call finds 0, stores 1 and raises the error; the call after the new update finds 1 and
    // goes on to the real function. Storing must come before the assert, or every try would be the
    // first.
    folder.Write("content/Lua/ZoLuaMain.lua", engine::File::ReadAll(folder.Path("content/Lua/ZoLuaMain.lua")) + R"(
        local init = Login.InitLogin
        function Login:InitLogin()
            local isFirst = Preferences.GetInt("tried") == 0
            Preferences.SetInt("tried", 1)
            assert(not isFirst, "no login")
            init(self)
        end)");
    Start();
    ASSERT_TRUE(RunUntil([this] { return log.Count("GameInitError") > 0; }));
    engine::Frame::Run();
    EXPECT_EQ(StateNow(), State::UPDATE);
    const engine::Ref<InfoParam> box = ZoUpdate::Get()->mDlgInfoParam;
    EXPECT_TRUE(box->ShowMessage);
    // Answers the box by calling its delegate directly, without a touch.
    box->Delegate(MsgBoxTypes::MB_BUTTON::OK, {}, {}, {});
    EXPECT_TRUE(ArrivesInTheGame());
    // Leaves no "tried" behind, or a later run would skip the error.
    engine::Preferences::Clear();
}

TEST_F(WayIn, DialogsThatAreOpenAtAnUpdateLeaveWithTheirScripts)
{
    Start();
    ASSERT_TRUE(ArrivesInTheGame());
    // With this step gone, only the update itself can remove the open dialogs.
    Run("require('Game').Clear = function() end"); // which closes them
    ZoMainFrame::Get()->LogoutGame(ZoMainFrame::LOGOUT_TYPE::EXIT);
    ASSERT_TRUE(Arrives(State::UPDATE));
    EXPECT_FALSE(engine::Node::FindInWorld("DlgMain"));
    ASSERT_TRUE(ArrivesInTheGame());
    // A dialog that had survived the update would be in the world but unknown to the new scripts.
    Run("assert(require('Dialog').Find('DlgMain'), 'it has no script')");
}

TEST_F(WayIn, ThePlayerIsAskedForTheAgreementOnce)
{
    // Has to be set before the start, which otherwise passes the question by.
    hasAgreed = false;
    Start();
    const auto dialog = [] { return engine::Node::FindInWorld("DlgUserAgreementPop"); };
    ASSERT_TRUE(RunUntil(dialog));
    // The start must wait at the logo until the player has answered.
    EXPECT_EQ(StateNow(), State::LOGO);
    engine::Frame::Run();
    DlgButton* const accept = dialog()->Find("Accept")->Get<DlgButton>();
    accept->OnPress(true); // it looks and sounds like a button of the game, whose bundles aren't there yet
    EXPECT_LT(accept->GetTransform().LocalScale().x, 1);
    accept->OnPress(false);
    accept->SimulateClick();
    EXPECT_TRUE(engine::Node::FindInWorld("_UISounds"));
    EXPECT_TRUE(ArrivesInTheGame());
    // The stored 1 is what spares the player the question at the next start.
    EXPECT_EQ(engine::Preferences::GetInt("FIRST_LOGIN_POP_AGREEMENT"), 1);
}

} // namespace
