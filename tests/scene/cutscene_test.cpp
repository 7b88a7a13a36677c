/*
 * Plays cut-scenes from prefabs written as JSON and checks what the game shows and what the script
 * hears. The fixture lays down the files, starts the map and gives the script a function Play,
 * whose callbacks append words to the global heard; Heard takes that text and empties it. A
 * cut-scene loads its parts, reports loaded, starts, runs its events by time and reports over.
 * Tests move it with Tick on the player alone or with Step on the whole game.
 */
#include "scene/livingmap.h"

#include "camera/postfx/legacy/heatdistortion.h"
#include "camera/postfx/legacy/sepiatone.h"
#include "camera/postfx/zosequencerdissolvefeature.h"
#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/pipeline.h"
#include "engine/sequence/sequence.h"
#include "engine/sound/audiolistener.h"
#include "frame/zoluamain.h"
#include "rendering/keepingdevice.h"
#include "scene/cutscene/zoreelixman.h"
#include "scene/zoshadowmanager.h"
#include "ui/tools/zouitools.h"

namespace
{

/// The script's `Play(file, how)` notes in `heard` what it is told.
class CutScene : public LivingMap
{
protected:
    CutScene()
    {
        // a and b last 1 second and begin with the camera of their child Eye. The parts below
        // PreLoad are loaded first, and the script hears "part" for each of the three, although
        // hero is there twice.
        Json play = Json::parse(R"({"components": [
            {"type": "Sequence", "length": 1, "startCamera": {"node": "Eye"}, "observer": {"node": "Eye"}},
            {"type": "SequenceShadowRadius", "radius": [[0, 3]], "duration": 0.5},
            {"type": "SequenceSepia", "affected": {"node": "Eye"}}],
            "children": [{"name": "Eye", "position": [0, 0, 8], "components": [{"type": "Camera"}]}, {"name": "PreLoad"}]})");
        for (const char* model : {"hero", "pet", "hero"})
            play["children"][1]["children"].push_back(
                {{"name", "Part"},
                 {"components", {{{"type", "PreLoadMod"}, {"ModPath", Path(model) + ".mod.bytes"}}}}});
        for (const std::string name : {"a", "b"})
        {
            play["name"] = name;
            files[name + ".prefab"] = play.dump();
        }
        // Has no camera at all, so it shows what happens when there is none to switch or glide to.
        files["blind.prefab"] = R"({"name": "blind", "components": [{"type": "Sequence", "length": 1}]})";
        // The heat events run from 0 to 0.5 and from 0.5 to 1.5, so they meet; the sepia events
        // run from 0 to 0.5 and from 0.25 to 1.5, so they overlap.
        files["desert.prefab"] = R"({"name": "desert", "components": [{"type": "Sequence", "length": 2},
            {"type": "SequenceHeatDistortion", "duration": 0.5}, {"type": "SequenceSepia", "duration": 0.5},
            {"type": "SequenceHeatDistortion", "time": 0.5, "duration": 1},
            {"type": "SequenceSepia", "time": 0.25, "duration": 1.25}, {"type": "Camera"}]})";
        files["shader/ImageEffect/SequencerDissolve.shader"] = files["plain.shader"];
        // Dissolves from One to Other during the first second, but cuts back to One at 0.5.
        files["talk.prefab"] = R"({"name": "talk", "components": [
            {"type": "Sequence", "length": 2, "startCamera": {"node": "One"}},
            {"type": "SequenceDissolve", "affected": {"node": "Other"}, "duration": 1},
            {"type": "SequenceCut", "affected": {"node": "One"}, "time": 0.5}],
            "children": [{"name": "One", "components": [{"type": "Camera"}, {"type": "AudioListener"}]},
                         {"name": "Other", "components": [{"type": "Camera"}, {"type": "AudioListener"}]}]})";
        files["wheel.anim"] =
            R"({"wrapMode": "Loop", "tracks": [{"channel": "Position", "times": [0, 1], "values": [4, 0, 0, 8, 0, 0]}]})";
        files["mill.prefab"] = R"({"name": "mill", "components": [{"type": "Sequence", "length": 3},
            {"type": "SequenceClip", "clip": {"asset": "Assets/Resources/wheel.anim"}}]})";
        files["gate.prefab"] = R"({"name": "gate", "components": [{"type": "Sequence", "length": 1},
            {"type": "SequenceRegion", "region": 7, "time": 0.2},
            {"type": "SequenceRegion", "region": 7, "isEnter": false, "time": 0.8}]})";
        files["bell.ogg"] = files["wind.ogg"] = "a sound";
        // The bell has no duration and lasts as long as the cut-scene; the wind loops but ends
        // after 1 second.
        files["bell.prefab"] = R"({"name": "bell", "components": [{"type": "Sequence", "length": 2},
            {"type": "SequenceSound", "sound": "Assets&Resources&bell.ogg", "volume": 0.5},
            {"type": "SequenceSound", "sound": "Assets&Resources&wind.ogg", "loop": true, "duration": 1}]})";
        Start();
        // The table how is optional: blend in seconds, async for a load that goes on after the
        // call, keep to leave the one before on the screen until the new one starts, and loaded
        // and over as further callbacks. Told notes its word before it runs the callback, so the
        // word is there even when the callback fails.
        Lua(R"(heard, player = "", ZoReelixMan.Instance
               local function Note(what) heard = heard .. what .. " " end
               player:Init(function() Note("part") end, function() Note("started") end)
               function Play(file, how)
                   how = how or {}
                   local function Told(what) return function() Note(what .. ":" .. file) if how[what] then how[what]() end end end
                   player:PlaySequencer("Assets&Resources&" .. file .. ".prefab", how.blend or 0, false, not how.async,
                       Told("over"), false, nil, Told("loaded"), how.keep or false)
               end)");
    }

    static ZoReelixMan& Player() { return ZoReelixMan::Instance(); }
    // Takes the text away, so the next call returns just what came after this one.
    static std::string Heard()
    {
        const auto text = script::State::Main()->Globals().Get<std::string>(std::string("heard"));
        Lua("heard = ''");
        return text;
    }
    // Three frames give nodes and assets time to go. Neither a node of a or b nor a reference to
    // their prefabs may remain, and the main camera must be the active one again.
    static void ExpectNothingLeft()
    {
        Step(3);
        EXPECT_EQ(CountNodes("a") + CountNodes("b"), 0);
        EXPECT_EQ(References("a.prefab") + References("b.prefab"), 0);
        EXPECT_FALSE(Player().IsPlaying());
        EXPECT_EQ(ZoEngineRoot::ZoCamera()->GetCurActiveCamera(), ZoEngineRoot::ZoCamera()->MainCamera());
    }
};

TEST_F(CutScene, PlaysOnceAndGivesTheCameraBack)
{
    const float radius = ZoShadowManager::GetInstance().ShowShadowRadius();
    Lua("Play('a')");
    // Without async the whole load happens inside Play, so the words are there before a frame has
    // run.
    EXPECT_EQ(Heard(), "part part part loaded:a started ");
    ASSERT_NE(Player().ActiveCamera(), nullptr);
    EXPECT_EQ(ZoEngineRoot::ZoCamera()->GetCurActiveCamera(), Player().ActiveCamera());
    EXPECT_EQ(ZoEngineRoot::ZoCamera()->GetCameraIncludeSeq(), Player().ActiveCamera());
    EXPECT_EQ(Player().ActiveCamera()->cullingMask, ~(1u << 16 | 1u << 19));
    Player().Tick(0.8f);
    Player().Tick(0.5f);
    // The two ticks add up to 1.3, past the length of 1, yet the time is 0.533: a long tick does
    // not count in full.
    EXPECT_FLOAT_EQ(Player().GetCurSequencer()->RunningTime(), 0.533f);
    // The event for the radius ended at 0.5, but its 3 stays until the cut-scene is over and the
    // old value returns.
    EXPECT_EQ(ZoShadowManager::GetInstance().ShowShadowRadius(), 3);
    EXPECT_NE(Player().ActiveCamera()->Get<SepiaTone>(), nullptr); // without a duration it lasts to the end
    Player().Tick(0.5f);
    EXPECT_EQ(Heard(), "over:a ");
    EXPECT_EQ(ZoShadowManager::GetInstance().ShowShadowRadius(), radius);
    ExpectNothingLeft();
}

TEST_F(CutScene, AScreenshotTakesItsCameraWhileThatIsActive)
{
    engine::KeepingDevice::Start();
    const engine::Camera* drawn = nullptr;
    // Keeps the first camera drawn after shoot has cleared the pointer; later ones in the same
    // shot do not replace it.
    engine::Pipeline::beginCamera +=
        [&drawn](engine::RenderContext&, engine::Camera& camera) { drawn = drawn ? drawn : &camera; };
    const auto shoot = [&drawn]
    {
        drawn = nullptr;
        ZoUITools::GetScreenShotByCaptureScreen(false, true, nullptr, 4, 4);
        return drawn;
    };
    Lua("Play('a')");
    EXPECT_EQ(shoot(), Player().ActiveCamera());
    // With the camera of the cut-scene switched off, the shot must fall back on the main one,
    // though the cut-scene goes on.
    Player().ActiveCamera()->GetNode()->Activate(false);
    EXPECT_EQ(shoot(), ZoEngineRoot::ZoCamera()->MainCamera());
    // The handler refers to the local variable drawn, so it must go before the test ends.
    engine::Pipeline::beginCamera.Clear();
    engine::Device::Current(nullptr);
}

TEST_F(CutScene, AnEffectLastsThroughEventsThatMeetOrOverlap)
{
    Lua("Play('desert')");
    const engine::Node* const eye = Player().GetCurSequencer()->GetNode();
    // Now at 1.0, inside both second events: the end of a first event must not take away the
    // effect that the second still needs.
    Step(4, 0.25);
    EXPECT_NE(eye->Get<HeatDistortion>(), nullptr);
    EXPECT_NE(eye->Get<SepiaTone>(), nullptr);
    // At 1.75 the events are over, while the sequence of 2 seconds still runs.
    Step(3, 0.25);
    EXPECT_TRUE(!eye->Get<HeatDistortion>() && !eye->Get<SepiaTone>());
}

TEST_F(CutScene, AClipMovesThingsFromTheFirstFrameOnAndMayLoop)
{
    Lua("Play('mill')");
    const engine::Transform& wheel = Player().GetCurSequencer()->GetTransform();
    // No frame has run yet, but the clip has already set its first value.
    EXPECT_EQ(wheel.LocalPosition().x, 4);
    Step(6, 0.25);
    // After 1.5 seconds the loop is halfway through its second round: 4 + 0.5 * (8 - 4) = 6.
    EXPECT_FLOAT_EQ(wheel.LocalPosition().x, 6);
}

TEST_F(CutScene, ACutBackDuringADissolveIsSeenAndHeard)
{
    Lua("Play('talk')");
    Step(1, 0.25);
    EXPECT_EQ(ZoSequencerDissolveFeature::targetCam.Get(), Player().ActiveCamera());
    // The cut comes at 0.5, halfway through the dissolve. One must then draw without a target of
    // its own, and the listener must change with the camera.
    Step(1, 0.25);
    EXPECT_EQ(Player().ActiveCamera()->Name(), "One");
    EXPECT_EQ(Player().ActiveCamera()->Target(), nullptr);
    EXPECT_EQ(engine::AudioListener::Current()->GetNode()->Name(), "One");
}

TEST_F(CutScene, GlidesInFromTheGamesCamera)
{
    ZoEngineRoot::ZoCamera()->MainPosition({0, 0, 4});
    // The observer node Eye is placed at z 12 instead of its own 8, and the blend leads there from
    // the main camera at 4.
    Lua("player:SetObserverPositionAndRotation(vec3(0, 0, 12), quat(0, 0, 0, 1)) Play('a', {blend = 1})");
    // The first tick shows the starting point; after it, each 0.25 of the 1 second adds a quarter
    // of the way of 8, which is 2.
    for (const float z : {4, 6, 8, 10, 12})
    {
        // Pausing and resuming during the glide must not set the sequence going early.
        Lua("player:PauseCurSequencer() player:ResumeCurSequencer()");
        EXPECT_FALSE(Player().GetCurSequencer()->IsPlaying());
        Player().Tick(0.25f);
        EXPECT_NEAR(Player().ActiveCamera()->GetTransform().Position().z, z, 1e-4f);
    }
    EXPECT_TRUE(Player().GetCurSequencer()->IsPlaying());
    // There is no camera to glide to, so the sequence plays at once in spite of the blend.
    Lua("Play('blind', {blend = 1})");
    EXPECT_TRUE(Player().GetCurSequencer()->IsPlaying());
}

TEST_F(CutScene, TheScriptAlwaysHearsOfTheEnd)
{
    // Each pair is a script and the words it leaves in heard. The end is also told for a file that
    // is missing, a prefab without a sequence, a stop during loading and a request that the next
    // one overtakes. In the last story the end of blind asks for a, and the request for missing
    // then overtakes a before it has loaded, so a hears of its end as well.
    const std::pair<const char*, const char*> stories[] = {
        {"Play('missing')", "over:missing "},
        {"Play('missing', {async = true})", "over:missing "},
        {"Play('rain', {async = true})", "over:rain "},
        {"Play('a', {async = true}) player:StopCurSequencer()", "over:a "},
        {"Play('a', {loaded = function() player:StopCurSequencer() end})", "part part part loaded:a over:a "},
        {"Play('blind', {loaded = function() error('oops') end})", "loaded:blind started over:blind "},
        {"Play('blind') Play('a', {async = true, keep = true}) player:StopCurSequencer()",
         "loaded:blind started over:blind over:a "},
        {"Play('blind', {over = function() Play('a') end}) player:StopCurSequencer() assert(player:IsPlaying())",
         "loaded:blind started over:blind part part part loaded:a started over:a "},
        {"Play('blind', {over = function() Play('a', {async = true}) end}) Play('missing')",
         "loaded:blind started over:blind over:a over:missing "},
    };
    for (const auto& [script, told] : stories)
    {
        SCOPED_TRACE(script);
        Lua(script);
        Step(8, 0.25);
        EXPECT_EQ(Heard(), told);
        ExpectNothingLeft();
        EXPECT_EQ(CountNodes("blind"), 0);
    }
    // The message comes from rain: a and blind have a sequence, and missing is played more than
    // once.
    EXPECT_EQ(log.Count("the cut-scene has no sequence"), 1);
}

TEST_F(CutScene, TriggersItsRegionsAlsoWhenItIsSkipped)
{
    ZoLuaMain::CreateInstance();
    script::State::Main()->Start();
    Lua(R"(hotfix("ZoLuaMain.TrigerRegionEvent", 3, function(_, region, isEnter)
               heard = heard .. (isEnter and "enter" or "leave") .. region .. " "
               if react then react(isEnter) end
           end))");
    // A stop at once comes before both events, and a stop after 0.4 falls between enter at 0.2 and
    // leave at 0.8. Either way the script must get both, once and in order, before it hears of the
    // end.
    for (const char* script : {"", "player:StopCurSequencer()", "player:Tick(0.4) player:StopCurSequencer()"})
    {
        Lua(std::string("Play('gate') ") + script);
        Step(8, 0.25);
        EXPECT_EQ(Heard(), "loaded:gate started enter7 leave7 over:gate ") << script;
    }
    // Here the stop comes from inside the events themselves, which must not make one fire twice or
    // repeat the end.
    Lua("react = function() player:StopCurSequencer() end Play('gate')");
    Step(8, 0.25);
    EXPECT_EQ(Heard(), "loaded:gate started enter7 leave7 over:gate ");
    // The last event starts the next one, for which this one stays on the screen when it has come to its end.
    Lua("react = function(isEnter) if not isEnter then Play('blind', {async = true, keep = true}) end end Play('gate')");
    Step(12, 0.25);
    EXPECT_EQ(Heard(), "loaded:gate started enter7 leave7 over:gate loaded:blind started over:blind ");
    ExpectNothingLeft();
    ZoLuaMain::ReleaseInstance();
}

TEST_F(CutScene, ItsSoundsEndWithTheirEventOrWithIt)
{
    script::State::Main()->Start();
    // The two hotfixes take the place of playing and stopping. Playing notes file and volume and
    // returns the HashCode of the request as the id, by which stopping finds the file name again.
    Lua(R"(local names = {}
        hotfix('ZoAudioMan.PlaySound(const ZoAudioParam&)', 3, function(_, request)
            names[request.HashCode] = request.ResPathName:match("%a+.ogg")
            heard = heard .. names[request.HashCode] .. request.Volume .. " "
            return request.HashCode
        end)
        hotfix('ZoAudioMan.StopSound(int32_t, int32_t)', 3, function(_, _, id)
            heard = heard .. "-" .. names[id] .. " "
        end)
        Play('bell'))");
    Step(2, 0.25);
    EXPECT_EQ(Heard(), "loaded:bell started bell.ogg0.5 wind.ogg1 ");
    // At 1.5 seconds the event of the wind is over, while the bell goes on until the cut-scene is
    // stopped.
    Step(4, 0.25);
    EXPECT_EQ(Heard(), "-wind.ogg ");
    Lua("player:StopCurSequencer()");
    EXPECT_EQ(Heard(), "-bell.ogg over:bell ");
}

TEST_F(CutScene, TheOneBeforeStaysUntilTheNextHasStarted)
{
    Lua("Play('a')");
    engine::Camera* const camera = Player().ActiveCamera();
    // The next one is replaced twice: while it is only asked for, and while its characters load.
    Lua("Play('b', {async = true, keep = true}) Play('b', {async = true, keep = true})");
    ASSERT_TRUE(RunUntil([] { return Player().GetCurSequencer()->Name() == "b"; }));
    ASSERT_FALSE(Player().IsPlaying());
    EXPECT_EQ(CountNodes("b"), 0); // nothing of it is seen yet
    Lua("Play('b', {async = true, keep = true})");
    EXPECT_EQ(CountNodes("a"), 1);
    EXPECT_EQ(References("a.prefab"), 1);
    EXPECT_TRUE(Player().IsLastSequencerCamera(camera));
    EXPECT_EQ(ZoEngineRoot::ZoCamera()->GetCurActiveCamera(), camera); // which keeps its glow
    EXPECT_NE(camera->Get<SepiaTone>(), nullptr);
    const auto isPlaying = []
    {
        Step(1); // its characters load one after another, by the clock
        return Player().IsPlaying();
    };
    ASSERT_TRUE(RunUntil(isPlaying));
    Step(1);
    // One node and one reference, although b was asked for four times: the requests that were
    // replaced have left nothing behind.
    EXPECT_EQ(CountNodes("b") + References("b.prefab"), 2);
    EXPECT_EQ(CountNodes("a") + References("a.prefab"), 0);
    EXPECT_EQ(ZoEngineRoot::ZoCamera()->GetCurActiveCamera(), Player().ActiveCamera());

    Lua("Play('a', {async = true, keep = true})");
    // Drops the words heard so far, so that the last check sees what destroying the root in the
    // middle of a load tells the script, which is nothing.
    Heard();
    ZoEngineRoot::DestroyRoot();
    engine::Frame::Run(0.02);
    EXPECT_EQ(CountNodes("b"), 0);
    EXPECT_EQ(Heard(), "");
}

} // namespace
