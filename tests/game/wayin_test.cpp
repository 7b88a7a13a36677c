#include "engine/core/file.h"
#include "game/runningsample.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "update/zoupdate.h"

namespace
{

/// A start on which something fails at first and works when it is tried again.
class WayIn : public RunningSampleTest
{
protected:
    static void Run(const std::string& text) { script::State::Main()->Run(text); }
    /// The login's dialog opens and says this.
    static bool IsAskedBecause(const std::string& problem)
    {
        return RunUntil(
            [&]
            {
                if (StateNow() != State::GAMELOGIN)
                    return false;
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
    platform.Tell("500");
    Start();
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    platform.Tell("normal");
    platform.Tell("SLB:"); // of no use
    TryAgain();
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    platform.Tell("SLB:" + ContentAddress());
    ASSERT_TRUE(GetsInAtTheNextTry());
    Run("assert(require('News').text:find('patch'), require('News').text)");
}

TEST_F(WayIn, ThePlayerHearsThatThePublisherRefuses)
{
    Start();
    engine::StandInHost& host = *engine::StandInHost::Get();
    host.Follow("SDKLogin", {{"LoginFailCallBack", "refused"}});
    ASSERT_TRUE(IsAskedBecause("noPublisher"));
    host.Follow("SDKLogin", {{"LoginSuccessCallBack", "token,1,5"}});
    EXPECT_TRUE(GetsInAtTheNextTry());
}

TEST_F(WayIn, AnErrorInALoginScriptLeadsBackToTheUpdate)
{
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
    box->Delegate(MsgBoxTypes::MB_BUTTON::OK, {}, {}, {});
    EXPECT_TRUE(ArrivesInTheGame());
    engine::Preferences::Clear();
}

TEST_F(WayIn, ThePlayerIsAskedForTheAgreementOnce)
{
    hasAgreed = false;
    Start();
    const auto dialog = [] { return engine::Node::FindInWorld("DlgUserAgreementPop"); };
    ASSERT_TRUE(RunUntil(dialog));
    EXPECT_EQ(StateNow(), State::LOGO);
    dialog()->Find("Accept")->Get<DlgButton>()->SimulateClick();
    EXPECT_TRUE(ArrivesInTheGame());
    EXPECT_EQ(engine::Preferences::GetInt("FIRST_LOGIN_POP_AGREEMENT"), 1);
}

} // namespace
