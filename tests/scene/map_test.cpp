/*
 * Opens one small map from bundles in memory and checks what arrives: nodes, records, path effects
 * and log lines. The fixture converts RECORDS into binary files, Start packs them, and Load opens
 * the map and waits for its callback. A test that wants damaged files edits them between the
 * constructor and Start. Completed callbacks are counted in one field, which is how a finish that
 * comes twice or not at all shows up. The tests without the fixture check effect spacing,
 * precaching and the converter on their own.
 */
#include "resources/packedgame.h"
#include "scene/data/paths/zoscndatabezier.h"
#include "scene/zoscene.h"
#include "tools/pack/convert.h"

#include "engine/core/scene.h"
#include "scene/data/zoscndataarea.h"

using engine::vec3;

namespace
{

constexpr char PATH[] = "Assets&Resources&Scene&MapRes&town&town";

constexpr char SCENE[] = R"({"roots": [{"name": "town", "children": [
    {"name": "SceneObj"}, {"name": "Water", "children": [{"name": "Pond"}]}, {"name": "raINsplash"},
    {"name": "Leftover"}, {"name": "_DEBUG_Light"}]}]})";

// Region 1 is in data sets 0 and 1 and region 2 in set 1 alone, so the region count tells which
// set is loaded. Creature 8 names no set and turns up in set 0 but not in set 1. The two areas
// share an id on purpose, to cause one conflict. Effect 5 runs along path 3, a straight line from
// x 0 to 100.
constexpr char RECORDS[] = R"({
    "SDT_BEZIER": [
        {"ID": 3, "DatSet": [0], "DoNotSkip": true, "Points": [{"Pos": [0, 0, 0]}, {"Pos": [100, 0, 0]}],
         "Segments": [{"HeadCtrl": [0, 0, 0], "TailCtrl": [100, 0, 0], "HeadIdx": 0, "TailIdx": 1}]},
        {"ID": 4, "DatSet": [0]}],
    "SDT_REGION": [{"ID": 1, "DatSet": [0, 1], "LstEnterRegionEvent": [{"EventType": "EVENT_TASK"}]},
                   {"ID": 2, "DatSet": [1]}],
    "SDT_AREA": [{"ID": 1, "DatSet": [0]}, {"ID": 1, "DatSet": [0]}],
    "SDT_CREATURE": [{"ID": 8}],
    "SDT_BEZIEREFFECT": [{"ID": 5, "DatSet": [0], "BezierID": 3, "EffectInterval": 10,
                          "EffectPath": "Assets&Resources&Effect&glow.prefab"}]})";

/// A game with one small map.
class Map : public testing::Test
{
protected:
    Map()
    {
        for (const ContentFile& file : Convert({"MapRes/town/data/records.json", RECORDS}))
            data[file.path] = file.text;
        engine::Scenes::loaded += entered;
    }
    ~Map() { engine::Scenes::loaded -= entered; }

    void Start()
    {
        game.Start({{"town.bundle", {{{"Scene/MapRes/town/town.varne", SCENE}}}},
                    {"data.bundle", {data}},
                    {"effect.bundle", {{{"Effect/glow.prefab", R"({"name": "Glow"})"}}}}});
    }
    // The wait ends as soon as completed is above zero, so a test that loads a second time must
    // set it back to 0 first, or the wait is over before the map is there.
    void Load(std::uint32_t dataSet = 0)
    {
        ScnLoadParam param(PATH);
        param.DataSet = dataSet;
        param.LoadAsync = LOAD_ASYNC::SYNC;
        Scene().OnEnterSceneCallBack += [this] { ++completed; };
        Scene().LoadScene(param);
        ASSERT_TRUE(game.RunUntil([&] { return completed > 0; }));
    }
    static ZoScene& Scene() { return *ZoEngineRoot::Scene(); }
    static std::size_t Count(ScnDataType type, bool all) { return Scene().GetScnDataDict(type, all)->size(); }

    const engine::Callback<void(engine::Scene&, engine::Scenes::Mode)> entered =
        [](engine::Scene&, engine::Scenes::Mode)
    {
        if (ZoEngineRoot::IsRunning())
            ZoEngineRoot::Root()->OnLevelWasLoaded();
    };
    PackedGame game;
    Content::Files data;
    int completed = 0;
};

TEST_F(Map, OpensOnceAllOfItIsThere)
{
    Start();
    Load();
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Scene().LoadingState(), SCENE_LOAD_STATE::LOADING_FINISHED);
    EXPECT_TRUE(Scene().IsTheSameScenePath(PATH));
    EXPECT_EQ(Count(ScnDataType::SDT_BEZIER, true), 2u);
    EXPECT_EQ(Count(ScnDataType::SDT_BEZIER, false), 1u); // the client has no use for the other
    // Region 2 belongs to set 1 only, and Load asked for set 0.
    EXPECT_EQ(Count(ScnDataType::SDT_REGION, false), 1u);
    EXPECT_EQ(Scene().GetCreatureDic().count(8), 1u);
    EXPECT_EQ(game.log.Count("Scene data id conflict: SDT_AREA1 addall: True"), 1);
    EXPECT_EQ(game.log.Count("load height map error"), 1); // there is none, and the map opens

    game.Step();
    engine::Node* const root = engine::Node::FindInWorld("town");
    ASSERT_TRUE(root);
    // SCENE gives the town five children, so two are gone after the step. The rain splash is still
    // found but is switched off.
    EXPECT_EQ(root->ChildCount(), 3);
    EXPECT_FALSE(root->Find("raINsplash")->IsActiveItself());
}

TEST_F(Map, ChangesItsRecordsWithTheDataSet)
{
    Start();
    Load();
    const engine::Ref<ZoScnData> region = Scene().GetScnData(ScnDataType::SDT_REGION, 1);
    ScnLoadParam next;
    next.DataSet = 1;
    // The callback adds another while it runs. The new one must wait for the next load, and the
    // old one must not run again: Load left completed at 1, this load makes it 2, and the next
    // adds 10 for 12.
    Scene().OnEnterSceneCallBack += [this]
    {
        ++completed;
        Scene().OnEnterSceneCallBack += [this] { completed += 10; }; // for the next time
    };
    Scene().LoadScnDataAndCache(next);
    EXPECT_EQ(completed, 2);
    EXPECT_EQ(Count(ScnDataType::SDT_REGION, false), 2u);
    EXPECT_EQ(Count(ScnDataType::SDT_CREATURE, false), 0u);
    Scene().LoadScnDataAndCache(ScnLoadParam());
    EXPECT_EQ(completed, 12);

    Scene().UnLoadScene(false, 0);
    EXPECT_EQ(Count(ScnDataType::SDT_REGION, true), 0u);
    // The dictionary is empty after the map was left, yet the record object itself survives in the
    // cache, and the next request for a region gets that same object.
    EXPECT_EQ(Scene().GetCachedScnDataByType(ScnDataType::SDT_REGION), region); // used again
}

TEST_F(Map, OpensAgainAfterItWasLeft)
{
    Start();
    Load();
    const engine::Ref<engine::Node> root = engine::Node::FindInWorld("town");
    Scene().UnLoadScene(false, 0);
    completed = 0;
    Load();
    // The reference turns false once its node is destroyed, so the town found next is a new node
    // and not the old one left standing.
    EXPECT_FALSE(root);
    EXPECT_TRUE(engine::Node::FindInWorld("town"));

    // Left and wanted again while it is still on its way.
    Scene().UnLoadScene(false, 0);
    Scene().LoadScene(ScnLoadParam(PATH));
    Scene().UnLoadScene(false, 0);
    completed = 0;
    Load();
    // The extra steps give the abandoned load time to finish late, which would show as a second
    // callback or a changed number of paths.
    game.Step(3);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(Count(ScnDataType::SDT_BEZIER, true), 2u);
}

TEST_F(Map, EffectsStandAlongTheirPathAroundThePlayer)
{
    Start();
    Load();
    // A reference to the manager's own map, so the checks after leaving and loading again see its
    // current content.
    const auto& players = Scene().BezierEffectMan().EffectPlayers();
    ASSERT_EQ(players.size(), 1u);
    const engine::Ref<ZoScnBezierEffectPlayer> player = players.at(5);
    ASSERT_TRUE(game.RunUntil([&] { return !player->EffectObjects().empty(); }));
    ASSERT_EQ(player->EffectObjects().size(), 5u);
    const engine::Ref<engine::Node> copy = player->EffectObjects()[0];
    EXPECT_EQ(copy->Parent()->Name(), "SceneObj");
    EXPECT_EQ(copy->GetTransform().Position(), vec3(0));
    Scene().BezierEffectMan().Tick({71, 0, 5});
    // Effects stand at every 10 along x, and 70 is the one nearest to the player at 71. The node
    // is the one that stood at 0 before, so copies are moved and not made anew.
    EXPECT_TRUE(engine::Near(copy->GetTransform().Position(), vec3(70, 0, 0)));
    // The copy's forward axis, z, is turned to point along the path, which runs towards x.
    EXPECT_TRUE(engine::Near(copy->GetTransform().Rotation() * vec3(0, 0, 1), vec3(1, 0, 0)));

    Scene().BezierEffectMan().ShowAll(false);
    EXPECT_FALSE(copy->IsActive());

    // Started again after a change of its record, it stays hidden.
    engine::Cast<ZoScnDataBezierEffect>(Scene().GetScnData(ScnDataType::SDT_BEZIEREFFECT, 5))->EffectInterval = 30;
    player->LoadEffect();
    ASSERT_TRUE(game.RunUntil([&] { return !player->EffectObjects().empty(); }));
    // Loading again destroys the old copies. The new ones follow the interval of 30, so the one at
    // index 1 stands at 30, and they take over the hidden state set before.
    EXPECT_FALSE(copy);
    const engine::Ref<engine::Node> second = player->EffectObjects()[1];
    EXPECT_TRUE(engine::Near(second->GetTransform().Position(), vec3(30, 0, 0)));
    EXPECT_FALSE(second->IsActive());

    Scene().UnLoadScene(false, 0);
    game.Step();
    EXPECT_FALSE(copy);
    EXPECT_TRUE(players.empty());

    completed = 0;
    Load();
    // The player exists but its prefab has not arrived. Hiding at this moment must still reach the
    // copies made later.
    ASSERT_TRUE(players.at(5)->EffectObjects().empty());
    Scene().BezierEffectMan().ShowAll(false);
    ASSERT_TRUE(game.RunUntil([&] { return !players.at(5)->EffectObjects().empty(); }));
    EXPECT_FALSE(players.at(5)->EffectObjects()[0]->IsActive());
}

TEST_F(Map, DamagedFilesAreOneLineEachAndTheMapOpens)
{
    std::string& regions = data["MapRes/town/data/region.bytes"];
    // The cut falls in the last record, so region 1 is still read and region 2 is lost.
    regions.resize(regions.size() - 30);
    std::string& creatures = data["MapRes/town/data/creature.bytes"];
    // The length is given because the text holds zero bytes, at which a plain string would end.
    // The first byte is 99, the type named in the log, and the creature behind this section is not
    // read.
    creatures.insert(0, std::string("\x63\0\1\0\0\0\1\0\0\0", 10)); // a section of no kind
    Start();
    Load();
    EXPECT_EQ(Count(ScnDataType::SDT_REGION, true), 1u);
    EXPECT_EQ(Count(ScnDataType::SDT_CREATURE, true), 0u);
    EXPECT_EQ(game.log.Count("region.bytes"), 2); // the fault, and that the file was handled
    EXPECT_EQ(game.log.Count("gettype no correct! type: 99"), 1);
}

TEST(PathEffect, RepeatsAtItsInterval)
{
    ZoScnDataBezier path;
    for (const float x : {0.0f, 12.0f, 25.0f})
        path.AddPoint({x, 0, 0});
    const auto points = ZoScnBezierEffectPlayer::CalculateEffectData(path.GetSegments(), 10);
    // The segments are 12 and 13 long, so the points at 0, 10 and 20 fit and 30 would lie past the
    // end at 25. The last one is 8 into the second segment, so the distance carries over from one
    // segment to the next.
    ASSERT_EQ(points.size(), 3u);
    EXPECT_TRUE(engine::Near(points[1].pos, vec3(10, 0, 0)));
    EXPECT_TRUE(engine::Near(points[2].pos, vec3(20, 0, 0)));
    EXPECT_EQ(points[2].dir, vec3(25, 0, 0));
    // An interval of zero makes no headway along the path. The call must still return, and
    // whatever it gives stands at the start.
    for (const auto& point : ZoScnBezierEffectPlayer::CalculateEffectData(path.GetSegments(), 0))
        EXPECT_EQ(point.pos, vec3(0));
    EXPECT_TRUE(ZoScnBezierEffectPlayer::CalculateEffectData({}, 1).empty());
}

TEST(PreCache, WaitsForWhatMustBeThere)
{
    using Item = ZoPreCacheItem;
    int done = 0;
    const auto man = engine::Make<ZoScnPreCacheMan>([&done] { ++done; });
    // With nothing to wait for, the callback runs inside PreCache.
    man->PreCache();
    EXPECT_EQ(done, 1);

    const auto model =
        engine::Make<Item>("a.mod.bytes", PRECACHETYPE::BLOCK, ASSET_STAY_TYPE::USE_LIFE, LOADPRIORITY::NORMAL);
    // The same item twice counts as two entries, so one finish is not enough and the callback
    // comes with the second.
    man->SetLstItem({model, model});
    man->PreCache();
    EXPECT_EQ(man->Count, 2);
    man->LstCacheItem[1]->OnModelFinished();
    EXPECT_EQ(done, 1);
    man->LstCacheItem[0]->OnModelFinished();
    EXPECT_EQ(done, 2);

    // An asset that is in no bundle answers at once, and only once.
    PackedGame game;
    game.Start({{"a.bundle", {{{"a.txt", "a"}}}}});
    const auto item = [](const char* path)
    {
        return engine::Make<Item>(PackedGame::Path(path), PRECACHETYPE::BLOCK, ASSET_STAY_TYPE::USE_LIFE,
                                  LOADPRIORITY::NORMAL);
    };
    man->SetLstItem({item("missing.txt"), item("a.txt")});
    man->PreCache();
    EXPECT_EQ(done, 2);
    // The missing file has answered inside PreCache, which leaves one entry to wait for. Had it
    // answered a second time later, it would have used up the other's place or raised done past 3.
    EXPECT_EQ(man->Count, 1);
    EXPECT_TRUE(game.RunUntil([&] { return done > 2; }));
    game.Step(3);
    EXPECT_EQ(done, 3);
}

TEST_F(Map, PathEffectsFollowTheDataSet)
{
    Start();
    Load(1);
    for (const std::uint32_t dataSet : {0, 1, 0})
    {
        ScnLoadParam param;
        param.DataSet = dataSet;
        Scene().OnEnterSceneCallBack += [] {};
        Scene().LoadScnDataAndCache(param);
        const int copies = dataSet == 0 ? 5 : 0;
        // Effect 5 is in set 0 only, so its five copies come, go and come back. The wait is for
        // the exact number, as copies left over from the earlier round would raise it.
        EXPECT_TRUE(game.RunUntil([&] { return engine::Node::FindInWorld("SceneObj")->ChildCount() == copies; }));
    }
}

TEST_F(Map, FilesOnTheirWayAreReadForTheNewDataSet)
{
    Start();
    ScnLoadParam param(PATH);
    param.LoadAsync = LOAD_ASYNC::ASYNC;
    Scene().OnEnterSceneCallBack += [this] { ++completed; };
    Scene().LoadScene(param);
    param.DataSet = 1;
    // The set changes before a frame has run, while the files asked for with set 0 are still on
    // their way. Two regions and no creature prove that they were read for set 1.
    Scene().LoadScnDataAndCache(param);
    EXPECT_EQ(completed, 0);
    ASSERT_TRUE(game.RunUntil([&] { return completed > 0; }));
    EXPECT_EQ(Count(ScnDataType::SDT_REGION, false), 2u);
    EXPECT_EQ(Count(ScnDataType::SDT_CREATURE, false), 0u);
}

TEST_F(Map, KeepsNoShapeThatFailedToLoad)
{
    data["MapRes/town/data/convexdata.bytes"] = std::string("\1\0\0\0\2\0\0\0\0\0\0\0\7\0", 14);
    Start();
    Load();
    // A shape whose bytes break off must not stay in the dictionary half filled.
    EXPECT_TRUE(Scene().GetTerrDataDict(TERRAINDATA_TYPE::CONVEX_HULL)->empty());
}

TEST_F(Map, ThatNeverComesIsOneLine)
{
    Start();
    game.Step();
    Scene().LoadScene(ScnLoadParam("Assets&Resources&Scene&MapRes&moon&moon"));
    game.Step(59, 1);
    EXPECT_EQ(game.log.Count("has not come yet"), 0);
    // The warning comes once somewhere in these steps and is not repeated in the rest of them.
    game.Step(70, 1);
    EXPECT_EQ(game.log.Count("has not come yet"), 1);
}

TEST(MapRecords, WildValuesAreRefusedOrHarmless)
{
    // The first number of an NpcKeys text is the count, so the first case promises seven keys and
    // gives two. The second puts a path point 1e11 away.
    for (const char* records :
         {R"({"SDT_REGION": [{"LstEnterRegionEvent": [{"EventType": "EVENT_EXCLUSIVE_NPC", "NpcKeys": "7,12,30"}]}]})",
          R"({"SDT_BEZIER": [{"PathMoveCurve": true, "Points": [{"Pos": [0, 0, 0]}, {"Pos": [-1e11, 0, 0]}],
                 "Segments": [{"HeadIdx": 0, "TailIdx": 1}]}]})"})
        EXPECT_THROW(Convert({"town/data/records.json", records}), std::runtime_error) << records;

    const auto porch = engine::Make<ZoSAEShadow>();
    porch->RegionShape = REGION_SHAPE::SHAPE_POLYGON;
    porch->LstPoints({{6, 2}, {14, 2}, {14, 6}, {6, 6}});
    // The polygon spans x 6 to 14 and z 2 to 6. The point is far to its left but on the line of
    // the edge at z 6, where a test that counts crossed edges easily counts wrong.
    EXPECT_FALSE(porch->IsPointIn(-10, 0, 6)); // level with its top edge
}

} // namespace
