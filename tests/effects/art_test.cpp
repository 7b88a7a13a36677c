/*
 * Plays scene-art components in a world that the tests advance step by step, and checks what they
 * leave in transforms, materials, cameras, renderers and the log. Art adds components to nodes in
 * code, ArtInContent writes assets as text and plays a clone of the prefab, and ArtInPool asks for
 * the same effect several times. Much of the tested work happens on enabling, disabling and
 * stepping, so the order of these calls matters. Time scale, render state and the camera list are
 * shared by the whole world, which is why several tests compare with a count taken beforehand.
 */
#include "camera/zocamera.h"
#include "effects/art/freezeframe.h"
#include "effects/art/lighting.h"
#include "effects/art/movers.h"
#include "effects/art/phantomcreator.h"
#include "effects/art/scenery.h"
#include "effects/art/spritesheet.h"
#include "effects/art/terraindatainfo.h"
#include "effects/art/zomaterialtextureconf.h"
#include "effects/art/zorain.h"
#include "effects/art/zoreflectionobj.h"
#include "effects/art/zowater.h"
#include "effects/effectgame.h"
#include "engine/core/meanwhile.h"
#include "engine/core/time.h"
#include "engine/rendering/pipeline.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/transformextensions.h"
#include "frame/zoengineutil.h"
#include "seen.h"

namespace
{

class Art : public EffectGame
{
protected:
    // The shader declares _MainTex for the sprite sheet and _ReflectionTex for the mirror. Its
    // empty functions suffice, because the tests read material values and not pixels.
    Art()
    {
        Start({{"Sheet.shader", "name Sheet\ntexture _MainTex\ntexture _ReflectionTex\n[pass Base]\n[vertex]\n"
                                "void main() {}\n[fragment]\nvoid main() {}\n"}});
    }

    // Each surface gets a new material on the common shader, so what a component writes through
    // SharedMaterial stays on its own surface.
    static engine::Ref<engine::Node> NewSurface()
    {
        const auto node = engine::Node::New();
        const auto shader = engine::Cast<engine::Shader>(Man().GetAsset(Path("Sheet.shader")));
        node->Add<engine::MeshFilter>()->Mesh(engine::Mesh::Cube());
        node->Add<engine::MeshRenderer>()->SharedMaterial(engine::Make<engine::Material>(shader.Get()));
        return node;
    }
};

TEST_F(Art, ASheetRunsAlongItsRowsFromTheTopAndOneWithoutCellsDoesNothing)
{
    const auto sheet = NewSurface(), empty = NewSurface();
    sheet->Add<ChangeSpriteUVAnim>()->_ainmDeltaTime = 0.01f;
    empty->Add<ChangeSpriteUVAnim>()->countX = 0;
    const engine::Material& material = *sheet->Get<engine::Renderer>()->SharedMaterial();
    Step(3);
    // The scale means four columns and two rows. Three steps from the top left cell lead to column
    // 3 of the top row, offset (0.75, 0.5); the fourth step wraps to the row below, offset (0, 0).
    EXPECT_EQ(material.TextureScale("_MainTex"), engine::vec2(0.25f, 0.5f));
    EXPECT_EQ(material.TextureOffset("_MainTex"), engine::vec2(0.75f, 0.5f));
    Step();
    EXPECT_EQ(material.TextureOffset("_MainTex"), engine::vec2(0, 0));
    Step(40);
    EXPECT_EQ(empty->Get<engine::Renderer>()->SharedMaterial()->TextureScale("_MainTex"), engine::vec2(1, 1));
}

TEST_F(Art, OverlappingFreezesGiveTheTimeScaleBackOnce)
{
    engine::Time::Scale(0.5f);
    auto* const first = engine::Node::New()->Add<FreezeFrameStillPlay>();
    auto* const second = engine::Node::New()->Add<FreezeFrameStillPlay>();
    first->freezeDuration = 0;
    second->freezeDuration = 1000;
    Step(2);
    // The first freeze has no duration left, but the second still runs, so the scale must stay 0
    // until the last of them ends.
    EXPECT_EQ(engine::Time::Scale(), 0);
    second->freezeDuration = 0;
    Step();
    EXPECT_EQ(engine::Time::Scale(), 0.5f);
    // A freeze that has ended must not give the scale back again when it is disabled later, or the
    // remembered 0.5 would overwrite this 1.
    engine::Time::Scale(1);
    Step();
    first->Enable(false);
    second->Enable(false);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(Art, ASlowMotionThatAScriptEndsDuringAFreezeIsOver)
{
    engine::Time::Scale(0.5f);
    auto* const freeze = engine::Node::New()->Add<FreezeFrameStillPlay>();
    // The freeze began at a scale of 0.5. A scale written while it lasts outranks the remembered
    // one, so ending the freeze leaves 1.
    engine::Time::Scale(1);
    freeze->Enable(false);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(Art, ABezierMoveSwingsOutAndStaysOnItsPathWhateverItIsGiven)
{
    const auto node = engine::Node::New();
    auto* const move = node->Add<ZoBezierMove>();
    // The fields change while the component is off, and a curve with a single key has the same
    // value at any time. The place after one step therefore depends on the given progress and not
    // on the time passed.
    const auto placeAt = [&](int arcs, float progress)
    {
        move->Enable(false);
        move->length = 12;
        move->segCount = arcs;
        move->curve.keys = {{0, progress}};
        move->Enable(true);
        Step();
        return node->GetTransform().Position();
    };
    // Four arcs over a length of 12 are 3 long each. Progress 0.125 is 1.5 along z, the middle of
    // the first arc, where the node is 2 to the side.
    EXPECT_TRUE(engine::Near(placeAt(4, 0.125f), engine::vec3(2, 0, 1.5f)));
    // Progress outside 0 to 1 is held to the ends of the path, and an arc count of zero or less
    // must not spoil the result. The tolerance below allows the node to stop slightly short of 12.
    EXPECT_EQ(placeAt(0, -3), engine::vec3(0));
    EXPECT_NEAR(placeAt(-1, 7).z, 12, 0.02);
}

TEST_F(Art, ANodeThatSwingsIsNeverSeenWhereItsAssetHasIt)
{
    const auto node = engine::Node::New();
    node->Add<ZoLineRendererAnimator>()->positionAni.x = {true, aPlayMode::PingPong, 5, 5};
    Step();
    node->Activate(false);
    // Deactivating puts the node back at its own place, 0. Activating must write the start value 5
    // at once, with no Step in between, or the node could be drawn at 0 first.
    EXPECT_EQ(node->GetTransform().LocalPosition().x, 0);
    node->Activate(true);
    EXPECT_EQ(node->GetTransform().LocalPosition().x, 5);
}

TEST_F(Art, AMarkerStandsUprightAgainWhenItsWearerHasFallenAndFacesAnotherWay)
{
    const auto wearer = engine::Node::New(), marker = engine::Node::New(), camera = engine::Node::New();
    marker->Parent(wearer);
    auto* const look = marker->Add<ObjLookAtCamera>();
    look->isOnlyYAxis = true;
    look->SetCameraTransform(&camera->GetTransform());
    // The marker is a child and tips over with its wearer. If the rotation that makes up for this
    // were kept and only the turn about y renewed, the marker would lie on its side once the
    // wearer stands again, so the whole rotation has to be written anew.
    wearer->GetTransform().Euler({0, 0, 90});
    Step();
    wearer->GetTransform().Euler({0, 120, 0});
    Step();
    EXPECT_GT(marker->GetTransform().Up().y, 0.99f);
}

TEST_F(Art, WhateverMovesACameraShowsInTheLogOfItsMoves)
{
    const auto rained = engine::Node::New("RainedMainCamera"), swung = engine::Node::New("SwungMainCamera"),
               animated = engine::Node::New("AnimatedMainCamera"), sunk = engine::Node::New("SunkMainCamera");
    // The rain follows the swinging node, so one step moves both. The names contain MainCamera
    // because moves are logged by node name.
    rained->Add<ZoRain>()->parent = &swung->GetTransform();
    swung->Add<ZoBezierMove>();
    auto* const animator = animated->Add<ZoLineRendererAnimator>();
    animator->positionAni.x.animate = animator->scaleAni.y.animate = true;
    auto* const terrain = sunk->Add<TerrainDataInfo>();

    // Logging starts after the components have been added, so the counts below cover the Step and
    // the two calls of UpdateDownPos.
    const Meanwhile logged(TransformExtensions::IS_SHOW_LOG, true);
    Step();
    terrain->UpdateDownPos();
    terrain->UpdateDownPos(); // it is there already
    EXPECT_EQ(log.Count("RainedMainCamera : "), 1);
    EXPECT_EQ(log.Count("SwungMainCamera : "), 1);
    // Two channels are animated, position x and scale y. Each is written twice, which makes 2 * 2
    // = 4 lines.
    EXPECT_EQ(log.Count("AnimatedMainCamera : "), 4); // at its start and in its first frame
    EXPECT_EQ(log.Count("SunkMainCamera : "), 1);
}

TEST_F(Art, AfterimagesStandWhereTheirSourceWasAndGoWithTheirCreator)
{
    const auto node = NewSurface();
    node->GetTransform().Position({5, 0, 0});
    const std::size_t before = engine::Renderer::All().size();
    auto* const creator = node->Add<PhantomCreator>();
    creator->InitPhantomCreator(0.01f, 0.05f, engine::WHITE, engine::BLACK);
    Step(10);
    ASSERT_EQ(engine::Renderer::All().size(), before + 3);
    // The search finds the source as well as its images. An image that applied the source's
    // position twice would have its centre at 10, and one that ignored it at 0.
    for (const engine::Renderer* renderer : engine::Node::FindAllInWorld<engine::MeshRenderer>())
        EXPECT_NEAR(renderer->Bounds().centre.x, 5, 1e-4);
    // The images must go with the disabling itself, as no Step follows before they are counted.
    creator->Enable(false);
    EXPECT_EQ(engine::Renderer::All().size(), before);
}

TEST_F(Art, AMirrorsCameraStandsBelowItsSurfaceAndGoesWithIt)
{
    engine::Camera& viewer = *ZoEngineRoot::ZoCamera()->GetCameraIncludeSeq();
    viewer.GetTransform().Position({1, 10, 3});
    const auto node = NewSurface();
    node->GetTransform().Position({0, 2, 0});
    const std::size_t before = engine::Camera::All().size();
    engine::RenderContext context;

    // The mirror is added while reflections are switched off. Switching them on afterwards does
    // not wake it; it has to be enabled again before the viewer's next beginCamera creates its
    // camera.
    ZoEngineUtil::SetReflectObjActive(false);
    auto* const mirror = node->Add<ZoReflectionObj>();
    ZoEngineUtil::SetReflectObjActive(true);
    engine::Pipeline::beginCamera.Raise(context, viewer);
    EXPECT_EQ(engine::Camera::All().size(), before);

    mirror->Enable(false);
    mirror->Enable(true);
    engine::Pipeline::beginCamera.Raise(context, viewer);
    ASSERT_EQ(engine::Camera::All().size(), before + 1);
    engine::Camera& camera = *engine::Camera::All().back();
    // Creation and placing are separate: the viewer's beginCamera creates the mirror's camera, and
    // the event for that camera itself is raised before its position is checked.
    engine::Pipeline::beginCamera.Raise(context, camera);
    // The expected height is the viewer's, mirrored at 2.07, slightly above the surface at 2: 2 *
    // 2.07 - 10 = -5.86. The other two coordinates are those of the viewer.
    EXPECT_LT(glm::distance(camera.GetTransform().Position(), {1, -5.86f, 3}), 1e-4f);
    EXPECT_EQ(node->Get<engine::Renderer>()->SharedMaterial()->Texture("_ReflectionTex"), camera.Target());

    const auto materials = node->Get<engine::Renderer>()->SharedMaterials();
    // With no material to show the reflection, the mirror drops its camera during that camera's
    // own event and makes no new one for the viewer. The reference camera must not be used after
    // this.
    node->Get<engine::Renderer>()->SharedMaterials({});
    engine::Pipeline::beginCamera.Raise(context, camera);
    EXPECT_EQ(engine::Camera::All().size(), before);
    engine::Pipeline::beginCamera.Raise(context, viewer);
    EXPECT_EQ(engine::Camera::All().size(), before);

    node->Get<engine::Renderer>()->SharedMaterials(materials);
    node->Activate(false);
    node->Activate(true);
    engine::Pipeline::beginCamera.Raise(context, viewer);
    ASSERT_EQ(engine::Camera::All().size(), before + 1);

    engine::Camera& last = *engine::Camera::All().back();
    engine::Camera& next = *engine::Node::New("next")->Add<engine::Camera>();
    next.GetTransform().Position({5, 3, 0});
    // The viewer changes after the mirror's camera has been made for the old one. Placing goes by
    // the current viewer, so the result is 2 * 2.07 - 3 = 1.14 above (5, 0).
    ZoEngineRoot::ZoCamera()->CameraForSeq(&next);
    engine::Pipeline::beginCamera.Raise(context, last); // as in the frame of a cut
    EXPECT_LT(glm::distance(last.GetTransform().Position(), {5, 1.14f, 0}), 1e-4f);
}

/// Components as content brings them: each test adds its nodes to the prefab "It", which is then played.
class ArtInContent : public EffectGame
{
protected:
    /// In the texts, MESH stands for the two components of a triangle with the material "It.mat".
    void Play(const std::string& children)
    {
        const std::string mesh = R"({"type": "MeshFilter", "mesh": {"asset": "Assets/Resources/It.mesh"}},
            {"type": "MeshRenderer", "materials": [{"asset": "Assets/Resources/It.mat"}]})";
        // The name Custom/shadowcaster lets the scenery test find this shader as the replacement
        // on the camera with ProjectorShadow. The start value 7 of _dissoveFactor shows whether a
        // component has written to a material, since the animation stays far below it.
        Start({{"It.shader", "name Custom/shadowcaster\ntexture _MainTex\ntexture _dissoveTex\ntexture _RefractionTex\n"
                             "texture _ReflectionTex\nfloat _dissoveFactor 7\ncolor _TintColor 1 0 1 1\n"
                             "[pass Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n"},
               {"It.tga", OnePixel()},
               {"It.mat", R"({"shader": {"asset": "Assets/Resources/It.shader"}})"},
               {"It.mesh", R"({"vertices": [[0, 0, 0], [1, 0, 0], [0, 1, 0]], "indices": [0, 1, 2],
                    "coordinates": [[0, 0], [1, 0], [1, 1]]})"},
               {"It.anim", R"({"tracks": [{"node": "", "channel": "Position", "times": [0, 1],
                    "values": [0, 0, 0,  1, 0, 0]}]})"},
               {"It.prefab", R"({"name": "It", "children": [)" + engine::Replace(children, "MESH", mesh) + "]}"}});
        root = engine::Clone(engine::Cast<engine::Node>(Man().GetAsset(Path("It.prefab"))));
        ASSERT_TRUE(root) << log.Lines().back().text;
    }
    // This runs before the base destructor, so the components are torn down while the game around
    // them still stands.
    ~ArtInContent() override { engine::DestroyNow(root); }

    template <class T = engine::Renderer>
    T& Of(int child) const
    {
        return *engine::Ref(root->Child(child)->Get<T>());
    }
    engine::Transform& Place(int child) const { return root->Child(child)->GetTransform(); }
    // The cast cuts off fractions, so seconds should be a multiple of 0.125: 0.375 gives three
    // steps. Eighths are exact in binary, which lets several tests compare sums with EXPECT_EQ.
    static void Pass(double seconds) { Step(static_cast<int>(seconds * 8), 0.125); }

    engine::Ref<engine::Node> root;
};

TEST_F(ArtInContent, AnimatorsWriteTheirValuesInTime)
{
    Play(R"({"components": [MESH, {"type": "DissoveAniSet", "isPlayBack": true}]},
        {"components": [MESH, {"type": "ZoScreenDarkAnimAlpha"}, {"type": "ZoScreenDarkAnimProcess", "Loop": true}]},
        {"components": [MESH, {"type": "ZoEffectMatchGroundUVAni", "scale": 0.25, "isRotate": true, "rotationY": 90}]},
        {"components": [MESH, {"type": "ChangeSpriteUVAnimForDissoveShader", "_style": "Once", "_isDelay": true,
            "_aniDelayTime": 1, "_ainmDeltaTime": 0}]})");
    // A step without time lets the components start, so that the following Pass is measured from
    // zero.
    Step(1, 0);
    Pass(0.25);
    EXPECT_EQ(Of(0).SharedMaterial()->Float("_dissoveFactor"), 0.25f);
    // Both children name the same material asset. The 7 here shows that the first child animates a
    // material of its own and leaves the common one alone.
    EXPECT_EQ(Of(1).SharedMaterial()->Float("_dissoveFactor"), 7);
    // The colour comes from the material and only its alpha falls, 1 - 0.25 = 0.75. It is written
    // to the renderer's block, which the second component shares without wiping out the first
    // one's value.
    EXPECT_EQ(Of(1).Block().Vector("_TintColor"), engine::vec4(1, 0, 1, 0.75f));
    EXPECT_LT(glm::distance(Of<engine::MeshFilter>(2).Mesh()->Coordinates().at(0), {-0.5f, 1.5f}), 1e-5f);
    // This mesh is the same asset as the one whose coordinates were just turned and scaled, so the
    // change must have been made to a copy.
    EXPECT_EQ(Of<engine::MeshFilter>(1).Mesh()->Coordinates().at(0), engine::vec2(0));
    EXPECT_FALSE(Of(3).IsEnabled());
    Pass(2.5);
    EXPECT_EQ(Of(0).SharedMaterial()->Float("_dissoveFactor"), 0.25f);
    EXPECT_EQ(Of(1).Block().Vector("_TintColor").a, 0);
    // After 2.75 seconds the looping value is in its third round, at 0.75, while the alpha has
    // stopped at 0 and not gone below.
    EXPECT_EQ(Of(1).Block().Float("_Process"), 0.75f);
    EXPECT_TRUE(Of(3).IsEnabled());
    EXPECT_EQ(Of(3).SharedMaterial()->TextureOffset("_dissoveTex"), engine::vec2(0.75f, 0));
}

TEST_F(ArtInContent, MoversTurnAndTrailTheirNodes)
{
    Play(R"({"components": [{"type": "LineRenderer"}, {"type": "LineRibbonAnimation", "endObject": {"node": "End"},
            "staticPingPong": [0, 0, 0]}]},
        {"components": [{"type": "ZoLineRendererAnimator", "rotationAni": {"y": {"animate": true}},
            "positionAni": {"x": {"animate": true, "speed": 2}}}]},
        {"components": [{"type": "ObjLookAtCamera"}]},
        {"name": "End", "position": [0, 0, 19]},
        {"components": [{"type": "LineRenderer"}, {"type": "LineRibbonAnimation", "positionCount": 2000000000},
            {"type": "ZoBezierMove", "segCount": 2000000000}]})");
    engine::Camera::Main()->GetTransform().Euler({30, 45, 0});
    // The last child has no expectation of its own. That this call returns shows that counts of
    // two thousand million are limited before points are made.
    Pass(1);
    // The line spans 19 units with one unit between neighbouring points, so point 7 lies at z = 7.
    // After the jump it runs down from y = 19, which puts the same point at 19 - 7 = 12.
    EXPECT_LT(glm::distance(Of<engine::LineRenderer>(0).Point(7), {0, 0, 7}), 1e-4f);
    EXPECT_NEAR(Place(1).Euler().y, 250, 0.01);
    EXPECT_EQ(Place(1).LocalPosition().x, 2);
    // The node faces against the camera's view: pitch 30 becomes -30, which reads as 330, and yaw
    // 45 becomes 45 + 180 = 225.
    EXPECT_LT(glm::distance(Place(2).Euler(), {330, 225, 0}), 0.01f);
    Place(0).Position({0, 19, 19}); // a jump straightens it
    Step(1, 0);
    EXPECT_LT(glm::distance(Of<engine::LineRenderer>(0).Point(7), {0, 12, 19}), 1e-4f);
}

TEST_F(ArtInContent, DelaysHoldBackAndAFreezePlaysOn)
{
    Play(R"({"components": [{"type": "DelayPlayAnimation", "_delayTime": 0.5},
            {"type": "ClipPlayer", "clip": {"asset": "Assets/Resources/It.anim"}}]},
        {"components": [{"type": "DelayPlayEffect", "time": 0.5, "effects": [{"node": "Late"}]}]}, {"name": "Late"},
        {"active": false, "components": [{"type": "FreezeFrameStillPlay", "freezeDuration": 0.5},
            {"type": "ClipPlayer", "clip": {"asset": "Assets/Resources/It.anim"}}]})");
    Pass(0.375);
    EXPECT_EQ(Place(0).LocalPosition().x, 0);
    EXPECT_FALSE(root->Child(2)->IsActive());
    Pass(0.375);
    const float played = Place(0).LocalPosition().x;
    // Of the 0.75 seconds passed, 0.5 were delay, and the clip moves one unit a second, so about
    // 0.25 is due. The tolerance leaves room for one step of 0.125.
    EXPECT_NEAR(played, 0.3, 0.1);
    EXPECT_TRUE(root->Child(2)->IsActive());

    root->Child(3)->Activate(true);
    Pass(0.375);
    // During the freeze the other animation stands exactly where it was, while the clip beside the
    // freeze component advances by real time. The next 0.375 seconds go past the end at 0.5, and
    // the game moves on.
    EXPECT_EQ(Place(0).LocalPosition().x, played);
    EXPECT_NEAR(Place(3).LocalPosition().x, 0.375, 1e-4);
    Pass(0.375);
    EXPECT_GT(Place(0).LocalPosition().x, played);
}

TEST_F(ArtInContent, AFreezeMovesEachParticleOnceAndOnlyWhileTheGameStands)
{
    // One burst and no rate give a single particle, and its life of 100 keeps it there to have its
    // age read.
    const std::string spark = R"({"type": "ParticleSystem", "rate": 0, "bursts": [{"time": 0, "count": 1}],
        "life": {"least": 100, "most": 100}})";
    Play(R"({"active": false, "components": [{"type": "FreezeFrameStillPlay", "freezeDuration": 0.5}, )" + spark +
         R"(], "children": [{"components": [)" + spark + R"(], "children": [{"components": [)" + spark + "]}]}]}");
    root->Child(0)->Activate(true);
    for (int i = 0; i < 2; ++i)
    {
        Pass(0.375);
        // The three systems are nested. If advancing one also advanced those below it, the inner
        // ones would age two or three times as fast. The second round crosses the end of the
        // freeze, where ages must go on without a gap or a double step.
        for (const engine::ParticleSystem* const system : root->GetAllBelow<engine::ParticleSystem>())
            EXPECT_NEAR(system->Particles().at(0).age, 0.375 * (i + 1), 0.05);
    }
}

TEST_F(ArtInContent, SceneryGetsItsLightMapsQueuesAndLight)
{
    Play(R"({"name": "First", "components": [{"type": "TerrainDataInfo", "LightMapIndex": 3, "mChunkZCount": 4}],
            "children": [{"components": [{"type": "MeshRenderer", "lightMap": 2}]}]},
        {"components": [{"type": "DuplicateLightmap", "frome": {"node": "First"}},
            {"type": "RenderQueueSet", "setChild": true, "queue": 2345}], "children": [{"components": [MESH]}]},
        {"components": [MESH, {"type": "TextureMipmapbiasChange",
            "data": [{"_mat": {"asset": "Assets/Resources/It.mat"}, "_bias": -1}, {}]}]},
        {"components": [{"type": "Camera"}, {"type": "ProjectorShadow"}, {"type": "DichroismRoleDir"}]})");
    // Four light maps make the index 3 used by the terrain a valid one.
    const Meanwhile maps(engine::RenderState::lightMaps, decltype(engine::RenderState::lightMaps)(4));
    auto* const setting = RealtimeEnvironmentSetting::CreateRealtimeLights({90, 0, 0}, {0, 90, 0});
    Step();
    const auto& copy = *root->Child(1)->GetBelow<engine::Renderer>();
    // The source was loaded with 2 and ends with 3, so the copy is taken before the terrain puts
    // its own index on its renderers.
    EXPECT_EQ(copy.lightMap, 2);
    EXPECT_EQ(root->Child(0)->GetBelow<engine::Renderer>()->lightMap, 3);
    EXPECT_EQ(Of<TerrainDataInfo>(0).GetZPosInOffset(10), 6);
    EXPECT_EQ(copy.SharedMaterial()->Queue(), 2345);
    EXPECT_NE(Of(2).SharedMaterial()->Queue(), 2345);
    Of(2).SharedMaterial()->MainTexture(engine::Make<engine::Texture2D>());
    // The bias belongs to the texture, so it has to be applied again to the new one. The empty
    // second entry in the data has no material and must be passed over.
    Of<TextureMipmapbiasChange>(2).OnAwake();
    EXPECT_EQ(Of(2).SharedMaterial()->MainTexture()->MipBias(), -1);
    EXPECT_EQ(Of<engine::Camera>(3).Replacement(), Of(2).SharedMaterial()->Shader());
    EXPECT_EQ(RealtimeEnvironmentSetting::CreateRealtimeLights({}, {}), setting);
    // A turn of 90 degrees about x points the forward axis along y, and one about y points it
    // along x. Taking the absolute value leaves the sign open.
    EXPECT_NEAR(std::abs(engine::RenderState::values.Vector("G_SunDir").y), 1, 1e-5);
    EXPECT_NEAR(std::abs(engine::RenderState::values.Vector("G_SunDirScn").x), 1, 1e-5);
    engine::DestroyNow(setting->GetNode());
}

TEST_F(ArtInContent, AMaterialByPathIsHeldAsLongAsItShows)
{
    const auto byPath = [](const std::string& file)
    {
        return R"({"components": [{"type": "TrailRenderer"}, {"type": "ZoMaterialTextureConf", "TexturePathName": ")" +
               Path(file) + R"("}]})";
    };
    Play(byPath("It.mat") + "," + byPath("It.tga") + "," + byPath("Missing.mat") + "," + byPath("It.mat"));
    EXPECT_FALSE(Of(0).IsEnabled());
    // The last child goes while its load may still be under way. Its share in the material must be
    // given back too, or the count below would be 2.
    engine::DestroyNow(root->Child(3));
    // The components with a texture and with a missing file in place of a material remove
    // themselves, so one remaining component means that the loads are settled.
    ASSERT_TRUE(RunUntil([&] { return root->GetAllBelow<ZoMaterialTextureConf>().size() == 1; }));
    EXPECT_TRUE(Of(0).IsEnabled() && !Of(1).IsEnabled() && !Of(2).IsEnabled());
    EXPECT_TRUE(References(Path("It.mat")) == 1 && References(Path("It.tga")) == 0);
    engine::DestroyNow(root->Child(0));
    EXPECT_EQ(References(Path("It.mat")), 0);
}

TEST_F(ArtInContent, WaterDrawsItsOwnViewsOnlyWhereAScriptAllowsIt)
{
    Play(R"({"position": [0, 0, 5], "components": [MESH, {"type": "ZoWater", "m_WaterMode": "Refractive"}]})");
    const std::size_t before = engine::Camera::All().size();
    Of<ZoWater>(0).AboutToBeDrawn();
    EXPECT_EQ(engine::Camera::All().size(), before);
    // Replacing the support check from a script is what lets the water create its views; before
    // that the same call leaves the number of cameras unchanged.
    RunScript(nullptr, "hotfix('ZoWater.FindHardwareWaterSupport', 3, function() return 2 end)");
    Of<ZoWater>(0).AboutToBeDrawn();
    EXPECT_TRUE(Of(0).SharedMaterial()->Texture("_ReflectionTex") && Of(0).SharedMaterial()->Texture("_RefractionTex"));
    // A mirrored view reverses the winding of triangles, so culling is inverted for it. Left on,
    // the flag would turn later drawing inside out.
    EXPECT_FALSE(engine::RenderState::isCullingInverted);
    Of<ZoWater>(0).Enable(false);
    Step();
    EXPECT_FALSE(Of(0).SharedMaterial()->Texture("_ReflectionTex"));
}

using ArtInPool = EffectGame;

/// Where and how often an effect is played shows in nothing but its place.
TEST_F(ArtInPool, ItsSecondUseIsLikeItsFirst)
{
    const std::string prefab = R"({"name": "It", "components": [{"type": "ZoEffectSetting", "LifeTime": 0}],
        "children": [{"children": [
            {"components": [MESH, {"type": "ZoScreenDarkAnimAlpha"}, {"type": "ZoScreenDarkAnimProcess"}]},
            {"components": [MESH, {"type": "ChangeSpriteUVAnimForDissoveShader", "_style": "Once",
                "_isDelay": true, "_aniDelayTime": 0.5, "_ainmDeltaTime": 0}]},
            {"position": [0, 1, 0], "components": [{"type": "ZoLineRendererAnimator",
                "positionAni": {"y": {"animate": true}}, "scaleAni": {"x": {"animate": true}},
                "rotationAni": {"y": {"animate": true}}}]},
            {"position": [0, 1, 0], "components": [
                {"type": "ZoBezierMove", "curve": {"keys": [[0, 0], [1, 1]]}}]},
            {"components": [{"type": "DelayPlayAnimation", "_delayTime": 0.5},
                {"type": "ClipPlayer", "clip": {"asset": "Assets/Resources/It.anim"}}]},
            {"components": [{"type": "ObjLookAtCamera"}]}]},
        {"components": [MESH, {"type": "DissoveAniSet", "aniTime": 0.45}]}]})";
    Start({{"It.shader", "name It\ntexture _dissoveTex\nfloat _dissoveFactor 7\nfloat _Process 0\n"
                         "color _TintColor 1 0 1 1\n"
                         "[pass Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n"},
           {"It.mat", R"({"shader": {"asset": "Assets/Resources/It.shader"}})"},
           {"It.anim", R"({"tracks": [{"node": "", "channel": "Position", "times": [0, 1],
                "values": [0, 0, 0,  1, 0, 0]}]})"},
           {"It.prefab",
            engine::Replace(prefab, "MESH",
                            R"({"type": "MeshRenderer", "materials": [{"asset": "Assets/Resources/It.mat"}]})")}});
    ZoEffectParam request(Path("It.prefab"), EffectLV::NORMAL);
    request.AsyncType = LOAD_ASYNC::SYNC;
    std::map<int, Seen> first; // by frame; its start step has run by frame 1
    // The places lie far apart, so a component that wrote world coordinates, or kept something
    // from the use before, would differ clearly.
    for (const engine::vec3 position : {engine::vec3(1000, 0, -7), engine::vec3(0, 5, 0), engine::vec3(3, 2, 1)})
    {
        ZoEffectParam use = request;
        use.Position = position;
        const engine::Ref<ZoEffect> effect = use.AddSceneEffect();
        for (int frame = 1; frame < 12; ++frame)
        {
            Step(1, 0.125);
            EXPECT_EQ(effect->Position(), position);
            const engine::Renderer& going = *effect->Stellet()->Child(1)->Get<engine::Renderer>();
            const float dissolved = going.SharedMaterial()->Float("_dissoveFactor");
            // The dissolve takes 0.45 seconds: two steps reach 0.25 / 0.45 = 0.56, and the fifth,
            // at 0.625, must be at 1. Steps 3 and 4 are left open. A value of 1 left from an
            // earlier use would fail in the first frame.
            EXPECT_TRUE(frame < 3 ? dissolved < 0.6f : frame < 5 || dissolved == 1) << frame << " " << dissolved;
            const engine::Node& body = *effect->Stellet()->Child(0);
            EXPECT_LT(glm::length(body.Child(3)->GetTransform().LocalPosition()), 4) << "it flies where it is played";
            Seen seen(body);
            seen.Add("cell", body.Child(1)->Get<engine::Renderer>()->SharedMaterial()->TextureOffset("_dissoveTex").x);
            // try_emplace stores a frame only if there is none yet. The first use is thus compared
            // with itself, and the later ones with what the first one showed in the same frame.
            EXPECT_EQ(seen.DifferencesFrom(first.try_emplace(frame, seen).first->second), "") << frame;
        }
        use.Destroy();
    }
}

} // namespace
