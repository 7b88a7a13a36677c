/*
 * Checks with GoogleTest how a character is animated, reskinned, shaken, dropped as a ragdoll,
 * boxed and chosen for shadows, and how target markers play their states. The character tests
 * drive an entity through its calls, advance the engine with Tick, then read back bones, states
 * and components. Many of them release the entity to the pool, load again and expect the same
 * object, so leftovers from the previous owner would show. Fixtures based on ActorAnimation start
 * the engine and load a walker before the test body; those under ActorBody call Start themselves,
 * which lets them add files and models first. The marker test uses no fixture and advances its
 * animator by hand.
 */
#include "camera/zoshakeparam.h"
#include "engine/animation/crowdplayer.h"
#include "engine/physics/rigidbody.h"
#include "entity/actorgame.h"
#include "entity/components/zoentityragdoll.h"
#include "entity/target/zotargetarrow.h"
#include "entity/target/zotargetselecteffect.h"
#include "scene/zoshadowmanager.h"
#include "world/collision/zoraytrace.h"

namespace
{

class ActorAnimation : public ActorGame
{
protected:
    // Start comes before LoadWalker, and both run ahead of every test body. A test that must add
    // files before the start cannot use this fixture.
    ActorAnimation()
    {
        Start();
        walker = LoadWalker();
    }
    // The test clips move this one bone along x, each in its own range, so a single number tells
    // both which clip is posing the model and how far it has come.
    float Slider() const { return Bone(walker, "Slider").LocalPosition().x; }
    // Layer 3 is where the tests find active0 and active1, the two states that clips alternate
    // between.
    bool RunsIn(const char* state) const { return walker->Animator()->CurrentState(3).Is(state); }

    Actor walker;
};

TEST_F(ActorAnimation, ClipsTakeTurnsInTheTwoStatesOfTheirLayer)
{
    EXPECT_TRUE(walker->IsInBindPose());
    ASSERT_TRUE(walker->PlayAnimation("a", 0));
    // No Tick has run since the play call, so the pose must already be applied within that call.
    EXPECT_NEAR(Slider(), 10, 0.1) << "it would be drawn in its bind pose";
    EXPECT_TRUE(RunsIn("active0"));

    ASSERT_TRUE(walker->PlayAnimation("b", 0));
    Tick();
    // One tick after the change the pose may have moved only slightly from a's 10 towards b; a
    // hard cut would exceed 11.5.
    EXPECT_LT(Slider(), 11.5) << "it jumped";
    Tick(20);
    EXPECT_TRUE(RunsIn("active1"));
    // The clip just replaced still sits in active0, so it stays referenced until a third clip
    // needs that state.
    EXPECT_EQ(References("a.anim"), 1);

    // The first pass moves c from active1 to active0, evicting a and keeping b. The second plays
    // the clip that is already current: it must stay in active0, show the same 30.4 after the same
    // 20 ticks, and add no reference.
    for (int i = 0; i < 2; ++i)
    {
        ASSERT_TRUE(walker->PlayAnimation("c", 0));
        Tick(20);
        EXPECT_TRUE(RunsIn("active0"));
        EXPECT_NEAR(Slider(), 30.4, 0.05);
        EXPECT_EQ((std::array{References("a.anim"), References("b.anim"), References("c.anim")}),
                  (std::array{0, 1, 1}));
    }
    int lines = 0;
    EXPECT_EQ(walker->GetAnimInfo(lines), "AnimResInfo:\nanim: Assets&Resources&c.anim-cur loop: False\n");
    // The count covers the clip entries only; the header line of the text is not included.
    EXPECT_EQ(lines, 1);

    // A play that fails returns false and also leaves the run layer reported as not playing, so
    // callers cannot count on the earlier clip going on.
    EXPECT_FALSE(walker->PlayAnimation("lost", 0));
    EXPECT_FALSE(walker->AnimatorComp()->IsAnimPlaying(ZoAnimatorLayer::RunLayer));
    EXPECT_FALSE(walker->PlayAnimation("unknown", 0));
}

TEST_F(ActorAnimation, GoesOnWhenSkinsChangeAndFail)
{
    ASSERT_TRUE(walker->PlayAnimation("a", 0));
    // Drops what was heard while loading, so that the comparison at the end sees only the skin
    // changes.
    heard.clear();
    walker->SetModelSkin(Path("missing.prefab"), SkinModelType::Body);
    EXPECT_FALSE(walker->LoadingFailed());
    walker->SetModelSkin(Path("head.prefab"), SkinModelType::Body);
    Tick(3);
    EXPECT_FALSE(walker->IsInBindPose());
    // Two skins were asked for but one message is expected: the missing one is neither announced
    // nor counted as a failed load.
    EXPECT_EQ(heard, Heard{"skin"});
}

TEST_F(ActorAnimation, AHigherLayerKeepsLowerOnesFromStarting)
{
    ZoEntityAnimator& animator = *walker->AnimatorComp();
    ASSERT_TRUE(walker->PlayAnimation("die", 0));
    // The result is true although the run layer stays idle, so true does not prove that the clip
    // is showing. IsAnimPlaying is what tells.
    EXPECT_TRUE(walker->PlayAnimation("a", 0));
    EXPECT_FALSE(animator.IsAnimPlaying(ZoAnimatorLayer::RunLayer));

    // The action is found by the hash of its clip name, which a fresh ZoAnimationParam for the
    // same name reproduces.
    EXPECT_TRUE(animator.StopActionAnimation(nullptr, ZoAnimationParam("die").ClipPathNameHash, true));
    ZoAnimationParam mixed("a");
    mixed.MixLayer = ZoAnimatorMixLayer::MixUpLayer;
    EXPECT_TRUE(walker->PlayActionAnimation(mixed));
    EXPECT_TRUE(animator.IsAnimPlaying(ZoAnimatorLayer::MixUpLayer));
    Tick(20);
    EXPECT_NEAR(Slider(), 10.4, 0.05);
}

TEST_F(ActorAnimation, TellsWhatIsLeftOfTheRunAndCanBePosed)
{
    ZoEntityAnimator& animator = *walker->AnimatorComp();
    ZoAnimationParam run("a");
    ASSERT_TRUE(walker->PlayActionAnimation(run));
    // Nine ticks of 0.25 make 2.25 seconds and leave 1.75. Doubling the speed below halves that to
    // 0.875. The refused infinite speed must not change the value in between.
    Tick(9, 0.25);
    EXPECT_NEAR(animator.GetMoveLeftTime(), 1.75, 0.001);
    EXPECT_FALSE(animator.ResetActionAnimSpeed(run.ClipPathNameHash, INFINITY));
    EXPECT_TRUE(animator.ResetActionAnimSpeed(run.ClipPathNameHash, 2));
    EXPECT_NEAR(animator.GetMoveLeftTime(), 0.875, 0.001);
    EXPECT_FALSE(walker->SynchronousMotion(run)) << "it is playing";

    // Setting the time poses the clip at its middle and pauses it: Slider reads 10.5 and is still
    // there after five ticks. While paused, the entity refuses other clips.
    run.CliptimeInNormalize = 0.5f;
    EXPECT_TRUE(animator.SetAnimationTime(run));
    Tick(5);
    EXPECT_FLOAT_EQ(Slider(), 10.5);
    EXPECT_FALSE(walker->PlayAnimation("b", 0)) << "it is paused";

    // The next owner finds it running, and without the old animation.
    Pool().ReleaseActorEntity(walker);
    EXPECT_EQ(LoadWalker(), walker);
    EXPECT_TRUE(walker->IsInBindPose());
    EXPECT_TRUE(walker->PlayAnimation("a", 0));
    EXPECT_NEAR(Slider(), 10, 0.1);
}

TEST_F(ActorAnimation, ASecondModelIsAnimatedAndShakenLikeTheFirst)
{
    // Shakes the entity, lets one tick pass and returns the height of the model's root, so the
    // same call can be compared before and after the model is replaced.
    const auto height = [this]
    {
        walker->ShakeEntity({1000, 46, CameraShakeType::UpAndDown, 1, 0});
        Tick();
        return walker->Stellet()->GetTransform().LocalPosition().y;
    };
    const float shaken = height();
    ASSERT_TRUE(walker->PlayAnimation("a", 0));
    const engine::Ref<engine::Node> first = walker->Stellet();
    walker->LoadModel(Path("walker.mod.bytes"));
    Tick();
    // The reference turns false once the old root is destroyed; holding it does not keep the node
    // alive.
    EXPECT_FALSE(first);
    // The new model comes with its own animator, so the controller has to be set again before
    // clips can play.
    walker->Animator()->Controller(CharacterController());
    ASSERT_TRUE(walker->PlayAnimation("a", 0));
    EXPECT_NEAR(Slider(), 10, 0.1);
    // Compared exactly: an offset left over from the first shake, or a wrong resting place for the
    // new model, would show here.
    EXPECT_EQ(height(), shaken);
}

TEST_F(ActorAnimation, TheCrowdPlayerTakesTheAnimatorsPlaceForEachOwnerWhoAsks)
{
    // Taken once and used in both rounds, so this relies on the pool giving back the same walker
    // with its model still in place.
    auto& player = *walker->Stellet()->Get<engine::CrowdPlayer>();
    player.clips = {SlideClip("walk", "Slider", 5, 7)};
    for (int owner = 0; owner < 2; ++owner)
    {
        // Until the crowd player is enabled, its clips are refused and the animator stays in
        // charge. The second round shows that the release has switched it off again.
        EXPECT_FALSE(walker->PlayVelluxAnimation("walk", 0, 2));
        EXPECT_TRUE(walker->Animator()->IsEnabled());
        walker->EnableVellux(true);
        walker->EnableVellux(false);
        EXPECT_TRUE(walker->Animator()->IsEnabled());
        walker->EnableVellux(true);
        // Resuming from a pause must not turn the animator back on while the crowd player poses
        // the model.
        walker->Pause(true);
        walker->Pause(false);
        EXPECT_FALSE(walker->Animator()->IsEnabled());
        EXPECT_TRUE(walker->PlayVelluxAnimation("walk", 0, 2));
        EXPECT_EQ(player.Speed(), 2);
        Tick(3);
        EXPECT_GT(Slider(), 5);
        Pool().ReleaseActorEntity(walker);
        EXPECT_FALSE(player.ShowsMesh());
        EXPECT_EQ(LoadWalker(), walker);
        Tick();
        EXPECT_EQ(Slider(), 0) << "an animation that does not move it would leave it there";
    }
}

using ActorBody = ActorGame;

// Follows one entity through loading, falling, release and reuse, then through a change of model.
// ActorBody is an alias of ActorGame, so these tests get their own suite name without a new
// fixture.
TEST_F(ActorBody, FallsAsARagdollAndStandsAgainForItsNextOwner)
{
    Start();
    EXPECT_FALSE(LoadWalker()->ShowRagDollEffect({0, 10, 0}, vec3(0)));

    // It finds its bodies although it loads under the pool's hidden node.
    ZoEntityParam param = Request("walker", LOAD_ASYNC::ASYNC);
    param.TryLoadRagdoll = param.HangInPool = true;
    const Actor doll = Pool().LoadActorEntity(param);
    doll->SetMess(15);
    ASSERT_TRUE(RunUntil([&] { return doll->IsLoaded(); }));
    doll->Parent(nullptr);

    const auto& pelvis = *Bone(doll, "Pelvis").Get<engine::RigidBody>();
    EXPECT_TRUE(pelvis.IsKinematic());
    ASSERT_TRUE(doll->ShowRagDollEffect({0, 10, 0}, {1, 0, 0}));
    // Read before any tick, so this is the velocity given by the call itself, without gravity or
    // damping.
    EXPECT_EQ(pelvis.velocity, vec3(0, 2, 0));
    doll->Animator()->Controller(CharacterController());
    // The play call is accepted, yet neither it nor the pause and resume after it may enable the
    // animator, as the bodies now own the pose.
    EXPECT_TRUE(doll->PlayAnimation("die", 0));
    doll->Pause(true);
    doll->Pause(false);
    EXPECT_FALSE(doll->Animator()->IsEnabled()) << "it would stand up";
    EXPECT_EQ(Bone(doll, "Slider").LocalPosition(), vec3(0)) << "an action that goes on would pose it";
    doll->SetModelSkin(Path("coat.prefab"), SkinModelType::Head);
    Tick(50);
    EXPECT_LT(Bone(doll, "Bip001").Position().y, 0);
    EXPECT_TRUE(RendererOf(doll).IsAlwaysDrawn()) << "it lies outside its bounds";

    Pool().ReleaseActorEntity(doll);
    EXPECT_EQ(LoadWalker(true), doll);
    Tick(5);
    // The pelvis reference dates from before the release, so the bodies themselves must survive in
    // the pool and be made kinematic again, with the bones back at their starting places.
    EXPECT_TRUE(pelvis.IsKinematic() && doll->Animator()->IsEnabled());
    EXPECT_EQ(Bone(doll, "Bip001").LocalPosition(), vec3(0, 1, 0));
    EXPECT_TRUE(doll->ShowRagDollEffect({0, 10, 0}, vec3(0)));

    // Loading a model again brings new bodies and renderers, which the ragdoll has to find anew.
    // The pelvis reference is not used from here on.
    doll->LoadModel(Path("walker.mod.bytes"));
    Tick(5);
    EXPECT_TRUE(doll->ShowRagDollEffect({0, 10, 0}, vec3(0)) && RendererOf(doll).IsAlwaysDrawn()) << "a second model";
}

TEST_F(ActorBody, AFallenMountDropsItsWeaponsButNotItsRider)
{
    files["blade.prefab"] = R"({"name": "CC_Weapon", "components": [{"type": "RigidBody"}]})";
    AddModel("blade", {{"Skeleton", {{"Name", Path("blade.prefab")}}}});
    AddModel("mount",
             {{"Skeleton", {{"Name", Path("doll.prefab")}}}, {"Attachments", {Attachment("blade.mod.bytes")}}});
    Start();
    const Actor rider = LoadWalker(true);
    ZoEntityParam param = Request("mount");
    // The rider is attached from the load message, so its bodies are already under the mount when
    // the mount looks for its own.
    param.OnLoadResource = [&](const ZoEntityMessageParam& message) // at first it is still loading
    { message.OutActorEntity()->Model()->AddEntityAttacher("Rider", rider, "Bip001", "Bip001"); };
    // The first pass uses a new mount and the second one from the pool. Release must let go of the
    // rider, since the same rider is attached again.
    for (const bool wasUsed : {false, true})
    {
        SCOPED_TRACE(wasUsed);
        const Actor mount = Pool().LoadActorEntity(param);
        mount->Parent(nullptr);
        EXPECT_TRUE(rider->Carrier && mount->ShowRagDollEffect({0, 10, 0}, vec3(0)));
        EXPECT_EQ(engine::RigidBody::AllFree().size(), 4u) << "its three limbs and the blade";
        EXPECT_TRUE(Bone(rider, "Pelvis").Get<engine::RigidBody>()->IsKinematic());
        Pool().ReleaseActorEntity(mount);
    }
}

TEST_F(ActorBody, ARecycledObjectBringsNothingToAnotherCharacter)
{
    Start();
    const Actor actor = LoadWalker(true);
    // Each value differs from the default expected below, such as mass 60 against 0 and intensity
    // 3 against 1, so a setting that is not reset is noticed.
    actor->SetMess(60);
    actor->HighLightIntensity = 3;
    actor->HasShadow = true;
    actor->HasBlockOutline(true);
    actor->SetModelAnimatorCullingMode(2);
    Pool().ReleaseActorEntity(actor);
    Pool().CleaningUpMemory(true);

    ASSERT_EQ(LoadPlain("crate.prefab"), actor);
    EXPECT_FALSE(actor->Model() || actor->AnimatorComp()->Model || actor->HasShadow || actor->HasBlockOutline());
    EXPECT_EQ(actor->RagdollComp()->Mass(), 0);
    EXPECT_EQ(actor->HighLightIntensity, 1);
    EXPECT_EQ(actor->GetModelAnimatorCullingMode(), 1);
    EXPECT_EQ(actor->GetAABBInWorld().Extents(), vec3(0));
}

TEST_F(ActorBody, TheNameOfATurnedCharacterEasesBackToItsPlace)
{
    Start();
    const Actor walker = Load("walker", LOAD_ASYNC::ASYNC);
    // Both are changed while still loading: one is turned and the other has zero scale. Neither
    // may distort the resting place of the name, which is (0, 3, 0.5) in local space. Facing along
    // x, that becomes (0.5, 3, 0) in the world.
    walker->Direction({1, 0, 0});
    const Actor grown = Load("walker", LOAD_ASYNC::ASYNC);
    grown->Scale(vec3(0));
    ASSERT_TRUE(RunUntil([&] { return walker->IsLoaded() && grown->IsLoaded(); }));
    walker->SetVisibleImmediately(true);
    grown->Scale(vec3(1));
    engine::Transform& name = Bone(walker, "NAME");
    Tick(5);
    EXPECT_TRUE(engine::Near(name.Position(), vec3(0.5, 3, 0)));
    EXPECT_EQ(Bone(grown, "NAME").LocalPosition(), vec3(0, 3, 0.5));

    grown->TwistEntity(walker, 90);
    // With updates off, the model is loaded anew while twisted and the name is then moved away.
    // Once updates are on, it must still ease back to the original place.
    grown->UpdateHeadName = false; // for a while
    grown->LoadModel(Path("walker.mod.bytes"));
    Tick(5);
    grown->TwistEntity(walker, 0);
    grown->UpdateHeadName = true;
    Bone(grown, "NAME").LocalPosition({0, 4, 0});
    Tick(50);
    EXPECT_LT(glm::distance(Bone(grown, "NAME").LocalPosition(), {0, 3, 0.5}), 0.1f);

    // The next action begins with the new skin, and may have laid it down before the last part comes.
    grown->OnLoadResource += [&](const ZoEntityMessageParam& message)
    {
        if (message.IsLoadType(ZoMODEL_TYPE::SKIN))
            Bone(grown, "Bip001").LocalPosition(vec3(0));
    };
    grown->LoadModel(Path("walker.mod.bytes"));
    Tick(5);
    // Raises the bone that the callback laid down. Had the resting place been measured during
    // loading, the name would now settle too high.
    Bone(grown, "Bip001").LocalPosition({0, 1, 0});
    Tick(50);
    EXPECT_LT(glm::distance(Bone(grown, "NAME").LocalPosition(), {0, 3, 0.5}), 0.1f);

    walker->Scale(vec3(2));
    Tick(50);
    EXPECT_NEAR(name.Position().y, 6, 1e-5);
    walker->Scale(vec3(1));

    // Puts the name 1 above its place. One tick closes 0.06 of that gap, giving 3.94, so it eases
    // and does not snap.
    name.Position({0.5, 4, 0});
    Tick();
    EXPECT_NEAR(name.Position().y, 3.94, 1e-5);
}

TEST_F(ActorBody, RaysMeetItsBox)
{
    files["box.mesh"] = R"({"vertices": [[-1, 0, -2], [1, 6, 2], [1, 0, 2]], "indices": [0, 1, 2]})";
    files["box.prefab"] =
        Json{{"components", {{{"type", "MeshFilter"}, {"mesh", Asset("box.mesh")}}, {{"type", "MeshRenderer"}}}}}
            .dump();
    AddModel("box", {{"Skeleton", {{"Name", Path("box.prefab")}}}, {"Bounds", {{"Radio", 0}}}});
    Start();
    const Actor box = Load("box");
    box->Scale(vec3(2));
    box->Position({10, 0, 0});
    // The mesh spans x -1 to 1, y 0 to 6 and z -2 to 2. Doubled and moved by 10, its centre is
    // (10, 6, 0). The x extent would be 2, but both horizontal extents take the larger one, 4.
    EXPECT_EQ(box->GetAABBInWorld().Center(), vec3(10, 6, 0));
    EXPECT_EQ(box->GetAABBInWorld().Extents(), vec3(4, 6, 4));

    const auto trace = engine::Make<ZoRayTrace>();
    trace->SetRayInfo({0, 6, 0}, {1, 0, 0});
    float distance = 0;
    trace->traceDist = 10;
    EXPECT_TRUE(box->IntersectRay(*trace, distance));
    // The near face is at 10 - 4 = 6, within a reach of 10 but beyond the reach of 5 tried next. A
    // miss overwrites the distance with 2 to the power 31.
    EXPECT_FLOAT_EQ(distance, 6);
    trace->traceDist = 5;
    EXPECT_FALSE(box->IntersectRay(*trace, distance));
    EXPECT_EQ(distance, 2147483648.0f);

    const int nodes = engine::Object::CountLiving<engine::Node>();
    ZoEngineRoot::DebugAABBBox = true;
    Tick(2);
    // The flag is static and would outlive this test. Turning it off must also remove the nodes
    // that drew the box, and the log line appears once although two ticks ran with it on.
    ZoEngineRoot::DebugAABBBox = false;
    Tick(2);
    EXPECT_EQ(log.Count("first set DebugShowAABBBox center:"), 1);
    EXPECT_EQ(engine::Object::CountLiving<engine::Node>(), nodes);
}

TEST_F(ActorBody, OnlyTheNearestCastShadows)
{
    Start();
    ZoShadowManager& shadows = ZoShadowManager::GetInstance();
    shadows.SetShadowLv(ZoShadowManager::ShadowLv::REALTIME_LOW, 5, 15);
    shadows.OnEnterScene(true);
    std::vector<Actor> actors;
    // Distances from the centre entity, which is the one at 0. The five nearest cast: 0, 1, 2, 3
    // and the first 4. The last entity is also at 4 but loses the tie to the earlier one.
    for (const float x : {20, 5, 4, 3, 2, 1, 0, 4})
    {
        actors.push_back(Load("hero"));
        actors.back()->Position({x, 0, 0});
        actors.back()->HasShadow = true;
    }
    shadows.SetShadowCenterEntity(actors[6]);
    Tick();
    std::string casting;
    for (const Actor& actor : actors)
        casting += RendererOf(actor).shadowCasting == engine::ShadowCasting::On ? 'x' : '-';
    EXPECT_EQ(casting, "--xxxxx-");
    // The distance is kept squared: 20 * 20 = 400.
    EXPECT_EQ(actors[0]->SqrDistForShadow(), 400);
}

TEST(TargetMarkers, PlayTheirStatesAndFallBackWithoutATarget)
{
    engine::Controller::Layer layer{"Base", {}};
    // States are looked up by these exact names, including the space in "exit Red".
    for (const char* state : {"loop", "none", "enter", "loopRed", "exit Red", "selectNone", "enter_1"})
        layer.states.push_back({state});
    const auto node = engine::Node::New("marker");
    node->Activate(false);
    auto& animator = *node->Add<engine::Animator>();
    animator.Controller(engine::Make<engine::Controller>(std::vector{layer}));
    auto& arrow = *node->Add<ZoTargetArrow>();
    arrow.SetCurTargetID(7);
    arrow.Show();
    EXPECT_TRUE(arrow.IsPlayNone());
    EXPECT_EQ(arrow.GetCurTargetID(), 7);
    arrow.PlayNone();

    arrow.PlayLoop();
    // A target ID is still set here, but no target stands behind it, so the update falls back to
    // the none state. The selectNone state asked for next is left alone by the same update.
    arrow.PlayEnter();
    ZoTargetArrow::UpdateZoTargetArrow();
    EXPECT_TRUE(arrow.IsPlayNone());
    arrow.PlaySelectNone();
    ZoTargetArrow::UpdateZoTargetArrow();
    EXPECT_TRUE(arrow.IsPlaySelectNone());

    arrow.SetCurTargetID(5);
    arrow.SetTargetIsEnemy(true);
    arrow.PlayLoop();
    animator.Update(0.5f);
    // Asking for the loop again must not restart it: the time stays at 0.5. The enemy flag is what
    // selects the red variants.
    arrow.PlayLoop();
    ZoTargetArrow::UpdateZoTargetArrow();
    EXPECT_TRUE(animator.CurrentState(0).Is("loopRed"));
    EXPECT_EQ(animator.CurrentState(0).normalisedTime, 0.5f);
    arrow.PlayExit();
    EXPECT_TRUE(animator.CurrentState(0).Is("exit Red"));
    EXPECT_EQ(arrow.GetCurTargetID(), 0);

    auto& effect = *node->Add<ZoTargetSelectEffect>();
    EXPECT_FALSE(node->IsActive());
    EXPECT_TRUE(effect.IsPlayingEnter());
    arrow.Show();
    effect.PlayEnter();
    EXPECT_TRUE(effect.IsPlayingEnter());
    // Time passes only through this call, and 1.2 seconds are enough to end the enter state.
    animator.Update(1.2f);
    EXPECT_FALSE(effect.IsPlayingEnter());
    engine::DestroyNow(node);
}

} // namespace
