/*
 * Plays a channel's whole life against a scripted host activity and a local web service. The sdk
 * object calls the host, the host's answers are delivered while Frames runs, and some of them lead
 * to a request to the service. What reaches the scripts is collected and read through Told, and
 * the recorded log shows that tokens, passwords and signs stay out of it. Host->Follow sets the
 * answers a host call will bring, so a test calls it before the sdk method concerned. Many checks
 * therefore come in pairs, one before Frames and one after.
 */
#include "channeltest.h"
#include "engine/core/file.h"
#include "platform/sdk/zopayinfo.h"

#include <gmock/gmock.h>

namespace
{

using testing::HasSubstr;
using testing::Not;

class Zumbrel : public ChannelTest
{
protected:
    // Adds the login address to what the base sets up. A test that wants the service without it
    // calls ChannelTest::StartService directly.
    void StartService()
    {
        ChannelTest::StartService();
        ZoPlatformMan::GetInstance().SetPlatformUserInfoURL(address + "/gameUser/login");
    }
};

TEST_F(Zumbrel, StartsLogsInAndTakesTheLogout)
{
    StartService();
    EXPECT_TRUE(sdk->InitSDK());
    EXPECT_TRUE(sdk->InitSDK()); // the frame asks until it is answered
    // SDKInitState is 0 until the host has answered, 1 after a success and 2 after a failure.
    EXPECT_EQ(sdk->SDKInitState, 0);
    Frames();
    EXPECT_EQ(sdk->SDKInitState, 1);
    EXPECT_TRUE(sdk->CanShare());
    EXPECT_EQ(sdk->GetGid(), "1");
    EXPECT_EQ(sdk->GetChannelID(), "5");
    EXPECT_EQ(host->LastCall("SDKDataBreakPoint"), "SDKDataBreakPoint(Game_Receive_SDK_Init_Success, none)");

    sdk->Login();
    EXPECT_TRUE(sdk->isDoingLogin);
    // The host's login answer arrives in these frames and is then checked by the service, so the
    // login counts only after both.
    Frames();
    EXPECT_EQ(service->Line(), "POST /gameUser/login accepted");
    EXPECT_TRUE(sdk->IsLoginSucced());
    EXPECT_FALSE(sdk->isDoingLogin);
    // Checked before the log is searched, since counting an empty token would prove nothing.
    EXPECT_FALSE(sdk->token.empty());
    EXPECT_THAT(Told(), HasSubstr("OnGetServerPlatformUserInfoCallback({\"state\""));
    EXPECT_EQ(log.Count(sdk->token), 0);

    host->Tell("LogoutSuccessCallBack");
    Frames();
    EXPECT_FALSE(sdk->IsLoginSucced());
    EXPECT_TRUE(sdk->token.empty());
    // Logging out clears the token but not the channel, which belongs to the start and not to the
    // player.
    EXPECT_EQ(sdk->GetChannelID(), "5");
    EXPECT_EQ(Told(), "CloseSession() RecordChangeAccount() ResetChangeLineInfo() AutoCallSDKLoginDlg() ");
}

TEST_F(Zumbrel, WaitsForTheAgreement)
{
    // The two halves have different reasons. First the agreement is missing, then it is given but
    // ForceNoSDK holds the start back. In both the host must not be called at all.
    engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 0);
    EXPECT_FALSE(sdk->InitSDK());
    EXPECT_EQ(host->Count("SDKInit"), 0);
    EXPECT_EQ(sdk->GetChannelID(), "5");
    engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 1);
    Platform::ForceNoSDK = true;
    EXPECT_FALSE(sdk->InitSDK());
    EXPECT_EQ(host->Count("SDKInit"), 0);
}

TEST_F(Zumbrel, AFailedStartCanBeTriedAgain)
{
    host->Follow("SDKInit", {{"InitFailCallBack", "no network"}});
    sdk->InitSDK();
    Frames();
    EXPECT_EQ(sdk->SDKInitState, 2);
    EXPECT_EQ(Told(), "SDKInitFail(no network) ");
    // After a failed start Login neither reaches the host nor leaves the login marked as running.
    sdk->Login();
    EXPECT_FALSE(sdk->isDoingLogin);
    EXPECT_EQ(host->Count("SDKLogin"), 0);

    // The new list replaces the failing answer, so the same InitSDK call now succeeds.
    host->Follow("SDKInit", {{"InitSuccessCallBack", "1,5"}}); // too short: started, but the ids stay
    sdk->InitSDK();
    Frames();
    EXPECT_EQ(sdk->SDKInitState, 1);
    EXPECT_EQ(log.Count("sdk init call back data error!"), 1);
    EXPECT_EQ(sdk->GetChannelID(), "0");
}

TEST_F(Zumbrel, NothingButAWholeAnswerLogsIn)
{
    sdk->InitSDK();
    Frames();
    // The first answer has two parts instead of three, the second has three with an empty first
    // one, and the third has none. Each must also end the attempt, or the next Login would find
    // one still running.
    for (const char* answer : {"secret,1", ",1,5", ""})
    {
        host->Follow("SDKLogin", {{"LoginSuccessCallBack", answer}});
        sdk->Login();
        Frames();
        EXPECT_FALSE(sdk->IsLoginSucced()) << answer;
        EXPECT_FALSE(sdk->isDoingLogin);
    }
    EXPECT_EQ(log.Count("sdk login call back data error!"), 3);
    EXPECT_EQ(log.Count("secret"), 0);
    EXPECT_EQ(Told(), "");

    // With an empty list the host stays silent, which leaves only the time limit to end the login.
    host->Follow("SDKLogin", {});
    sdk->Login();
    Frames(1249);
    EXPECT_TRUE(sdk->isDoingLogin); // only the frame ticks it
    // The limit is counted in calls of UpdateSDKMan, not in seconds. After 1249 calls the login
    // still runs, and the next one, the 1250th, ends it.
    for (int i = 0; i < 1249; ++i)
        SDKMan::UpdateSDKMan();
    EXPECT_TRUE(sdk->isDoingLogin);
    SDKMan::UpdateSDKMan();
    EXPECT_FALSE(sdk->isDoingLogin);
}

TEST_F(Zumbrel, TheSampleAsksAgainAfterARefusal)
{
    ZoPlatformMan::GetInstance().SetPlatformUserInfoURL("http://127.0.0.1:1/");
    script::State& lua = *ZoLuaManager::Get()->GetLuaState();
    // The script's clock is replaced by the global `now`, which moves only when the test says so.
    // The file is wrapped in a function so that the table it returns can be kept as `sample`.
    lua.Run("now = 0 os.time = function() return now end sample = (function() " +
            engine::File::ReadAll("content/Lua/SDK.lua") +
            " end)() failures = 0 sample.onFail = function() failures = failures + 1 end sample:Login()");
    // Lets the given number of seconds pass for the script. Each round adds one second, ticks the
    // sample and then runs the frames, so a host answer is there before the next tick.
    const auto wait = [&](int seconds)
    {
        for (; seconds > 0; --seconds, Frames())
            lua.Run("now = now + 1 sample:Tick()");
    };
    host->Follow("SDKLogin", {{"LoginFailCallBack", "no"}});
    wait(5);
    EXPECT_EQ(host->Count("SDKLogin"), 1);
    // The host's refusal and these three answers, the last of which is not JSON, together count as
    // one failure.
    lua.Run(R"(for _, answer in ipairs {'{"state":0}', '{"state":1}', "<html>"} do
                   sample:OnGetServerPlatformUserInfoCallback(answer)
               end)");
    // Five seconds gave no second attempt, and six more do.
    wait(6);
    EXPECT_EQ(host->Count("SDKLogin"), 2);
    EXPECT_EQ(lua.Globals().Get<int>("failures"), 1); // the player hears of the first
}

TEST_F(Zumbrel, AHostThatFailsOpensNothing)
{
    // The host's error is turned into "not started" and logged. Login asks the same question
    // before going on, hence two log lines.
    host->Fail("IsInitSucced", "the host is busy");
    EXPECT_FALSE(sdk->IsInitSucced());
    sdk->Login();
    EXPECT_EQ(host->Count("SDKLogin"), 0);
    EXPECT_EQ(log.Count("IsInitSucced, e = the host is busy"), 2);

    engine::HostActivity::Current(nullptr);
    // Without a host the start counts as done, so Login gets as far as the host call. It must then
    // report the error and not stay marked as running.
    EXPECT_TRUE(sdk->IsInitSucced());
    sdk->Login();
    EXPECT_FALSE(sdk->isDoingLogin);
    EXPECT_EQ(log.Count("Login, e = there is no host activity"), 1);
}

TEST_F(Zumbrel, SharingIsTriedAgainASecondLater)
{
    // Each new try fails as well and so causes the next one. The first failure is told by hand,
    // which is why the count starts at 0.
    host->Follow("ShareInit", {{"ShareInitFailCallBack", "busy"}});
    engine::Time::ByHand(true);
    host->Tell("ShareInitFailCallBack", "busy");
    // The clock stands still, so even twenty frames must not bring a new try.
    Frames(20);
    EXPECT_EQ(host->Count("ShareInit"), 0);
    for (int tries = 1; tries <= 3; ++tries)
    {
        // Slightly more than a second passes in each round, which allows exactly one try: the
        // counts are 1, 2 and 3.
        engine::Time::Advance(1.01);
        Frames(3);
        EXPECT_EQ(host->Count("ShareInit"), tries);
    }
    engine::Time::ByHand(false);
}

TEST_F(Zumbrel, APictureThatIsMissingIsNotShared)
{
    const std::string picture = log.Folder() + "/picture.png";
    for (const bool isThere : {false, true})
    {
        if (isThere)
            engine::File::Replace(picture, "png");
        sdk->Share("title", "summary", picture);
        Frames();
        EXPECT_EQ(Told(), isThere ? "ZoC2SCmd.PlayerShare() " : "");
        // The count covers the whole test. It is 1 after the missing picture and must still be 1
        // after the existing one.
        EXPECT_EQ(log.Count("there is no picture " + picture), 1);
    }
}

TEST_F(Zumbrel, PaysOnlyWhenLoggedIn)
{
    const auto info = engine::Make<ZoPayInfo>();
    info->inOrderId = "o1";
    info->itemId = "7";
    info->price = "6";
    sdk->Purchase(*info);
    EXPECT_EQ(host->Count("SDKPay"), 0);
    EXPECT_EQ(log.Count("Pay error! itemId: 7 isSDKInitOver: False"), 1);
    StartAndLogIn();
    sdk->Purchase(*info);
    // Fields that were never set reach the host as none, so it always gets the full row of
    // arguments.
    EXPECT_EQ(host->LastCall("SDKPay"), "SDKPay(o1, 7, none, none, none, none, none, ext, none, none, none, 6, none)");
}

TEST_F(Zumbrel, TheInternalPaymentIsSignedAndItsSignNotLogged)
{
    StartService();
    ZoInternalPayInfo::PAY_KEY = "key";
    Platform::InternalPayUrl = address + "/trade/order/checkOrder";
    const auto info = engine::Make<ZoInternalPayInfo>();
    // Signing works on an info with nothing filled in, and the fixed result pins down how unset
    // fields enter the sign.
    info->GenSign();
    EXPECT_EQ(info->sign, "376cced9049e82ab6cd2f4e5da64d4a1");
    info->time = 1700000000;
    info->oid = "o1";
    info->doid = "d1";
    info->dsid = "s1";
    info->uid = "u1";
    info->money = 1280;
    info->coin = 60;
    // The sign does not follow later changes to the fields, so GenSign has to run again after the
    // last one.
    info->GenSign();
    EXPECT_EQ(info->sign, "70972aa496c91b458d7f1f2ed2954d77");

    sdk->PurchaseInternal(*info);
    EXPECT_EQ(service->Line(), "POST /trade/order/checkOrder accepted");
    EXPECT_THAT(Told(), HasSubstr("OnInternalPaySuccessCallBack("));
    EXPECT_EQ(log.Count(info->sign), 0);

    // The changed sign is sent as it stands. If PurchaseInternal signed again by itself, the
    // service would accept this request.
    info->sign = "none";
    sdk->PurchaseInternal(*info);
    EXPECT_THAT(Told(), HasSubstr("OnInternalPayFailCallBack("));
    Platform::InternalPayUrl = "";
    sdk->PurchaseInternal(*info);
    EXPECT_EQ(Told(), "OnInternalPayFailCallBack() ");
}

TEST_F(Zumbrel, ARefusedPasswordChangesNothing)
{
    StartService();
    Platform::InternalLoginGetTokenUrl = address + "/gameUser/getInnerToken";
    sdk->DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd("player1", "secret");
    EXPECT_EQ(Told(), "OnRequestTokenAndUserInfoCallback(true) ");
    // Kept for comparison, because the refused attempt below must leave the earlier login
    // untouched.
    const std::string token = sdk->token;
    EXPECT_FALSE(token.empty());
    sdk->DoRequestPlatformTokenAndUserInfoByLocalUserNameAndPsd("player1", "guessed");
    EXPECT_EQ(Told(), "OnRequestTokenAndUserInfoCallback(false) ");
    EXPECT_EQ(sdk->token, token);
    for (const std::string& secret : {std::string("secret"), std::string("guessed"), token})
        EXPECT_EQ(log.Count(secret), 0);
}

TEST_F(Zumbrel, ReadsTheNotice)
{
    StartService();
    SDKMan::NoticeKey = "key";
    // The notice comes from the web service and not from the host, so it has to work with the SDK
    // forced off.
    Platform::ForceNoSDK = true;
    Platform::NoticeURL = address + "/opc/announcement/getAnnouncement";
    sdk->SDKGetNotice();
    EXPECT_EQ(Told(), "GetNoticeCallBack(公告 v1,true) ");
    // An answer that cannot be read still leads to a callback, with an empty text and false, so
    // the scripts are not left waiting.
    service->Tell("garbled");
    sdk->SDKGetNotice();
    EXPECT_EQ(Told(), "GetNoticeCallBack(,false) ");
}

TEST_F(Zumbrel, FindsTheScriptsOfANewMachine)
{
    sdk->InitFailCallBack("a");
    EXPECT_EQ(Told(), "SDKInitFail(a) ");
    // A callback has to look for the script machine anew each time. One kept from before would be
    // gone here, and "c" would not reach the new one.
    ZoLuaManager::ReleaseInstance();
    sdk->InitFailCallBack("b"); // nobody listens
    StartScripts();
    sdk->InitFailCallBack("c");
    EXPECT_EQ(Told(), "SDKInitFail(c) ");
}

TEST_F(Zumbrel, IsThereForScripts)
{
    // An assert that fails inside the script is thrown out of Run, so one check covers them all.
    // Values not yet set must read as nil, and writing the token from a script must raise an
    // error, which pcall catches.
    EXPECT_NO_THROW(ZoLuaManager::Get()->GetLuaState()->Run(R"(
        local sdk = SDKMan.GetInstance()
        assert(not (sdk.useParam or sdk.NoticePage or sdk:GetGid() or sdk:SDKDeviceBrand() or ZoPayInfo().price))
        assert(sdk:InitSDK() and not sdk.isLoginSuccess and sdk:GetChannelID() == "0")
        assert(not pcall(function() sdk.token = "mine" end))
        sdk:SubmitUpgradeRoleInfo("1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12", "13", "14")
        local man = ZoPlatform.ZoPlatformMan.GetInstance()
        assert(man:GetEnterServerId() == "empty" and man.SLB_DIR_DEFAULT == "/_default")
        local info = ZoInternalPayInfo()
        info.money = 6.1
        info:GenSign()
        assert(#info.sign == 32 and info.istest == 1)
        assert(ZoPlumetEngine.instance:GetDynamicSuperProperties().DynamicProperty)
        ZoPlumetEngine.instance:UserSet("level", 7)
        ZoSonvarManager.instance:SetVoiceErrorCallBack(function(code) end)
        assert(not ZoSonvarManager.instance:UploadVoice("file", function() end)))"));
}

TEST_F(Zumbrel, AMovieEndsOnlyWithAText)
{
    // An empty text still counts as a text, unlike a missing one. The flag is set first so that
    // its fall to false can be seen.
    host->Tell("IsVideoPlayerFinlish", "");
    Frames();
    EXPECT_TRUE(sdk->isFinlishPlayerVideo);
    host->Tell("IsVideoPlayerFinlish", std::nullopt);
    Frames();
    EXPECT_FALSE(sdk->isFinlishPlayerVideo);
}

TEST_F(Zumbrel, TellsWhatBecameOfSubmittedData)
{
    ChannelTest::StartService();
    const LOG_TYPE logType = std::exchange(Platform::LogType, LOG_TYPE::LOG_FILE);
    sdk->SubmitData(address + "/sync_data?data=", "{}");
    // The log type is raised for the call alone and put back before the checks.
    Platform::LogType = logType;
    EXPECT_TRUE(service->Line().starts_with("POST /sync_data"));
    // The number of frames until the answer is unknown, so the loop waits for the log line and
    // would not end without it.
    while (log.Count("SubmitData") == 0)
        Frames();
    EXPECT_EQ(log.Count("SubmitData Error : {}   ErrorCode : 404"), 1);
}

TEST_F(Zumbrel, NotifiesLaterAndNeverForThePast)
{
    const engine::DateTime now = engine::DateTime::UtcNow();
    // Gives a time that lies the given seconds from the start of the test, or before it if they
    // are negative.
    const auto at = [&](int seconds)
    { return engine::DateTime(now.Ticks() + seconds * engine::DateTime::TICKS_PER_SECOND); };
    sdk->LocalNotify("m", "t", at(-5), false, false);
    EXPECT_TRUE(host->notifications.empty());
    sdk->LocalNotify("m", "t", at(3600), true, false);
    ASSERT_EQ(host->notifications.size(), 1u);
    // Some time passes between taking `now` and the call, so the wait may be a little under 3600
    // seconds: 3597 to 3601 is accepted.
    EXPECT_NEAR(host->notifications[0].seconds, 3599, 2);
    EXPECT_TRUE(host->notifications[0].daily);
    ZoLuaManager::Get()->GetLuaState()->Run(
        "SDKMan.GetInstance():LocalNotify('m', 't', DateTime(2070, 1, 1), false, true)");
    EXPECT_TRUE(host->notifications.back().weekly);
    sdk->CancelLocalNotify();
    EXPECT_TRUE(host->notifications.empty());
}

TEST_F(Zumbrel, AFixThatRunsTheBaseLeavesOutWhatTheEditionsShare)
{
    StartAndLogIn();
    // A fix is bound to the class it names. The first two replace methods of this edition with
    // functions that return nothing, which IsLoginSucced turns into false. The third names another
    // edition, so this one keeps its own answer.
    ZoLuaManager::Get()->GetLuaState()->Run(R"(
        hotfix("SDKZumbrel.IsLoginSucced", 16, function() end)
        hotfix("SDKZumbrel.ExitGame", 8, function() end)
        hotfix("SDKOstrevan.SDKCPUAbi", 3, function() return "other" end))");
    EXPECT_TRUE(sdk->isLoginSuccess && !sdk->IsLoginSucced());
    sdk->ExitGame();
    EXPECT_EQ(log.Count("SDK EXIT GAME!"), 0);
    EXPECT_NE(sdk->SDKCPUAbi(), "other");
}

} // namespace
