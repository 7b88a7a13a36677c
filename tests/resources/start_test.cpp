/*
 * Runs games from their start up to the change of scenes, on bundles made for the test or packed
 * from the sample content. A start reads the map, loads the bundles whose state asks for it,
 * writes databases to disk and ends in IsGameDataInit or IsGameDataFailed. Scenes are asked for
 * with GetScene, and OnSceneLevelLoaded, called once the engine has loaded one, tells whether the
 * game enters it. Several tests change files after Write, so that the map and the disk disagree.
 */
#include "engine/assets/textasset.h"
#include "engine/core/scene.h"
#include "engine/rendering/display.h"
#include "engine/services/deviceinfo.h"
#include "resources/packedgame.h"
#include "tools/pack/packer.h"

namespace
{

using Files = Content::Files;
// Bundles in this state are loaded at the start, and their database files are written below the DB
// folder.
constexpr BUNDLE_STATE DATABASES = BUNDLE_STATE::CAN_UNLOAD_DB_PACKAGE;

// A test is itself the game: PackedGame is built and destroyed around each one, and its methods
// are called without an object.
struct GameStart : testing::Test, PackedGame
{
    std::string Database(const std::string& name) const { return log.Folder() + "/DB/" + name; }
};

TEST_F(GameStart, WritesTheDatabasesOfTheLanguage)
{
    std::filesystem::create_directories(Database("Config_DB"));
    content.Write("x", "");
    // Longer than the 6 bytes of "tables", so a remainder of the old file would show.
    engine::File::Replace(Database("Config_DB/a.db"), "an older and longer one");
    // A database loses its .bytes on the way: Config_DB/a.db.bytes becomes DB/Config_DB/a.db. The
    // bundle marked for language XX is passed over.
    Start({{"db.bundle", {{{"Config_DB/a.db.bytes", "tables"}, {"../out.db.bytes", "x"}}, {}, DATABASES}},
           {"other.bundle", {{{"Config_DB/b.db.bytes", "x"}}, {}, DATABASES, ASSET_STAY_TYPE::USE_LIFE, "XX"}},
           {"plain.bundle", {{{"a.txt", "x"}}}}});
    EXPECT_TRUE(Man().IsGameDataInit());
    EXPECT_EQ(engine::File::ReadAll(Database("Config_DB/a.db")), "tables");
    EXPECT_FALSE(engine::File::Exists(Database("Config_DB/b.db")));
    EXPECT_FALSE(engine::File::Exists(Database("../out.db"))); // a map may not reach other folders
    EXPECT_FALSE(Find("plain.bundle").IsLoaded());
    // 1000 seconds in all, well past the release delays of 60 and 180, so that no bundle stays
    // loaded.
    Step(100, 10);
    EXPECT_EQ(Assets().GetLoadedBundleCount(), 0u);
}

TEST_F(GameStart, TheSampleGameComesOutOfItsBundles)
{
    ASSERT_TRUE(Packer("content", content.Path("data")).Pack());
    engine::Display::OpenOffScreen(64, 36); // to compile shaders
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
    EXPECT_TRUE(Man().InitResourceMan());
    ASSERT_TRUE(RunUntil([] { return Man().IsGameDataInit() || Man().IsGameDataFailed(); }));
    EXPECT_TRUE(Man().IsGameDataInit());

    const ZoBundleInfoMap& map = Man().DLCMan().BundleMap();
    ZoBundleInfoMap text;
    ASSERT_TRUE(text.LoadFromPath(content.Path("data/BundleInfo.txt"), false));
    EXPECT_TRUE(text.Equal(map));
    // Scenes end in .varne and are skipped, as they are loaded through GetScene.
    for (const auto& bundle : map.LstBundle())
        for (const std::string& path : bundle->GetAssetsLst())
            EXPECT_TRUE(path.ends_with(".varne") || Man().GetAsset(path)) << path;
    // The game goes before the display it uses. map refers into the game, so it must not be used
    // after this.
    ZoEngineRoot::DestroyRoot();
    engine::Display::Close();
}

TEST_F(GameStart, FailsWithoutAMapOrABundle)
{
    // The constructor has made an empty StreamingAssets folder, so there is no map to load.
    // InitResourceMan still returns true; the failure is told by IsGameDataFailed.
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
    EXPECT_TRUE(Man().InitResourceMan());
    EXPECT_TRUE(RunUntil([] { return Man().IsGameDataFailed(); }));
    EXPECT_EQ(log.Count("load bundle BundleInfo.bytes error: "), 1);
    ZoEngineRoot::DestroyRoot();

    Write({{"db.bundle", {{{"a.db.bytes", "x"}}, {}, DATABASES}}});
    // Removed after Write, so the map and the list of shipped files still name it.
    std::filesystem::remove(content.Path("data/StreamingAssets/db.bundle"));
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
    EXPECT_TRUE(Man().InitResourceMan());
    EXPECT_TRUE(RunUntil([] { return Man().IsGameDataFailed(); }));
    EXPECT_FALSE(Man().IsGameDataInit());
}

TEST_F(GameStart, AnEndBeforeAllAssetsHaveComeIsLogged)
{
    Write({{"db.bundle", {{{"a.db.bytes", "x"}}, {}, DATABASES}}});
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE_AND_CONSOLE, false);
    bool hasBundles = false;
    ZoBundlePretreatment::showBundles = [&](std::int32_t loaded, std::int32_t all) { hasBundles = loaded == all; };
    EXPECT_TRUE(Man().InitResourceMan());
    // Stops as soon as the bundles are there, so that the root is destroyed before their assets
    // have come.
    EXPECT_TRUE(RunUntil([&] { return hasBundles; }));
    // The hook is static and refers to a local variable, so it must be taken off before the test
    // ends.
    ZoBundlePretreatment::showBundles = nullptr;
    ZoEngineRoot::DestroyRoot();
    EXPECT_EQ(log.Count("预加载的资源有不成功的情况"), 1);
}

TEST_F(GameStart, TheLoadLevelNamesTheMemoryOfTheDevice)
{
    Start({{"a.bundle", {{{"a.txt", "x"}}}}});
    const int before = std::exchange(engine::DeviceInfo::Current().memory, 1234);
    EXPECT_TRUE(Man().GetDebugLoadLevelInfo().starts_with("内存：1234 MB"));
    engine::DeviceInfo::Current().memory = before;
}

TEST_F(GameStart, AMapThatAnUpdateBroughtCountsUnlessItIsCut)
{
    Write({{"a.bundle", {{{"a.txt", "x"}}}}});
    const std::string shipped = content.Path("data/StreamingAssets/BundleInfo.bytes");
    std::filesystem::create_directories(ZoEngineFileUtil::UPDATE_DIRECTORY());
    std::filesystem::copy_file(shipped, ZoEngineFileUtil::UPDATE_DIRECTORY() + "BundleInfo.bytes");
    // A map that is cut short is refused, so the start must turn to the shipped one, which knows
    // a.txt.
    std::filesystem::resize_file(ZoEngineFileUtil::UPDATE_DIRECTORY() + "BundleInfo.bytes", 30);
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
    EXPECT_TRUE(Man().InitResourceMan());
    EXPECT_TRUE(RunUntil([] { return Man().IsGameDataInit() || Man().IsGameDataFailed(); }));
    EXPECT_TRUE(Man().HasAsset(Path("a.txt")));
}

TEST_F(GameStart, WaitsOnceForAnAssetThatTwoBundlesList)
{
    // In this state the start waits for the assets of a bundle. The map gives a.txt to the first
    // of the two, so it must be counted once for the start to end.
    const Bundle shaders{{{"a.txt", "x"}}, {}, BUNDLE_STATE::CAN_UNLOAD_SHADER_PACKAGE};
    Start({{"one.bundle", shaders}, {"two.bundle", shaders}});
    EXPECT_TRUE(Man().IsGameDataInit());
}

TEST_F(GameStart, AFailedSceneCanBeAskedForAgainAndTheRunningOneNot)
{
    Start({{"one.bundle", {{{"MapRes/one.varne", R"({"roots": []})"}}}}});
    const std::string one = Path("MapRes/one.varne");
    // The start has not loaded this bundle. The map still lists the scene while the file no longer
    // has it, so the request is accepted and fails later.
    content.WriteBundle("data/StreamingAssets/one.bundle", {{"other.txt", ""}});
    EXPECT_TRUE(Man().GetScene(one, {}));
    ASSERT_TRUE(RunUntil([&] { return log.Count("the scene could not be loaded: one") == 1; }));
    content.WriteBundle("data/StreamingAssets/one.bundle", {{"MapRes/one.varne", R"({"roots": []})"}});
    EXPECT_TRUE(Man().GetScene(one, {}));
    ASSERT_TRUE(RunUntil([] { return engine::Scenes::Active().Name() == "one"; }));
    EXPECT_TRUE(Man().OnSceneLevelLoaded());
    ZoEngineRoot::Root()->CleaningUpMemory(false);
    EXPECT_FALSE(Man().GetScene(one, {}));
}

TEST_F(GameStart, OnlyTheLastOfSeveralScenesCounts)
{
    const std::string one = Path("MapRes/one.varne"), two = Path("MapRes/two.varne");
    Start({{"one.bundle", {{{"MapRes/one.varne", R"({"roots": []})"}, {"a.txt", ""}}}},
           {"two.bundle", {{{"MapRes/two.varne", R"({"roots": []})"}, {"b.txt", ""}}}}});
    Man().GetAsset(Path("a.txt")), Man().GetAsset(Path("b.txt")); // so that the bundles are there
    ASSERT_TRUE(RunUntil([] { return Find("one.bundle").IsLoaded() && Find("two.bundle").IsLoaded(); }));
    int arrived = 0, entered = 0;
    // Counts the loads of the engine and, among them, the ones that the game enters, as true adds
    // 1. The handler has a name because it must be removed before the counters go out of scope.
    const engine::Event<engine::Scene&, engine::Scenes::Mode>::Handler handler =
        [&](engine::Scene&, engine::Scenes::Mode) { ++arrived, entered += Man().OnSceneLevelLoaded(); };
    engine::Scenes::loaded += handler;
    // No frame runs between the requests, so the first two are out of date before they arrive,
    // though the engine still finishes all three loads.
    for (const std::string& path : {one, two, one})
        EXPECT_TRUE(Man().GetScene(path, {}));
    EXPECT_TRUE(RunUntil([&] { return arrived == 3; }));
    EXPECT_EQ(entered, 1);
    engine::Scenes::loaded -= handler;
}

TEST_F(GameStart, ScenesComeOutOfTheirBundles)
{
    Start({{"one.bundle", {{{"MapRes/one.varne", R"({"roots": [{"name": "One"}]})"}}, {"a.bundle"}}},
           {"two.bundle", {{{"MapRes/two.varne", R"({"roots": [{"name": "Two"}]})"}}}},
           {"three.bundle", {{{"MapRes/three.varne", R"({"roots": [{"name": "Three"}]})"}}}},
           {"gone.bundle", {{{"MapRes/gone.varne", R"({"roots": []})"}}}},
           {"a.bundle", {{{"a.txt", "x"}}}}});
    // Gone from the disk but still in the map, so GetScene accepts the scene and the loading of
    // its bundle fails.
    std::filesystem::remove(content.Path("data/StreamingAssets/gone.bundle"));
    std::vector<std::string> entered;
    const engine::Event<engine::Scene&, engine::Scenes::Mode>::Handler handler =
        [&](engine::Scene&, engine::Scenes::Mode)
    {
        if (Man().OnSceneLevelLoaded())
            entered.push_back(engine::Scenes::Active().Name());
    };
    engine::Scenes::loaded += handler;

    const std::string one = Path("MapRes/one.varne"), two = Path("MapRes/two.varne"), gone = Path("MapRes/gone.varne"),
                      three = Path("MapRes/three.varne");
    EXPECT_TRUE(Man().GetScene(one, {}));
    EXPECT_FALSE(Man().GetScene(one, {}));
    ASSERT_TRUE(RunUntil([&] { return entered.size() == 1; }));
    EXPECT_TRUE(Find("a.bundle").IsLoaded());

    for (int i = 0; i < 2; ++i) // one that failed can be asked for again
    {
        EXPECT_TRUE(Man().GetScene(gone, {}));
        EXPECT_TRUE(RunUntil([&] { return log.Count("OnLoadBundle of loading bundle failed: gone.bundle") == i + 1; }));
    }

    EXPECT_TRUE(Man().GetScene(two, {}));
    ASSERT_TRUE(RunUntil([&] { return entered.size() == 2; }));
    // Entering another scene frees the bundle of the last one and the a.bundle that it needed,
    // within a few frames.
    Step(3);
    EXPECT_FALSE(Find("one.bundle").IsLoaded());
    EXPECT_FALSE(Find("a.bundle").IsLoaded());

    // A newer wish overtakes the one that the engine is loading.
    EXPECT_TRUE(Man().GetScene(one, {}));
    // The first such message came from the request at the beginning, so the second one shows that
    // this load has begun.
    ASSERT_TRUE(RunUntil([&] { return log.Count("begin load scene: " + one) == 2; }));
    EXPECT_TRUE(Man().GetScene(three, {}));
    ASSERT_TRUE(RunUntil([&] { return entered.size() == 3; }));
    EXPECT_EQ(entered, (std::vector<std::string>{"one", "two", "three"}));
    Step(3);
    EXPECT_FALSE(Find("one.bundle").IsLoaded());

    bool told = false;
    // A path that the map does not know is refused, yet the callback has run by the time GetScene
    // returns.
    EXPECT_FALSE(Man().GetScene("Assets&none.varne", [&] { told = true; }));
    EXPECT_TRUE(told);
    engine::Scenes::loaded -= handler;
}

} // namespace
