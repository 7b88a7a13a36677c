/*
 * Drives the asset manager through small packed games and checks who is called back, in which
 * order, and what stays loaded. Requests go in through Man(); time passes only as Step or RunUntil
 * lets frames run, so timeouts and idle delays are tested with made-up seconds. Assets() and
 * Find() then show references and loaded bundles. Some tests delete or move bundle files after
 * Start to make loads fail. HoldBack and the download hooks are static, so the tests that set them
 * also set them back.
 */
#include "engine/assets/loadrequest.h"
#include "engine/assets/textasset.h"
#include "engine/core/meanwhile.h"
#include "foundation/zomacroconf.h"
#include "frame/lualoader.h"
#include "platform/platform.h"
#include "resources/packedgame.h"
#include "resources/zoassetloadingman.h"
#include "script/state.h"

#include <random>

using engine::Ref;
using List = std::vector<std::string>;

namespace
{

// A missing object and one that is no text asset both read as "none", which is how failed loads
// appear in the lists of calls.
std::string Text(const Ref<engine::Object>& object)
{
    const auto text = engine::Cast<engine::TextAsset>(object);
    return text ? std::string(text->Text()) : "none";
}

struct ResourceMan : testing::Test, PackedGame
{
    /// Notes who was called with what.
    AssetCallback Note(const std::string& who)
    {
        // Holds on to the fixture by its address, so it must not be called after the test. To
        // withdraw a callback, keep the very one that was passed in.
        return [this, who](const std::string&, const Ref<engine::Object>& object)
        { calls.push_back(who + Text(object)); };
    }
    bool WaitForCalls(std::size_t count)
    {
        return RunUntil([&] { return calls.size() >= count; });
    }
    /// Long enough for everything idle to go.
    static void RunLong() { Step(100, 10); }

    List calls;
    // In the bundles below a.bundle needs b.bundle, so loading a.txt has to bring in both.
    const std::string a = Path("a.txt"), b = Path("b.txt");
    const Bundles two{{"a.bundle", {{{"a.txt", "A"}, {"a2.txt", "A2"}}, {"b.bundle"}}},
                      {"b.bundle", {{{"b.txt", "B"}}}}};
};

TEST_F(ResourceMan, LoadsAnAssetForAllWhoWait)
{
    Start(two);
    EXPECT_TRUE(Man().GetAsset(a, Note("1 ")));
    // Joins the load already under way. Its higher priority does not move it ahead of the first
    // caller, but its longer stay applies to the asset.
    EXPECT_TRUE(Man().GetAsset(a, Note("2 "), LOADPRIORITY::HIGH, ASSET_STAY_TYPE::GAME_LIFE));
    EXPECT_TRUE(calls.empty());
    ASSERT_TRUE(WaitForCalls(2));
    EXPECT_EQ(calls, (List{"1 A", "2 A"}));
    EXPECT_TRUE(Find("b.bundle").IsLoaded());
    // One reference for each caller answered; each of them owes a ReleaseAsset.
    EXPECT_EQ(Assets().GetLoadedAsset(a)->GetReference(), 2);
    EXPECT_EQ(Assets().GetLoadedAsset(a)->AssetStayType(), ASSET_STAY_TYPE::GAME_LIFE);

    EXPECT_EQ(Text(Man().GetAsset(b)), "B");
    // An unknown path is refused, yet its callback still runs, within the call and without an
    // object.
    EXPECT_FALSE(Man().GetAsset(Path("c.txt"), Note("3 ")));
    EXPECT_EQ(calls.back(), "3 none");
    // An empty path is refused without any callback, so the count stays at 3.
    EXPECT_FALSE(Man().GetAsset("", Note("4 ")));
    EXPECT_EQ(calls.size(), 3u);
}

TEST_F(ResourceMan, LetsGoWhatNobodyHolds)
{
    Start(two);
    Man().GetAsset(a);
    Man().GetAsset(Path("a2.txt"));
    Man().ReleaseAsset(a);
    // Three steps of 10 seconds make 30, less than the minute an idle asset is kept; RunLong
    // passes 1000 seconds.
    Step(3, 10);
    EXPECT_TRUE(Assets().GetLoadedAsset(a)); // for a minute
    RunLong();
    EXPECT_FALSE(Assets().GetLoadedAsset(a));
    // The asset a2.txt is still held and keeps its bundle, which in turn keeps the one it needs.
    EXPECT_TRUE(Find("a.bundle").IsLoaded());
    EXPECT_TRUE(Find("b.bundle").IsLoaded());
    // With true the asset goes without the idle delay, and two steps are enough for both bundles
    // to follow.
    Man().ReleaseAsset(Path("a2.txt"), true);
    Step(2);
    EXPECT_FALSE(Find("a.bundle").IsLoaded());
    EXPECT_FALSE(Find("b.bundle").IsLoaded());
    EXPECT_EQ(Text(Man().GetAsset(a, ASSET_STAY_TYPE::GAME_LIFE)), "A");
    // Proves that the bundle was really loaded a second time and not just found again.
    EXPECT_EQ(Find("a.bundle").LoadCount, 2);
    Man().ReleaseAsset(a, true);
    Man().OnLeaveScene();
    EXPECT_TRUE(Assets().GetLoadedAsset(a)); // for the whole run
}

TEST_F(ResourceMan, ASynchronousLoadServesThoseWhoWait)
{
    Start(two);
    Man().GetAsset(a, Note("waits "));
    Man().GetAsset(Path("a2.txt"), Note("waits for the other "));
    // Completes the load at once: its own callback runs first, then that of the earlier request
    // for the same path. The one for a2.txt goes on waiting.
    Man().GetAsset(a, Note("at once "), LOADPRIORITY::LOW, ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC::SYNC);
    EXPECT_EQ(calls, (List{"at once A", "waits A"}));
    EXPECT_EQ(Assets().GetLoadedAsset(a)->GetReference(), 2);
    ASSERT_TRUE(WaitForCalls(3));
    EXPECT_EQ(calls.back(), "waits for the other A2");
}

TEST_F(ResourceMan, ACallbackCanBeWithdrawnUntilItRuns)
{
    Start(two);
    const AssetCallback callback = Note("");
    Man().GetAsset(a, callback);
    // True only while the callback is still to come; a second withdrawal finds nothing.
    EXPECT_TRUE(Man().ReleaseAssetCallback(a, callback));
    EXPECT_FALSE(Man().ReleaseAssetCallback(a, callback));
    // The load itself goes on without a listener, and nobody gets a reference from it.
    ASSERT_TRUE(RunUntil([&] { return Assets().GetLoadedAsset(a); }));
    EXPECT_EQ(Assets().GetLoadedAsset(a)->GetReference(), 0);

    // For a loaded asset the reference is taken within the call although the callback comes a tick
    // later.
    Man().GetAsset(a, callback); // for the next tick
    EXPECT_EQ(Assets().GetLoadedAsset(a)->GetReference(), 1);
    EXPECT_TRUE(Man().ReleaseAssetCallback(a, callback));
    // Withdrawing stops the call but does not give that reference back, so the caller has to.
    Man().ReleaseAsset(a);
    Step();
    EXPECT_TRUE(calls.empty());
    EXPECT_EQ(Assets().GetLoadedAsset(a)->GetReference(), 0);

    Man().GetAsset(a, AssetCallback());
    EXPECT_EQ(Assets().GetLoadedAsset(a)->GetReference(), 0);
}

TEST_F(ResourceMan, EveryRequestEndsWhateverIsMissing)
{
    Bundles bundles = two;
    bundles["damaged.bundle"] = {{{"damaged.txt", "x"}}};
    bundles["late.bundle"] = {{{"late.txt", "L"}}};
    Start(bundles);
    const std::string folder = content.Path("data/StreamingAssets/");
    // The game has already started, so it still counts on this file and meets its absence only
    // while loading.
    std::filesystem::remove(folder + "b.bundle");
    std::filesystem::resize_file(folder + "damaged.bundle", 20);
    Man().GetAsset(a, Note("needs a missing one "));
    Man().GetAsset(Path("damaged.txt"), Note("damaged "));
    ASSERT_TRUE(WaitForCalls(2));
    // Which of the two fails first is not part of the promise.
    std::sort(calls.begin(), calls.end());
    EXPECT_EQ(calls, (List{"damaged none", "needs a missing one none"}));
    EXPECT_EQ(Text(Man().GetAsset(b)), "none");

    engine::LoadRequest::HoldBack(true); // a load that never ends
    Man().GetAsset(Path("late.txt"), Note("late "));
    // A hundred seconds, enough for the manager to give the load up and answer with nothing.
    Step(100, 1);
    engine::LoadRequest::HoldBack(false);
    EXPECT_EQ(calls.back(), "late none");
    EXPECT_EQ(log.Count("dead link: late.bundle"), 1);
    RunLong();
    EXPECT_EQ(Assets().GetLoadedBundleCount(), 0u);
    // Having failed once does not bar the bundle; with loads running again it can be fetched.
    EXPECT_EQ(Text(Man().GetAsset(Path("late.txt"))), "L");
}

TEST_F(ResourceMan, ASynchronousLoadFailsWithoutWhatItsBundleNeeds)
{
    Start(two);
    std::filesystem::rename(content.Path("data/StreamingAssets/b.bundle"), content.Path("away"));
    // The file of a.bundle is there, but without b.bundle the load counts as failed.
    EXPECT_FALSE(Man().GetAsset(a));
    std::filesystem::rename(content.Path("away"), content.Path("data/StreamingAssets/b.bundle"));
    // The failure is not remembered: as soon as the file is back the same request succeeds.
    EXPECT_EQ(Text(Man().GetAsset(a)), "A");
}

TEST_F(ResourceMan, ALoadThatTakesTooLongEndsAndCanBeTriedAgain)
{
    Start(two);
    engine::LoadRequest::HoldBack(true);
    Man().GetAsset(b, Note("late "));
    // Sixty steps of 0.3 seconds make 18, after which the first load has been given up. The next
    // request therefore starts a new one instead of sharing the old result.
    Step(60, 0.3);
    Man().GetAsset(b, Note("again "));
    Step(2);
    engine::LoadRequest::HoldBack(false);
    ASSERT_TRUE(WaitForCalls(2));
    EXPECT_EQ(calls, (List{"late none", "again B"}));
}

TEST_F(ResourceMan, ManyLateAssetsDontStopTheGameInOneFrame)
{
    Start({{"a.bundle", {{{"a.txt", "A"}, {"b.txt", "B"}, {"c.txt", "C"}}}}});
    // Loads the bundle beforehand, so that only the two assets are held back.
    ASSERT_TRUE(Man().GetAsset(Path("c.txt")));
    engine::LoadRequest::HoldBack(true);
    Man().GetAsset(a, Note(""));
    Man().GetAsset(b, Note(""));
    // Stops at the frame that brings the first answer, after at most 15 seconds.
    for (int i = 0; i < 50 && calls.empty(); ++i)
        Step(1, 0.3);
    EXPECT_EQ(calls.size(), 1u); // the game has waited for it
    // Waiting for a late asset blocks the frame, so the second one gets its turn only in the next.
    Step();
    EXPECT_EQ(calls.size(), 2u);
    engine::LoadRequest::HoldBack(false);
}

TEST_F(ResourceMan, TheMostUrgentBeginsFirstAndASecondRequestCanHurryIt)
{
    Start({{"a.bundle", {{{"a.txt", "A"}, {"b.txt", "B"}, {"c.txt", "C"}, {"d.txt", "D"}}}}});
    // With the bundle already there, the order depends on the assets alone.
    ASSERT_TRUE(Man().GetAsset(Path("d.txt")));
    // One load at a time makes the order of answers the order in which loads began.
    Man().AssetLoadingMan().MaxLoadingNum = 1;
    Man().GetAsset(a, Note(""), LOADPRIORITY::LOW);
    Man().GetAsset(b, Note(""), LOADPRIORITY::LOW);
    Man().GetAsset(Path("c.txt"), Note(""), LOADPRIORITY::HIGH);
    // Lifts the waiting request for b from the lowest place to the front. The empty callback adds
    // no call, so three are still expected.
    Man().GetAsset(b, {}, LOADPRIORITY::HIGHEST);
    ASSERT_TRUE(WaitForCalls(3));
    EXPECT_EQ(calls, (List{"B", "C", "A"}));
}

TEST_F(ResourceMan, AMissingBundleIsDownloaded)
{
    Start(two);
    const std::string shipped = content.Path("data/StreamingAssets/b.bundle"), away = content.Path("b.bundle");
    // Moved before the shipped files are listed, so the list lacks it and the game turns to the
    // download.
    std::filesystem::rename(shipped, away);
    ListShippedFiles();
    // Kept so that the test itself decides when the download ends.
    ZoBundleLoading::DownloadEnd end;
    ZoBundleLoading::download = [&](const std::string& bundle, const ZoBundleLoading::DownloadEnd& done)
    {
        EXPECT_EQ(bundle, "b.bundle");
        end = done;
    };
    Man().GetAsset(a, Note(""));
    ASSERT_TRUE(RunUntil([&] { return static_cast<bool>(end); }));
    // While the download is open the request neither fails nor times out over these steps.
    Step(100);
    EXPECT_TRUE(calls.empty());
    std::filesystem::create_directories(ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY());
    std::filesystem::copy_file(away, ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY() + "b.bundle");
    // The file has to be in the update folder before success is reported, since the bundle is then
    // loaded from there.
    end(true);
    ASSERT_TRUE(WaitForCalls(1));
    EXPECT_EQ(calls, (List{"A"}));
    // The hook refers to local variables and must not outlast them.
    ZoBundleLoading::download = nullptr;
}

TEST_F(ResourceMan, ASynchronousLoadWaitsForTheDownloadOfAMissingBundle)
{
    Start(two);
    const std::string away = content.Path("b.bundle"), folder = ZoEngineFileUtil::UPDATE_INGAME_DIRECTORY();
    std::filesystem::rename(content.Path("data/StreamingAssets/b.bundle"), away);
    ListShippedFiles();
    std::filesystem::create_directories(folder);
    ZoBundleLoading::downloadNow = [](const std::string&) { return false; };
    EXPECT_EQ(Text(Man().GetAsset(a)), "none");
    // A later request asks for the download again, even though the last one failed. The file is
    // copied within the call, so the synchronous load can go on with it.
    ZoBundleLoading::downloadNow = [&](const std::string& bundle)
    { return std::filesystem::copy_file(away, folder + bundle); };
    EXPECT_EQ(Text(Man().GetAsset(a)), "A");
    ZoBundleLoading::downloadNow = nullptr;
}

TEST_F(ResourceMan, AShaderIsHeldOnceHoweverOftenItIsAskedFor)
{
    Start({{"s.bundle",
            {{{"s.shader", "name S\n[pass Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n"}}}}});
    for (int i = 0; i < 3; ++i)
        ASSERT_TRUE(ZoMacroConf::GetShader(Path("s.shader")));
    // Three calls share one reference; the caller of GetShader does not collect one each time.
    EXPECT_EQ(Assets().GetLoadedAsset(Path("s.shader"))->GetReference(), 1);
}

TEST_F(ResourceMan, AScriptComesFromTheFirstFolderThatHasItAndIsNotKept)
{
    // Turns a script folder into a path inside the bundle: Assets&Resources&x& with the name only
    // gives x/only.lua.bytes.
    const auto file = [](const std::string& folder, const std::string& name)
    { return engine::Replace(engine::Replace(folder, "&", "/"), "Assets/Resources/", "") + name + ".lua.bytes"; };
    const std::string game = ZoEngineFileUtil::GetCustomLuaBytesPath(), base = ZoEngineFileUtil::GetBrascBytesPath();
    Start({{"lua.bundle",
            {{{file(game, "ui/both"), "game"}, {file(base, "ui/both"), "base"}, {file(base, "only"), "only"}}}}});
    const auto loader = engine::Make<LuaLoader>();
    // Both folders have this script, and the game's comes before the base's.
    EXPECT_EQ(loader->ReadFile("ui/both"), "game");
    EXPECT_EQ(loader->ReadFile("only.lua"), "only");
    EXPECT_EQ(loader->ReadFile("none"), std::nullopt);
    EXPECT_EQ(log.Count("file does not exist!!none"), 1);
    // The loader hands out the text and gives the asset back, so nothing stays loaded.
    EXPECT_EQ(Assets().GetLoadedAssetCount(), 0);

    const Meanwhile loose(Platform::CurResLoadType, RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES); // the root's mode stays
    EXPECT_FALSE(engine::Make<LuaLoader>()->beZip);
}

/// A bundle whose needed bundle went first is made anew, since its objects have lost what they had from there.
TEST_F(ResourceMan, AFreeBundleComesBackWithWhatItNeeds)
{
    Start(two);
    Man().GetAsset(a);
    // Long enough for a.bundle to stay loaded although nobody holds it, which is the state this
    // test needs.
    ZoBundle::MAX_RELEASE_DELAY_TIME = 1000;
    Man().ReleaseAsset(a, true);
    // Released by hand to bring about the odd order, the needed bundle before the one that needs
    // it.
    Assets().ReleaseBundle(Find("b.bundle"));
    ASSERT_TRUE(Find("a.bundle").IsLoaded());
    Man().GetAsset(a, Note(""));
    ASSERT_TRUE(WaitForCalls(1));
    EXPECT_TRUE(Find("b.bundle").IsReferenced());
    // The bundle still in memory was not reused but loaded a second time.
    EXPECT_EQ(Find("a.bundle").LoadCount, 2);
}

TEST_F(ResourceMan, MixedRequestsInAnyOrderGiveEverythingBack)
{
    Bundles bundles;
    List paths{Path("unknown.txt")};
    for (int i = 0; i < 12; ++i)
    {
        const std::string name = std::to_string(i);
        Bundle& bundle = bundles[name + ".bundle"];
        for (int k = 0; k < 4; ++k)
        {
            bundle.files[name + "-" + std::to_string(k) + ".txt"] = "text";
            paths.push_back(Path(name + "-" + std::to_string(k) + ".txt"));
        }
        // Bundle 0 needs 3, 6 and 9; bundle 2 needs 5, 8 and 11. With the file of 11 deleted
        // below, 2, 5, 8 and 11 cannot load, while the other eight can.
        for (int needed = i + 3; needed < 12; needed += 3)
            bundle.needs.push_back(std::to_string(needed) + ".bundle");
    }
    Start(bundles);
    std::filesystem::remove(content.Path("data/StreamingAssets/11.bundle"));

    std::mt19937 random(5);
    // One entry for each reference the test owes, so a path can stand here several times.
    List held;
    std::vector<std::pair<std::string, AssetCallback>> waiting;
    int open = 0;
    const auto release = [&](std::size_t i)
    {
        Man().ReleaseAsset(held[i], random() % 3 == 0);
        held.erase(held.begin() + static_cast<std::ptrdiff_t>(i));
    };
    for (int i = 0; i < 3000; ++i)
    {
        const std::string& path = paths[random() % paths.size()];
        // From 0 to 4 it requests with a callback, 5 loads at once, 6 and 7 release, 8 withdraws,
        // 9 sometimes leaves the scene and the rest lets a frame pass. A choice that cannot be
        // carried out falls to a later branch: a failed load at 5 releases something held.
        const unsigned what = random() % 12;
        if (what < 5)
        {
            // Counted before the request, because the callback can run within it.
            ++open;
            const AssetCallback callback = [&](const std::string& loaded, const Ref<engine::Object>& object)
            {
                --open;
                // Only an answer with an object carries a reference to be given back.
                if (object)
                    held.push_back(loaded);
                // The second path is 0-0.txt, whose bundles are all present.
                if (random() % 4 == 0 && Man().GetAsset(paths[1])) // loads within callbacks
                    held.push_back(paths[1]);
            };
            const auto mode = random() % 4 ? LOAD_ASYNC::ASYNC : LOAD_ASYNC::SYNC;
            Man().GetAsset(path, callback, static_cast<LOADPRIORITY>(random() % 4), ASSET_STAY_TYPE::USE_LIFE, mode);
            // Synchronous requests have been answered by now, so only the others can be withdrawn.
            if (mode == LOAD_ASYNC::ASYNC)
                waiting.emplace_back(path, callback);
        }
        else if (what == 5 && Man().GetAsset(path))
            held.push_back(path);
        else if (what < 8 && !held.empty())
            release(random() % held.size());
        else if (what == 8 && !waiting.empty())
        {
            const auto [asked, callback] = waiting[random() % waiting.size()];
            if (Man().ReleaseAssetCallback(asked, callback))
            {
                --open;
                // If the asset was loaded already, the request took its reference at once, and the
                // withdrawn callback will never record it in held.
                Man().ReleaseAsset(asked);
            }
        }
        else if (what == 9 && random() % 20 == 0)
            Man().OnLeaveScene();
        else
            Step(1, random() % 10 ? 0 : 0.5);
    }
    // Every request not withdrawn has to be answered, including those for missing files.
    ASSERT_TRUE(RunUntil([&] { return open == 0; }));
    for (const std::string& path : held)
        EXPECT_TRUE(Assets().GetLoadedAsset(path));
    while (!held.empty())
        release(0);
    RunLong();
    // With each reference returned and the delays over, anything left would be a miscount.
    EXPECT_EQ(Assets().GetLoadedAssetCount(), 0u);
    EXPECT_EQ(Assets().GetLoadedBundleCount(), 0u);
    for (const auto& [name, bundle] : bundles)
        EXPECT_FALSE(Find(name).IsReferenced() || Find(name).IsLoaded()) << name;
}

TEST_F(ResourceMan, ScriptsLoadAndRelease)
{
    Start(two);
    script::State& state = script::State::Create();
    state.Global("man", &Man());
    // A failed assert in the script surfaces as an exception from Run. The last request is
    // synchronous, so result is set by the time the next line reads it.
    EXPECT_NO_THROW(state.Run(R"(
        assert(man:HasAsset("Assets&Resources&a.txt") and man:IsGameDataInit())
        assert(man:GetAsset("Assets&Resources&a.txt", ASSET_STAY_TYPE.USE_LIFE))
        man:ReleaseAsset("Assets&Resources&a.txt", true)
        function done(path, object) result = path .. tostring(object ~= nil) end
        man:GetAssetForLua("Assets&Resources&b.txt", done, LOADPRIORITY.HIGH, ASSET_STAY_TYPE.USE_LIFE, LOAD_ASYNC.ASYNC)
        assert(man:ReleaseAssetCallback("Assets&Resources&b.txt", done))
        man:GetAsset("Assets&Resources&b.txt", done, LOADPRIORITY.HIGH, ASSET_STAY_TYPE.USE_LIFE, LOAD_ASYNC.SYNC)
        assert(result == "Assets&Resources&b.txttrue"))"));
    script::State::Close();
}

} // namespace
