/*
 * Feeds damaged map data and wild arguments to a loaded scene and checks that loading and play
 * still come to an end. The fixture brings up the sample town; its tests then overwrite four bytes
 * of a data file in memory, hand the copy to a loader through Read, and call Play, which moves a
 * body, traces, looks for ways and ticks path effects. Results are largely dropped there, since
 * finishing is what counts. The tests share one Scene(), so damage stays in it until good data is
 * read or the scene is unloaded.
 */
#include "scene/livingmap.h"

#include "foundation/files/zobinaryfile.h"
#include "scene/data/zoscndataarea.h"
#include "script/hotfix.h"
#include "world/collision/hostmovecd.h"
#include "world/collision/zoraytrace.h"
#include "world/zocollision.h"

#include <cstring>

namespace
{

constexpr float INFINITE = std::numeric_limits<float>::infinity();
// These go wrong in different ways. NaN makes ordered comparisons false, so a test such as x < low
// || x > high lets it through. 1e30 and -3e38 are finite but turn infinite when squared. 1e-7 and
// 0 are bad divisors.
constexpr float WILD_FLOATS[] = {
    std::numeric_limits<float>::quiet_NaN(), INFINITE, -3e38f, 1e30f, -1e9f, 3e6f, 1e-7f, 0};

// Takes bytes by value, so the whole file kept in the fixture is not touched. The caller keeps at
// + 4 within the size. The copy goes through memcpy because at need not be a multiple of four.
std::string With(std::string bytes, std::size_t at, float value)
{
    std::memcpy(&bytes[at], &value, sizeof value);
    return bytes;
}

/// The sample's town, whose solids are enough to split the tree.
class WildMap : public LivingMap
{
protected:
    WildMap()
    {
        for (const std::string name : {"ground.json", "records.json"})
            AddData(name, engine::File::ReadAll("content/Assets/Resources/MapRes/town/data/" + name));
        files["MapRes/town/Lantern.prefab"] = R"({"name": "Lantern"})";
        Start();
        script::State::Main()->Start();
        // Waits until the first path effect has objects, so that Play ticks a living effect and
        // not an empty player.
        EXPECT_TRUE(RunUntil([] { return !Scene().BezierEffectMan().EffectPlayers().at(1)->EffectObjects().empty(); }));
    }

    // A name that is not in files would add an empty entry here, and a later size() - 4 on it
    // would wrap round to a huge number.
    const std::string& Whole(const std::string& name) { return files["MapRes/town/data/" + name + ".bytes"]; }

    // Picks the loader by name and tells whether it took the content. The bytes are a view of
    // content, not a copy. Names without a loader of their own are records, for which
    // LoadSceneData is given a path made of the scene's path without its root, then "data&" and
    // the file name.
    static bool Read(const std::string& name, const std::string& content)
    {
        const auto bytes = std::as_bytes(std::span(content));
        const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
        file->OpenRead(bytes);
        if (name == "heightmap")
            return Scene().Terrain().Load(file);
        if (name == "navmesh")
            return Scene().DetourMan().LoadNavMesh(bytes);
        if (name == "convexdata")
            return Scene().LoadConvexData(*file, TERRAINDATA_TYPE::CONVEX_HULL);
        return Scene().LoadSceneData(*file, engine::Replace(Scene().ScenePath, ContentLayout::msScenePath, "") +
                                                "data&" + name + ".bytes");
    }

    /// What a game asks of its map.
    static void Play()
    {
        // Comes before the queries, so that they meet the data just read and not what was built
        // from an earlier load.
        Scene().CollisioinMan().ResetCollisionMap();
        Scene().AreasMan().ResetAreaTree();
        Scene().BezierEffectMan().Init();
        Step(2);
        // The first place is one unit above the point that HasAPond finds in water, so the queries
        // pass through a water area too.
        for (const vec3& place : {vec3(3, 2, -14), vec3(7, 3, 0), vec3(-20, 7, 6)})
        {
            HostMoveCD move;
            move.Center = place, move.Extents = {0.4f, 0.9f, 0.4f}, move.VelDirH = {1, 0, 0};
            move.Speed = 5, move.TimeSec = 0.3f;
            // One record serves all three moves, so whatever a move leaves in it is the input of
            // the next.
            for (int i = 0; i < 3; ++i)
                ZoCollision::HostGroundMove(move);
            const auto trace = engine::Make<ZoRayTrace>();
            trace->SetRayInfo(place, {0.8f, -0.1f, 0.2f});
            trace->traceDist = 100;
            Scene().RayTraceTerrain(*trace);
            Scene().RayTraceSceneObj(*trace);
            std::vector<vec3> way;
            Scene().FindStraightPath(nullptr, place, {21, 1, 0}, way);
            vec3 hit;
            Scene().DetourMan().Raycast(nullptr, place, {21, 1, 9}, hit);
            Scene().DetourMan().GetHeight(nullptr, place);
            std::vector<std::uint32_t> regions;
            Scene().BuildPosInRegions(place, regions);
            Scene().GetAreaTraceInfo(place, 20);
            Scene().BezierEffectMan().Tick(place);
        }
    }
};

// Guards the sample itself: without this water, the queries in Play would cover less than they
// seem to.
TEST_F(WildMap, HasAPond)
{
    EXPECT_TRUE(Scene().AreasMan().IsPointInArea({3, 1, -14}).ShadowOrWater.IsInArea(int(AREA_TYPE::TYPE_WATER)));
}

TEST_F(WildMap, NoFloatInItsGroundHangsOrEndsTheGame)
{
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);
    // The offset to is not included: {0, 40, 4} damages the ten floats at 0, 4 and so on up to 36.
    // A step of 148 is a multiple of four, so the samples of the tile keep the alignment of the
    // offset 200 they start from.
    struct Stretch
    {
        const char* file;
        std::size_t from, to, step;
    };
    // The headers, the first heights and hulls, and samples of the navigation tile.
    for (const auto& [name, from, to, step] : {Stretch{"heightmap", 0, 40, 4},
                                               {"convexdata", 1, 500, 4},
                                               {"navmesh", 0, 200, 4},
                                               {"navmesh", 200, Whole("navmesh").size() - 4, 148}})
    {
        for (std::size_t at = from; at < to; at += step)
            for (const float wild : WILD_FLOATS)
            {
                // The result is ignored, as refusing the damaged file is as good as loading it.
                Read(name, With(Whole(name), at, wild));
                Play();
            }
        // Shows that the damage has not spoilt later loading, and gives the next stretch good data
        // to start from.
        ASSERT_TRUE(Read(name, Whole(name))) << name;
    }
}

TEST_F(WildMap, NoFloatInItsRecordsHangsOrEndsTheGame)
{
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);
    for (const std::string name : {"bezier", "region", "dynobjgen", "areas", "creature"})
    {
        // Goes on by single bytes, so numbers at odd offsets, counts and text are hit as well.
        // Writing at + 4 <= size also copes with a file of three bytes, where size() - 4 would
        // wrap.
        for (std::size_t at = 0; at + 4 <= Whole(name).size(); ++at)
            for (const float wild : WILD_FLOATS)
            {
                // Without this the records already loaded would keep their ids, and the damaged
                // ones would be passed over untested.
                Scene().UnLoadScene(false, 0);
                Read(name, With(Whole(name), at, wild));
                // Good records fill in what the damaged file failed to bring, so Play has paths
                // and creatures to work on. Read before it, they would push the damaged ones
                // aside.
                ASSERT_TRUE(Read("bezier", Whole("bezier")) &&
                            Read("creature", Whole("creature"))); // the first of an id stays
                Play();
            }
    }
}

TEST(WildGround, IsRefusedByThePacker)
{
    // The heights are plain and there are no solids, so a refusal can come from the sizes alone.
    for (const std::string sizes : {R"("cellSize": 1e9, "blockSize": 1e9, "heightStep": 1)",
                                    R"("cellSize": 16384, "blockSize": 16384, "heightStep": 1)",
                                    R"("cellSize": 8, "blockSize": 8, "heightStep": 1e6)"})
        EXPECT_THROW(Convert({"town/data/ground.json", "{" + sizes + R"(, "heights": ["11", "11"], "solids": []})"}),
                     std::runtime_error)
            << sizes;
}

TEST(Ground, HasBlocksOfAnyNumberOfCells)
{
    // A block is 3.6 / 1.2 = 3 cells wide, which is no power of two, and neither number is exact
    // in binary. Four heights in a row bound three cells, so this grid is a single block.
    EXPECT_NO_THROW(Convert({"town/data/ground.json", R"({"cellSize": 1.2, "blockSize": 3.6, "heightStep": 1,
                                                          "heights": ["1111", "1111", "1111", "1111"]})"}));
}

TEST_F(WildMap, NoFloatOfAScriptHangsOrEndsTheGame)
{
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);
    script::State::Main()->Global("Tick", engine::Callback<void()>([] { Step(); }));
    // N swaps its usual value for a wild one in a quarter of the calls; the "and ... or" form
    // works because 0 counts as true in Lua. V gives one wild number on all axes in an eighth of
    // the calls, otherwise x and z within size and y from 0 to at most 6, unless N steps in. The
    // fixed seed lets a failing round come again. Tick runs in every fiftieth round, 60 times in
    // all.
    Lua(R"(
        local WILD = {0 / 0, math.huge, -math.huge, 3e38, -1e30, 1e19, 1e9, -3e6, 1e-7, 1e-40, 0}
        local function N(usual) return math.random(4) == 1 and WILD[math.random(#WILD)] or usual end
        local function V(size)
            if math.random(8) == 1 then local n = WILD[math.random(#WILD)] return vec3(n, n, n) end
            local function One() return N((math.random() * 2 - 1) * size) end
            return vec3(One(), N(math.random() * math.min(size, 6)), One())
        end
        math.randomseed(1)
        for round = 1, 3000 do
            local move = HostMoveCD()
            move.Center, move.Extents, move.VelDirH, move.ClipVel, move.TPNormal = V(30), V(1), V(1), V(5), V(1)
            move.Speed, move.TimeSec, move.Gravity, move.SlopeThresh, move.StepHeight = N(5), N(0.1), N(9), N(0.5), N(0.5)
            ZoCollision.HostGroundMove(move)
            ZoCollision.AABBTrace(V(30), V(1), V(30))
            ZoCollision.VertAABBTrace(V(30), V(1))
            ZoCollision.CollideWithHMap(V(30), V(30))
            ZoCollision.CameraTrace(V(30), V(30), N(0), N(0), N(0), N(0))
            ZoCollision.AnimCameraTrace(V(30), V(30))
            local sweep = BrushTraceInfo()
            sweep:Init(V(30), V(30), V(1), 0, round % 2 == 0)
            sweep.Epsilon = N(0.01)
            ZoCollision.AABBCollideWithBrush(sweep)
            local trace = ZoRayTrace()
            trace:SetRayInfo(V(30), V(1))
            trace.traceDist = N(100)
            scene:RayTraceTerrain(trace)
            scene:RayTraceSceneObj(trace)
            scene:GetGroundHeight(V(30))
            scene:IsPointInBrush(V(30), N(0))
            scene:FindStraightPath(nil, V(30), V(30))
            scene:CheckPass(nil, V(30), V(30))
            scene:BuildPosInRegions(V(30), {})
            scene:GetAreaTraceInfo(V(30), 20)
            scene.BezierEffectMan:Tick(V(30))
            if round % 50 == 0 then
                local path = ZoScnDataBezier()
                path.PathMoveCheckRadius = N(5)
                for _ = 1, 3 do path:AddPoint(V(30)).Speed = N(3) end
                path:GeneratePathMoveSamples()
                path:GetSegment(0):GetRuntimePos(N(1))
                path:GetSegment(1):Vector(N(0.5))
                path:IsSelfIntersect()
                scene:DebugTerrainColliderLine(N(5))
                scene:UpdateDebugColliderLine(V(30))
                scene:ChangeSceneColorFadeInOut(true, N(1), N(1))
                scene:FadeDynamicBuilding("mill", true, N(1))
                scene:SetDynamicBuildingPosition("mill", V(30))
                Tick()
            end
        end)");
}

TEST_F(WildMap, PathEffectsStandWhatScriptsDoToThem)
{
    // Turns the path into an effect with a new id, then unloads the manager from a fix that runs
    // after a player's Tick, while the manager is still going through its players.
    Lua(R"(
        local path = scene:GetScnData(ScnDataType.SDT_BEZIER, 1)
        path.ID, path.DatType = 9, ScnDataType.SDT_BEZIEREFFECT
        scene:LoadScnDataAndCache(ScnLoadParam(""))
        scene.BezierEffectMan:Init()
        hotfix("ZoScnBezierEffectPlayer.Tick", 1, function() scene.BezierEffectMan:UnLoad() end)
        scene.BezierEffectMan:Tick(vec3(0, 0, 0)))");
    script::HotFix::Clear();
}

TEST_F(WildMap, IsNotEnteredBeforeItsNavigationMeshHasCome)
{
    // Replaces the arrival of the navigation mesh with an empty function, so the scene reaches its
    // loaded state without one. The enter callback must then stay silent, also during the five
    // further steps.
    Lua(R"(
        scene:UnLoadScene(false, 0)
        hotfix("ZoScene.OnNavmeshAssetLoaded", 3, function() end))");
    ScnLoadParam param(Path("Scene/MapRes/town/town"));
    param.LoadAsync = LOAD_ASYNC::SYNC;
    Scene().OnEnterSceneCallBack += [] { ADD_FAILURE(); };
    Scene().LoadScene(param);
    EXPECT_TRUE(RunUntil([] { return Scene().LoadingState() == SCENE_LOAD_STATE::LOADING_SCENE_LOADED; }));
    Step(5);
    script::HotFix::Clear();
}

} // namespace
