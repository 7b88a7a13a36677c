/*
 * Plays pooled effects in the bare scene, on an actor, through the script helpers and from Lua,
 * and checks what is left over when they go back. The fixture packs small prefabs, a request
 * becomes a pooled ZoEffect, and Step moves the time on by the frames a test asks for. InUse
 * counts what the pool still has lent out, so a test can tell an effect that returned from one
 * that is merely hidden. Several tests make sure that a second request got the same object, since
 * leftovers could not show on a new one.
 */
#include "camera/zoshakeparam.h"
#include "effects/art/phantomcreator.h"
#include "effects/effectgame.h"
#include "effects/effecthold.h"
#include "effects/zoeffectsettingmanager.h"
#include "effects/zoentityeffectcomponent.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderers/ribbonrenderer.h"
#include "frame/zoengineutil.h"
#include "scene/zoscene.h"

namespace
{

using engine::Near;
using engine::Ref;
using engine::vec3;

// The prefabs differ in how they end. Spark runs for two seconds, as the steps in the tests show;
// Aura has a LifeTime of 0 and stays until it is given back; Bare has no setting at all. Grow and
// Pulse carry tweens, and NoNode.txt is an asset that yields no node.
class Effects : public EffectGame
{
protected:
    Effects()
    {
        // Shared by Spark and Spark_Low, so the two differ in their path alone.
        const std::string spark = R"({"name": "Spark", "components": [{"type": "ZoEffectSetting"}]})";
        Start({{"Spark.prefab", spark},
               {"Spark_Low.prefab", spark},
               {"Aura.prefab", R"({"name": "Aura", "components": [{"type": "ZoEffectSetting", "LifeTime": 0},
                                   {"type": "LineRenderer", "points": [[0, 0, 0], [0, 0, 2]]}]})"},
               {"Grow.prefab", R"({"name": "Grow", "children": [{"name": "Ring", "components": [
                    {"type": "TweenScale", "from": [0, 0, 0], "to": [4, 4, 4], "useFixedUpdate": true}]}]})"},
               {"Pulse.prefab", R"({"name": "Pulse", "components": [{"type": "TweenScale", "style": "PingPong"}]})"},
               {"Bare.prefab", R"({"name": "Bare"})"},
               {"NoNode.txt", "text"}});
    }

    static ZoEffectPool& Pool() { return *ZoEngineRoot::EffectPool(); }
    // Loads synchronously, so the effect is complete when AddSceneEffect returns; tests of late
    // loading change AsyncType themselves. With endsItself the request asks for an effect that
    // goes back without its caller, which is refused for Aura and Bare. Spark ends in the IN_USE
    // state too, because its own life runs out.
    static ZoEffectParam Request(const std::string& name, bool endsItself = false)
    {
        ZoEffectParam param(Path(name), EffectLV::NORMAL);
        param.AsyncType = LOAD_ASYNC::SYNC;
        param.PlayState = endsItself ? EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY : EFFECT_PLAY_STATE::IN_USE;
        return param;
    }
    // A path without a cached pool counts as 0, so a test need not know whether the pool has met
    // that path yet.
    static int InUse(const std::string& name)
    {
        const ZoCachedEntityPool* pool = Pool().GetCachedEntityPool(Path(name));
        return pool ? pool->GetInUseCount() : 0;
    }
};

TEST_F(Effects, AnOldIdDoesNotReachTheNextUser)
{
    // The copy is made before the first request is played, so it holds no mask of that effect and
    // receives its own later.
    ZoEffectParam first = Request("Spark.prefab"), second = first;
    const Ref<ZoEffect> effect = first.AddSceneEffect();
    EffectHold<> hold = effect;
    // 7 x 0.25 = 1.75 s is still within the life of two seconds; the single step after it reaches
    // 2 s and ends the effect.
    Step(7, 0.25);
    EXPECT_TRUE(hold && effect->Stellet()->IsActive());
    Step(1, 0.25);
    EXPECT_EQ(InUse("Spark.prefab"), 0);
    EXPECT_FALSE(hold || effect->Stellet()->IsActive());

    // The pool lends the same object again, so a pointer cannot tell the two uses apart. The mask
    // can, and the old hold and the old request must both come up empty although their object is
    // alive and playing.
    EXPECT_EQ(second.AddSceneEffect(), effect.Get());
    EXPECT_NE(second.GetEffectMask(), first.GetEffectMask());
    EXPECT_FALSE(hold || first.GetEffect());
    // Both handles belong to the use that has ended. If either still acted on the object, it would
    // take the effect away from second.
    first.Destroy();
    hold.Release();
    EXPECT_EQ(second.GetEffect(), effect.Get());
    EXPECT_EQ(effect->Stellet()->Layer(), 9);
}

// An effect without an end would stay lent out for good if it were left to itself, so such a
// request has to fail. A loaded one can be judged within the call, while one that is still loading
// is judged when it arrives.
TEST_F(Effects, WhatCannotEndItselfIsNeverLeftToItself)
{
    for (const std::string name : {"Aura.prefab", "Bare.prefab"})
    {
        // The log runs on through both names, so the round compares with the count it started
        // from.
        const int lines = log.Count("特效严重错误");
        EXPECT_FALSE(Request(name, true).AddSceneEffect()) << "new, and loaded within the call";
        EXPECT_FALSE(Request(name, true).AddSceneEffect()) << "used";
        EXPECT_EQ(InUse(name), 0);

        // Empties the pool, so that the next request really has to load and cannot be judged by an
        // idle effect.
        Pool().CleaningUpMemory(true);
        ZoEffectParam late = Request(name, true);
        late.AsyncType = LOAD_ASYNC::ASYNC;
        // The call still succeeds, because what the prefab contains is not known yet.
        EXPECT_TRUE(late.AddSceneEffect());
        EXPECT_TRUE(RunUntil([&] { return InUse(name) == 0; }));
        // Two refusals within the call and one after the late load make three.
        EXPECT_EQ(log.Count("特效严重错误"), lines + 3);
    }
}

TEST_F(Effects, OneThatLosesItsNodeOrNeverGetsOneGoesBack)
{
    // A text loads without trouble but gives no node, so the effect has to go back by itself once
    // the load is done.
    ZoEffectParam broken = Request("NoNode.txt", true);
    broken.AsyncType = LOAD_ASYNC::ASYNC;
    broken.AddSceneEffect();
    EXPECT_TRUE(RunUntil([&] { return InUse("NoNode.txt") == 0; }));

    // Destroys the node behind the pool's back. One frame is enough for the pool to notice, and
    // the next request must get an effect that has a node again.
    engine::DestroyNow(Request("Spark.prefab").AddSceneEffect()->Stellet());
    Step();
    EXPECT_EQ(InUse("Spark.prefab"), 0);
    EXPECT_TRUE(Request("Spark.prefab").AddSceneEffect()->Stellet());

    EXPECT_EQ(Request("Missing.prefab").AddSceneEffectReturnID(), 0u);
    EXPECT_EQ(log.Count("Missing.prefab"), 1);
}

TEST_F(Effects, NothingOfTheLastUseIsLeft)
{
    ZoEffectParam turned = Request("Aura.prefab");
    // A quarter turn about y takes the forward axis from z to x, hence the direction (1, 0, 0)
    // below.
    turned.Rotation = engine::FromEuler({0, 90, 0});
    turned.Scale = vec3(3);
    turned.Position = {1, 2, 3};
    const Ref<ZoEffect> effect = turned.AddSceneEffect();
    EXPECT_TRUE(Near(effect->Direction(), vec3(1, 0, 0)) && Near(effect->Position(), vec3(1, 2, 3)));
    auto* line = effect->Stellet()->Get<engine::LineRenderer>();
    // The prefab's line has two points. A script could change that, so the next use must find the
    // two of the asset again.
    line->PointCount(5);
    turned.Destroy();

    ZoEffectParam second = Request("Aura.prefab");
    ASSERT_EQ(second.AddSceneEffect(), effect.Get());
    // Fixing the rotation makes LateUpdate write a remembered one. If that were still the quarter
    // turn of the last owner, the effect would turn here although this request asked for no
    // rotation.
    effect->SetFixedRotationFlag(true);
    ZoEngineRoot::Root()->LateUpdate();
    EXPECT_TRUE(Near(effect->Rotation(), engine::IDENTITY));
    EXPECT_EQ(effect->GetScale(), vec3(1));
    EXPECT_EQ(line->Points(), (std::vector{vec3(0), vec3(0, 0, 2)})) << "those of its asset";
    second.Destroy();
    ZoEffectParam third = Request("Aura.prefab");
    third.Rotation = engine::FromEuler({0, 90, 0});
    third.AddSceneEffect();
    // The flag itself must not survive the return either; it was set during the second use.
    EXPECT_FALSE(effect->GetFixedRotationFlag());
    effect->SetFixedRotationFlag(true);
    ZoEngineRoot::Root()->LateUpdate();
    EXPECT_TRUE(Near(effect->Direction(), vec3(1, 0, 0))) << "what keeps its rotation keeps the one asked for";
}

TEST_F(Effects, WhatKeepsItsRotationIsNeverSeenTurnedWithItsWearer)
{
    const auto wearer = engine::Node::New();
    const Ref<ZoEffect> effect = Request("Aura.prefab").AddSceneEffect();
    effect->Parent(&wearer->GetTransform());
    effect->SetFixedRotationFlag(true);
    Step();
    wearer->GetTransform().Euler({0, 90, 0}); // by a script or an animation
    // Called directly after the turn, without another Step, so the rotation has to be put right
    // within the same frame and not one frame late.
    ZoEngineRoot::Root()->LateUpdate();
    EXPECT_TRUE(Near(effect->Rotation(), engine::IDENTITY));
}

TEST_F(Effects, TweensRunInEachUse)
{
    for (int use = 0; use < 2; ++use)
    {
        ZoEffectParam request = Request("Grow.prefab");
        const engine::Transform& ring = request.AddSceneEffect()->Stellet()->Child(0)->GetTransform();
        Step(5, 0.1);
        // Half a second brings the ring halfway from 0 to 4. The wide tolerance is needed because
        // the tween runs in fixed updates, which need not fall together with the steps.
        EXPECT_NEAR(ring.LocalScale().x, 2, 0.5f);
        // Lets the tween run out before the effect goes back, so the second use passes only if it
        // starts from 0 again.
        Step(10, 0.1);
        request.Destroy();
    }

    // A PingPong tween has no end to wait for, and that must not keep the effect from being lent
    // again.
    ZoEffectParam pulse = Request("Pulse.prefab");
    const Ref<ZoEffect> first = pulse.AddSceneEffect();
    Step(5, 0.5);
    pulse.Destroy();
    EXPECT_EQ(Request("Pulse.prefab").AddSceneEffect(), first.Get()) << "one that never ends can go on";
}

TEST_F(Effects, AUsedOneComesToItsNextOwnerLikeANewOne)
{
    engine::Ref<ZoEffect> first;
    // The first round gets a new effect and then spoils it; the second repeats the same checks on
    // the used one at another place.
    for (const vec3& place : {vec3(1, 2, 3), vec3(500, 2, 3)})
    {
        int heard = 0;
        ZoEntityParam request(Path("Aura.prefab"));
        request.AsyncType = LOAD_ASYNC::SYNC;
        request.Lv = EffectLV::LESS;
        request.Position = place;
        request.OnLoadResource = [&heard](const ZoEntityMessageParam& message)
        { heard += message.IsEntityLoadSuccess(); };
        const Ref<ZoEffect> effect = Pool().LoadEffect(request);
        // A synchronous load reports within the call. The later frames must not report a second
        // time.
        EXPECT_EQ(heard, 1) << place.x;
        Step(2);
        EXPECT_EQ(heard, 1) << place.x;
        EXPECT_TRUE(effect->Stellet()->IsActive()) << place.x;
        EXPECT_EQ(effect->Position(), place) << "no shake of the last owner moves it";
        EXPECT_EQ(effect->LocalPosition(), place);
        EXPECT_TRUE(Near(effect->Rotation(), engine::IDENTITY)) << place.x;
        EXPECT_TRUE(effect->EffectLv == EffectLV::LESS && effect->Layer() == 9) << place.x;

        // Without the same object in the second round, the checks above would say nothing about
        // reuse.
        ASSERT_TRUE(!first || effect == first);
        first = effect;
        const engine::Ref<engine::Node> hand = engine::Node::New("Hand");
        // From here on the effect is changed in the ways an owner could: parent, offset, layer,
        // twist and a shake that is far from over when the effect goes back.
        effect->FollowBindPoint = true;
        effect->LocalPosition({7, 7, 7});
        effect->Parent(&hand->GetTransform());
        effect->Layer(16);
        effect->TwistEntity(hand, 30);
        ZoShakeParam shake;
        shake.MaxTime = 100'000;
        shake.PeriodTime = 100;
        shake.Amplitude = 5;
        effect->ShakeEntity(shake);
        Step(2);
        // The effect goes back before its parent is destroyed, so the pool has to take it off the
        // hand or lose its node with it.
        Pool().CacheEffect(effect->PathName(), effect->GUID());
        engine::DestroyNow(hand);
    }
}

TEST_F(Effects, OneThatAScriptLeavesToItselfGoesBackAfterEachUse)
{
    for (int use = 0; use < 3; ++use)
    {
        ASSERT_TRUE(ZoEngineUtil::LoadEffect(Path("Spark.prefab"), 0, true, true, {}, 1)) << use;
        // 9 x 0.25 = 2.25 s is past the life of two seconds. The first use is a new effect, the
        // later ones come from the pool.
        Step(9, 0.25);
        EXPECT_EQ(InUse("Spark.prefab"), 0) << use;
        EXPECT_FALSE(ZoEngineUtil::LoadEffect(Path("Aura.prefab"), 0, true, true, {}, 1)) << "it never ends";
        EXPECT_EQ(InUse("Aura.prefab"), 0) << use;
    }
}

TEST_F(Effects, PreCachingLoadsOneAndLeavesItIdle)
{
    for (const char* const name : {"Spark.prefab", "Grow.prefab"}) // whose tween has not run yet
    {
        // The second call comes while the first load may still be under way, and the two together
        // must leave one effect.
        for (int i = 0; i < 2; ++i)
            Pool().PreCacheEffect(Path(name), LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE);
        ASSERT_TRUE(RunUntil([] { return Pool().PoolManObj->ChildCount() > 0; }));
        // Three seconds are longer than Spark's life. An idle effect must neither be switched on
        // nor end in that time.
        Step(10, 0.3);
        EXPECT_EQ(Pool().GetTotalCount(), 1);
        EXPECT_FALSE(Pool().PoolManObj->Child(0)->IsActive());
        EXPECT_EQ(Request(name).AddSceneEffect()->Stellet(), Pool().PoolManObj->Child(0)) << name;
        // Clears the pool, since the next name also expects a total of one.
        Pool().ReleaseInfo();
        Step();
    }
}

TEST_F(Effects, TheLevelChoosesThePath)
{
    const auto name = [](const std::string& asset, EffectLV lv) { return ZoEffectParam(Path(asset), lv).Name(); };
    EXPECT_EQ(name("Spark.prefab", EffectLV::LESS), Path("Spark_Low.prefab"));
    // Aura has no low variant in the pack, so it keeps its own path instead of naming an asset
    // that does not exist.
    EXPECT_EQ(name("Aura.prefab", EffectLV::LESS), Path("Aura.prefab"));
    EXPECT_EQ(name("Spark.prefab", EffectLV::NO_PLAY), "");
    // With 2 the low path is formed without asking whether it exists, and even for NO_PLAY. With 1
    // nothing is played at all.
    ZoEngineUtil::SetDebugEffectType(2);
    EXPECT_EQ(name("Aura.prefab", EffectLV::NO_PLAY), Path("Aura_Low.prefab"));
    ZoEngineUtil::SetDebugEffectType(1);
    EXPECT_FALSE(Request("Spark.prefab").AddSceneEffect());
    ZoEngineUtil::SetDebugEffectType(0);
}

TEST_F(Effects, OnAnActorTheyWaitFollowAndGoWithIt)
{
    ZoEffectParam earlier = Request("Aura.prefab"); // so that the actor gets one that was in use
    earlier.AddSceneEffect();
    earlier.Destroy();
    const auto doll = LoadDoll(LOAD_ASYNC::ASYNC);
    ZoEffectParam request = Request("Aura.prefab");
    request.BindPoint = "Hand";
    request.LocalPosition = {0, 1, 0};
    request.Scale = vec3(2);
    const std::uint32_t id = doll->AddEffect(request);
    const Ref<ZoEffect> effect = doll->GetEffectByID(id);
    EXPECT_FALSE(effect->Stellet()->IsActive()) << "it would show at the world's origin";
    ASSERT_TRUE(RunUntil([&] { return doll->IsLoaded(); }));
    EXPECT_TRUE(effect->Stellet()->IsActive());
    // Called twice on purpose: attaching the effect again must not add its offset or its scale a
    // second time.
    doll->OnWeaponStelletLoaded();
    doll->OnWeaponStelletLoaded();
    doll->Position({10, 0, 0});
    // The doll at (10, 0, 0), the hand at (1, 2, 0) and the offset (0, 1, 0) add up to (11, 3, 0);
    // the effect's own scale of 2 does not stretch the offset.
    EXPECT_TRUE(Near(effect->Position(), vec3(11, 3, 0)));
    EXPECT_EQ(effect->GetScale(), vec3(2));
    // Without following, the effect is put at the hand itself, (11, 2, 0) without the offset, and
    // stays there when the doll moves on.
    request.FollowBindPoint = false;
    const Ref<ZoEffect> left = doll->GetEffectByID(doll->AddEffect(request));
    doll->Position({20, 0, 0});
    doll->OnWeaponStelletLoaded();
    EXPECT_TRUE(Near(left->Position(), vec3(11, 2, 0)));

    const std::uint32_t spark = doll->AddEffect(Request("Spark.prefab"));
    Step(8, 0.25);
    EXPECT_FALSE(doll->RemoveEffect(spark)) << "it has taken itself off the list";
    GiveBack(doll);
    EXPECT_EQ(InUse("Aura.prefab") + InUse("Spark.prefab"), 0);
}

TEST_F(Effects, WhileItsActorIsHiddenItsTimeRunsOn)
{
    const auto doll = LoadDoll();
    // Hidden before the effect is added, so the effect must be taken from the pool and age without
    // ever having been seen on this actor.
    doll->SetVisibleImmediately(false);
    doll->AddEffect(Request("Spark.prefab"));
    EXPECT_EQ(InUse("Spark.prefab"), 1);
    Step(8, 0.25);
    EXPECT_EQ(InUse("Spark.prefab"), 0);
}

TEST_F(Effects, AfterimagesOfAScriptGoWithTheirActor)
{
    engine::Ref<ZoActorEntity> doll = LoadDoll();
    RunScript(doll, "doll.Stellet:AddComponent(PhantomCreator)");
    const engine::Ref<engine::Node> node = doll->Stellet();
    EXPECT_TRUE(node->Get<PhantomCreator>());
    GiveBack(doll);
    doll = LoadDoll();
    // The pool returns the same node, otherwise the missing component would prove nothing.
    ASSERT_EQ(doll->Stellet(), node);
    EXPECT_FALSE(node->Get<PhantomCreator>());
}

TEST_F(Effects, OneThatIsLeftStaysWhereItIsNow)
{
    for (const LOAD_ASYNC mode : {LOAD_ASYNC::SYNC, LOAD_ASYNC::ASYNC}) // left while it still loads, too
    {
        const auto doll = LoadDoll();
        ZoEffectParam request = Request("Spark.prefab");
        request.BindPoint = "Hand";
        request.LocalPosition = {0, 0, 1};
        request.AsyncType = mode;
        const std::uint32_t id = doll->AddEffect(request);
        const Ref<ZoEffect> effect = doll->GetEffectByID(id);
        doll->Position({10, 0, 0});
        doll->Direction({1, 0, 0});
        doll->Scale(vec3(2));
        // The asynchronous one is left before it has a node, so its place has to be remembered
        // from the doll until the load is done.
        EXPECT_EQ(effect->IsLoaded(), mode == LOAD_ASYNC::SYNC);
        EXPECT_TRUE(doll->LeaveEffect(id));
        EXPECT_FALSE(doll->RemoveEffect(id));
        GiveBack(doll);
        Step();
        // The hand at (1, 2, 0) plus the offset (0, 0, 1) gives (1, 2, 1), doubled (2, 4, 2). The
        // quarter turn makes that (2, 4, -2), and the doll's position moves it to (12, 4, -2). The
        // doll has gone back by now and must not take the effect along.
        EXPECT_TRUE(Near(effect->Position(), vec3(12, 4, -2)) && effect->Stellet()->IsActive());
        EXPECT_TRUE(Near(effect->Direction(), vec3(1, 0, 0)));
        EXPECT_NEAR(effect->Transform()->Scale().x, 2, 1e-4);
        Step(8, 0.25);
        EXPECT_EQ(InUse("Spark.prefab"), 0);
        // Without this the second mode would find an idle effect and have nothing to load.
        ZoEngineRoot::EffectPool()->CleaningUpMemory(true);
    }
}

TEST_F(Effects, ACopyThatHasEndedDoesNotTakeTheNextUserWithIt)
{
    const auto doll = LoadDoll(), twin = LoadDoll();
    ZoEffectParam onBody = Request("Spark.prefab");
    onBody.RelativeModelType = ZoMODEL_TYPE::SKIN;
    doll->AddEffect(onBody);
    doll->AddEffect(Request("Aura.prefab"));
    // Copies the effect that belongs to the skin and leaves out the Aura, which was added with the
    // default model type.
    twin->CopyEntityEffect(doll);
    EXPECT_EQ(InUse("Spark.prefab"), 2);
    EXPECT_EQ(InUse("Aura.prefab"), 1);

    // Both sparks have ended, and the two requests that follow take the idle objects over. The
    // twin may still know the old ones, but giving it back must not end the new uses.
    Step(10, 0.25);
    Request("Spark.prefab").AddSceneEffect();
    Request("Spark.prefab").AddSceneEffect();
    GiveBack(twin);
    EXPECT_EQ(InUse("Spark.prefab"), 2);
}

TEST_F(Effects, HandlersMayMakeAndDestroySettingsWhileTheyAreTicked)
{
    // The references keep the settings reachable after their nodes are destroyed; the loop at the
    // end still goes through them.
    std::vector<Ref<ZoEffectSetting>> settings;
    int ends = 0;
    const auto add = [&]
    {
        settings.emplace_back(engine::Node::New()->Add<ZoEffectSetting>());
        settings.back()->LifeTime = 0.15f;
        settings.back()->OnDestroyHandler = [&] { ++ends; };
        settings.back()->Init(EffectLV::NORMAL);
    };
    for (int i = 0; i < 4; ++i)
        add();
    // Changed after Init, so the life has to be read while ticking. Setting 1 ends in the first
    // step, at 0.1 s, while the others wait for 0.15 s.
    settings[1]->LifeTime = 0.05f;
    settings[1]->OnDestroyHandler = [&]
    {
        // Removes an earlier entry and the one being ticked and adds a new one, all from inside
        // the tick. The vector may move as it grows, so settings are looked up by index.
        engine::DestroyNow(settings[0]->GetNode());
        engine::DestroyNow(settings[1]->GetNode());
        add();
    };
    Step(1, 0.1);
    EXPECT_EQ(ends, 0);
    Step(1, 0.1);
    // Settings 2 and 3 and the added one have ended; the two destroyed ones add nothing.
    EXPECT_EQ(ends, 3);

    // The root goes first. Destroying settings afterwards must not bring their manager back to
    // life.
    ZoEngineRoot::DestroyRoot();
    for (const auto& setting : settings)
        engine::Destroy(setting->GetNode());
    engine::Frame::Run();
    EXPECT_FALSE(engine::Node::FindInWorld("_EffectSettingManager"));
}

TEST_F(Effects, ASettingLendsItsParticlesARenderer)
{
    const auto node = engine::Node::New();
    auto* setting = node->Add<ZoEffectSetting>();
    auto* body = node->Add<engine::SkinnedMeshRenderer>();
    // The setting has no particles yet, so this is reported and changes nothing.
    setting->SetSpecialParticleRender(body);
    EXPECT_EQ(log.Count("zoeffectsetting SetSpecialParticleRender error!"), 1);

    // The empty entry stands for a slot that was not filled and has to be passed over.
    setting->dynamicSet = {nullptr, node->Add<engine::ParticleSystem>()};
    const engine::EmissionShape& shape = setting->dynamicSet[1]->shape;
    setting->SetSpecialParticleRender(body);
    EXPECT_TRUE(shape.kind == engine::EmissionKind::SkinnedMeshRenderer && shape.skinnedMeshRenderer == body);
    setting->Reset();
    EXPECT_FALSE(shape.skinnedMeshRenderer);
    EXPECT_EQ(shape.kind, engine::EmissionKind::Cone);
    engine::DestroyNow(node);
}

TEST_F(Effects, ScriptsPlayAndRemoveThem)
{
    // The load is synchronous, so the callback has set heard before LoadEffect returns. The one
    // Aura is then reused throughout, which is why the debug text still counts one effect.
    // CloseEffect works as a switch: after the first call OnHand returns 0, and the second call
    // opens effects again.
    RunScript(LoadDoll(), R"(
        local AURA = "Assets&Resources&Aura.prefab"
        local heard
        local loaded = ZoEngine.ZoEngineUtil.LoadEffect(AURA, 0, false, true, function(m) heard = m.OutEffect end, 1)
        assert(heard == loaded and loaded.PlayState == EFFECT_PLAY_STATE.IN_USE and loaded.EffectSetting)
        ZoEngine.ZoEngineUtil.CacheEffect(loaded)

        local free = ZoEngine.ZoEngineUtil.AddSceneEffect(AURA, 0, vec3(1, 2, 3), loaded.Rotation, false, true)
        assert(free == loaded and free.Position.y == 2 and free.Visible)
        ZoScene.RemoveSceneEffect(free)

        local function OnHand()
            return ZoEngine.ZoEngineUtil.AddEntityEffect(doll, AURA, 0, nil, true, false, 0, -1, vec3(0, 0, 1), vec3(1, 1, 1),
                                                "Hand", "", false)
        end
        local id = OnHand()
        assert(id == free.GUID and free.RelativeEntity == doll and free.Position.z == 1)
        doll:SetEffectVisibleByID(id, false)
        assert(not free.Visible and doll:RemoveEffect(id) and not doll:RemoveEffect(free))

        ZoEngine.ZoEngineUtil.CloseEffect()
        id = OnHand()
        ZoEngine.ZoEngineUtil.CloseEffect()
        assert(id == 0)

        local pool = ZoEngine.ZoEngineRoot.EffectPool
        ZoEngine.ZoEngineUtil.SetEffectLvBySetting(5, 1)
        assert(pool:GetEffectAndSoundLv(5) == 2 and pool:GetEffectAndSoundLv(4) == -1)
        assert(pool:GetEffectAndSoundLv(7) == 0 and pool:GetDebugInfo():find("^Effect pool: \ntotal count: 1"))
    )");
}

} // namespace
