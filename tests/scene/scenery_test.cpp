/*
 * Plays through what happens to the scenery of a loaded map: grass, dynamic buildings, colliders,
 * areas with sound, and debug drawings. Files, buildings and records that a test adds go in before
 * `Start`, which brings up the map. After that the test acts through Lua or directly on the scene,
 * moves time on with `Step`, and looks at nodes, materials and reference counts. Most effects are
 * spread over frames, so the number and length of the steps are part of what is expected. Steps of
 * a quarter second keep the sums exact and let floats be compared for equality.
 */
#include "scene/livingmap.h"

#include "audio/zoaudioman.h"
#include "effects/art/zoscnskillaffected.h"
#include "engine/animation/animator.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/objects/zoscncollider.h"
#include "scene/objects/zoscndynbuilding.h"
#include "script/hotfix.h"
#include "world/collision/zoconvexsavetool.h"
#include "world/shapes.h"

namespace
{

using Scenery = LivingMap;

// Sends the event that a skill hit would cause, always at the origin, so that `radius` alone
// decides which things it reaches.
void HitScenery(float radius, float power)
{
    ZoEngineRoot::Scene()->OnSkillAffectedEvent(
        engine::Make<ZoScnSkillAffectedObjParam>(radius, power, engine::vec3(0)));
}

TEST_F(Scenery, GrassBendsAndStandsUpAgain)
{
    Start();
    HitScenery(3, 5);
    HitScenery(3, 9); // finds it hidden
    // The grass that was hit gives way to one combined node, while the grass out of reach stays as
    // it was.
    EXPECT_EQ(CountNodes("Near"), 0);
    EXPECT_EQ(CountNodes("Far"), 1);
    ASSERT_EQ(CountNodes("CombineGrass"), 1);
    const engine::Ref<engine::Material> bent =
        engine::Node::FindInWorld("CombineGrass")->Get<engine::Renderer>()->SharedMaterial();
    // It bends for half a second, stays down until 1.5 seconds have passed, and then rises by 1.25
    // a step, half as fast as it bent. The peak is 5 and not 9, so the second hit neither
    // strengthened nor restarted it.
    for (const float power : {2.5f, 5.0f, 5.0f, 5.0f, 5.0f, 5.0f, 3.75f, 2.5f, 1.25f})
    {
        Step(1, 0.25);
        EXPECT_EQ(bent->Float("_power"), power);
    }
    // The bend is set on the material of the combined node alone, so grass that still stands isn't
    // moved.
    EXPECT_EQ(engine::Node::FindInWorld("Far")->Get<engine::Renderer>()->SharedMaterial()->Float("_power"), 0);
    // The first of these steps brings the power from 1.25 to 0; then the standing grass is back
    // and the combined node is gone.
    Step(2, 0.25);
    EXPECT_EQ(CountNodes("Near"), 1);
    EXPECT_EQ(CountNodes("CombineGrass"), 0);
    // In low quality a hit makes no combined grass.
    Lua("scene:SetLowQualityScene(true)");
    HitScenery(3, 5);
    EXPECT_EQ(CountNodes("CombineGrass"), 0);
    Lua("scene:SetLowQualityScene(false)");
    // A radius that takes in the far grass too, so both are hidden.
    HitScenery(1000, 5);
    EXPECT_EQ(CountNodes("Near") + CountNodes("Far"), 0);
}

TEST_F(Scenery, BuildingsAreFoundByNameAndFeelStrongHits)
{
    Start();
    // Names are found in any case: "MILL" is the mill. The calls run in order, and the mill hidden
    // by the second is shown again by the third, although that one returns false. An unknown name
    // makes the property list raise an error, while a fade only returns false and logs.
    Lua(R"(assert(scene:GetDynamicBuildingPosition("MILL") == vec3(1, 2, 3))
           scene:SetDynamicBuildingVisible("mill", false)
           assert(not scene:PlayDynamicBuildingAnim("mill", "turn")) -- it has no animator, but shows again
           assert(ZoEngine.ZoEngineUtil.ChangeDynamicBuildingMatProp("mill", {ZoMaterialProperty("_power", 0, 7, 0, 0, 0)}, 0.5))
           assert(not pcall(ZoEngine.ZoEngineUtil.GetMatChangePropertyLst, {"none"}))
           assert(not scene:FadeDynamicBuilding("castle", true, 1)))");
    EXPECT_EQ(log.Count("Get Dynamic building error: castle"), 1);
    const engine::Ref<engine::Material> walls =
        engine::Node::FindInWorld("mill")->Get<engine::Renderer>()->SharedMaterial();
    // A change with a duration starts with the next frame, not with the call.
    EXPECT_EQ(walls->Float("_power"), 0);
    Step(1, 0.25);
    // Half of the 0.5 seconds has passed, so half of the way from 0 to 7.
    EXPECT_EQ(walls->Float("_power"), 3.5f);

    const auto* const pot = engine::Node::FindInWorld("Pot")->Get<ZoScnSkillAffectedPlayAniObj>();
    // Just below the power at which the pot reacts; 5 is enough.
    HitScenery(1, 4.9f);
    EXPECT_FALSE(pot->_isPlayed);
    HitScenery(1, 5);
    EXPECT_TRUE(pot->_isPlayed);
}

TEST_F(Scenery, ABuildingsFadeEndsHoweverShortItIs)
{
    Start();
    const engine::Ref<engine::Node> mill = engine::Node::FindInWorld("mill");
    const auto* const walls = mill->Get<engine::Renderer>();
    const engine::Ref<engine::Material> own = walls->SharedMaterial();
    // Fading out comes first, so that each fade in starts from a hidden building. The durations
    // are longer than a frame, shorter than a frame, and none.
    for (const std::string seconds : {"1", "0.1", "0"})
        for (const bool in : {false, true})
        {
            Lua("scene:FadeDynamicBuilding('mill', " + std::string(in ? "true, " : "false, ") + seconds + ")");
            // 1.25 seconds, more than the longest fade takes.
            Step(5, 0.25);
            EXPECT_EQ(mill->IsActiveItself(), in) << seconds;
            // A fade may show another material while it runs, but has to hand back the building's
            // own one.
            EXPECT_EQ(walls->SharedMaterial(), own.Get()) << seconds;
        }
}

TEST_F(Scenery, ABuildingChangesInSeveralWaysAtOnce)
{
    Start();
    // `Change` moves one property to `value` within half a second unless told otherwise. The fade
    // and both changes start before any frame has passed, so all three run together.
    Lua(R"(function Change(name, value, seconds)
               scene:ChangeDynamicBuildingMatProp("mill", {ZoMaterialProperty(name, 0, value, 0, 0, 0)}, seconds or 0.5)
           end
           scene:FadeDynamicBuilding("mill", true, 1)
           Change("_power", 7) Change("_DissolveRandFactor", 3))");
    Step(8, 0.25);
    const engine::Ref<engine::Node> mill = engine::Node::FindInWorld("mill");
    // Taken once the fade is over, so that it is the building's own material and not one used for
    // fading.
    const engine::Ref<engine::Material> own = mill->Get<engine::Renderer>()->SharedMaterial();
    EXPECT_EQ(own->Float("_power"), 7);
    EXPECT_EQ(own->Float("_DissolveRandFactor"), 3);
    Lua("Change('_power', 2)");
    Step(4, 0.25);
    EXPECT_EQ(own->Float("_power"), 2);
    // With no duration the value is there at once, so the fade that starts right behind it has to
    // take it over.
    Lua("Change('_power', 5, 0) scene:FadeDynamicBuilding('mill', true, 1)");
    EXPECT_EQ(mill->Get<engine::Renderer>()->SharedMaterial()->Float("_power"), 5) << "it fades in as it was before";
    Step(8, 0.25);

    // Leaves the factor at 3, so that the first round shows that a dissolve begins at 1 whatever
    // the factor was before.
    Lua("Change('_DissolveRandFactor', 3)");
    Step(4, 0.25);
    for (const int frames : {2, 6}) // in the middle of the dissolve, and after its end
    {
        Lua("scene:DissolveDynamicBuilding('mill', 'Assets&Resources&storm.mat', '', 1)");
        Step(frames, 0.25);
        // The factor falls by 1 a second and doesn't stop at 0: after 2 frames it is 0.5, after 6
        // it is -0.5.
        EXPECT_EQ(own->Float("_DissolveRandFactor"), 1 - 0.25f * static_cast<float>(frames));
        Lua("Change('_DissolveRandFactor', 1)"); // builds it up again
        Step(1, 0.25);
        // Starts while the factor is still on its way back to 1. It must not cut that change
        // short, nor let the dissolve go on.
        Lua("Change('_power', 3)");
        Step(8, 0.25);
        EXPECT_EQ(own->Float("_DissolveRandFactor"), 1);
    }
    // The other way round, the dissolve comes after the change and wins, so the factor ends below
    // 0 and not at 1.
    Lua("Change('_DissolveRandFactor', 1) scene:DissolveDynamicBuilding('mill', 'Assets&Resources&storm.mat', '', 1)");
    Step(8, 0.25);
    EXPECT_LT(own->Float("_DissolveRandFactor"), 0);

    // Showing the building ends a fade out that has begun, and gives it its own material back.
    Lua("scene:FadeDynamicBuilding('mill', false, 1) scene:SetDynamicBuildingVisible('mill', true)");
    Step(8, 0.25);
    EXPECT_TRUE(mill->IsActive());
    EXPECT_EQ(mill->Get<engine::Renderer>()->SharedMaterial(), own.Get());

    // Playing an animation doesn't end the fade, so the building is hidden after all.
    Lua("scene:FadeDynamicBuilding('mill', false, 1) scene:PlayDynamicBuildingAnim('mill', 'Fall')");
    Step(8, 0.25);
    EXPECT_FALSE(mill->IsActive());
}

TEST_F(Scenery, ABuildingDissolvesAndTheMapGivesAllBack)
{
    // The length has to be given, because the text starts with a zero byte, at which a C string
    // would end.
    files["rubble.tga"] = std::string("\0\0\2\0\0\0\0\0\0\0\0\0\1\0\1\0\x18\0abc", 21);
    Start();
    for (const int starts : {1, 2}) // the second stops the first, which leaves its end texture
    {
        const auto* const walls = engine::Node::FindInWorld("mill")->Get<engine::Renderer>();
        // Held beyond the unloading below, so that its texture can still be looked at when the map
        // is gone.
        const engine::Ref<engine::Material> own = walls->SharedMaterial();
        const engine::Texture* const plaster = own->MainTexture();
        for (int start = 0; start < starts; ++start)
            Lua(R"(assert(scene:DissolveDynamicBuilding("mill", "Assets&Resources&storm.mat", "Assets&Resources&rubble.tga", 1)))");
        Step(1, 0.25);
        // Holds for both rounds: a second start begins again at 1 and doesn't fall twice as fast.
        EXPECT_EQ(walls->SharedMaterial()->Float("_DissolveRandFactor"), 0.75f);
        // While the first dissolve runs, the building's own material keeps its texture. Only a
        // dissolve that was stopped has put its end texture there.
        EXPECT_EQ(own->MainTexture() != plaster, starts == 2);
        // Unloads in the middle of the dissolve, which has to put the texture back and let go of
        // both files without having ended.
        Scene().UnLoadScene(false, 0);
        EXPECT_EQ(own->MainTexture(), plaster);
        EXPECT_EQ(References("storm.mat") + References("rubble.tga"), 0);
        // Brings the map back for the next round, since `Start` is called only once.
        Enter();
    }
}

TEST_F(Scenery, ABuildingsAnimationAndSmokeWaitEachTimeItIsPlayed)
{
    // The animator waits 0.5 seconds and the smoke 1 second, so that there is a time in which only
    // the first has begun.
    buildings.push_back(Json::parse(R"({"name": "forge", "children": [{"name": "Smoke"}], "components": [
        {"type": "Animator"}, {"type": "DelayPlayAnimation", "_delayTime": 0.5},
        {"type": "DelayPlayEffect", "time": 1, "effects": [{"node": "town/DynamicBuilding/forge/Smoke"}]}]})"));
    Start();
    const auto* const animator = engine::Node::FindInWorld("forge")->Get<engine::Animator>();
    for (int round = 0; round < 2; ++round)
    {
        EXPECT_TRUE(!animator->IsEnabled() && CountNodes("Smoke") == 0);
        // 0.75 seconds, between the two delays; the next two steps lead to 1.25, past both.
        Step(3, 0.25);
        EXPECT_TRUE(animator->IsEnabled() && CountNodes("Smoke") == 0);
        Step(2, 0.25);
        EXPECT_EQ(CountNodes("Smoke"), 1);
        // Playing it again has to put both back to waiting, which the first check of the second
        // round sees.
        Lua("scene:StopDynamicBuildingAnim('forge') scene:PlayDynamicBuildingAnim('forge', '')");
    }
}

TEST_F(Scenery, ASmallPhoneDoesWithoutNormalMaps)
{
    files["bumps.tga"] = std::string("\0\0\2\0\0\0\0\0\0\0\0\0\1\0\1\0\x18\0abc", 21);
    files["wall.mat"] = Json{{"shader", Asset("plain.shader")}}.dump();
    groups.push_back({{"name", "StaticBuilding"},
                      {"components", {{{"type", "RemoveNormalMap"}, {"NormalMat", {Asset("wall.mat")}}}}}});
    Start();
    // Hold the material and the texture while the map is unloaded, so that each round looks at the
    // same ones.
    AssetHold wall, bumps;
    wall.Load(Path("wall.mat"));
    wall.Get<engine::Material>()->Texture("_Normal", engine::Cast<engine::Texture>(bumps.Load(Path("bumps.tga"))));
    // Level 3 comes first because it leaves the texture in place. After level 1 it is gone, and
    // there would be nothing left to keep.
    for (const int level : {3, 1})
    {
        Scene().UnLoadScene(false, 0);
        Scene().LoadScene(ScnLoadParam(Path("Scene/MapRes/town/town")));
        ZoEngineRoot::SetCacheLevelByMemory(level); // now, since the map has no transition scene
        ASSERT_TRUE(RunUntil([] { return Scene().Sky() != nullptr; }));
        EXPECT_EQ(wall.Get<engine::Material>()->Texture("_Normal") == bumps.Get<engine::Texture>(), level == 3);
    }
    // The pot stands in the scene, but it isn't to be found among the dynamic buildings.
    EXPECT_EQ(Scene().GetDynamicBuildingByName("Pot"), nullptr);
}

TEST_F(Scenery, DebugDrawingsGoWhenSwitchedOffOrLeft)
{
    // Gives the area drawing something to draw.
    AddData("records.json",
            R"({"SDT_AREA": [{"ID": 1, "DatSet": [0], "RegionType": "TYPE_WATER", "CurEvent": {"Radius": 3}}]})");
    Start();
    // The three frames let nodes that were just made or removed take effect before they are
    // counted.
    const auto count = [] { return Step(3), engine::Node::FindAllInWorld().size(); };
    const std::size_t nodes = count();
    // Each line works as a switch: the first call draws, the next one takes the drawing away.
    for (const char* flip : {"scene:DebugTerrainColliderLine(4) scene:UpdateDebugColliderLine(vec3(1, 0, 1))",
                             "scene:DebugConvexCollision()", "scene:DebugAreasCollision()"})
    {
        SCOPED_TRACE(flip);
        Lua(flip);
        EXPECT_GT(count(), nodes);
        Lua(flip);
        EXPECT_EQ(count(), nodes);
        Lua(flip);
        EXPECT_GT(count(), nodes);
        Scene().UnLoadScene(false, 0);
        Enter();
        // The switch outlasts the change of map. It was on when the map was left, so this call
        // turns it off and the count is the plain one again.
        Lua(flip);
        EXPECT_EQ(count(), nodes);
    }
}

TEST_F(Scenery, AColliderPutsTheShapeOfItsFileWhereItStands)
{
    const auto box = engine::Make<ZoCollide>();
    box->ID = 7;
    // The hull reaches 1 to each side of its own origin, so a hit at `position` shows that it was
    // moved there.
    box->AddConvexHullData(shapes::BoxHull(vec3(-1), vec3(1)));
    ASSERT_TRUE(ZoConvexSaveTool::SaveCollide(box, content.Path("shape")));
    files["box.bytes"] = engine::File::ReadAll(content.Path("shape"));
    Start();
    const auto place = [](const vec3& position)
    {
        const auto collider = engine::Make<ZoScnCollider>();
        collider->ObjPathName = Path("rain.prefab");
        collider->ConvexPathName = Path("box.bytes");
        // The data has to be there before `LoadDynObj`, as the object is placed by it. The steps
        // afterwards give the loading time to end.
        collider->DynData = engine::Make<ZoScnDataDynamicObj>();
        collider->DynData->Position = position;
        collider->LoadDynObj();
        Step(6);
        EXPECT_TRUE(Scene().IsPointInBrush(position, 0));
        return collider;
    };
    const auto first = place({-3, 2, 3}), second = place({0, 2, -3}); // its shape has the same id, and takes over
    // The shape has been read by now, so the file behind it is no longer held.
    EXPECT_EQ(References("box.bytes"), 0);
    // The first collider no longer owns the shape under id 7, so its going must not take away the
    // one of the second.
    first->UnLoad();
    EXPECT_TRUE(Scene().IsPointInBrush({0, 2, -3}, 0));
    second->UnLoad();
    EXPECT_FALSE(Scene().IsPointInBrush({0, 2, -3}, 0));
}

TEST_F(Scenery, ColliderTakesItsShapeAwayWithIt)
{
    Start();
    const auto collider = engine::Cast<ZoScnCollider>(ZoScnObject::CreateScnObject(ScnObjType::SOT_COLLIDE));
    collider->ObjPathName = Path("rain.prefab");
    // A text file holds no shape. The object still has to appear at its place, and the file has to
    // be let go.
    collider->ConvexPathName = Path("note.txt");
    collider->DynData = engine::Make<ZoScnDataDynamicObj>();
    collider->DynData->Position = {4, 1, 0};
    collider->LoadDynObj();
    Step(6);
    EXPECT_EQ(collider->GetPosition(), vec3(4, 1, 0));
    EXPECT_EQ(References("note.txt"), 0);

    collider->ConvexPathName = "";
    // Now the shape comes from the map by its key, and is put where the collider stands.
    collider->ConvexKey = 2;
    EXPECT_TRUE(collider->ActiveConvex());
    EXPECT_TRUE(Scene().IsPointInBrush({4, 2, 0}, 0));
    collider->UnLoad();
    EXPECT_FALSE(Scene().IsPointInBrush({4, 2, 0}, 0));
    // A brush elsewhere in the map has to stay when the collider takes its own away.
    EXPECT_TRUE(Scene().IsPointInBrush({-6, 2, -6}, 0));
    EXPECT_EQ(References("rain.prefab"), 0);
}

TEST_F(Scenery, ScriptsAskForGroundRegionsAndAreas)
{
    // The second region has a controller, so it doesn't count until a script makes it valid.
    AddData("records.json", R"({
        "SDT_REGION": [{"ID": 1, "DatSet": [0], "Radius": 5}, {"ID": 2, "DatSet": [0], "Radius": 5, "ControllerID": 9}],
        "SDT_AREA": [{"ID": 1, "DatSet": [0], "RegionType": "TYPE_WATER",
                      "CurEvent": {"Position": [0, 0.5, 0], "Radius": 3, "MinHeight": -1, "MaxHeight": 4, "EffectPath": "splash"}}]})");
    Start();
    // Results that C++ hands out through parameters reach Lua as further return values, such as
    // the normal behind the height. The ray along x misses the terrain but meets entity 2 within
    // its 6 units. At the origin one region counts at first, two once region 2 is valid, and one
    // again after the reset; the function given to the scene narrows the two to region 2. The
    // water height of 0.5 is the y of the area's position.
    Lua(R"(local here = vec3(0, 1, 0)
           assert(scene:GetGroundHeightFloat3(2, 9, 2) == 1)
           local height, normal = scene:GetGroundHeight(here, vec3(0, 0, 0))
           assert(height == 1 and normal.y == 1)
           local trace = ZoRayTrace()
           trace:SetRayInfo(vec3(0, 2, 0), vec3(1, 0, 0))
           trace.traceDist = 6
           assert(not scene:RayTraceTerrain(trace) and scene:RayTraceSceneObj(trace) and trace.traceRt.hitEntity == 2)
           local found, way = scene:FindStraightPath(nil, here, vec3(2, 1, 2))
           assert(found and #way > 0 and scene:CheckPass(nil, here, vec3(2, 1, 2)))

           assert(#scene:BuildPosInRegions(here, {}) == 1)
           scene:SetDynRegionValid(2, true)
           assert(ZoEngine.ZoEngineUtil.BuildPosInRegions(here, 0, nil) == 2)
           assert(scene:BuildPosInRegions(here, {}, function(region) return region.ID == 2 end)[1] == 2)
           scene:ResetValidDynRegion()
           assert(ZoEngine.ZoEngineUtil.BuildPosInRegions(here, 0, nil) == 1)

           assert(scene:GetAreaTraceInfo(here, 0).WaterHeight == 0.5)
           local shadow, water, effect = scene:GetAreaTraceInfoByPos(here, 0, false, false, "", 0, 0, false, false, 0)
           assert(not shadow and water and effect == "splash"))");
}

TEST_F(Scenery, AreasSoundWhileSomebodyStandsInThem)
{
    const auto area = [](int id, float x, const char* sound, float interval)
    {
        return Json{{"ID", id},
                    {"DatSet", {0}},
                    {"RegionType", "TYPE_AUDIO"},
                    {"CurEvent",
                     {{"Position", {x, 0, 0}},
                      {"Radius", 2},
                      {"MinHeight", -2},
                      {"MaxHeight", 2},
                      {"AudioPath", sound},
                      {"Loop", true},
                      {"LoopInterval", interval}}}};
    };
    // The bell reaches from x = -8 to -4, the first brook from 0 to 4 and the second from 2 to 6.
    // At 3 both brooks are heard, at 5.5 only the second.
    AddData("records.json",
            Json{{"SDT_AREA", {area(1, -6, "bell", 2.5f), area(2, 2, "brook", 0), area(3, 4, "brook", 0)}}}.dump());
    Start();
    // `Played` and `Stopped` stand in for the audio manager and write down what they are asked. A
    // sound's id is its place in `played`, and 0 says that it didn't start. `Hear` empties the log
    // and then lets 500 ms pass with each call.
    Lua(R"(heard, played = "", {}
           function Played(_, request)
               heard = heard .. request.ResPathName .. " "
               if isMuted then return 0 end
               played[#played + 1] = request.ResPathName
               return #played
           end
           function Stopped(_, _, id) heard = heard .. "-" .. played[id] .. " " end
           function Hear(x, times)
               heard = ""
               for _ = 1, times do scene:GetAreaTraceInfo(vec3(x, 0, 0), 500) end
               return heard
           end)");
    const script::Table globals = script::State::Main()->Globals();
    script::HotFix::Set("ZoAudioMan.PlaySound(const ZoAudioParam&)", 3, globals.GetFunction("Played"));
    script::HotFix::Set("ZoAudioMan.StopSound(int32_t, int32_t)", 3, globals.GetFunction("Stopped"));
    Lua("assert(Hear(-6, 1) == '')"); // too early
    Step(5, 0.25);
    // An interval of 2.5 seconds is five calls of 500 ms: the bell sounds at calls 1, 6 and 11.
    // The last of these is muted, but the bell started before is still stopped on leaving. The
    // muted brooks are asked for again at the next call, and once started, their interval of 0
    // doesn't repeat them. The environment sound then stops the second brook, though the listener
    // hasn't moved.
    Lua(R"(assert(Hear(-6, 5) == "bell ") assert(Hear(-6, 1) == "bell ") assert(Hear(-6, 4) == "")
           isMuted = true
           assert(Hear(-6, 1) == "bell ")
           assert(Hear(3, 1) == "-bell brook brook ")
           isMuted = false
           assert(Hear(3, 9) == "brook brook ")
           assert(Hear(5.5, 9) == "-brook ") -- the other brook goes on
           scene:SetEnvSoundID(4)
           assert(Hear(5.5, 9) == "-brook "))");
}

TEST_F(Scenery, AFixOnPreloadingReachesThePreCache)
{
    Start();
    Lua("function Refuse(_, path) preloaded = path return false end");
    script::HotFix::Set("ZoResourceMan.PreloadAsset", 3, script::State::Main()->Globals().GetFunction("Refuse"));
    const auto item =
        engine::Make<ZoPreCacheItem>("a.txt", PRECACHETYPE::BLOCK, ASSET_STAY_TYPE::USE_LIFE, LOADPRIORITY::NORMAL);
    // The item is started from C++, so this shows that the fix also holds for calls that don't
    // come from a script.
    EXPECT_TRUE(item->BeginCache()); // refused, so there is nothing to wait for
    Lua("assert(preloaded == 'a.txt')");
}

} // namespace
