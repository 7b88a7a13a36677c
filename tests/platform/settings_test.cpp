/*
 * Checks how text files and scripts change the static settings of the platform classes. The debug
 * file is written into the log's temporary folder and read by PlatformLogic::LoadInfo, while the
 * build settings are read by BuildSettings::Load from a path given to it. Bad lines in the debug
 * file are logged and passed over, whereas bad keys and certificates in the build settings throw.
 * The settings are static and outlive a single load, so some tests put values back by hand.
 */
#include "engine/core/application.h"
#include "engine/web/httpcall.h"
#include "platform/buildsettings.h"
#include "platform/platform.h"
#include "platform/platforminternal.h"
#include "platform/platformlogic.h"
#include "tests/foundation/temporaryfolder.h"
#include "tests/recordedlog.h"
#include "tests/script/fixture.h"
#include "update/signingkey.h"
#include "update/zoupdateutil.h"
#include "web/httpserver.h"

namespace
{

class Settings : public testing::Test
{
protected:
    // Replaces the whole debug file and loads it at once. The file lies in the log's folder and is
    // removed with it.
    void Override(const std::string& text)
    {
        PlatformInternal::DEBUG_CONFIG_FILE() = log.Folder() + "/debugconf.txt";
        engine::File::Replace(PlatformInternal::DEBUG_CONFIG_FILE(), text);
        PlatformLogic::LoadInfo();
    }

    RecordedLog log;
};

TEST_F(Settings, TheOverrideFileSetsWhatItNames)
{
    // GameID and LogType each have two active lines with different numbers, so the expectations
    // also settle which one counts. The server address holds further colons, so only the first
    // colon of a line may split it.
    Override("LogType: 2 \r\nGameID: 4512\n\n GameID:7\nServerPlatformURL:http://h:1/p\nPID:\nCDNAddress:\n"
             "SkipUpdate:TRUE\nZoLogoShowTime:1.5\n//LogType:0\nLogType:1");
    EXPECT_EQ(Platform::LogType, LOG_TYPE::LOG_FILE);
    EXPECT_EQ(Platform::GameID, GAME_ID::OSTREVAN_RELEASE_ANDROID);
    EXPECT_EQ(Platform::ServerPlatformURL, "http://h:1/p");
    // Nothing after the colon means "no value" for PID, which is optional, but an empty text for
    // CDNAddress.
    EXPECT_EQ(PlatformInternal::PID, std::nullopt);
    EXPECT_EQ(Platform::CDNAddress, "");
    EXPECT_TRUE(Platform::SkipUpdate);
    EXPECT_EQ(PlatformInternal::ZoLogoShowTime, 1.5f);
    EXPECT_TRUE(PlatformInternal::IsDebugMode);
    EXPECT_EQ(log.Count("Error"), 0);
}

TEST_F(Settings, ABadLineIsToldAndTheNextOneRead)
{
    // Four of the five lines are bad: a number for a switch, a negative number for an unsigned
    // setting, a line with no colon and a word for a number. The fifth must still take effect.
    Override("SkipUpdate:1\nBranchVersion:-3\nnonsense\nMaxBundleLoadCount:many\nMaxAssetLoadCount:5");
    EXPECT_FALSE(Platform::SkipUpdate);
    // A plain conversion of -3 to unsigned would give a huge number, so the line has to be refused
    // as a whole.
    EXPECT_EQ(PlatformInternal::BranchVersion, 0u);
    EXPECT_EQ(PlatformInternal::MaxBundleLoadCount, 3);
    EXPECT_EQ(PlatformInternal::MaxAssetLoadCount, 5);
    EXPECT_EQ(log.Count("Set Debug Info Error, line = "), 4);
    ZoLogMan::LogType(LOG_TYPE::LOG_NO); // as before the file has turned it on
    Override("nonsense");
    // The count goes from 4 to 5 although the log was switched off just before, so a bad line is
    // told even then.
    EXPECT_EQ(log.Count("Set Debug Info Error, line = "), 5);
}

TEST_F(Settings, KeysNeverReachTheLog)
{
    Override("AppId:hush\nRequestPlatformUserInfoKey:hush\n RequestPlatformLoginInfoKey :hush");
    EXPECT_EQ(Platform::AppId, "hush");
    // All three lines are still logged, including the one with spaces around its key. Just the
    // values are missing.
    EXPECT_EQ(log.Count("SetDebugInfo line = "), 3);
    EXPECT_EQ(log.Count("hush"), 0);
}

TEST_F(Settings, DevelopmentBuildsLogAndTheFileHasTheLastWord)
{
    PlatformInternal::DEBUG_CONFIG_FILE() = log.Folder() + "/missing.txt";
    PlatformLogic::LoadInfo();
    EXPECT_FALSE(PlatformInternal::IsDebugMode);

    Platform::GameID = GAME_ID::PC_BETA;
    PlatformLogic::LoadInfo();
    EXPECT_TRUE(PlatformInternal::IsDebugMode);
    EXPECT_TRUE(Platform::EnableLuaDebug);
    EXPECT_EQ(Platform::LogType, LOG_TYPE::LOG_FILE_AND_CONSOLE);
    Override("LogType:0");
    EXPECT_EQ(Platform::LogType, LOG_TYPE::LOG_NO);

    Platform::GameID = GAME_ID::KALMIRE_ZM_PC;
    // The PC_BETA load above has set this flag. It is cleared by hand so that a true value below
    // could only come from the next load.
    Platform::EnableLuaDebug = false;
    engine::Application::isDebugBuild = true;
    PlatformLogic::LoadInfo();
    // The flag is static, so it is put back before the check, which may fail.
    engine::Application::isDebugBuild = false;
    EXPECT_FALSE(Platform::EnableLuaDebug);
}

TEST_F(Settings, LooseAssetsOnlyWithLocalData)
{
    // The path has & where folders would be separated. Both this file and the mesh below belong to
    // the same map, but only this one may load loose.
    const std::string data = "Assets&Resources&MapRes&town&data&areas.bytes";
    EXPECT_FALSE(PlatformLogic::IsAssetLoadFromResource(data));
    PlatformInternal::UseLocalData = true;
    EXPECT_TRUE(PlatformLogic::IsAssetLoadFromResource(data));
    EXPECT_FALSE(PlatformLogic::IsAssetLoadFromResource("Assets&Resources&MapRes&town&mesh.asset"));
    EXPECT_TRUE(PlatformLogic::IsAssetLoadFromResource("Assets&Resources&Data&items.txt"));
    PlatformInternal::UseLocalData = false;
}

TEST(BuildSettings, AFileOutsideTheProgramGivesKeysAndAddresses)
{
    // Enter receives the string by reference and a later Load writes into it, so it is static and
    // does not end with the test.
    static std::string own;
    BuildSettings::Enter("OwnKey", own);
    const TemporaryFolder folder;
    engine::File::Replace(folder / "settings", "AppId: app\nOwnKey:k:1\nSLB:http://x\nNoticeURL:https://n/a?b=c\n");
    BuildSettings::Load(folder / "settings");
    EXPECT_EQ(Platform::AppId, "app");
    EXPECT_EQ(own, "k:1");
    EXPECT_EQ(Platform::NoticeURL, "https://n/a?b=c");
}

TEST(BuildSettings, RefuseAKeyThatIsNone)
{
    const TemporaryFolder folder;
    const auto load = [&](const std::string& key)
    {
        engine::File::Replace(folder / "settings", "UpdatePublicKey:" + key + "\n");
        BuildSettings::Load(folder / "settings");
    };
    load(PUBLIC_KEY);
    EXPECT_EQ(ZoUpdateUtil::PublicKey, PUBLIC_KEY);
    // A file name, a header line with nothing after it, and a bare run of characters each have to
    // throw.
    for (const std::string key : {"update.pem", "-----BEGIN PUBLIC KEY-----", "MCowBQYDK2VwAyEAVopgQABA9ezt7FPyNqIJ"})
        EXPECT_THROW(load(key), std::invalid_argument) << key;
    // An empty value is accepted and replaces the key set by the first load.
    load("");
    EXPECT_EQ(ZoUpdateUtil::PublicKey, "");
}

TEST(BuildSettings, NameAnAuthorityBesidesTheSystemsOwn)
{
    const HttpServer server(HttpServer::Tls::Own);
    // The settings file is put beside the server's certificate, so that the bare name in it can be
    // found from the file's own folder.
    const std::string folder = std::filesystem::path(server.Certificate()).parent_path(), file = folder + "/settings";
    const auto ask = [&]
    {
        engine::HttpCall call({.address = server.At("/?body=x")});
        call.Open();
        return call.ReadAll();
    };
    // The call has to fail before the load, or the success further down would not prove that the
    // setting caused it.
    EXPECT_THROW(ask(), engine::HttpError);
    engine::File::Replace(file, "CertificateFile:certificate\n");
    BuildSettings::Load(file);
    EXPECT_EQ(ask(), "x");
    engine::File::Replace(file, "CertificateFile:none\n");
    EXPECT_THROW(BuildSettings::Load(file), std::invalid_argument);
}

class SettingScripts : public ScriptTest
{
};

TEST_F(SettingScripts, ReadAndWriteThem)
{
    // One assignment sets three values in order: nil clears the optional SDKIsTest, PID becomes
    // "7" and DefaultSDK_GID becomes "2".
    state.Run("local P, I = ZoPlatform.Platform, ZoPlatform.PlatformInternal\n"
              "assert(P.GameID == ZoPlatform.GAME_ID.KALMIRE_ZM_ANDROID and I.PackageType == -1)\n"
              "P.SDKIsTest, I.PID, P.DefaultSDK_GID = nil, '7', '2'\n"
              "assert(I.DEBUG_CONFIG_FILE:find('debugconf.txt'))");
    EXPECT_EQ(Platform::SDKIsTest, std::nullopt);
    EXPECT_EQ(PlatformInternal::PID, "7");
    EXPECT_EQ(Platform::DefaultSDK_GID, "2");
}

} // namespace
