/*
 * Checks how the client gets its server addresses from the platform service and what it falls back
 * on. Ask() starts with a new manager and counts the callbacks, while the service is switched
 * between good, broken and silent answers. The rule behind most cases is that a request ends with
 * exactly one callback, made before PreparePlatformInfo() returns, and that an unusable answer
 * leaves the addresses as they were.
 */
#include "channeltest.h"
#include "platform/platforminternal.h"

namespace
{

class PlatformInformation : public ChannelTest
{
protected:
    // Releasing the manager makes references and pointers to the old one invalid, so tests fetch
    // it again after each call.
    void Ask()
    {
        ZoPlatformMan::ReleaseInstance(); // forgets the addresses
        ZoPlatformMan::GetInstance().PreparePlatformInfo([this] { ++answers; });
    }
    ~PlatformInformation() override
    {
        // The base constructor doesn't set these values again, so they would carry over into later
        // tests.
        PlatformInternal::ResourceVersion = PlatformInternal::BranchVersion = 0;
        Platform::CDNAddress = Platform::SLBAddress = "http://127.0.0.1:8198";
        Platform::SkipAccessServerPlatform = Platform::SkipUpdate = false;
    }
    int answers = 0;
};

TEST_F(PlatformInformation, GivesTheAddressesOfAllServers)
{
    // Has to come before Ask(), as it also sets the URL that is asked.
    StartService();
    Ask();
    EXPECT_EQ(service->Line(), "POST /opc/init/env accepted");
    EXPECT_EQ(answers, 1);
    ZoPlatformMan& man = ZoPlatformMan::GetInstance();
    EXPECT_FALSE(man.IsRequestPlatformInfoFail());
    EXPECT_EQ(man.GetSLBAddress(false), address + "/_default");
    EXPECT_EQ(man.GetCDNAddressLst(false), std::vector<std::string>{address});
    EXPECT_EQ(man.GetPlatformUserInfoURL(), address + "/gameUser/login");
    EXPECT_FALSE(man.IsInReview());
    // The request is logged with its signature blanked and without the app ID.
    EXPECT_EQ(log.Count("\"sign\":\"\""), 1);
    EXPECT_EQ(log.Count("\"app\""), 0);
}

TEST_F(PlatformInformation, EveryFailureComesToAnEnd)
{
    const auto expectNothing = []
    {
        ZoPlatformMan& man = ZoPlatformMan::GetInstance();
        EXPECT_TRUE(man.IsRequestPlatformInfoFail());
        EXPECT_EQ(man.GetSLBAddress(false), "");
        EXPECT_TRUE(man.GetCDNAddressLst(false).empty());
        EXPECT_FALSE(man.IsInReview());
        EXPECT_EQ(man.GetPackageServerPlatformState(), 1);
    };
    StartService("garbled");
    Ask();
    EXPECT_EQ(answers, 1);
    expectNothing();

    service->Tell("503");
    Ask();
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(log.Count("Error, msg = [503]"), 1);

    service->Tell("normal");
    // The service signs with "key", so it refuses this one. The HTTP status is still 200, which
    // means the body must be checked as well.
    Platform::RequestPlatformUserInfoKey = "wrong";
    Ask();
    EXPECT_EQ(answers, 3);
    EXPECT_EQ(log.Count("Error, msg = [200] wrong signature"), 1);
    expectNothing();

    service->Tell("hollow");
    Ask();
    EXPECT_EQ(answers, 4);
    EXPECT_EQ(log.Count("its data are no object"), 1);
    expectNothing();

    // With neither a URL nor a host the callback must still come.
    Platform::ServerPlatformURL = "";
    engine::HostActivity::Current(nullptr);
    Ask();
    EXPECT_EQ(answers, 5);
    expectNothing();
}

TEST_F(PlatformInformation, OnlyAUsableAnswerReplacesTheLastOne)
{
    StartService();
    Ask();
    ZoPlatformMan& man = ZoPlatformMan::GetInstance();
    const auto addresses = [&man]
    {
        std::vector<std::string> all = man.GetCDNAddressLst(false);
        all.insert(all.end(), {man.GetSLBAddress(false), man.GetNoticeURL(false), man.GetServerListURL(),
                               man.GetPlatformUserInfoURL()});
        return all;
    };
    const std::vector<std::string> first = addresses();
    // The service now offers new values throughout, so any part taken from a bad answer would
    // show. With "SLB:" only that address is empty, yet the whole answer has to be dropped.
    for (const char* name : {"SLB", "CDN", "NOTICE", "SERVERLIST", "USER_LOGIN"})
        service->Tell(name + std::string(":new"));
    for (const char* bad : {"503", "garbled", "SLB:"})
    {
        service->Tell(bad);
        // Called on the same manager, not through Ask(), because the earlier addresses must
        // survive to be compared.
        man.PreparePlatformInfo({});
        EXPECT_EQ(addresses(), first) << bad;
        service->Tell("normal");
    }
    // Fills in the address that the last bad case emptied.
    service->Tell("SLB:new");
    man.PreparePlatformInfo({});
    EXPECT_EQ(addresses(), (std::vector<std::string>{"new", "new/_default", "new", "new", "new"}));
}

TEST_F(PlatformInformation, WithoutAnUpdateTheVersionServerMayBeMissing)
{
    StartService();
    // With an empty SLB address the answer is refused, unless updates are skipped, the game ID is
    // ANDROID_DRAVIK or the game is in review.
    service->Tell("SLB:");
    const auto isTaken = [this]
    {
        Ask();
        return !ZoPlatformMan::GetInstance().IsRequestPlatformInfoFail();
    };
    EXPECT_FALSE(isTaken());
    Platform::SkipUpdate = true;
    EXPECT_TRUE(isTaken());
    Platform::SkipUpdate = false;
    Platform::GameID = GAME_ID::ANDROID_DRAVIK;
    EXPECT_TRUE(isTaken());
    Platform::GameID = GAME_ID::KALMIRE_ZM_ANDROID;
    service->Tell("tsSta:3"); // in review
    EXPECT_TRUE(isTaken());
    // This value overrides the review state reported by the service, so the empty address is
    // refused again.
    Platform::ForceReviewState = 2;
    EXPECT_FALSE(isTaken());
    Platform::ForceReviewState = 0;
}

TEST_F(PlatformInformation, AServiceThatNeverAnswersIsGivenUp)
{
    StartService("silent");
    Ask();
    EXPECT_EQ(answers, 1);
    EXPECT_TRUE(ZoPlatformMan::GetInstance().IsRequestPlatformInfoFail());
    EXPECT_EQ(log.Count("\"gid\":null"), 1); // the publisher has not told it yet
}

TEST_F(PlatformInformation, AnEventThatFailsStopsNothing)
{
    Platform::GameID = GAME_ID::ANDROID_BETA; // which sends such events
    // The event needs this host call. Its failure must disturb neither the request for addresses
    // nor the start of the SDK.
    host->Fail("SDKCpuAbi", "no such method");
    StartService();
    Ask();
    EXPECT_EQ(answers, 1);
    sdk->InitSDK();
    Frames();
    EXPECT_EQ(sdk->GetGid(), "1");
}

TEST_F(PlatformInformation, WithoutAChannelSDKTheLocalAddressesServe)
{
    Platform::ForceNoSDK = Platform::SkipAccessServerPlatform = true;
    Platform::SLBAddress = "B";
    Platform::CDNAddress = "C;D";
    Ask();
    EXPECT_EQ(answers, 1);
    ZoPlatformMan* man = &ZoPlatformMan::GetInstance();
    // The path is built from the local address, the game ID with its numbers, and the branch.
    // Passing false appends a further "/_default"; passing true appends "/../7" once the resource
    // version is 7.
    EXPECT_EQ(man->GetSLBAddress(true), "B/pluvo/KALMIRE_ZM_ANDROID_4102_2/slb/1/_default");
    EXPECT_EQ(man->GetSLBAddress(false), "B/pluvo/KALMIRE_ZM_ANDROID_4102_2/slb/1/_default/_default");
    EXPECT_EQ(man->GetPackageServerPlatformState(), 2);
    EXPECT_EQ(man->GetEnterServerId(), "empty");
    PlatformInternal::ResourceVersion = 7;
    EXPECT_EQ(man->GetSLBAddress(true), "B/pluvo/KALMIRE_ZM_ANDROID_4102_2/slb/1/_default/../7");

    // Set before Ask(), so that the new manager builds its paths with branch 3. The local CDN
    // setting is split at the semicolon, and C and D each get the full path.
    PlatformInternal::BranchVersion = 3;
    Ask();
    man = &ZoPlatformMan::GetInstance();
    EXPECT_EQ(man->GetCDNAddressLst(true), (std::vector<std::string>{"C/pluvo/KALMIRE_ZM_ANDROID_4102_2/cdn/3",
                                                                     "D/pluvo/KALMIRE_ZM_ANDROID_4102_2/cdn/3"}));
    Platform::ForceReviewState = 1;
    EXPECT_TRUE(man->IsInReview());
    Platform::ForceReviewState = 0;
}

} // namespace
