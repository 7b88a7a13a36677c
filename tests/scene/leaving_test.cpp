/*
 * Leaves the map at many different moments, while it loads, while effects and a cut-scene run, or
 * after random script calls, and checks that the next visit finds it unspoilt. Each round changes
 * something, unloads the scene, lets some frames pass and enters again. Then the tests compare
 * what outlives a single visit: nodes, asset references, shader keywords, fog, sky and the number
 * of end callbacks. The last tests cover special ways in: through a transition scene, with a
 * script that reads the regions, and with a path effect of absurd density.
 */
#include "scene/livingmap.h"

#include "camera/zocamera.h"
#include "engine/sound/sounddevice.h"
#include "foundation/files/zobinaryfile.h"
#include "scene/cutscene/zoreelixman.h"
#include "scene/data/zoscndataregion.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/environment/zosky.h"
#include "seen.h"

#include <random>

namespace
{

/// A map with a pond that sounds, a flock and a cut-scene. The script's `Live()` starts all that a map can do.
class Leaving : public LivingMap
{
protected:
    // All files and records are laid down before Start, and Live is only defined here, so that a
    // test decides when and how often the effects begin.
    Leaving()
    {
        EXPECT_TRUE(engine::SoundDevice::OpenLoopback());
        using namespace std::string_literals; // 256 samples of 8 bits, 8,000 a second
        // The s suffix keeps the zero bytes of the header, at which a plain literal would end. The
        // header states how much data follows, so it has to change together with the number of
        // samples.
        files["pond.ogg"] = "RIFF\x24\1\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1F\0\0\x40\x1F\0\0\1\0\x08\0data\0\1\0\0"s +
                            std::string(256, 'a');
        AddData("records.json", R"({"SDT_AREA": [{"ID": 1, "DatSet": [0], "RegionType": "TYPE_AUDIO", "CurEvent":
            {"Radius": 2, "MinHeight": -2, "MaxHeight": 2, "AudioPath": "Assets&Resources&pond.ogg", "Loop": true}}]})");
        files["Config/FlockConfigBytes.bytes"] = Convert({"Config/Flocks.json", R"({"flocks": [
            {"modelPath": "Assets&Resources&pet.mod.bytes", "zones": [{"num": 2}]}]})"})[0]
                                                     .text;
        files["play.prefab"] =
            R"({"name": "play", "components": [{"type": "Sequence", "length": 0.2, "startCamera": {"node": "Eye"}}],
            "children": [{"name": "Eye", "components": [{"type": "Camera"}]}, {"name": "PreLoad", "children": [
                {"name": "Part", "components": [{"type": "PreLoadMod", "ModPath": "Assets&Resources&hero.mod.bytes"}]}]}]})";
        Start();
        // The counter ends goes up once for each finished cut-scene. The fades of 0.05 s and the
        // cut-scene of 0.2 s are short, so a few frames more or less decide whether leaving hits
        // them before, during or after their run.
        Lua(R"(ends = 0
               ZoFlockMan.GetInstance():LoadAllFlockConfig()
               function Live()
                   local white, up = Color(1, 1, 1, 1), vec3(0, 1, 0)
                   scene.LightMan:Init(white, white, 1, up, up, white)
                   scene.Sky:SetSceneColor(true, Color(1, 0, 0, 1), 0.05, 0)
                   scene.Sky:SetFog(true, white, 1, 2, 1, 0.05)
                   scene.Sky:SetSkyMaterial(true, "Assets&Resources&storm.mat")
                   scene.Sky:SetRaining(true, "Assets&Resources&rain.prefab", ZoEngine.ZoEngineRoot.ZoCamera:GetMainCameraTransform(), true)
                   scene.Sky:SetRainGround(true)
                   assert(scene:FadeDynamicBuilding("mill", false, 1))
                   scene:GetAreaTraceInfo(vec3(0, 0, 0), 0)
                   ZoFlockMan.GetInstance():AddFlockByID(0, nil)
                   ZoReelixMan.Instance:PlaySequencer("Assets&Resources&play.prefab", 0.05, false, false,
                       function() ends = ends + 1 end, true, nil, nil, false)
               end)");
    }
    ~Leaving() override
    {
        // The root goes first, so that whatever it still has sounding is let go while the device
        // is open.
        ZoEngineRoot::DestroyRoot();
        engine::SoundDevice::Close();
    }

    /// Until the pools have let go of what waits in them.
    static void Settle()
    {
        // Long frames let waiting times run out, then the clean-up empties the pools, and the last
        // two frames leave time for what the clean-up itself has set going.
        Step(4, 0.3);
        Pool().CleaningUpMemory(true);
        Step(2);
    }
};

TEST_F(Leaving, AtAnyMomentLeavesNothingBehind)
{
    Lua("ZoFlockMan.GetInstance():GetRootObj()");
    Settle();
    std::size_t nodes = 0;
    int references = 0, soundings = 0;
    for (int round = 0; round < 100; ++round)
    {
        SCOPED_TRACE(round);
        Lua("Live()");
        // The map is left after 0 to 22 frames. As 23 is odd, the same number comes back with the
        // other parity: 5 frames fall on round 5, where the cut-scene runs on, and on round 28,
        // where it is stopped.
        Step(round % 23);
        // Counts how often the pond's sound was really held. Without the check after the loop, the
        // test would also pass if nothing had ever sounded.
        soundings += References("pond.ogg");
        if (round % 2 == 0) // else the cut-scene runs on to its end
            Lua("ZoReelixMan.Instance:StopCurSequencer()");
        Lua("ZoFlockMan.GetInstance():RemoveAllFlock() scene:UnLoadScene(false, 0)");
        // Looked at before another frame runs: unloading has to clear the keywords itself.
        ASSERT_TRUE(engine::RenderState::keywords.All().empty());
        Enter();
        // A cut-scene that was not stopped outlives the map and holds its files until it ends, so
        // the references can be counted only after this.
        ASSERT_TRUE(RunUntil([] { return Step(), !ZoReelixMan::Instance().SequencePath(); }));
        Settle();
        // The callback must have come exactly once a round, whether the cut-scene was stopped or
        // ran to its end.
        Lua("assert(ends == " + std::to_string(round + 1) + ", ends)");
        ASSERT_FALSE(ZoEngineRoot::ZoCamera()->IsSequenserCamera());
        ASSERT_EQ(engine::RenderState::sky->Float("_fogFactor"), 0);
        for (const char* file :
             {"storm.mat", "rain.prefab", "pond.ogg", "play.prefab", "hero.mod.bytes", "pet.mod.bytes"})
            ASSERT_EQ(References(file), 0) << file;
        // By now every length of stay from 0 to 22 frames has occurred once, so what is made on
        // first use exists. The 77 rounds after this one may add nothing; a single node lost in
        // each would show as 77 too many.
        if (round == 22) // the sound manager has made its sources by now
        {
            nodes = engine::Node::FindAllInWorld().size();
            references = AllReferences();
        }
    }
    EXPECT_GT(soundings, 50);
    EXPECT_EQ(engine::Node::FindAllInWorld().size(), nodes);
    EXPECT_EQ(AllReferences(), references);
}

TEST_F(Leaving, WhileItLoadsSpoilsNothingOfTheNextVisit)
{
    // Sixteen rounds pair 0 to 3 frames of loading with 0, 3, 6 or 9 frames after the unloading.
    // Round 7, for example, loads for 3 frames and then waits 3.
    for (int round = 0; round < 16; ++round)
    {
        SCOPED_TRACE(round);
        // Leaves the map that the fixture or the round before has entered, so that the load below
        // starts from nothing.
        Scene().UnLoadScene(false, 0);
        Scene().LoadScene(ScnLoadParam(Path("Scene/MapRes/town/town")));
        Step(round % 4);
        Scene().UnLoadScene(false, 0);
        Step(round / 4 * 3); // in which the scene may still come
        // A scene that arrives after it was given up must not become the current map.
        EXPECT_EQ(Scene().Sky(), nullptr);
        Enter();
        // Counts and positions together show that the objects were neither registered twice nor
        // left without their place in the new scene.
        EXPECT_EQ(Scene().GetScnObjDict(ScnObjType::SOT_DYNBUILDING)->size(), 2u);
        EXPECT_EQ(Scene().GetDynamicBuildingPosition("mill"), vec3(1, 2, 3));
        for (const auto& [id, patch] : *Scene().GetScnObjDict(ScnObjType::SOT_GRASS))
            EXPECT_NE(patch->GetPosition(), vec3(0));
    }
}

/// A line of the trace is one random thing that a script does to the map, and the frames after it.
TEST_F(LivingMap, EachVisitFindsItAsTheFirstOneDid)
{
    // The deeds are kept as Lua text so that the same string can be run and written to the trace.
    // Many take 0.1 s, and as few or no frames may follow, some are cut off halfway.
    constexpr const char* DEEDS[] = {
        "scene:ChangeDynamicBuildingMatProp('mill', {ZoMaterialProperty('_power', 0, 7, 0, 0, 0)}, 0.1)",
        "scene:DissolveDynamicBuilding('mill', 'Assets&Resources&storm.mat', 'Assets&Resources&rubble.tga', 0.1)",
        "scene:FadeDynamicBuilding('mill', false, 0.1)",
        "scene:SetDynamicBuildingVisible('mill', false)",
        "scene:SetDynamicBuildingPosition('mill', vec3(9, 9, 9))",
        "scene:SetLowQualityScene(true)",
        "scene.Sky:SetFog(true, Color(1, 0, 0, 1), 1, 2, 0.75, 0)",
        "scene.Sky:SetFog(true, Color(0, 1, 0, 1), 3, 4, 0.5, 0.1)",
        "scene.Sky:ResetFog(0.1, 0)",
        "scene.Sky:SetSkyMaterial(true, 'Assets&Resources&storm.mat')",
        "scene.Sky:SetSkyMaterial(false, '')",
        "scene.Sky:SetSceneColor(true, Color(1, 0, 0, 1), 0.1, 0)",
        "scene.Sky:SetRainGround(true)"};
    // The length is given because the image begins with a zero byte; without it the string would
    // be empty.
    files["rubble.tga"] = std::string("\0\0\2\0\0\0\0\0\0\0\0\0\1\0\1\0\x18\0abc", 21);
    Start();
    AssetHold storm; // another map's sky, which is to stay as it is
    storm.Load(Path("storm.mat"));
    // Adds to the nodes under the town what lies outside them, in the global render state and in
    // the storm material. A deed could spoil these without any node showing it.
    const auto look = [&storm]
    {
        Seen seen(*engine::Node::FindInWorld("town"));
        const engine::Fog& fog = engine::RenderState::fog;
        seen.Add("fog", fog.on);
        seen.Add("fog start", fog.start);
        seen.Add("sky", engine::RenderState::sky->Float("_fogFactor"));
        seen.Add("storm", storm.Get<engine::Material>()->Float("_fogFactor"));
        seen.Add("keywords", static_cast<double>(engine::RenderState::keywords.All().size()));
        return seen;
    };
    const Seen first = look();
    // The seed differs from run to run and is not printed, so the trace is the only way to repeat
    // a failure.
    std::mt19937 dice(std::random_device{}());
    std::string trace;
    for (int visit = 0; visit < 50; ++visit)
    {
        trace += "-- visit " + std::to_string(visit) + "\n";
        // Only every other visit has the skill event, so that the deeds are also tried without it.
        if (visit % 2 == 1)
            Scene().OnSkillAffectedEvent(engine::Make<ZoScnSkillAffectedObjParam>(50, 9, vec3(0)));
        for (auto deeds = dice() % 6; deeds > 0; --deeds)
        {
            const char* const deed = DEEDS[dice() % std::size(DEEDS)];
            const int frames = static_cast<int>(dice() % 9);
            trace += std::string(deed) + " Step(" + std::to_string(frames) + ")\n";
            Lua(deed);
            Step(frames);
        }
        Scene().UnLoadScene(false, 0);
        // Entering again after 0 to 2 frames also covers the case where something of the old visit
        // is still on its way.
        Step(static_cast<int>(dice() % 3));
        Enter();
        // The trace holds all visits so far, not just the last, since a deed from an earlier one
        // may be what shows here.
        ASSERT_EQ(look().DifferencesFrom(first), "") << trace;
    }
}

TEST_F(LivingMap, ASmallDeviceGoesThroughTheTransitionScene)
{
    Start();
    int transitions = 0;
    // An empty scene that only counts its loads. It refers to a local variable, which is why it is
    // taken out again at the end of the test.
    engine::Scenes::Register("Transition",
                             [&]
                             {
                                 ++transitions;
                                 return std::vector<engine::Ref<engine::Node>>();
                             });
    // With so little memory, each of the visits below goes through the transition scene before the
    // map.
    ZoEngineRoot::SetCacheLevelByMemory(1);
    Scene().UnLoadScene(false, 0);
    Scene().LoadScene(ScnLoadParam(Path("Scene/MapRes/town/town")));
    Scene().UnLoadScene(false, 0); // before the transition scene has come: the map must not follow it
    Step(10);
    EXPECT_EQ(Scene().Sky(), nullptr);
    // The transition scene still came once, although the visit was given up, but no map followed
    // it.
    EXPECT_EQ(transitions, 1);

    Enter();
    EXPECT_EQ(transitions, 2);
    // A single mill shows that the map itself was loaded once, not again for the visit that was
    // given up.
    EXPECT_EQ(CountNodes("mill"), 1);
    EXPECT_EQ(Scene().GetDynamicBuildingPosition("mill"), vec3(1, 2, 3));

    Scene().UnLoadScene(false, 0);
    ScnLoadParam param(Path("Scene/MapRes/town/town"));
    Scene().LoadScene(param);
    ASSERT_TRUE(RunUntil([&] { return transitions == 3; }));
    Scene().UnLoadScene(false, 0); // and comes again at once, so that the late map arrives before the transition scene
    Scene().LoadScene(param);
    // The data set is changed after the second LoadScene, while loading is under way. Once the map
    // is there, this later choice has to be the one in force.
    param.DataSet = 1;
    Scene().LoadScnDataAndCache(param);
    ASSERT_TRUE(RunUntil([] { return Scene().Sky() != nullptr; }));
    EXPECT_EQ(Scene().DatSet, 1u);
    engine::Scenes::Register("Transition", nullptr);
}

TEST_F(LivingMap, AScriptMayKeepTheFileOfTheRegions)
{
    // Region 4 has one event and region 5 none. Region 5 lies behind it, so it can be read
    // properly only if the script took exactly the bytes that belong to region 4.
    AddData("records.json",
            R"({"SDT_REGION": [{"ID": 4, "DatSet": [0], "LstStayRegionEvent": [{"EventType": "EVENT_TASK"}]},
                                               {"ID": 5, "DatSet": [0]}]})");
    Start();
    // Read takes three lists, each a count followed by its events, and keeps the file in a global,
    // so Lua still holds it when loading is over. The map is left at the end so that the next
    // visit loads anew.
    Lua(R"(events = 0
           function Read(id, file, version)
               kept = file
               for list = 1, 3 do
                   for i = 1, file:ReadInt32() do
                       assert(ZoScnRegionEvent.CreateEvent(file:ReadInt32()):LoadForClient(file, version))
                       events = events + 1
                   end
               end
           end
           scene:UnLoadScene(false, 0))");
    // Set between two visits, so the first load went without the script and only the next one goes
    // through Read.
    ZoScnDataRegion::luaLoadRegionEvent = [](std::uint32_t id, ZoBinaryFile* file, std::uint32_t version)
    {
        script::State::Main()->Globals().GetFunction("Read").Call(id, file, version);
        return true;
    };
    Enter();
    // The hook is static and would otherwise call into the script from later tests as well.
    ZoScnDataRegion::luaLoadRegionEvent = nullptr;
    // One event in all, and region 5 is there. Reading from the kept file must raise a Lua error.
    // The forced collection then drops the script's hold at once, so a mistake in who owns the
    // file shows in this test and not at some later time.
    Lua(R"(assert(events == 1 and scene:GetScnData(ScnDataType.SDT_REGION, 5))
           assert(not pcall(function() ZoScnRegionEventReq():Load(kept, 23) end)) -- it is closed
           kept = nil
           collectgarbage())");
}

TEST_F(LivingMap, APathEffectOfAWildIntervalIsOneLineAndGivesItsAssetBack)
{
    // The path is 100 long, and at an interval of 1e-7 it would need 1,000,000,000 points. The
    // effect has to be refused before it tries to make them.
    AddData("records.json", R"({
        "SDT_BEZIER": [{"ID": 3, "DatSet": [0], "DoNotSkip": true, "Points": [{"Pos": [0, 0, 0]}, {"Pos": [100, 0, 0]}],
                        "Segments": [{"HeadCtrl": [0, 0, 0], "TailCtrl": [100, 0, 0], "HeadIdx": 0, "TailIdx": 1}]}],
        "SDT_BEZIEREFFECT": [{"ID": 5, "DatSet": [0], "BezierID": 3, "EffectInterval": 1e-7,
                              "EffectPath": "Assets&Resources&rain.prefab"}]})");
    Start();
    ASSERT_TRUE(RunUntil([&] { return log.Count("the path effect 5 has too many points") > 0; }));
    // Taken while the refused effect still holds its asset. Checking for one fewer after the
    // unloading, and not for zero, leaves room for other holders.
    const int references = References("rain.prefab");
    Scene().UnLoadScene(false, 0);
    EXPECT_EQ(References("rain.prefab"), references - 1);
}

} // namespace
