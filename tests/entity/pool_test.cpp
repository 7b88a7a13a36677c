/*
 * Tests the actor pool as a whole: the queue of waiting loads, failures, limits on size, ragdoll
 * counts, and callbacks that change the pool while it is being ticked. Actors are requested,
 * ticked and given back, and the pool's totals, debug text and log lines are compared with what
 * should remain. A long random run then mixes these steps and compares the count of living objects
 * before and after. The last test drives the same pool from a script.
 */
#include "camera/zoshakeparam.h"
#include "engine/rendering/assets/material.h"
#include "engine/rendering/assets/mesh.h"
#include "entity/actorgame.h"
#include "script/state.h"

#include <random>

namespace
{

using ActorPool = ActorGame;

TEST_F(ActorPool, WaitingEntitiesOfAPathBeginToLoadOneAtATime)
{
    Start();
    ZoEntityParam param = Plain("crate.prefab", LOAD_ASYNC::ASYNC);
    param.LoadType = ZoENTITY_LOAD_TYPE::WAITING;
    Pool().ReleaseActorEntity(Pool().LoadActorEntity(param)); // which holds up nobody, and is there for a later one
    const Actor crates[] = {Pool().LoadActorEntity(param), Pool().LoadActorEntity(param),
                            Pool().LoadActorEntity(param)};
    // Shows how many of the three have begun after each tick. One more starts at the second,
    // fourth and sixth tick, so two waiting entities never start together.
    for (const int begun : {0, 1, 1, 2, 2, 3})
    {
        Tick(1, 0.06);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(crates[i]->LoadState != ZoENTITY_LOAD_STATE::NONE, i < begun);
    }
    Tick(4, 0.06);
    EXPECT_TRUE(Pool().LoadActorEntity(param)->IsLoaded());
}

TEST_F(ActorPool, FailedEntitiesNeverFillIt)
{
    Start();
    // Far more failures than there are live entities: if failed ones stayed behind, the total
    // would grow with each round.
    for (int i = 0; i < 600; ++i)
    {
        const Actor actor = LoadPlain("missing.prefab", LOAD_ASYNC::ASYNC);
        ASSERT_TRUE(actor);
        Tick();
        if (i % 2 == 0)
            Pool().ReleaseActorEntity(actor);
        else
            EXPECT_TRUE(Pool().GetCachedEntityPool(actor->PathName())->Release(actor->GUID(), nullptr));
    }
    EXPECT_EQ(heard, Heard(600, "failed"));
    EXPECT_EQ(Pool().GetTotalCount(), 0);

    // One that fails while it is idle is dropped by the next request.
    Pool().ReleaseActorEntity(LoadPlain("note.txt", LOAD_ASYNC::ASYNC));
    Tick();
    // The request gets a fresh entity that has not failed yet, and that is the only one left in
    // the pool.
    EXPECT_FALSE(LoadPlain("note.txt", LOAD_ASYNC::ASYNC)->LoadingFailed());
    EXPECT_EQ(Pool().GetTotalCount(), 1);
    // One line for each of the 600 above and one for the idle entity.
    EXPECT_EQ(log.Count("because load error: LOADING_FAILED"), 601);
}

TEST_F(ActorPool, AnEntityWhoseNodeWentWithItsParentIsNotHandedOutAgain)
{
    Start();
    const Actor crate = LoadPlain("crate.prefab");
    const auto cart = engine::Node::New("cart");
    crate->Parent(&cart->GetTransform());
    // This takes the crate's node with it, while the actor object lives on without one. The pool
    // has to notice that when the crate comes back or is asked for again.
    engine::DestroyNow(cart);
    Pool().ReleaseActorEntity(crate);
    EXPECT_TRUE(LoadPlain("crate.prefab")->Stellet());
}

TEST_F(ActorPool, TakesAnEntityBackWhateverItsPathSaysNow)
{
    Start();
    const Actor crate = LoadPlain("crate.prefab"), sword = LoadPlain("sword.prefab");
    // The crate now claims the sword's path. Filed by that name, its node would be handed to
    // someone who asked for a sword, so it must be dropped on release.
    crate->PathName(sword->PathName());
    Pool().ReleaseActorEntity(crate);
    EXPECT_FALSE(crate->Stellet());
    EXPECT_TRUE(LoadPlain("crate.prefab")->IsLoaded());
    // The sword in use and the newly loaded crate.
    EXPECT_EQ(Pool().GetTotalCount(), 2);
}

TEST_F(ActorPool, BeyondItsLimitIdleEntitiesGoOneAtATime)
{
    Start();
    Pool().TotalMaxCachedCount = 4;
    ZoEntityParam staying = Plain("staff.prefab");
    // This stay type keeps the staff through the clean-up and the scene change below, although
    // nobody uses it.
    staying.StayType = ASSET_STAY_TYPE::GAME_LIFE;
    for (const Actor& actor : {Pool().LoadActorEntity(staying), LoadPlain("crate.prefab"), LoadPlain("crate.prefab")})
        Pool().ReleaseActorEntity(actor);
    const Actor sword = LoadPlain("sword.prefab");
    // The total of 4 is one staff, two crates and the sword, which has no line of its own. Both
    // crates are marked for release; the staff stays cached.
    EXPECT_EQ(
        Pool().GetDebugInfo(),
        "Entity pool: \ntotal count: 4 cachedcount: 2 releasecount: 2\n"
        "Assets&Resources&staff.prefab totalCount: 1 cachedCount: 1 releaseCount: 0 inuseCount: 0 gameStayCount: 1\n"
        "Assets&Resources&crate.prefab totalCount: 2 cachedCount: 0 releaseCount: 2 inuseCount: 0 gameStayCount: 0\n");

    // Sixteen steps of 0.25 make 4, in which just one of the two marked crates goes.
    Tick(16, 0.25);
    EXPECT_EQ(Pool().GetTotalCount(), 3);
    // Leaving the scene drops the other crate together with its path's pool. The staff stays by
    // its type and the sword because it is in use.
    Pool().OnLeaveScene();
    EXPECT_FALSE(Pool().GetCachedEntityPool(Path("crate.prefab")));
    EXPECT_EQ(Pool().GetTotalCount(), 2);
    // Even a full clean-up must leave alone an entity that somebody holds.
    ZoEngineRoot::Root()->CleaningUpMemory(true);
    EXPECT_EQ(Pool().GetEntityByEntityID(sword->GUID()), sword.Get());

    Pool().SavePool();
    // Carriage returns are removed so that the comparison does not depend on how the platform ends
    // lines.
    const std::string saved = engine::Replace(engine::File::ReadAll(log.Folder() + "/entity.txt"), "\r", "");
    EXPECT_TRUE(saved.ends_with("id: 0---Assets&Resources&sword.prefab\n"
                                "-----------------Begin cached items-------------------\n"
                                "entityname: Assets&Resources&sword.prefab guid: " +
                                std::to_string(sword->GUID()) +
                                " inuse: True stay: USE_LIFE\n"
                                "-----------------end cached items-------------------\n\n\n"))
        << saved;

    Pool().GetCachedEntityPool(sword->PathName())->PoolMaxSize = 1;
    // A full pool returns no actor at all, unlike a failed load, which returns one that reports
    // its failure.
    EXPECT_FALSE(LoadPlain("sword.prefab"));
    EXPECT_EQ(log.Count("TotalCount(1) >= PoolMaxSize(1) : Assets&Resources&sword.prefab"), 1);
}

TEST_F(ActorPool, AnOwnersReferenceNeverSteersAnotherEntity)
{
    Start();
    const Actor used = LoadPlain("crate.prefab"), idle = LoadPlain("crate.prefab");
    Pool().ReleaseActorEntity(idle);
    // Empties the entity in use as well as the idle one, while its owner still holds the object.
    Pool().ReleaseInfo();
    EXPECT_FALSE(used->Stellet());
    // The idle object is used again, now for another path. The one still held must not be, or its
    // old owner would steer a stranger's sword.
    EXPECT_EQ(LoadPlain("sword.prefab"), idle);
    EXPECT_NE(LoadPlain("sword.prefab"), used);
    // A late release by the old owner must change nothing: the two swords remain.
    Pool().ReleaseActorEntity(used);
    EXPECT_EQ(Pool().GetTotalCount(), 2);
}

TEST_F(ActorPool, EveryEntityIsTickedOnceWhileCallbacksChangeTheLists)
{
    struct Ticks : ZoBaseComponent
    {
        void Update(float) override { ++count; }
        int count = 0;
    };
    Start();
    const Actor doomed = LoadPlain("missing.prefab", LOAD_ASYNC::ASYNC);
    const Actor follower = LoadPlain("missing.prefab", LOAD_ASYNC::ASYNC), other = LoadPlain("crate.prefab");
    const Ticks* const ticks[] = {follower->AddComponent<Ticks>(), other->AddComponent<Ticks>()};

    // An owner who tries again at once must not hold up the frame for ever.
    int tries = 0;
    ZoEntityParam again = Plain("missing.prefab", LOAD_ASYNC::ASYNC);
    // The callback refers to again and tries, so both must outlive the ticks below. It releases,
    // loads and cleans up while the pool is walking its lists.
    again.OnLoadResource = [&](const ZoEntityMessageParam& message)
    {
        ++tries;
        Pool().ReleaseActorEntity(message.OutActorEntity());
        Pool().LoadActorEntity(again);
        Pool().CleaningUpPoolSize();
    };
    doomed->OnLoadResource += again.OnLoadResource;
    Tick(3);
    // One try per tick: the new request fails in a later tick, not within the same one.
    EXPECT_EQ(tries, 3);
    // An entity skipped or visited twice after the lists changed would not show exactly 3.
    EXPECT_EQ(ticks[0]->count, 3);
    EXPECT_EQ(ticks[1]->count, 3);
}

TEST_F(ActorPool, ARagdollCountsOnceForEachUse)
{
    Start();
    // With room for one ragdoll, the second walker still loads but gets the plain skeleton.
    Pool().SetMaxRagdollNum(1);
    const Actor doll = LoadWalker(true), plain = LoadWalker(true);
    EXPECT_TRUE(doll->IsRagdoll());
    EXPECT_FALSE(plain->IsRagdoll());
    EXPECT_EQ(Pool().CurRagdollNum(), 1);
    // The doll is given back twice; counted twice, the number would fall to -1 instead of 0.
    for (const Actor& actor : {doll, doll, plain})
        Pool().ReleaseActorEntity(actor);
    EXPECT_EQ(Pool().CurRagdollNum(), 0);
    // An idle entity is matched by whether it is a ragdoll, so each request gets back the fitting
    // one of the two.
    EXPECT_EQ(LoadWalker(false), plain);
    EXPECT_EQ(LoadWalker(true), doll);
    EXPECT_EQ(Pool().CurRagdollNum(), 1);
}

TEST_F(ActorPool, AThousandLoadsAndGiveBacksLeaveNothingBehind)
{
    Start();
    // Taken before and after the run. Besides objects it covers asset references and the ragdoll
    // count, so a leak of any of these shows as a difference.
    const auto living = [this]
    {
        using engine::Object;
        return std::array{Object::CountLiving<engine::Node>(),
                          Object::CountLiving<engine::Material>(),
                          Object::CountLiving<engine::Mesh>(),
                          Object::CountLiving<engine::OverrideController>(),
                          AllReferences(),
                          Pool().CurRagdollNum()};
    };
    const auto before = living();
    // A small limit and a short delay make the pool throw entities out during the run, not only at
    // its end.
    Pool().TotalMaxCachedCount = 8;
    Pool().ReleaseDeltaTime = 0.1f;

    // The fixed seed keeps the sequence of random numbers the same from run to run.
    std::mt19937 random(13);
    const auto oneOf = [&](std::size_t count) { return random() % count; };
    std::vector<Actor> held;
    // Takes the actor by value, because callers pass elements of held, which the erase would
    // shift. An actor that is no longer held is not released again.
    const auto giveBack = [&](const Actor actor)
    {
        if (std::erase(held, actor) > 0)
            Pool().ReleaseActorEntity(actor);
    };
    // The walker is listed twice and so comes up in two of six draws.
    const char* const wanted[] = {"walker.mod.bytes", "walker.mod.bytes", "hero.mod.bytes",
                                  "crate.prefab",     "note.txt",         "missing.mod.bytes"};
    for (int i = 0; i < 1000; ++i)
    {
        ZoEntityParam param = Plain(wanted[oneOf(std::size(wanted))], oneOf(3) ? LOAD_ASYNC::ASYNC : LOAD_ASYNC::SYNC);
        param.LoadType = static_cast<ZoENTITY_LOAD_TYPE>(oneOf(2));
        param.TryLoadRagdoll = oneOf(2);
        param.HangInPool = oneOf(4) == 0;
        param.OnLoadResource = [&](const ZoEntityMessageParam& message)
        {
            // A synchronous load calls this before the actor is in held, and giveBack then does
            // nothing.
            if (oneOf(4) == 0)
                giveBack(message.OutActorEntity());
            if (oneOf(20) == 0)
                Pool().CleaningUpMemory(true);
        };
        const Actor actor = Pool().LoadActorEntity(param);
        ASSERT_TRUE(actor);
        held.push_back(actor);

        // Something was just pushed, so held is not empty here.
        const Actor other = held[oneOf(held.size())];
        if (other->IsLoaded() && other->Animator())
        {
            other->Parent(nullptr);
            if (!other->Animator()->Controller())
                other->Animator()->Controller(CharacterController());
            other->PlayAnimation(std::string(1, "abc"[oneOf(3)]), 0);
            other->ShakeEntity({100, 10, CameraShakeType::Random, 1, 0});
            if (oneOf(4) == 0)
                other->ShowRagDollEffect({0, 1, 0}, vec3(0));
        }
        // The limit is drawn anew on each pass. Its highest value is 11, so at most 11 actors are
        // held when the loop ends, and the size is above zero whenever one is picked.
        while (held.size() > oneOf(12))
            giveBack(held[oneOf(held.size())]);
        Tick(static_cast<int>(oneOf(2)), 0.04);
    }
    while (!held.empty())
        giveBack(held.back());
    // Clears out the idle entities, and the ticks after it let postponed work finish before the
    // objects are counted.
    Pool().CleaningUpMemory(true);
    Tick(2);
    EXPECT_EQ(Pool().GetTotalCount(), 0);
    auto after = living();
    EXPECT_EQ(after, before);
}

TEST_F(ActorPool, ServesScripts)
{
    Start();
    script::State& state = script::State::Create();
    state.Start();
    // The walker stands at height 2 with scale 2, so a point 1 above its root reads 2 + 2 * 1 = 4.
    // Given back and asked for again, the same walker returns and hear is called a second time. An
    // actor made by hand has no model, and its calls answer nil or false instead of raising an
    // error.
    EXPECT_NO_THROW(state.Run(R"(
        local told = {}
        local function hear(message)
            if message:IsEntityLoadSuccess() then told[#told + 1] = message.OutActorEntity end
        end
        local walker = ZoEngine.ZoEngineUtil.LoadActorEntity("Assets&Resources&walker.mod.bytes", LOADPRIORITY.HIGH,
            ASSET_STAY_TYPE.USE_LIFE, ZoENTITY_LOAD_TYPE.NO_WAITING, hear, 13, false, true, false, LOAD_ASYNC.SYNC)
        assert(#told == 1 and told[1] == walker and walker:IsLoaded() and walker:IsRagdoll() and walker.Layer == 13)
        assert(ZoEngine.ZoEngineRoot.ActorEntityPool:GetEntityByEntityID(walker.GUID) == walker)

        walker:SetPosFloat3(1, 2, 3)
        walker.Scale = vec3(2, 2, 2)
        assert(walker.Position == vec3(1, 2, 3) and select(3, walker:GetScaleFloat3()) == 2)
        local x, y = walker:GetModelTransformPositionFloat3(BONE_DEFINE_ID.CENTROID)
        assert(x == 1 and y == 4 and walker:GetAABBInWorld().Center.y == 4)
        assert(walker:GetModelTransform("Default", "", false) == walker.Transform)
        assert(walker:GetModelTransform(BONE_DEFINE_ID.HHRide) == nil and #walker:GetTransforms() >= 5)
        assert(walker:GetAnimInfo() == "AnimResInfo:\n" and walker:GetMotionAilityFlags() == 15)
        assert(walker:ShowRagDollEffect(vec3(0, 1, 0), vec3(0, 0, 0)))
        ZoEngine.ZoEngineUtil.ReleaseActorEntity(walker)
        ZoEngine.ZoEngineUtil.ReleaseActorEntity(nil)

        local request = ZoEntityParam("Assets&Resources&walker.mod.bytes")
        request.TryLoadRagdoll, request.AsyncType, request.OnLoadResource = true, LOAD_ASYNC.SYNC, hear
        assert(ZoEngine.ZoEngineRoot.ActorEntityPool:LoadActorEntity(request) == walker and #told == 2)

        local empty = ZoActorEntity()
        assert(empty.GUID > walker.GUID and empty.AnimatorComp and not empty.Model and empty:GetTransforms() == nil)
        assert(not empty:SetModelSkin("x", SkinModelType.Body) and not empty:PlayAnimation("a"))
    )"));
    script::State::Close();
}

} // namespace
