/*
 * Gives the game's camera orders through Lua or the rig, runs frames, and then looks at what the
 * engine was left with: the lens, the nodes below it, global shader values and log lines. Some
 * results must be there as soon as the order returns and others after a frame, so where a step
 * stands, or is absent, is part of what is tested. Shader values, keywords and script fixes are
 * global and not part of a camera, which is why several tests check that they are gone again.
 */
#include "camera/draxcamerashakecomponent.h"
#include "camera/rig.h"
#include "camera/zodichroismlight.h"
#include "camera/zoshakealgorithm.h"
#include "engine/input/screen.h"
#include "engine/rendering/post/posteffects.h"
#include "script/hotfix.h"
#include "world/geometry/aabb.h"

namespace
{

using engine::vec3;

struct GameCamera : CameraRig
{
    // The one bundle holds a bare quad, which the test of attached effects loads.
    GameCamera() { Begin({{"effects", {{{"quad.prefab", R"({"name": "quad"})"}}}}}); }

    static void ExpectNear(const vec3& is, const vec3& wanted)
    {
        // A position that is NAN fails here as well, since no comparison with it is true.
        EXPECT_LT(glm::distance(is, wanted), 1e-3) << is.x << " " << is.y << " " << is.z;
    }
    static vec3 Global(const char* name) { return engine::RenderState::values.Vector(name); }
};

TEST_F(GameCamera, TakesOverFromTheScenesOwnAndLeavesNothingBehind)
{
    EXPECT_EQ(std::tuple(Lens().nearPlane, Lens().farPlane, Lens().fieldOfView, Lens().depth, Lens().cullingMask),
              std::tuple(1.0f, 2000.0f, 50.0f, -1.0f, 0x6FF8FF7Fu));
    const auto other = engine::Node::New("of the scene");
    other->Tag("MainCamera");
    other->Add<engine::Camera>();
    // Here the root looks at the new scene: the camera tagged as main in it is switched off, and
    // the rig's own lens stays the main one.
    ZoEngineRoot::Root()->OnLevelWasLoaded();
    EXPECT_FALSE(other->IsActive());
    EXPECT_EQ(engine::Camera::Main(), &Lens());

    // Sets up everything that hangs outside the camera itself, so that the teardown has something
    // to leave behind: the relative object, the sky camera and a looping shake.
    Lua("camera:GetEntityRelativeObj() camera:SetCullAndDistance(true, 100) camera:CameraShake(900, 0, 0, 1, 0, true, "
        "true)");
    ZoEngineRoot::DestroyRoot();
    engine::Frame::Run(0.02);
    for (const char* name : {"MainCamera", "camera", "_Volume", "skyCam", "cam_anim_relative_obj"})
        EXPECT_FALSE(engine::Node::FindInWorld(name)) << name;
    // This table is static and would otherwise keep effects of a root that is gone.
    EXPECT_TRUE(ZoImageEffect::CAMERA_IMAGE_EFFECT_DIC.empty());
    // Scripts may still hold the camera after the root has gone. Setting is then without effect
    // and reading gives 0, nil or false, so Far is 0 although 5 was just assigned.
    Lua(R"(
        camera.Far, camera.Fov, camera.MainPosition = 5, 5, vec3(1, 1, 1)
        camera:CameraShake(900, 0, 0, 1, 0, true, true)
        camera:SetCameraTextureEffect(true, "x")
        assert(camera.Far == 0 and not camera.ImageEffect and not camera:IsCameraShakeEnable())
        assert(not fx:SetBloom(true) and not fx:TimeWalk(true) and not ZoEngine.ZoEngineUtil.IsAllowMSAA()))");
}

TEST_F(GameCamera, LayersWaitWhileTheViewIsHidden)
{
    Lua("ZoEngine.ZoEngineUtil.SetCullBySetting(true, 40, 0, 20, 30, 50) camera:SetLayerCullDistances(25, 0) "
        "assert(camera:GetLayerCullDistances()[26] == 40)");
    // The two distances of 0 given above show up as two layers missing from the mask, 25 and 30.
    EXPECT_EQ(Lens().cullingMask, 0x6FF8FF7Fu & ~(1u << 25 | 1u << 30));
    EXPECT_EQ(Lens().CullDistances()[27], 30);

    // All of this happens while the mask must stay 0. The new mask is kept aside and comes out
    // when the view is shown again.
    Lua("camera:SetMainCamShowByLayer(false) camera:InitCamLayers() ZoEngine.ZoEngineUtil.SetCullLayer(32 + 7, true) "
        "camera:SetLayerCullDistances(32 + 16, 5) camera:SetLayerCullDistances(-1, 5)");
    EXPECT_TRUE(Lens().cullingMask == 0 && !Lens().PipelineData()->postProcessing);
    Lua("camera:SetMainCamShowByLayer(true)");
    // The starting mask with bit 7 added: layer 32 + 7 wraps round to 7, and bits 25 and 30 are
    // back because the layers were set up anew. For distances, 32 + 16 and -1 are refused instead,
    // with one log line each.
    EXPECT_TRUE(Lens().cullingMask == 0x6FF8FFFFu && Lens().PipelineData()->postProcessing);
    EXPECT_EQ(log.Count("there is no layer"), 2);
}

TEST_F(GameCamera, CullingByDistanceGivesShadersTheSky)
{
    engine::Screen::Resize(1920, 1080);
    // The sky is drawn at half the screen's size at level 3 and at a sixteenth at level 1, where
    // 1080 / 16 = 67.5 is cut to 67.
    for (const auto& [memory, width, height] : {std::tuple(3, 960, 540), {1, 120, 67}})
    {
        ZoEngineRoot::MemoryLevel(memory);
        Lua("ZoEngine.ZoEngineUtil.SetCameraCullAndDistance(true, 500)");
        const engine::Ref<engine::Texture> sky = engine::RenderState::values.Texture("_skyTex");
        ASSERT_TRUE(sky && engine::RenderState::keywords.IsOn("CULL_BLEND_ON"));
        EXPECT_EQ(std::pair(sky->Width(), sky->Height()), std::pair(width, height));
        // Blending starts 40 before the culling distance, 500 - 40 = 460, and the last value is 1
        // / 40, which saves the shader a division.
        ExpectNear(Global("_cullBlendRange"), {460, 500, 0.025f});

        Lua("camera:SetCullAndDistance(false, 500) assert(camera.Far == 3000)");
        Step();
        // A Ref to a destroyed object tests false, so this shows that the texture itself is gone
        // although the test still refers to it.
        EXPECT_FALSE(sky || engine::RenderState::keywords.IsOn("CULL_BLEND_ON") || Lens().GetNode()->Find("skyCam"));
    }
}

TEST_F(GameCamera, ACutScenesCameraIsActiveAndGetsTheBloom)
{
    const auto node = engine::Node::New("cut-scene");
    const engine::Ref<engine::Camera> cut = node->Add<engine::Camera>();
    // Set before the cut-scene's camera is known, so the camera has to take the value over when it
    // arrives.
    Lua("fx:SetBloomSettings(true, 2)");
    Rig().CameraForSeq(cut);
    EXPECT_EQ(node->GetBelow<engine::Volume>()->Profile()->Get<engine::Bloom>()->intensity.value, 2);
    Lua("camera:SetCurActiveCameraType(2, true) camera:SetCurActiveCameraType(3, true) "
        "camera:SetCurActiveCameraType(2, false)");
    // Type 2 was switched off last and 3 is still on, which leaves the cut-scene's camera active.
    // Once that is disabled, the main lens takes its place.
    EXPECT_EQ(Rig().GetCurActiveCamera(), cut.Get());
    cut->Enable(false);
    EXPECT_EQ(Rig().GetCurActiveCamera(), &Lens());

    // The old volume is still a child until the frame ends. Taking it for the new one would leave
    // the camera with none after the step, and forgetting it would leave two.
    Rig().CameraForSeq(nullptr);
    Rig().CameraForSeq(cut); // in the frame in which its old volume goes
    Step();
    EXPECT_EQ(node->ChildCount(), 1);
    Rig().CameraForSeq(nullptr);
    Step();
    EXPECT_EQ(node->ChildCount(), 0);
}

TEST_F(GameCamera, ShakesEndWhereTheyBegan)
{
    const engine::Transform& node = Lens().GetTransform();
    Lua("camera:CameraShake(10000, 46, CameraShakeType.UpAndDown, 1, 0.2, false, true)");
    // The upward swing stays at 1 while the downward one shrinks from 0.8 to 0.4 to nothing, which
    // ends the shake after 0.3 s, long before its 10000 ms are over.
    for (const float y : {1.0f, -0.8f, 1.0f, -0.4f, 1.0f, 0.0f})
    {
        Step(1, 0.05);
        ExpectNear(node.LocalPosition(), {0, y, 0});
    }
    EXPECT_FALSE(Rig().IsCameraShakeEnable());

    for (const char* stop : {"camera:StopCameraShake()", "camera:CameraShake(0, 0, 0, 0, 0, false, false)"})
    {
        Lua("camera:CameraShake(200, 10, 0, 1, 0, true, true)");
        // 22 steps of 0.05 s are 1.1 s, more than five rounds of 200 ms, so it is looping that
        // keeps the shake going.
        Step(22, 0.05);
        EXPECT_TRUE(Rig().IsCameraShakeEnable());
        Lua(stop);
        Step();
        // Compared exactly, since a small rest from each shake would add up to a drift.
        EXPECT_TRUE(!Rig().IsCameraShakeEnable() && node.LocalPosition() == vec3(0)) << stop;
    }

    auto& ofDialogs = *engine::Node::New("dialogs")->Add<DraxCameraShakeComponent>();
    ofDialogs.BeginShake({1000, 10, CameraShakeType::LeftAndRight, 2, 0, true});
    Step();
    ExpectNear(ofDialogs.GetTransform().Position(), {2, 0, 0});
    ofDialogs.Enable(false);
    // No frame runs between disabling and this check: the component puts its node back at once.
    EXPECT_EQ(ofDialogs.GetTransform().Position(), vec3(0));
}

TEST_F(GameCamera, AShakeGoesWithTheCamera)
{
    const engine::Transform& node = Lens().GetTransform();
    Lua("camera:CameraShake(500, 10, CameraShakeType.UpAndDown, 1, 0, false, true)");
    for (int i = 0; i < 5; ++i)
    {
        Step(1, 0.05);
        // Moves the camera in the middle of a shake, the way a script that follows the hero would.
        // If the position read here contained the shake's offset, it would be written back as a
        // place and y would no longer be exactly 1 or -1.
        Lua("camera:SetCameraPosition(camera:GetCameraPosition() + vec3(1, 0, 0))");
        EXPECT_EQ(std::abs(node.Position().y), 1);
    }
    Step(10, 0.05);
    ExpectNear(node.Position(), {5, 0, 0});

    const auto other = engine::Node::New("other");
    Rig().MainCamera(other->Add<engine::Camera>());
    // The shake belongs to whichever camera is the main one now, so the new one moves and the old
    // one stays at 5.
    Lua("camera:CameraShake(500, 10, CameraShakeType.UpAndDown, 1, 0, false, true)");
    Step(1, 0.05);
    EXPECT_EQ(std::abs(other->GetTransform().Position().y), 1);
    ExpectNear(node.Position(), {5, 0, 0});
}

TEST_F(GameCamera, AFixSeesEachRoundOfALoopingShake)
{
    Lua(R"(rounds = 0
           for _, class in ipairs({"ZoCameraShakeComponent", "DraxCameraShakeComponent"}) do
               hotfix(class .. ".BeginShake", 2, function() rounds = rounds + 1 end)
           end
           camera:CameraShake(200, 10, 0, 1, 0, true, true))");
    const ZoShakeParam looping{200, 10, CameraShakeType::LeftAndRight, 2, 0, true};
    engine::Node::New("dialogs")->Add<DraxCameraShakeComponent>()->BeginShake(looping);
    Step(3, 0.1);
    // Two shakes of 200 ms each begin once and begin again once within 0.3 s, which makes 4. The
    // count is the assert's message, so a failure shows it.
    EXPECT_NO_THROW(Lua("assert(rounds == 4, rounds)"));
    // The fixes are static and would still count in later tests.
    script::HotFix::Clear();
}

TEST_F(GameCamera, TheTriangleShakeDiesAwayAfter35Periods)
{
    const auto node = engine::Node::New();
    const auto shake = engine::Make<ZoShakeAlgorithm>(node);
    shake->Enable(true);
    // 0.115 s is a quarter of a period of 0.46 s: up to 2, back through 0, down to -2.
    for (const float z : {2.0f, 0.0f, -2.0f})
    {
        engine::Time::Advance(0.115);
        shake->Update();
        ExpectNear(node->GetTransform().Position(), {0, 0, z});
    }
    int periods = 0;
    // A step of 1 s is longer than a period, yet an update ends one period at most, so updates can
    // be counted as periods. The limit of 100 keeps a shake that won't end from hanging the test.
    for (; shake->Enable() && periods < 100; ++periods)
    {
        engine::Time::Advance(1);
        shake->Update();
    }
    EXPECT_EQ(periods, 35);
    EXPECT_EQ(node->GetTransform().Position(), vec3(0));
}

TEST_F(GameCamera, TheLightLeansWithTheHero)
{
    Lua("camera:SetDichroismRoleDir(vec3(0, 0, 1), false)");
    Step(30, 0.1);
    // The light points 30 degrees downwards: sin 30 = 0.5 and cos 30 = 0.866.
    ExpectNear(Global("G_DichroismLightDir"), {0, -0.5f, 0.866f});
    const auto yaw = []
    { return glm::degrees(std::atan2(Global("G_DichroismLightDir").x, Global("G_DichroismLightDir").z)); };
    // The hero now faces +x, and neither the height of 1 nor the length of 3 may matter. The light
    // goes to a yaw of -30 degrees, 0.866 * sin 30 = 0.433, but covers just 8.5 of them in the
    // first frame.
    Lua("camera:SetDichroismRoleDir(vec3(3, 1, 0), false)");
    Step(1, 0.1);
    EXPECT_NEAR(yaw(), -8.5, 0.01);
    Step(30, 0.1);
    ExpectNear(Global("G_DichroismLightDir"), {-0.433f, -0.5f, 0.75f});
    // Straight down has no heading and an infinite vector no direction; both bring the light back
    // to the middle instead of spreading NAN into the shaders.
    for (const auto& [direction, wanted] : {std::pair(vec3(0, 0, -1), 15), {vec3(0, -1, 0), 0}, {vec3(INFINITY), 0}})
    {
        Rig().SetDichroismRoleDir(direction, false);
        Step(30, 0.1);
        EXPECT_NEAR(yaw(), wanted, 0.01);
    }
}

TEST_F(GameCamera, KnowsWhatItSees)
{
    // The quaternion is a turn of 90 degrees about y, after which the world's +x lies straight
    // ahead, hence the local z near 1. The last line looks along +z again, as the boxes below
    // need.
    Lua(R"(
        camera:SetMainCameraPositionFloat3(0, 0, -10)
        local x, y, z = camera:WorldToScreenPointFloat3(vec3(1, 2, 3))
        x, y, z = camera:ScreenToWorldPointFloat3(vec3(x, y, z))
        assert(math.abs(x - 1) + math.abs(y - 2) + math.abs(z - 3) < 1e-3)
        camera:SetMainCameraRotationFloat3(0, math.sqrt(0.5), 0, math.sqrt(0.5))
        assert(math.abs(select(2, camera:GetMainCameraEulerFloat3()) - 90) < 1e-2)
        assert(select(3, camera:InverseTransformDirectionFloat3(vec3(1, 0, 0))) > 0.999)
        camera:SetMainCameraForwardFloat3(0, 0, 1))");
    EXPECT_EQ(Rig().ClipWorldPos({-50, 50, 0}), ZoCamera::CLIP_LEFT | ZoCamera::CLIP_TOP);
    // The wide box has all its corners outside the view and still crosses it, so testing corners
    // alone would fail. The others that aren't seen have no height, lie to the left, behind the
    // camera at z = -10, or past the far plane.
    for (const auto& [low, high, isSeen] : {std::tuple(vec3(-1), vec3(1), true),
                                            {vec3(-1, 0, -1), vec3(1, 0, 1), false},
                                            {vec3(-100, -1, -1), vec3(100, 1, 1), true},
                                            {vec3(-100, -1, -1), vec3(-50, 1, 1), false},
                                            {vec3(-1, -1, -30), vec3(1, 1, -20), false},
                                            {vec3(-1, -1, 3000), vec3(1, 1, 3001), false}})
        EXPECT_EQ(Rig().IsAABBVisible(AABB(low, high)), isSeen) << low.x << " " << low.z;
}

TEST_F(GameCamera, AnAttachedEffectFillsTheViewUntilTheSceneIsLeft)
{
    // Two of the requests name the same prefab and the third one that doesn't exist, yet a single
    // node must come of them.
    Lua("QUAD = 'Assets&Resources&quad.prefab' camera:SetCameraEffect(true, QUAD) "
        "camera:SetCameraTextureEffect(true, QUAD) camera:SetCameraEffect(true, 'none.prefab')");
    const auto attached = []
    {
        std::vector<engine::Node*> nodes;
        for (const auto& child : Lens().GetNode()->Children())
            if (child->Name() != "_Volume" && child->IsActive())
                nodes.push_back(child);
        return nodes;
    };
    ASSERT_TRUE(RunUntil([&] { return !attached().empty(); }));
    // Leaves time for a second copy, if one were on its way.
    Step(3);
    ASSERT_EQ(attached().size(), 1u);
    const engine::Transform& quad = attached()[0]->GetTransform();
    ExpectNear(quad.LocalPosition(), {0, 0, 1.01f});
    // At 1.01 from the lens, just past the near plane at 1, the view is 2 * 1.01 * tan(50 / 2) =
    // 0.94194 high. With a field of view of 90 the tangent is 1, which gives the 2.02 below.
    ExpectNear(quad.LocalScale(), {0.94194f * Lens().Aspect(), 0.94194f, 1});
    Lua("camera.Fov = 90");
    EXPECT_NEAR(quad.LocalScale().y, 2.02, 1e-3);
    Lens().Aspect(2.5f); // as when a phone is unfolded
    Step();
    EXPECT_NEAR(quad.LocalScale().x, 2.5 * 2.02, 1e-3);
    Rig().OnLeaveScene();
    Step();
    EXPECT_TRUE(attached().empty());
}

} // namespace
