/*
 * Follows single entities from the request through loading to their release. An asynchronous load
 * is finished by a later tick, so the tests change, release or destroy the entity between the
 * request and the tick and then look at what came of it. The load callbacks write to the shared
 * heard list, which is cleared wherever only later messages should count. The last tests compare
 * asset reference counts, which must return to zero.
 */
#include "entity/actorgame.h"

namespace
{

using EntityLife = ActorGame;

TEST_F(EntityLife, WhatWasSetBeforeTheLoadReachesTheNode)
{
    Start();
    const Actor unplaced = LoadPlain("crate.prefab", LOAD_ASYNC::ASYNC);
    const Actor placed = LoadPlain("crate.prefab", LOAD_ASYNC::ASYNC);
    const Actor carried = LoadPlain("crate.prefab", LOAD_ASYNC::ASYNC);
    // Before the load an entity without a place reports this marker; once loaded, it stands at (0,
    // -100, 0).
    EXPECT_EQ(unplaced->Position(), vec3(-0.001f));
    EXPECT_FALSE(unplaced->GetBindPoint(""));
    placed->Position({1, 2, 3});
    placed->Direction({2, 0, 0});
    // A zero vector names no direction, so the one set just before must stay, shortened from
    // length 2 to 1.
    placed->Direction(vec3(0));
    placed->Scale(vec3(2));
    placed->Layer(13);
    placed->Visible(false);
    const auto cart = engine::Node::New("cart");
    cart->GetTransform().Position({10, 0, 0});
    carried->Parent(&cart->GetTransform());
    // The offset is measured from the cart at x = 10, which gives (10, 1, 0) after the load.
    carried->LocalPosition({0, 1, 0});

    Tick();
    EXPECT_EQ(heard, Heard(3, "loaded"));
    EXPECT_EQ(unplaced->Position(), vec3(0, -100, 0));
    EXPECT_EQ(carried->Position(), vec3(10, 1, 0));
    EXPECT_TRUE(engine::Near(placed->Direction(), vec3(1, 0, 0)));
    // Lid sits 1 above the root and the scale is 2, so its height is 2 + 2 * 1 = 4.
    EXPECT_TRUE(engine::Near(placed->GetBindPoint("Lid")->Position(), vec3(1, 4, 3)));
    // An unknown name falls back to the root, but only once there is a node; before the load the
    // answer is empty.
    EXPECT_EQ(placed->GetBindPoint("no such"), placed->Transform());
    EXPECT_EQ(placed->GetBindPoint("Lid")->GetNode()->Layer(), 13);
    EXPECT_FALSE(placed->ObjectVisible());

    placed->Visible(true);
    // Being shown takes effect with the next tick, not within the call.
    EXPECT_FALSE(placed->ObjectVisible());
    Tick();
    EXPECT_TRUE(placed->ObjectVisible());
    engine::Destroy(cart);
}

TEST_F(EntityLife, EachOwnerOfAUsedEntityHearsOfItOnce)
{
    Start();
    const Actor crate = LoadPlain("crate.prefab");
    Pool().ReleaseActorEntity(crate);
    EXPECT_FALSE(crate->Stellet()->IsActive());

    heard.clear();
    EXPECT_EQ(LoadPlain("crate.prefab", LOAD_ASYNC::ASYNC), crate);
    // The entity is already loaded, yet an asynchronous caller is not told inside his own call.
    EXPECT_EQ(heard, Heard{});
    // The second tick would bring out a message that is sent twice.
    Tick(2);
    EXPECT_EQ(heard, Heard{"loaded"});

    // What was due to an owner who has left does not reach the next one.
    Pool().ReleaseActorEntity(crate);
    // Given back before the tick that would have told this owner.
    Pool().ReleaseActorEntity(LoadPlain("crate.prefab", LOAD_ASYNC::ASYNC));
    heard.clear();
    LoadPlain("crate.prefab");
    EXPECT_EQ(heard, Heard{"loaded"});
    Tick(2);
    EXPECT_EQ(heard, Heard{"loaded"});
}

TEST_F(EntityLife, EveryFailureIsToldOnceAndLeavesNothing)
{
    files["cut.mod.bytes"] = "\x2e";
    Start();
    // One file is missing, one is no node tree, and one holds a single byte where model data is
    // expected.
    for (const auto& [file, line] : {std::pair{"missing.prefab", "Entity Load error! can find asset: "},
                                     {"note.txt", "Load Asset Error : mObject is not a Stellet, name == "},
                                     {"cut.mod.bytes", "onLoadModData"}})
        for (const LOAD_ASYNC mode : {LOAD_ASYNC::SYNC, LOAD_ASYNC::ASYNC})
        {
            SCOPED_TRACE(file);
            heard.clear();
            const Actor actor = LoadPlain(file, mode);
            ASSERT_TRUE(actor);
            // A synchronous load reports before it returns, an asynchronous one in a later tick.
            EXPECT_EQ(heard.size(), mode == LOAD_ASYNC::SYNC ? 1u : 0u);
            EXPECT_TRUE(RunUntil([&] { return !heard.empty(); }));
            Tick(3);
            EXPECT_EQ(heard, Heard{"failed"});
            EXPECT_TRUE(actor->LoadingFailed());
            EXPECT_GT(log.Count(line), 0);
            // Even a failed entity has to be given back by its owner; after that neither the pool
            // nor the asset counts may remember it.
            Pool().ReleaseActorEntity(actor);
            EXPECT_EQ(Pool().GetTotalCount(), 0);
            EXPECT_EQ(AllReferences(), 0);
        }
}

TEST_F(EntityLife, GivesBackExactlyTheReferenceThatItTook)
{
    Start();
    const auto load = [](LOAD_ASYNC mode)
    {
        const auto entity = MakeComponent<ZoEntity>();
        entity->PathName(Path("crate.prefab"));
        entity->AsyncType = mode;
        EXPECT_TRUE(entity->Load());
        return entity;
    };
    const auto first = load(LOAD_ASYNC::SYNC), second = load(LOAD_ASYNC::ASYNC);
    // Destroyed while its load is still under way: the asset that arrives later must not stay
    // counted, which leaves the one reference of first.
    second->Destroy();
    Tick();
    EXPECT_FALSE(second->Stellet());
    EXPECT_EQ(References("crate.prefab"), 1);

    first->PathName(Path("sword.prefab"));
    EXPECT_FALSE(first->IsLoaded());
    // A new path alone gives nothing back. The crate stays counted until the next Load swaps it
    // for the sword.
    EXPECT_EQ(References("crate.prefab"), 1);
    EXPECT_TRUE(first->Load());
    EXPECT_EQ(References("crate.prefab"), 0);
    // The path no longer names what is loaded, so Destroy must give back the sword and not
    // "elsewhere".
    first->PathName("elsewhere");
    first->Destroy();
    EXPECT_EQ(AllReferences(), 0);
}

} // namespace
