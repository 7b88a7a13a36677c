#include "channeltest.h"
#include "platform/sdk/sdkkalmire.h"
#include "platform/sdk/sdkostrevan.h"
#include "platform/sdk/zopayinfo.h"

#include <thread>

namespace
{

// The base constructor has already created an SDK for another game ID. The ID is therefore set
// first, and Meet() then replaces that SDK with one chosen for it. edition is the same object as
// sdk, seen as its own class, and null if another class was created; a later Meet() would leave it
// pointing to the old one.
template <class Edition>
class EditionTest : public ChannelTest
{
protected:
    EditionTest(GAME_ID id, engine::StandInHost::Edition hostEdition)
    {
        Platform::GameID = id;
        Meet(hostEdition);
        edition = dynamic_cast<Edition*>(sdk);
    }

    Edition* edition;
};

class Kalmire : public EditionTest<SDKKalmire>
{
protected:
    Kalmire() : EditionTest(GAME_ID::ANDROID_BETA, engine::StandInHost::Edition::HOME)
    {
        engine::Preferences::SetInt("FIRST_LOGIN_POP_AGREEMENT", 0); // it doesn't ask
        host->Follow("SDKInit", {{"InitSuccessCallBack", "1,5"}});
    }
};

TEST_F(Kalmire, ChangesTheAccountWhileLoggedIn)
{
    // Before start and login are done, a change of account is refused with a log line that names
    // both states.
    edition->SwitchAccount();
    EXPECT_EQ(log.Count("SwitchAccount error!  isSDKInitOver: False isLoginSuccess: False"), 1);
    host->Follow("SDKLogin", {{"LoginSuccessCallBack", "first,1,5"}});
    StartAndLogIn();
    EXPECT_TRUE(edition->IsLoginSucced());
    edition->LogoutChangeAccount(); // only after a logout
    EXPECT_FALSE(edition->isDoingLogin);
    // Discards what start and login told the scripts, so the comparisons below see only the change
    // of account.
    Told();

    // Two fields are too few here: the first token stays and the scripts hear nothing. With three,
    // "second,2,6" gives the token "second" and the gid "2".
    host->Follow("SwitchAccountLogin", {{"SwitchAccountSuccessCallBack", "second,1"}});
    edition->SwitchAccount();
    Frames();
    EXPECT_EQ(edition->token, "first");
    EXPECT_EQ(Told(), "");

    host->Follow("SwitchAccountLogin", {{"SwitchAccountSuccessCallBack", "second,2,6"}});
    edition->SwitchAccount();
    Frames();
    EXPECT_EQ(edition->token, "second");
    EXPECT_EQ(edition->GetGid(), "2");
    EXPECT_EQ(Told(), "OnGetServerPlatformUserInfoFail() CloseSession() RecordSwitchAccount() ResetChangeLineInfo() ");
    // Tokens must not be written to the log.
    EXPECT_EQ(log.Count("first") + log.Count("second"), 0);

    host->Tell("LogoutSuccessCallBack");
    Frames();
    EXPECT_EQ(edition->GetChannelID(), "0");
    // Now that the player is logged out this starts a login, which the host answers as prepared
    // for SDKLogin above.
    edition->LogoutChangeAccount();
    Frames();
    EXPECT_TRUE(edition->IsLoginSucced());
}

TEST_F(Kalmire, TellsItsHostLess)
{
    StartAndLogIn();
    const auto info = engine::Make<ZoPayInfo>();
    info->inOrderId = "o1";
    info->itemId = "7";
    edition->Purchase(*info);
    // Fields that were not set go out as "none", apart from the one sent as "ext". The item ID is
    // set to 7 but isn't passed on.
    EXPECT_EQ(host->LastCall("SDKPay"), "SDKPay(o1, none, none, none, none, ext, none, none, none, none, none)");
    edition->SubmitRoleInfo("1", "s", "2", "3", "r", "4", "5", "p", "6", "7", "8");
    EXPECT_EQ(host->LastCall("SDKSubmitData"), "SDKSubmitData(1, s, 2, 3, r, 4, 5, p, 6, 7, 8)");
    // The scripts can't reach SDKLogOff() in this edition: the call raises a Lua error before the
    // host is asked.
    EXPECT_THROW(ZoLuaManager::Get()->GetLuaState()->Run("SDKMan.GetInstance():SDKLogOff()"), script::Error);
    EXPECT_EQ(host->Count("SDKLogOff"), 0);
}

class Ostrevan : public EditionTest<SDKOstrevan>
{
protected:
    Ostrevan() : EditionTest(GAME_ID::OSTREVAN_RELEASE_ANDROID, engine::StandInHost::Edition::OVERSEAS) {}
};

TEST_F(Ostrevan, IsToldOfStartLoginAndPlayers)
{
    EXPECT_TRUE(edition->InitSDK());
    EXPECT_TRUE(edition->isSdkIniting);
    // Starting is still under way until a frame handles the host's answer, so this login must not
    // begin.
    edition->Login();
    EXPECT_FALSE(edition->isDoingLogin);
    Frames();
    EXPECT_TRUE(edition->IsInitSucced());
    EXPECT_FALSE(edition->isSdkIniting);

    edition->Login();
    EXPECT_TRUE(edition->isDoingLogin);
    host->Tell("LoginFailCallBack", "7|refused");
    Frames();
    EXPECT_FALSE(edition->isDoingLogin);
    EXPECT_EQ(Told(), "LoginFailCallBack(7|refused) ");
    host->Tell("LoginSuccessCallBack", "secret,1");
    Frames();
    EXPECT_TRUE(edition->IsLoginSucced());

    edition->SetServerPlatformUserInfo("u1");
    // Five fields are refused and the user ID stays; the same message with a sixth is accepted,
    // clears the user ID and tells the scripts.
    host->Tell("SwitchAccountSuccessCallBack", "secret,2,3,4,5");
    Frames();
    EXPECT_EQ(edition->uid, "u1");
    EXPECT_EQ(Told(), "");
    host->Tell("SwitchAccountSuccessCallBack", "secret,2,3,4,5,6");
    Frames();
    EXPECT_EQ(edition->uid, "");
    EXPECT_EQ(Told(), "SDKLoginSuccessSubmitData() CloseSession() RecordSwitchAccount() ResetChangeLineInfo() ");
    EXPECT_EQ(log.Count("secret"), 0);

    host->Tell("LogoutSuccessCallBack");
    Frames();
    EXPECT_FALSE(edition->IsLoginSucced());
}

TEST_F(Ostrevan, HandsTheHostsTextsToTheScripts)
{
    // Each row pairs a host message with the script call it should cause. The flag at the end of
    // some calls tells success from failure. A payload that can't be read, such as "seven" for a
    // number or "%" for an encoded notice, causes no call.
    const std::pair<const char*, const char*> messages[][2] = {
        {{"GiftBagFailCallBack", "7"}, {"SDKCheckGiftCodeCallBack(7) ", ""}},
        {{"GiftBagSuccessCallBack", "seven"}, {"", ""}},
        {{"GetNoticeDataSuccessCallBack", "5YWs5ZGKIHYx"}, {"GetNoticeCallBack(公告 v1,true) ", ""}},
        {{"GetNoticeDataSuccessCallBack", "%"}, {"", ""}},
        {{"PayFailCallBack", "m"}, {"PaySuccessCallBack(m,false) ", ""}},
        {{"ServerSuccessCallBack", "m"}, {"SDKGetServersCallBack(m,true) ", ""}},
        {{"BindEmailFailCallBack", "m"}, {"SDKBindEmailFailCallBack(m) ", ""}},
    };
    Frames();
    for (const auto& [message, told] : messages)
    {
        host->Tell(message.first, message.second);
        Frames();
        EXPECT_EQ(Told(), told.first) << message.first;
    }
}

TEST_F(Ostrevan, SignsWhoThePlayerIs)
{
    StartService();
    // The login address is set by hand because no platform information is requested in this test.
    ZoPlatformMan::GetInstance().SetPlatformUserInfoURL(address + "/gameUser/login");
    ZoPlatformMan::GetInstance().SetEnterServerId("12");
    edition->SetServerPlatformUserInfo("u1");
    edition->token = "T";
    edition->DoRequestPlatformUserInfoByToken();
    EXPECT_EQ(service->Line(), "POST /gameUser/login accepted");
    EXPECT_NE(Told().find("\"uid\": \"u1\""), std::string::npos);
}

TEST_F(Ostrevan, HasNoAddressesOfItsOwn)
{
    // A new manager that has asked for nothing must give empty addresses, not defaults.
    ZoPlatformMan::ReleaseInstance();
    ZoPlatformMan& man = ZoPlatformMan::GetInstance();
    EXPECT_EQ(man.GetSLBAddress(false), "");
    EXPECT_TRUE(man.GetCDNAddressLst(false).empty());
    EXPECT_FALSE(man.IsInReview());
    EXPECT_EQ(edition->SDKGetCDNVersion(), "1");
}

TEST_F(Ostrevan, RunsWhatOtherThreadsAskFor)
{
    int runs = 0;
    std::thread(
        [&]
        {
            // The first action queues another while it runs, so the queue must accept additions
            // during an update. That one throws: it is logged, and neither stops the update nor
            // keeps the other action from running.
            SDKOstrevan::Enqueue([&] { ++runs, SDKOstrevan::Enqueue([&] { throw std::runtime_error("one fails"); }); });
            SDKOstrevan::Enqueue([&] { ++runs; });
        })
        .join();
    // The thread has been joined, so everything is queued by now. The actions run here on the
    // calling thread, which is why a plain int is enough for the count.
    SDKMan::UpdateSDKMan();
    EXPECT_EQ(runs, 2);
    EXPECT_EQ(log.Count("one fails"), 1);
}

} // namespace
