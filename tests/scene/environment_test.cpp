/*
 * Drives the map's light, sky and shadow manager with ticks of chosen length and compares what
 * they write into the global render state with values worked out by hand. Each test starts the map
 * first, changes something through the object or through Lua, and then either updates that object
 * directly or steps whole frames when an asset has to load. The later parts of the tests take the
 * change back, unload the map or destroy a node, and check that the earlier state, asset
 * references and nodes are as they should be.
 */
#include "scene/livingmap.h"

#include "engine/physics/collider.h"
#include "engine/rendering/light.h"
#include "scene/environment/zolightman.h"
#include "scene/environment/zosky.h"
#include "scene/zoshadowmanager.h"

namespace
{

using engine::RenderState;
using Environment = LivingMap;

constexpr engine::Color SCENE_RED{1, 0, 0, 1};

/// What is read after each of so many ticks.
template <class Ticked, class Read>
void ExpectTicks(Ticked& ticked, float seconds, Read read, const std::vector<float>& values)
{
    // The update comes before the reading, so the first value is that after one tick. Time carries
    // over from one call to the next, which lets a test break into a running fade.
    for (std::size_t tick = 0; tick < values.size(); ++tick)
    {
        ticked.Update(seconds);
        EXPECT_NEAR(read(), values[tick], 1e-4f) << "tick " << tick + 1;
    }
}

TEST_F(Environment, LightFadesUnderADialogsLightAndTurnsWithTheSky)
{
    Start();
    ZoLightMan& light = Scene().LightMan();
    const std::string black = "Color(0, 0, 0, 1)", north = "vec3(0, 0, 1)";
    const std::string night =
        "BrascUtil.SetSceneLight(" + black + ", " + black + ", 1, " + north + ", " + north + ", " + black + ")";
    Lua(night);
    const auto shown = [] { return RenderState::values.Vector("_DiffuseColor").x; };
    // A tick shows the fade as it stood before that tick's time was added: 0 s of 2 gives 0, 0.5 s
    // gives 0.25. The tick that uses up the time goes straight to the end value.
    light.SetDiffuseColor(engine::WHITE, engine::WHITE, 2);
    ExpectTicks(light, 0.5f, shown, {0, 0.25f});
    light.SetUIDiffuseParam({0.1f, 0, 0, 1}, engine::BLACK, 1, {1, 0, 0});
    ExpectTicks(light, 0.5f, shown, {0.1f});
    // The map's fade has run on beneath the dialog's light. The covered third tick brought it to
    // 0.5, which shows at once; the fourth completes the 2 s and so gives 1, not 0.75.
    light.RecoverDiffuseParamFromUI();
    EXPECT_EQ(shown(), 0.5f);
    ExpectTicks(light, 0.5f, shown, {1, 1});

    // A turn of 90 about the y axis takes the sun from (0, 0, 1) to (1, 0, 0) in the shader value
    // only. The light's own node keeps facing north.
    light.SetRotateSky(true, {0, 1, 0}, 90, {}, 0);
    light.Update(1);
    EXPECT_LT(glm::distance(RenderState::values.Vector("G_SunDir"), engine::vec4(1, 0, 0, 0)), 1e-5f);
    EXPECT_TRUE(engine::Near(light.ScnLight()->GetTransform().Forward(), vec3(0, 0, 1)));
    // A dialog's direction is taken as given, so the comparison is exact: the turned sky must not
    // be applied to it.
    light.SetUIDiffuseParam(engine::WHITE, engine::BLACK, 1, {1, 0, 0});
    Lua(night); // falls on the map, unseen
    light.Update(1);
    EXPECT_EQ(RenderState::values.Vector("G_SunDir"), engine::vec4(1, 0, 0, 0));
    EXPECT_EQ(shown(), 1);

    Scene().UnLoadScene(false, 0);
    EXPECT_EQ(RenderState::values.Matrix("_rotateMat"), engine::mat4(1));
    // This call falls between two visits, and the next visit must still get its light.
    Lua(night);
    Enter();
    EXPECT_TRUE(light.ScnLight());
}

TEST_F(Environment, TintDipsAndFogFollowTheirTicks)
{
    Start();
    ZoSky& sky = *Scene().Sky();
    sky.SetSceneColor(true, SCENE_RED, 1, 0);
    // The tint's green goes from 1 to 0. The first tick does not move it yet, then come 0 s, 0.25
    // s and 0.5 s of the fade, and the last tick completes the second.
    ExpectTicks(sky, 0.25f, [] { return RenderState::values.Vector("_SceneColor").y; }, {1, 1, 0.75f, 0.5f, 0});
    // The turn is the share of the 2 s at which the value is at its lowest, 0.5. With 0.25 that is
    // at 0.5 s, and the remaining 1.5 s climb back: 0.5 + 0.5 * 0.5 / 1.5 = 0.66667 at 1 s. With 0
    // it only climbs, with 1 it only falls.
    for (const auto& [turn, values] : {std::pair<float, std::vector<float>>{0.25f, {1, 0.5f, 0.66667f, 0.83333f}},
                                       {0, {0.5f, 0.625f, 0.75f, 0.875f}},
                                       {1, {1, 0.875f, 0.75f, 0.625f}}})
    {
        sky.ChangeSceneColorFadeInOut(true, 2, turn);
        ExpectTicks(
            sky, 0.5f, [] { return RenderState::values.Float("_XPSceneColor"); }, values);
    }
    EXPECT_TRUE(RenderState::keywords.IsOn("SCENE_COLOR_ON"));

    sky.SetFog(true, engine::BLACK, 10, 50, 1, 1);
    EXPECT_EQ(RenderState::fog.start, 100) << "the next picture may come before the next tick";
    // From 100 to 10 within a second: 100 - 90 * 0.25 = 77.5, then 55, and the fourth tick lands
    // on the end value.
    ExpectTicks(sky, 0.25f, [] { return RenderState::fog.start; }, {100, 77.5f, 55, 10});
    EXPECT_EQ(RenderState::sky->Float("_fogFactor"), 1);
    sky.ResetFog(0, 1);
    ExpectTicks(sky, 0.5f, [] { return RenderState::fog.on; }, {1, 0});
}

TEST_F(Environment, TheFogLiesOverWhicheverSkyIsInForce)
{
    Start();
    ZoSky& sky = *Scene().Sky();
    const auto factor = [] { return RenderState::sky->Float("_fogFactor"); };
    const engine::Ref<engine::Material> own = RenderState::sky;
    // Set before Init, so that 0.25 is what this material has to show again whenever the fog no
    // longer lies on it.
    own->Float("_fogFactor", 0.25f);
    sky.Init();
    sky.SetFog(true, engine::BLACK, 10, 50, 0.75f, 1);
    ExpectTicks(sky, 0.25f, factor, {0.25f, 0.375f, 0.5f, 0.75f}); // from what is there

    sky.SetSkyMaterial(true, Path("storm.mat"));
    Step(3);
    const engine::Ref<engine::Material> storm = RenderState::sky;
    ASSERT_NE(storm, own);
    EXPECT_EQ(factor(), 0.75f);
    EXPECT_EQ(own->Float("_fogFactor"), 0.25f);
    // The fog changes while the storm is in force, so on the way back the own sky must get the new
    // 0.5, not the 0.75 it missed, and the storm its former 0.
    sky.SetFog(true, engine::BLACK, 10, 50, 0.5f, 0);
    sky.SetSkyMaterial(false, "");
    EXPECT_EQ(factor(), 0.5f);
    EXPECT_EQ(storm->Float("_fogFactor"), 0);
    Scene().UnLoadScene(false, 0);
    EXPECT_EQ(own->Float("_fogFactor"), 0.25f);
}

TEST_F(Environment, SkyAndRainGiveBackWhatTheyAskedFor)
{
    Start();
    ZoSky& sky = *Scene().Sky();
    const engine::Material* const own = RenderState::sky;
    // In turn: a material given up before it has loaded, one that comes into force, a file that is
    // no material, and one that leaves the own sky in place. Each must leave the reference count
    // as it was.
    for (const auto& [file, frames] : {std::pair{"storm.mat", 0}, {"storm.mat", 3}, {"note.txt", 3}, {"sky.mat", 3}})
    {
        const int before = References(file);
        sky.SetSkyMaterial(true, Path(file));
        Step(frames);
        EXPECT_EQ(RenderState::sky.Get() != own, file == std::string("storm.mat") && frames > 0);
        sky.SetSkyMaterial(false, "");
        Step(3);
        EXPECT_EQ(RenderState::sky.Get(), own) << file;
        EXPECT_EQ(References(file), before) << file;
    }
    // A file that cannot be found must not keep the next request from working.
    sky.SetSkyMaterial(true, Path("none.mat")), Step(3);
    sky.SetSkyMaterial(true, Path("storm.mat")), Step(3);
    EXPECT_NE(RenderState::sky.Get(), own);

    const auto walker = engine::Node::New();
    walker->GetTransform().Position({5, 0, 0});
    const auto rain = [&](bool on) { sky.SetRaining(on, Path("rain.prefab"), &walker->GetTransform(), false); };
    rain(true), rain(false), Step(3);
    EXPECT_EQ(References("rain.prefab"), 0);
    for (int round = 0; round < 2; ++round) // the second after somebody has destroyed it
    {
        // Asking twice must still give one reference. The node is then destroyed without the sky
        // being told, so the next round shows whether the sky notices and makes a new one.
        rain(true), rain(true), Step(3);
        const std::vector<engine::Node*> all = engine::Node::FindAllInWorld();
        const auto node = std::ranges::find_if(all, [](auto* one) { return one->Name().starts_with("Rain"); });
        ASSERT_NE(node, all.end());
        EXPECT_EQ((*node)->GetTransform().Position().x, 5);
        EXPECT_EQ(References("rain.prefab"), 1);
        engine::DestroyNow(*node);
    }
}

TEST_F(Environment, ShadowsAreThereAgainAfterARestart)
{
    Start();
    ZoShadowManager& shadows = ZoShadowManager::GetInstance();
    shadows.Destroy();
    // The reference from before Destroy is used on, so the manager object itself has to outlive
    // that call.
    shadows.OnEnterScene(true);
    EXPECT_TRUE(shadows.IsShowShadow());
}

TEST_F(Environment, TheShadowPlaneStandsUnderItsModelAndOutlivesIt)
{
    Start();
    const auto stage = engine::Node::New();
    stage->GetTransform().Position({1, 2, 3});
    ZoShadowManager& shadows = ZoShadowManager::GetInstance();
    shadows.ShowShadowPlane(true, &stage->GetTransform());
    // The position is an offset from the model: (1, 2, 3) + (0, -1, 0) = (1, 1, 3).
    shadows.SetShadowPlanePosition({0, -1, 0}, true);
    Step();
    const engine::Ref<engine::Node> plane = engine::Node::FindInWorld("_ShadowReceiverPlane");
    EXPECT_EQ(plane->GetTransform().Position(), vec3(1, 1, 3));
    EXPECT_EQ(plane->Get<engine::Collider>(), nullptr);
    shadows.ShowShadowPlane(false, nullptr);
    EXPECT_FALSE(plane->IsActiveItself());

    shadows.ShowShadowPlane(true, &stage->GetTransform());
    engine::DestroyNow(stage); // a dialog that forgets to put it away
    shadows.ShowShadowPlane(true, nullptr);
    // One plane means that it neither went down with the stage nor was made a second time.
    EXPECT_EQ(CountNodes("_ShadowReceiverPlane"), 1);
}

} // namespace
