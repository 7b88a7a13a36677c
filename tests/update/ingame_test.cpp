#include "engine/services/deviceinfo.h"
#include "frame/zoluamain.h"
#include "frame/zoluamanager.h"
#include "platform/platforminternal.h"
#include "script/state.h"
#include "update/contentserver.h"
#include "update/zoupdateingame.h"

namespace
{

/// A small package whose scripts run.
class InGame : public ServedTest
{
protected:
    static constexpr char MAIN_SCRIPT[] = R"(
        Updater, heard = Zo.Update.ZoUpdateInGame, ""
        function Note(name) return function(ok) heard = heard .. name .. (ok and "+" or "-") end end
        function Ask(name) Updater.Get():DownloadBundleInRunningAsynchronous(name, Note(name)) end
        function GetLuaMain()
            return {ZoUpdateInGame_NotifyDownloadBundle = function(path, continue) asked, goOn = path, continue end}
        end)";

    InGame()
    {
        PlatformInternal::PackageType = PACKAGE_TYPE::SMALL_PACKAGE;
        BuildIn("ServerList/smallpackageversion", VersionText(37, {{"base", "shipped"}}));
        content.Write("data/StreamingAssets/smallpackageversion.txt", VersionText(37, {{"base", "shipped"}}));
        Start({{"lua.bundle", {{{"LuaGen64/Lua/ZoLuaMain.lua.bytes", MAIN_SCRIPT}}}},
               {"late.bundle", {{{"late.txt", "late"}}}}});
        ZoLuaManager::CreateInstance();
        ZoLuaMain::CreateInstance();
        Publish(37, files);
    }
    ~InGame() override
    {
        Updater()->EndUpdate();
        ZoLuaMain::ReleaseInstance();
        ZoLuaManager::ReleaseInstance();
    }

    static engine::Ref<ZoUpdateInGame> Updater() { return ZoUpdateInGame::Get(); }
    static void Lua(const std::string& text) { ZoLuaManager::Get()->GetLuaState()->Run(text); }
    static std::string Heard() { return ZoLuaManager::Get()->GetLuaState()->Globals().Get<std::string>("heard"); }
    static void TickUntil(const std::function<bool()>& isSo)
    {
        ASSERT_TRUE(RunUntil([&] { return Updater()->Tick(0), isSo(); }));
    }
    /// Starts it, and lets it get stuck at that file.
    void StopAt(const std::string& name)
    {
        server.Tell("held */" + name);
        Updater()->StartUpdate();
        TickUntil([&] { return std::ranges::count(Asked(), name) > 0; });
    }
    /// Until its slot has nothing more to do; gives what it fetched meanwhile, each attempt only once.
    std::string Finish()
    {
        TickUntil(
            [&] {
                return std::ranges::none_of(files,
                                            [](const auto& file) { return Updater()->IsAsynDownloading(file.first); });
            });
        Texts asked = Asked();
        asked.erase(std::unique(asked.begin(), asked.end()), asked.end());
        return engine::Join(asked, "");
    }
    bool IsMarked() const { return engine::File::Exists(Stored("UpdateInGame/finish.txt")); }

    Files files{{"a", "A"}, {"b", "B"}, {"base", "shipped"}, {"c", "C"}, {"d", "D"}, {"e", "E"}, {"f", "F"}};
};

TEST_F(InGame, RequestsJumpTheQueue)
{
    Lua("Ask('a')"); // not started
    StopAt("b");
    Lua(R"(Ask('e') Ask('b') Ask('x') Ask('a') Ask('e')
           local withdrawn = Note('withdrawn')
           Updater.Get():DownloadBundleImmediately('e', withdrawn)
           Updater.Get():CancelDownloadBundleCallback('e', withdrawn))");
    EXPECT_EQ(Heard(), "a-x-a+");
    server.Tell("normal");
    EXPECT_EQ(Finish(), "ecdf");
    Lua("Ask('f') Ask('x')");
    EXPECT_EQ(Heard(), "a-x-a+b+e+e+f+x-");
    EXPECT_TRUE(IsMarked() && Updater()->IsDownloadFinished());
    EXPECT_EQ(Read("Update/ZH_CN_version.txt"), "(missing)") << "the next start would take its own texts for patched";

    Lua(R"(Updater.Get():EndUpdate() Updater.Get():StartUpdate() heard = "" Ask('f')
           assert(Updater.Get():IsDownloadFinished() and not Updater.Get():IsUpdateInited() and heard == "f-"))");
}

TEST_F(InGame, AFailedRequestIsAnsweredAndMayBeMadeAgain)
{
    StopAt("b");
    Lua("Ask('e')");
    server.Tell("normal");
    server.Tell("404 */e");
    EXPECT_EQ(Finish(), "ecdef");
    Lua("assert(not Updater.Get():DownloadBundleInRunningSynchronous('e'))");
    EXPECT_EQ(Heard(), "e-");
    EXPECT_FALSE(IsMarked() || Updater()->IsDownloadFinished());

    server.Tell("normal");
    Lua("Ask('e')");
    Finish();
    EXPECT_EQ(Heard(), "e-e+");
    EXPECT_TRUE(IsMarked());
}

TEST_F(InGame, AnOutageEndsNothingForGood)
{
    constexpr std::uint32_t PAUSE = 10'000;
    const auto failAgainAfterPauses = [&]
    {
        for (const std::uint32_t pause : {PAUSE, 2 * PAUSE})
        {
            Updater()->Tick(pause - 1);
            EXPECT_EQ(Updater()->GetUpdateLoadingState(), UPDATE_LOADING_STATE::ERROR);
            Updater()->Tick(1);
            EXPECT_EQ(Updater()->GetUpdateLoadingState(), UPDATE_LOADING_STATE::LOADING);
            TickUntil([] { return Updater()->GetUpdateLoadingState() == UPDATE_LOADING_STATE::ERROR; });
        }
    };
    engine::DeviceInfo::Current().network = engine::DeviceInfo::Network::NONE;
    Updater()->StartUpdate();
    engine::DeviceInfo::Current() = {};
    server.Tell("404");
    Updater()->Tick(PAUSE);
    TickUntil([] { return Updater()->GetUpdateLoadingState() == UPDATE_LOADING_STATE::ERROR; });
    Updater()->EndUpdate();
    Updater()->StartUpdate();
    TickUntil([] { return Updater()->GetUpdateLoadingState() == UPDATE_LOADING_STATE::ERROR; });
    failAgainAfterPauses();

    server.Tell("normal");
    server.Tell("404 */[a-z]");
    Updater()->Tick(4 * PAUSE);
    TickUntil([] { return Updater()->IsUpdateStarted() && !Updater()->IsAsynDownloading("a"); });
    Finish();
    server.Tell("normal");
    Updater()->Tick(8 * PAUSE);
    TickUntil([] { return Updater()->IsDownloadFinished(); });
    EXPECT_TRUE(IsMarked());
    EXPECT_EQ(Read("UpdateInGame/f"), "F");
}

TEST_F(InGame, ARequestBeginsAFailedCheckAgainAndWaitsForIt)
{
    constexpr std::uint32_t PAUSE = 10'000, LONGEST = 300'000;
    const auto hasFailed = [] { return Updater()->GetUpdateLoadingState() == UPDATE_LOADING_STATE::ERROR; };
    server.Tell("404");
    Updater()->StartUpdate();
    TickUntil(hasFailed);
    for (int i = 0; i < 10; ++i)
    {
        Updater()->Tick(LONGEST);
        EXPECT_FALSE(hasFailed());
        TickUntil(hasFailed);
    }
    Asked();
    Updater()->Tick(PAUSE - 1);
    Lua("Ask('a') assert(heard == 'a-')"); // the last check is still fresh
    EXPECT_EQ(Asked(), Texts{});
    Updater()->Tick(1);
    Lua("Ask('a') Ask('b') assert(heard == 'a-')");
    TickUntil([] { return Heard() == "a-a-b-"; });
    Lua("Ask('a') assert(heard == 'a-a-b-a-')");

    server.Tell("normal");
    Updater()->Tick(PAUSE);
    Lua("heard = '' Ask('e')");
    TickUntil([] { return Heard() == "e+"; });
}

TEST_F(InGame, ARequestStartsWhatCouldNotStart)
{
    constexpr std::uint32_t PAUSE = 10'000;
    engine::DeviceInfo::Current().network = engine::DeviceInfo::Network::NONE;
    Updater()->StartUpdate();
    Updater()->Tick(PAUSE);
    engine::DeviceInfo::Current() = {};
    Lua("Ask('e') assert(heard == 'e-')");
    Updater()->Tick(PAUSE); // half of the second pause
    Lua("Ask('e')");
    TickUntil([] { return Heard() == "e-e+"; });
}

TEST_F(InGame, ABlockingRequestOvertakesTheSlot)
{
    server.Tell("slow=1 */b");
    files["b"] = std::string(200, 'b');
    Publish(37, files);
    Updater()->StartUpdate();
    TickUntil([] { return Updater()->IsAsynDownloading("b"); });
    Lua(R"(Ask('b') Ask('d')
           local Now = ZoEngine.ZoEngineUtil.DownloadBundleInRunningSynchronous
           assert(Now('d') and Now('d') and Now('b') and not Now('x') and heard == "d+b+")
           assert(Zo.Update.ZoUpdateUtil.GetUpdateInGameAlreadyDownloadSize() == 202))");
    Finish();
    EXPECT_TRUE(IsMarked());
    EXPECT_EQ(Read("UpdateInGame/b"), files["b"]);
}

TEST_F(InGame, APauseStaysUntilItIsEnded)
{
    Updater()->SetAsynDownloadPause(true);
    StopAt("a");
    server.Tell("normal");
    Lua("assert(ZoEngine.ZoEngineUtil.DownloadBundleInRunningSynchronous('d'))");
    for (int i = 0; i < 3; ++i)
    {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        Updater()->Tick(0);
    }
    EXPECT_TRUE(Updater()->IsAsynDownloading("a"));
    Updater()->SetAsynDownloadPause(false);
    EXPECT_EQ(Finish(), "dbcef");
}

TEST_F(InGame, LeavingTheWiFiAnswersAllAndAsksThePlayer)
{
    files["f"] = std::string(1500, 'f');
    Publish(37, files);
    StopAt("b");
    Lua("Ask('e') Ask('b') Zo.Update.ZoUpdateUtil.SetInGameUpdateDownloadSpeed(0, 1)");
    PlatformInternal::ForceNoWifi = true;
    server.Tell("normal");
    TickUntil([] { return Updater()->GetUpdateState() == UPDATE_STATE::STATE_NON_WIFI_ASK; });
    Lua("assert(heard == 'b+e-' and not asked) Ask('f') assert(asked == 'f')");
    Updater()->Tick(0);
    EXPECT_EQ(Asked(), Texts{"version.txt"});
    Lua("goOn()");
    const auto start = std::chrono::steady_clock::now();
    TickUntil([] { return Updater()->IsDownloadFinished(); });
    EXPECT_GT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1)) << "the limit is gone";
    EXPECT_EQ(Asked(), (Texts{"f", "c", "d", "e"}));
    EXPECT_EQ(Heard(), "b+e-f+");
}

TEST_F(InGame, BackOnTheWiFiItGoesOnUntilThatIsLeftAgain)
{
    const auto leaveWiFi = []
    {
        PlatformInternal::ForceNoWifi = true;
        TickUntil([] { return Updater()->GetUpdateState() == UPDATE_STATE::STATE_NON_WIFI_ASK; });
    };
    StopAt("b");
    server.Tell("normal");
    leaveWiFi();
    PlatformInternal::ForceNoWifi = false;
    server.Tell("held */e");
    Lua("Ask('e')");
    TickUntil([] { return Updater()->IsAsynDownloading("e"); });
    server.Tell("normal");
    leaveWiFi();
    Lua("assert(heard == 'e+' and not asked)");
}

TEST_F(InGame, ACallbackMayEndItOrFail)
{
    StopAt("b");
    Lua(R"(Updater.Get():DownloadBundleImmediately('b', function() error("a script's fault") end)
           Updater.Get():DownloadBundleImmediately('b', function() Updater.Get():EndUpdate() collectgarbage() end)
           Ask('b') Ask('f'))");
    server.Tell("normal");
    TickUntil([] { return Heard() == "b+f-"; });
    EXPECT_FALSE(IsMarked() || Updater()->IsUpdateInited());
}

TEST_F(InGame, AFailedCheckIsNoFinishedDownload)
{
    for (const auto& [list, error] :
         std::map<std::string, UPDATE_ERR>{{VersionText(36, files), UPDATE_ERR::ERR_GET_ADDR},
                                           {VersionText(37, files, 1), UPDATE_ERR::ERR_CANNOT_ACCESS}})
    {
        PublishList(list);
        Lua("heard = '' Zo.Update.ZoUpdateUtil.StartUpdateInGameDownload() Ask('a')");
        TickUntil([] { return Heard() == "a-"; });
        EXPECT_EQ(Updater()->GetUpdateErr(), error);
        EXPECT_FALSE(IsMarked() || Updater()->IsDownloadFinished());
        EXPECT_THAT(Read("UpdateInGame/smallpackageversion.txt"), testing::HasSubstr("\"ResourceVersion\": 37"));
        Lua("Zo.Update.ZoUpdateUtil.EndUpdateInGameDownload()");
    }
    PublishList(VersionText(36, files));
    Publish(37, files, "nextversion.txt");
    Sign(VersionText(36, files));
    for (const std::string& signedText : {std::string("nextversion.txtanother list"), VersionText(37, files)})
    {
        SignBytes(signedText, "nextversion.txt");
        Updater()->StartUpdate();
        TickUntil([] { return Updater()->GetUpdateErr() == UPDATE_ERR::ERR_GET_ADDR; });
        Updater()->EndUpdate();
    }
    Sign(VersionText(37, files), "nextversion.txt");
    Updater()->StartUpdate();
    TickUntil([] { return Updater()->IsDownloadFinished(); });
    EXPECT_EQ(Read("UpdateInGame/f"), "F");
}

TEST_F(InGame, FindingMissingBundlesFetchesOnlyThose)
{
    content.Write("data/StreamingAssets/version.txt", VersionText(37, files));
    Lua("Updater.IsFindingMissingBundleMode = true Updater.Get():StartUpdate() Ask('a')");
    TickUntil([] { return Heard() == "a+"; });
    server.Tell("held */c");
    Lua("Ask('c') Ask('e') Ask('x')");
    TickUntil([] { return Heard() == "a+c-x-e+"; });
    EXPECT_EQ(Read("UpdateInGame/e") + Read("UpdateInGame/b"), "E(missing)");
    EXPECT_THAT(Read("RecordFile/temppackageversion.txt"),
                testing::AllOf(testing::HasSubstr("\na:"), testing::HasSubstr("\ne:")));
    EXPECT_FALSE(IsMarked());
}

TEST_F(InGame, AnAssetArrivesOnceItsBundleHas)
{
    const std::string bundle = content.Path("data/StreamingAssets/late.bundle");
    files["late.bundle"] = engine::File::ReadAll(bundle);
    engine::File::Delete(bundle);
    ListShippedFiles();
    Publish(37, files);
    StopAt("a");
    engine::Ref<engine::Object> asset;
    Man().GetAsset(Path("late.txt"),
                   [&](const std::string&, const engine::Ref<engine::Object>& object) { asset = object; });
    Step(5);
    server.Tell("held */b");
    server.Tell("normal */a");
    TickUntil([&] { return asset != nullptr; });
    EXPECT_EQ(engine::Cast<engine::TextAsset>(asset)->Text(), "late");
}

} // namespace
