#include "engine/core/folders.h"
#include "engine/services/deviceinfo.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "update/contentserver.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/versions/zoupdateprogress.h"
#include "update/zoupdate.h"
#include "update/zoupdatebeforegame.h"
#include "update/zoupdateutil.h"

#include <random>

namespace
{

/// An updater without its dialog: the test reads the record.
template <class Updater>
struct Unseen : Updater
{
    using Updater::RealStartUpdate;

    bool IsAtRest() const
    {
        return this->GetUpdateState() == UPDATE_STATE::STATE_FINISHED || !this->IsUpdateInited() ||
               this->IsCheckLeftOut() || (this->IsIdle() && this->mDlgInfoParam->ShowMessage);
    }
};

class Patching : public ServedTest
{
protected:
    using Button = MsgBoxTypes::MB_BUTTON;

    Patching()
    {
        BuildIn("Update/Language/Language_ZH_CN/UpdateText",
                "UPDATE_MESSAGE=fetch {0}?\nERR_MEMERY=memory\nERR_GET_ADDR=no list\n");
        BuildIn("ServerList/version", VersionText(36, shipped));
        content.Write("data/StreamingAssets/version.txt", VersionText(36, shipped));
    }
    ~Patching() override { End(); }

    void End()
    {
        if (updater)
            updater->EndUpdate();
    }
    /// As a new run of the client.
    void Begin()
    {
        End();
        updater = engine::Make<Unseen<ZoUpdate>>();
        updater->RealStartUpdate();
    }
    UPDATE_ERR Finish()
    {
        EXPECT_TRUE(RunUntil([&] { return updater->Tick(0), updater->IsAtRest(); }));
        return updater->GetUpdateErr();
    }
    UPDATE_ERR Run()
    {
        Begin();
        return Finish();
    }
    InfoParam& Info() const { return *updater->mDlgInfoParam; }
    void Click(Button button) const { MsgBoxTypes::DelegateMsgBox{Info().Delegate}(button, {}, {}, {}); }

    int Installed() const
    {
        const auto version = engine::Make<ZoVersionBase>();
        version->LoadFromFile(Stored("Update/version.txt"));
        return version->ResourceVersion;
    }
    /// What the game would load, and whatever else lies in the update folder.
    Files Content() const
    {
        Files files = shipped;
        for (const std::string& path : engine::Folders::Files(Stored("Update"), "*", true))
            if (const std::string name = path.substr(Stored("Update/").size());
                !name.ends_with("version.txt") && name != "tmpfile" && !name.ends_with(".part"))
                files[name] = engine::File::ReadAll(path);
        return files;
    }

    const Files shipped{{"base", "shipped"}, {"lua", "shipped"}};
    const Files patch{{"a", "A"}, {"b", "BB"}, {"base", "shipped"}, {"lua", "patched"}, {"sub/c", "CCC"}};
    engine::Ref<Unseen<ZoUpdate>> updater;
};

TEST_F(Patching, GoesOnWhereItFailedAndThenFetchesNothing)
{
    Publish(37, patch);
    server.Tell("404 */c");
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_DOWNLOAD_FAILED);
    EXPECT_EQ(updater->GetUpdateState(), UPDATE_STATE::STATE_DOWNLOAD_BUNDLE);
    EXPECT_EQ(updater->GetUpdateAlreadyDownloadSize(), 10);
    EXPECT_EQ(updater->GetUpdateTotalSize(), 13);
    EXPECT_THAT(Read("Update/progress.txt"), testing::HasSubstr("36 37\n3\n"));
    EXPECT_EQ(Installed(), 36);
    Click(Button::OK);
    EXPECT_FALSE(updater->IsUpdateInited());

    server.Tell("normal");
    Asked();
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked(), (Texts{"version.txt", "c"}));
    EXPECT_EQ(Content(), patch);
    EXPECT_EQ(Installed(), 37);
    EXPECT_EQ(Info().Session, UpdateSession::ToLogin);

    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked(), Texts{"version.txt"});

    Publish(38, shipped); // all is taken back
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Content(), shipped);
}

TEST_F(Patching, FetchesFiveAtATimeEachFromItsOwnFolder)
{
    Files many;
    for (char name = 'a'; name < 'm'; ++name)
        many[{name}] = {name};
    Publish(30, many);
    PublishList(engine::Replace(VersionText(37, many, 1), ":-1", ":30") + "a:1:twice\n");
    server.Tell("held */30/*");
    Begin();
    Texts asked;
    RunUntil([&]
             { return updater->Tick(0), std::ranges::copy(Asked(), std::back_inserter(asked)), asked.size() >= 6; });
    EXPECT_THAT(asked, testing::UnorderedElementsAre("version.txt", "a", "b", "c", "d", "e"));

    // Scripts may call these at any time.
    updater->SetIsUpdateOnNoneWifi(true);
    updater->CheckVersionAccordingToServerVersion();
    updater->Tick(0);
    EXPECT_TRUE(updater->IsUpdateStarted() && updater->IsAsynDownloading("e"));

    server.Tell("normal");
    EXPECT_EQ(Finish(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked().size(), many.size() - 5);
}

TEST_F(Patching, ABadListCostsNoFile)
{
    Publish(37, patch);
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);
    Store("outside", "kept");
    const auto expect = [&](UPDATE_ERR error, const std::string& what)
    {
        EXPECT_EQ(Run(), error) << what;
        EXPECT_TRUE(Info().ShowMessage && Info().Session == UpdateSession::Connecting) << what;
        EXPECT_EQ(Content(), patch) << what;
        EXPECT_EQ(Installed(), 37) << what;
    };
    for (const auto& [list, error] : std::map<std::string, UPDATE_ERR>{
             {VersionText(38, shipped, 1), UPDATE_ERR::ERR_CANNOT_ACCESS},
             {VersionText(38, {{"../outside", "x"}}), UPDATE_ERR::ERR_CANNOT_ACCESS},
             {VersionText(38, {{std::string("..\0/x", 5), "x"}}), UPDATE_ERR::ERR_CANNOT_ACCESS},
             {engine::Replace(VersionText(38, patch), "Count", "Counz"), UPDATE_ERR::ERR_CANNOT_ACCESS},
             {"{\"a\":" + std::string(30'000, '[') + std::string(30'000, ']') + "," + VersionText(38, patch).substr(1),
              UPDATE_ERR::ERR_CANNOT_ACCESS},
             {"<html>Log in to this network</html>", UPDATE_ERR::ERR_CANNOT_ACCESS},
             {engine::Replace(VersionText(38, {}), "\"GameVersion\": 2", "\"GameVersion\": 3"),
              UPDATE_ERR::ERR_PACKAGE},
             {"", UPDATE_ERR::ERR_GET_ADDR}})
    {
        PublishList(list);
        expect(error, list.substr(0, 200));
    }
    Publish(38, patch);
    for (const std::string how : {"short", "garbled", "cut", "endless", "404"})
    {
        server.Tell(how);
        expect(how == "short" || how == "garbled" ? UPDATE_ERR::ERR_CANNOT_ACCESS : UPDATE_ERR::ERR_GET_ADDR, how);
    }
    EXPECT_EQ(Info().MessageTest, "no list");
    EXPECT_EQ(Read("outside"), "kept");
}

TEST_F(Patching, APatchThatIsTakenBackHalfWayLeavesNothingBehind)
{
    Publish(37, patch);
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);
    Files bad = patch;
    bad["a"] = bad["lua"] = bad["new"] = bad["sub/c"] = "bad";
    bad.erase("b");
    server.Tell("404 */38/[ls]*");
    for (const PACKAGE_TYPE package : {PACKAGE_TYPE::NORMAL_PACKAGE, PACKAGE_TYPE::SMALL_PACKAGE})
        for (const bool isProgressLost : {false, true}) // by a kill at the wrong moment, or a full disk
        {
            PlatformInternal::PackageType = package;
            Publish(38, bad);
            ASSERT_EQ(Run(), UPDATE_ERR::ERR_DOWNLOAD_FAILED);
            if (isProgressLost)
                engine::File::Delete(Stored("Update/progress.txt"));

            Publish(37, patch);
            EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
            EXPECT_EQ(Content(), patch) << isProgressLost;
        }
}

TEST_F(Patching, NoNameInAListSpoilsTheUpdatesAfterIt)
{
    Publish(37, patch);
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);

    PublishList(VersionText(37, patch, 1) + "lua:3:" + Md5Of("two") + "\n");
    Asked();
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked(), Texts{"version.txt"});

    Files own = patch;
    for (const char* name : {"version.txt", "version.txt.part/x", "progress.txt/x", "tmpfile"})
        own[name] = "x";
    Publish(38, own);
    PublishList(VersionText(38, own, 2) + "tmpasyndownload_1/x:1:\nEN_version.txt:1:\n");
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Installed(), 38);
    EXPECT_EQ(Content(), patch);

    Files flat = patch; // a file where a folder was
    flat.erase("sub/c");
    flat["sub"] = "file";
    Publish(39, flat);
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Content(), flat);
}

TEST_F(Patching, EndsWithTheServersFilesHoweverOftenItIsStopped)
{
    std::mt19937 random(7);
    for (int version = 37; version < 41; ++version)
    {
        Files files = shipped;
        for (int i = 0; i < 20; ++i)
            if (random() % 4)
                files["f" + std::to_string(i)] = std::string(20'000, static_cast<char>('a' + random() % 2));
        Publish(version, files);
        for (const char* how : {"slow=300 */f*", "garbled */f1*", "cut */f?", "endless */f*3"})
        {
            server.Tell(how);
            Begin();
            const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(random() % 120);
            RunUntil([&] { return updater->Tick(0), std::chrono::steady_clock::now() > end; });
        }
        server.Tell("normal");
        ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);
        EXPECT_TRUE(Content() == files) << testing::PrintToString(engine::Folders::Files(Stored("Update")));
    }
}

TEST_F(Patching, AFullDiskLosesNothingThatWasFetched)
{
    Publish(37, patch);
    PublishList(VersionText(37, patch));
    Store("Update/version.txt", VersionText(36, shipped));
    {
        const FullDisk full(VersionText(37, patch).size()); // the list is longer as the client writes it
        EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    }
    EXPECT_EQ(Installed(), 36);
    Asked();
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked(), Texts{"version.txt"});
    EXPECT_EQ(Content(), patch);
    EXPECT_EQ(Installed(), 37);
}

TEST_F(Patching, WhatTheDeviceHasLostIsFetchedAgain)
{
    Publish(37, patch);
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);
    Store("Update/lua", "");
    Store("Update/sub/c", "C");
    engine::File::Delete(Stored("Update/b"));
    Asked();
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_THAT(Asked(), testing::UnorderedElementsAre("version.txt", "b", "lua", "c")); // side by side
    EXPECT_EQ(Content(), patch);

    Publish(38, {{"base", "shipped"}, {"lua", "third"}, {"new", "N"}});
    server.Tell("404 */new");
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_DOWNLOAD_FAILED);
    Store("Update/lua", ""); // after it was noted as fetched
    server.Tell("normal");
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Read("Update/lua"), "third");
}

TEST_F(Patching, WithAKeyOnlySignedListsAreTaken)
{
    ZoHttpDownloadMan::pauseBetweenTries = std::chrono::milliseconds(30);
    Publish(37, patch);
    Sign(VersionText(37, patch));
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked().front(), "version.txt");

    const Files evil{{"lua", "evil"}};
    Publish(38, evil);
    for (const std::string& signature : {VersionText(37, patch), VersionText(38, evil) + " "})
    {
        Sign(signature);
        EXPECT_EQ(Run(), UPDATE_ERR::ERR_GET_ADDR);
        EXPECT_TRUE(Info().ShowMessage);
        EXPECT_NE(Read("Update/tmpfile"), VersionText(38, evil));
    }
    server.Tell("404 *.sig");
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_GET_ADDR);
    server.Tell("endless *.sig");
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_GET_ADDR);
    server.Tell("normal");
    ZoUpdateUtil::PublicKey = "no key";
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_GET_ADDR);
    EXPECT_EQ(Read("Update/lua"), "patched");

    // Another list of a later version, as it stands beside its signature, and with the name that was signed too.
    const std::string other = "smallpackageversion.txt", otherList = VersionText(38, evil);
    SignBytes(other + otherList, "version.txt");
    for (const auto& [list, error] : std::map<std::string, UPDATE_ERR>{
             {otherList, UPDATE_ERR::ERR_GET_ADDR}, {other + otherList, UPDATE_ERR::ERR_CANNOT_ACCESS}})
    {
        PublishList(list);
        EXPECT_EQ(Run(), error);
        EXPECT_EQ(Read("Update/lua"), "patched");
    }

    // The signature arrives a moment after its list.
    Files good = patch;
    good["lua"] = "good";
    Publish(39, good);
    Sign(VersionText(37, patch));
    Asked();
    Begin();
    int lists = 0;
    RunUntil([&] { return updater->Tick(0), lists += std::ranges::count(Asked(), "version.txt"), lists == 3; });
    Sign(VersionText(39, good));
    EXPECT_EQ(Finish(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Content(), good);

    // A client without the key takes any list.
    ZoUpdateUtil::PublicKey.clear();
    Publish(40, patch);
    Asked();
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_EQ(Asked(), (Texts{"version.txt", "lua"}));
}

TEST_F(Patching, AsksBeforeItUsesAMobileNetwork)
{
    Publish(37, patch);
    PlatformInternal::ForceNoWifi = true;
    Run();
    EXPECT_EQ(Info().MessageTest, "fetch 13B?");
    Click(Button::CANCLE);
    EXPECT_FALSE(updater->IsUpdateInited());

    Run();
    EXPECT_EQ(Asked(), (Texts{"version.txt", "version.txt"}));
    Click(Button::OK);
    Finish();
    EXPECT_EQ(Content(), patch);
    Run();
    EXPECT_TRUE(updater->IsDownloadFinished()); // nothing to fetch, nothing to ask
}

TEST_F(Patching, WhatKeepsItFromStarting)
{
    Platform::SkipUpdate = true;
    Run();
    EXPECT_TRUE(!updater->IsUpdateInited() && Info().Session == UpdateSession::ToLogin);
    Platform::SkipUpdate = false;

    Store("Update", "a file in the folder's place");
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_CANNOT_ACCESS);
    engine::File::Delete(Stored("Update"));

    Platform::ForceReviewState = 1;
    Run();
    EXPECT_TRUE(Info().BreakPointKey == "GAME_NOT_UPDATE_INREVIEW" && Info().Session == UpdateSession::ToLogin);

    engine::DeviceInfo::Current().memory = 699;
    Run();
    EXPECT_EQ(Info().MessageTest, "memory");
    EXPECT_EQ(Asked(), Texts{});
}

TEST_F(Patching, ALaterLocalVersionStaysWhole)
{
    Publish(35, patch);
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_TRUE(updater->IsDownloadFinished() && Info().Session == UpdateSession::ToLogin);
    EXPECT_EQ(Content(), shipped);

    Publish(37, patch);
    ASSERT_EQ(Run(), UPDATE_ERR::ERR_OK);
    Publish(36, shipped); // the server goes back
    Store("Update/lua", "");
    engine::File::Delete(Stored("Update/b"));
    Asked();
    EXPECT_EQ(Run(), UPDATE_ERR::ERR_OK);
    EXPECT_THAT(Asked(), testing::UnorderedElementsAre("version.txt", "lua", "b"));
    EXPECT_EQ(Content(), patch);
    EXPECT_EQ(Installed(), 37);
}

TEST_F(Patching, TheUpdateBeforeTheGameRunsOnceForAnApplication)
{
    const auto run = [&]
    {
        const auto before = engine::Make<Unseen<ZoUpdateBeforeGame>>();
        before->RealStartUpdate();
        EXPECT_TRUE(RunUntil([&] { return before->Tick(0), before->IsAtRest(); }));
        EXPECT_EQ(before->mDlgInfoParam->Session, UpdateSession::ToUpdate);
        before->EndUpdate();
        return Asked().size();
    };
    Publish(36, shipped, "smallpackageversion.txt");
    EXPECT_EQ(run(), 0u);
    BuildIn("ServerList/noresversion", VersionText(36, {}));
    Sign("another list", "smallpackageversion.txt");
    const auto refused = engine::Make<Unseen<ZoUpdateBeforeGame>>();
    refused->RealStartUpdate();
    EXPECT_TRUE(RunUntil([&] { return refused->Tick(0), refused->IsAtRest(); }));
    EXPECT_EQ(refused->GetUpdateErr(), UPDATE_ERR::ERR_GET_ADDR);
    refused->EndUpdate();
    ZoUpdateUtil::PublicKey.clear();
    Asked();
    EXPECT_EQ(run(), 3u);
    EXPECT_EQ(Read("UpdateBeforeGame/lua"), "shipped");
    EXPECT_EQ(run(), 0u);
    BuildIn("ServerList/noresversion", VersionText(37, {}));
    EXPECT_EQ(run(), 3u);
}

} // namespace
