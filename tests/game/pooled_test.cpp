// What comes back from a pool must be as good as new, whatever its last owner has done to it. For other handlings:
//
//     POOLED_SEED=7 POOLED_ROUNDS=500 build/release/tests/tests --gtest_filter='Pooled.*'

#include "engine/animation/dynamicbone.h"
#include "engine/core/file.h"
#include "engine/core/time.h"
#include "entity/components/zoentityragdoll.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "game/runningsample.h"
#include "seen.h"

#include <random>

namespace
{

using Actor = engine::Ref<ZoActorEntity>;

// An unset variable gives the default. atoi makes 0 of text that is no number, so
// POOLED_ROUNDS=many plays no round at all.
int Setting(const char* name, int otherwise)
{
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : otherwise;
}

class Pooled : public RunningSampleTest
{
protected:
    // The clock is taken in hand before the game starts. Each frame then passes 0.1 whatever the
    // machine's speed, so the ten frames in Settle() make 1.0 of game time.
    Pooled()
    {
        engine::Time::ByHand(true);
        engine::Frame::Add(engine::Frame::Phase::Show, [] { engine::Time::Advance(0.1); });
        Start();
    }

    static ZoActorEntityPool& Pool() { return *ZoEngineRoot::ActorEntityPool(); }

    // The actor may come back before it has loaded, so Settle() has to follow before anyone looks
    // at it. The ragdoll is asked for because LookAt() reads its mass and drag.
    static Actor Take(const std::string& file)
    {
        ZoEntityParam param("Assets&Resources&Model&" + file);
        param.LoadType = ZoENTITY_LOAD_TYPE::NO_WAITING;
        param.TryLoadRagdoll = true;
        const Actor actor = Pool().LoadActorEntity(param);
        Place(*actor);
        return actor;
    }
    static void Place(ZoActorEntity& actor)
    {
        actor.Parent(nullptr);
        actor.Position({0, 50, 0});
        actor.Rotation(engine::IDENTITY);
    }
    static void Settle(const Actor& actor)
    {
        EXPECT_TRUE(RunUntil([&] { return actor->IsLoaded() && actor->IsResLoaded(ZoMODEL_TYPE::SKIN); }));
        for (int frame = 0; frame < 10; ++frame)
            engine::Frame::Run();
        // Where Stand returns false there is no pose to wait for, and the wait below ends at once.
        const bool stands = script::State::Main()->Globals().GetFunction("Stand").Call<bool>(actor);
        EXPECT_TRUE(RunUntil([&] { return !stands || !actor->IsInBindPose(); })); // its clip arrives in its own time
        for (int frame = 0; frame < 3; ++frame)
            engine::Frame::Run();
    }
    // This changes the actor: it moves the name and stops the chains, which would otherwise differ
    // with the moment of looking. The look at the new actor does the same, so both sides of a
    // comparison have had the same treatment.
    static Seen LookAt(const Actor& actor)
    {
        if (const engine::Node* const name = actor->Stellet()->Find("NAME"))
            name->GetTransform().LocalPosition({}); // it eases to its place, and only near it
        for (engine::DynamicBone* const chain : actor->Stellet()->GetAllBelow<engine::DynamicBone>(true))
            chain->Disabled(); // it swings for a while
        Seen seen(*actor->Stellet());
        seen.Add("HasShadow", actor->HasShadow);
        seen.Add("HasOutline", actor->HasOutline());
        seen.Add("HasBlockOutline", actor->HasBlockOutline());
        seen.Add("HighLightIntensity", actor->HighLightIntensity);
        seen.Add("SkinSet", static_cast<int>(actor->GetSkinSet()));
        seen.Add("Visible", actor->Visible());
        seen.Add("UpdateHeadName", actor->UpdateHeadName);
        seen.Add("IsDissolving", actor->IsDissolving);
        seen.Add("CullingMode", actor->GetModelAnimatorCullingMode());
        seen.Add("Mass", actor->RagdollComp()->Mass());
        seen.Add("Drag", actor->RagdollComp()->Drag());
        return seen;
    }
};

TEST_F(Pooled, AnActorIsAsGoodAsNewForItsNextOwner)
{
    const int seed = Setting("POOLED_SEED", std::random_device()() % 100000);
    const int rounds = Setting("POOLED_ROUNDS", 30);
    ASSERT_TRUE(ArrivesInTheGame());
    script::State& lua = *script::State::Main();
    lua.Run(engine::File::ReadAll("tests/game/handling.lua"));

    for (const std::string file :
         {"Hero&Hero.mod.bytes", "Monster&Monster.mod.bytes", "Sword.prefab", "Sheep&Sheep.mod.bytes"})
    {
        // Stays taken until the end, so that the pool cannot hand it out during the rounds.
        const Actor before = Take(file); // whose animation takes a while to load
        Settle(before);
        Actor actor = Take(file);
        const Actor other = Take("Sheep&Sheep.mod.bytes");
        Settle(other);
        Settle(actor);
        const Seen asNew = LookAt(actor), otherAsNew = LookAt(other);
        // The first failure ends the rounds, for this file and for those after it, so the last
        // trace is that of the round that failed.
        for (int round = 0; round < rounds && !HasFailure(); ++round)
        {
            // Both generators start from seed + round: what fails in round 12 of seed 7 is printed
            // as POOLED_SEED=19, where it is round 0.
            std::mt19937 random(seed + round);
            lua.Run("math.randomseed(" + std::to_string(seed + round) + ")");
            std::string done = "POOLED_SEED=" + std::to_string(seed + round) + ", " + file + ":";
            // One or two owners, each with 0 to 7 handlings and 0 to 5 frames after each. An owner
            // may thus give the actor back untouched.
            for (auto uses = 1 + random() % 2; uses > 0; --uses)
            {
                for (auto steps = random() % 8; steps > 0; --steps)
                {
                    done += " " + lua.Globals().GetFunction("Handle").Call<std::string>(actor, other);
                    for (auto frames = random() % 6; frames > 0; --frames)
                    {
                        engine::Frame::Run();
                        done += ".";
                    }
                }
                // Should a handling have hung one on the other, the release must still take the
                // actor alone: the other stays in use, with its model and without a parent.
                Pool().ReleaseActorEntity(actor);
                EXPECT_TRUE(other->InUse && other->Stellet() && !other->Parent());
                actor = Take(file);
                done += " |";
            }
            SCOPED_TRACE(done);
            Settle(actor);
            Place(*other);
            EXPECT_EQ(LookAt(actor).DifferencesFrom(asNew), "");
            EXPECT_EQ(LookAt(other).DifferencesFrom(otherAsNew), "");
        }
        // The three others are still out, so this is none of them, and a difference cannot come
        // from what the last owner did to his.
        const Actor after = Take(file);
        Settle(after);
        EXPECT_EQ(LookAt(after).DifferencesFrom(asNew), "") << "what all actors share has changed";
        for (const Actor& taken : {before, actor, after, other})
            Pool().ReleaseActorEntity(taken);
    }
}

} // namespace
