/*
 * Swings a tail of four bones with DynamicBone and checks where its tip goes. The fixture builds
 * the character, its helpers move it and run frames, and the tests compare the tip with its place
 * at rest. They cover lag and frame rate, the chain's fields, colliders, switching off and on,
 * animated poses, stopped time, sudden leaps and random values. Switching the chain off and on is
 * how tests begin again from rest, and the fixture resets the global switches afterwards.
 */
#include "engine/animation/animator.h"
#include "engine/animation/clipplayer.h"
#include "engine/animation/dynamicbone.h"
#include "engine/core/frame.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/physics/rigidbody.h"
#include "engine/rendering/renderers/renderer.h"
#include "rendering/keepingdevice.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace
{

constexpr float LENGTH = 0.2f;

/// A character with a tail of four bones, which hangs down from its node.
class Swinging : public testing::Test
{
protected:
    Swinging()
    {
        tail->Parent(character);
        // Each bone hangs on the one before, the first on the tail itself.
        for (Ref<Node> above = tail; bones.size() < 4; above = bones.back())
        {
            bones.push_back(Node::New("Bone"));
            bones.back()->Parent(above);
            bones.back()->GetTransform().LocalPosition({0, -LENGTH, 0});
        }
        Frame::Run(0); // the first one takes no time
    }
    // The switch of all chains, the time scale and the current device are global, so what one test
    // sets would reach the next.
    ~Swinging() override
    {
        DynamicBone::areAllOn = true;
        Time::Scale(1);
        Device::Current(nullptr);
        Frame::End();
    }

    void Stand(const vec3& place) const { character->GetTransform().Position(place); }
    void Step(const vec3& way) const { Stand(character->GetTransform().Position() + way); }
    /// Where the last bone is, from its animated place.
    vec3 Tip() const
    {
        // Measured in the tail's own space, so moving or turning the character alone doesn't
        // count. At rest the last bone is at y = -0.8, and adding 0.8 gives zero.
        return tail->GetTransform().ToLocal(bones.back()->GetTransform().Position()) + vec3(0, 4 * LENGTH, 0);
    }
    /// How far the tip is away from there, at once after a step to the side.
    float Bent() const
    {
        // This frame lets a chain that was just switched on take its start here. Without it the
        // step might count as part of the start and bend nothing.
        Frames(1);
        Step({0.5f, 0, 0});
        Frames(2);
        return glm::length(Tip());
    }
    bool IsStraight() const
    {
        // Compared exactly, since a chain that is off has to give back the very pose it found, not
        // one close to it.
        return std::ranges::all_of(bones,
                                   [](const Ref<Node>& bone)
                                   {
                                       const Transform& transform = bone->GetTransform();
                                       return transform.LocalPosition() == vec3(0, -LENGTH, 0) &&
                                              transform.LocalRotation() == IDENTITY;
                                   });
    }
    static void Frames(int count, double seconds = 1.0 / 60)
    {
        while (count-- > 0)
            Frame::Run(seconds);
    }

    Ref<Node> character = Node::New("Character"), tail = Node::New("Tail");
    std::vector<Ref<Node>> bones;
    // Must be declared after the tail, which its initialiser uses. It is added before the
    // constructor's body makes the bones, so the chain can't count on having them at that moment.
    Ref<DynamicBone> chain = tail->Add<DynamicBone>();
};

TEST_F(Swinging, ATailLagsThenPassesItsPlaceAndRestsThereAtAnyFrameRate)
{
    std::vector<vec3> tips[2];
    for (const int rate : {20, 144})
    {
        chain->Enable(false);
        Stand(vec3(0));
        chain->Enable(true);
        Frames(1);
        for (int frame = 1; frame <= 3 * rate; ++frame)
        {
            // At 5 units a second the character arrives at x = 1 after 0.2 s, which is frame 4 at
            // the lower rate, and then stands still.
            Stand({std::min(5.0f * static_cast<float>(frame) / static_cast<float>(rate), 1.0f), 0, 0});
            Frames(1, 1.0 / rate);
            // Takes a sample each quarter of a second at both rates, every 5 frames of 20 and
            // every 36 of 144, so that equal indices mean equal times. The first, at 0.25 s, lags
            // behind; the third, at 0.75 s, has swung past.
            if (frame % (rate / 4) == 0)
                tips[rate == 144].push_back(Tip());
        }
        EXPECT_LT(glm::length(Tip()), 1e-3f);
    }
    EXPECT_LT(tips[0].front().x, -0.2f);
    EXPECT_GT(tips[0][2].x, 0.1f);
    for (std::size_t i = 0; i < tips[0].size(); ++i)
        EXPECT_LT(glm::distance(tips[0][i], tips[1][i]), 0.005f) << i;
}

TEST_F(Swinging, EachFieldDoesItsShare)
{
    EXPECT_GT(Bent(), 0.05f);
    for (float DynamicBone::*const field : {&DynamicBone::stiffness, &DynamicBone::elasticity, &DynamicBone::inert})
    {
        chain->Enable(false);
        chain->Enable(true);
        // With any one of these at 1 the tail follows rigidly. The old value is put back so that
        // each field is tried alone.
        const float before = std::exchange(chain.Get()->*field, 1.0f);
        EXPECT_LT(Bent(), 1e-4f);
        chain.Get()->*field = before;
    }

    chain->damping = 1; // it comes back slowly and never swings to the other side
    EXPECT_GT(Bent(), 0.05f);
    for (int frame = 0; frame < 200; ++frame)
    {
        Frames(1);
        EXPECT_LT(Tip().x, 1e-4f);
    }
    EXPECT_LT(glm::length(Tip()), 1e-3f);

    chain->gravity = {9.81f, 0, 0};
    Frames(60);
    EXPECT_LT(glm::length(Tip()), 1e-3f) << "it pulls only what has left its direction";
    chain->force = {9.81f, 0, 0};
    Frames(200);
    EXPECT_GT(Tip().x, 0.05f);
}

TEST_F(Swinging, ItStaysOutOfSpheresAndCapsules)
{
    const Ref<Node> leg = Node::New("Leg");
    leg->Parent(character);
    leg->GetTransform().LocalPosition({0.15f, -0.5f, 0});
    auto* const sphere = leg->Add<SphereCollider>();
    auto* const capsule = leg->Add<CapsuleCollider>();
    sphere->radius = capsule->radius = 0.1f;
    capsule->height = 0.6f;
    chain->force = {30, 0, 0};
    chain->radius = 0.02f;
    // The chain has no colliders yet, so the force must carry the tip past the leg. Otherwise the
    // checks below would pass without anything to push against.
    Frames(100);
    EXPECT_GT(Tip().x, 0.2f);
    for (Collider* const collider : {static_cast<Collider*>(sphere), static_cast<Collider*>(capsule)})
    {
        // The collider's own switch doesn't matter to the chain, which goes by its list.
        collider->Enable(false);
        chain->colliders = {collider};
        chain->Enable(false);
        chain->Enable(true);
        // Half of the capsule's straight part: 0.6 / 2 - 0.1 = 0.2. A sphere has none.
        const auto height = collider == sphere ? 0.0f : 0.2f;
        for (int frame = 0; frame < 100; ++frame)
        {
            Frames(1, 1.0 / 50);
            for (const Ref<Node>& bone : bones)
            {
                vec3 place = leg->GetTransform().ToLocal(bone->GetTransform().Position());
                // Leaves the way from the nearest point of the capsule's axis: y = -0.35 is
                // clamped to -0.2 and becomes -0.15. The bones' own radius of 0.02 gives the check
                // some room beyond 0.1.
                place.y -= std::clamp(place.y, -height, height);
                ASSERT_GT(glm::length(place), 0.1f) << frame;
            }
        }
    }
}

TEST_F(Swinging, ItStartsAtRestAndIsStraightWhileItIsOff)
{
    // Ends with the tail bent, so that the next way of switching it off has something to undo.
    const auto startsAtRest = [&](const char* after)
    {
        EXPECT_TRUE(IsStraight()) << after;
        Frames(1);
        EXPECT_LT(glm::length(Tip()), 1e-5f) << after;
        EXPECT_GT(Bent(), 0.05f) << after;
    };
    startsAtRest("its start");
    chain->Enable(false);
    EXPECT_TRUE(IsStraight());
    chain->Enable(true);
    startsAtRest("its own switch");
    DynamicBone::areAllOn = false;
    // The common switch takes effect with the next frame, while the chain's own switch straightens
    // the tail at once.
    Frames(1);
    EXPECT_TRUE(IsStraight());
    DynamicBone::areAllOn = true;
    startsAtRest("the switch of all");

    character->Activate(false); // in its pool
    EXPECT_TRUE(IsStraight());
    Stand({500, 0, 0});
    character->Activate(true);
    startsAtRest("its second owner");
    Stand({2000, 0, 0});
    Frames(1);
    EXPECT_LT(glm::length(Tip()), 1e-5f) << "a leap";

    ASSERT_GT(Bent(), 0.05f);
    // Copied while the tail is bent. If the copy took that for its animated pose, it would stay
    // bent.
    const Ref<Node> twin = Clone(character);
    Frames(1);
    EXPECT_EQ(twin->Find("Tail/Bone/Bone")->GetTransform().LocalRotation(), IDENTITY);
}

TEST_F(Swinging, ItLeavesARagdollAloneAndWhomNobodySees)
{
    chain->Enable(false);
    auto* const body = character->Add<RigidBody>();
    // Gravity would make the character itself fall and disturb the measurement.
    body->usesGravity = false;
    chain->Enable(true);
    EXPECT_EQ(Bent(), 0);
    // The chain stays on here, so it has to notice the change while it runs.
    body->Kinematic(true);
    EXPECT_GT(Bent(), 0.05f);

    chain->Enable(false);
    character->Add<Animator>();
    chain->Enable(true);
    EXPECT_GT(Bent(), 0.05f);
    character->Add<MeshRenderer>();
    KeepingDevice::Start();
    EXPECT_EQ(Bent(), 0);
    EXPECT_TRUE(IsStraight());
}

TEST_F(Swinging, WhatIsAnimatedSwingsAboutItsAnimatedPose)
{
    const auto clip = Make<Clip>(
        "raised", 1.0f, std::vector{Track{"Tail/Bone", Channel::Rotation, {0}, {AsKey(FromEuler({0, 0, 90}))}}});
    auto* const player = character->Add<ClipPlayer>();
    player->Add(clip, "raised");
    player->WrapMode("raised", WrapMode::Loop);
    player->Play("raised");
    Frames(600);
    // The first bone stays at (0, -0.2) and its quarter turn points the other three along x, so
    // the last is at (0.6, -0.2). Tip adds 0.8 to y, which gives (0.6, 0.6).
    const vec3 raised(3 * LENGTH, 3 * LENGTH, 0);
    EXPECT_LT(glm::distance(Tip(), raised), 1e-3f);
    // Upwards, because a step along x would run along the raised tail and hardly bend it.
    Step({0, 0.5f, 0});
    Frames(2);
    EXPECT_GT(glm::distance(Tip(), raised), 0.05f);
    player->Stop();
    Frames(600);
    EXPECT_LT(glm::distance(Tip(), raised), 1e-3f);

    // A guest on the last bone is no part of the chain, and a bone that has gone isn't either.
    const Ref<Node> guest = Node::New("Guest");
    guest->Add<Animator>();
    guest->Parent(bones.back(), false);
    chain->Enable(false);
    // Switching on again makes the chain gather its bones anew, now with the guest below them.
    chain->Enable(true);
    Frames(1);
    bones[2]->Parent(nullptr);
    const quat rotation = bones[2]->GetTransform().LocalRotation();
    Frames(2);
    Step({0.5f, 0, 0});
    Frames(2);
    EXPECT_EQ(bones[2]->GetTransform().LocalRotation(), rotation);
    EXPECT_EQ(guest->GetTransform().LocalRotation(), IDENTITY);
    // The clip only turns this bone, so a changed position shows that what is left of the chain
    // still swings.
    EXPECT_GT(glm::distance(bones[0]->GetTransform().LocalPosition(), vec3(0, -LENGTH, 0)), 0.05f);
}

TEST_F(Swinging, WhileTimeStandsStillItMovesAlong)
{
    ASSERT_GT(Bent(), 0.05f);
    const vec3 bent = Tip();
    Time::Scale(0);
    Step({0.3f, 0, 0});
    character->GetTransform().Euler({0, 120, 0});
    Frames(20);
    EXPECT_LT(glm::distance(Tip(), bent), 0.03f);
    // In this mode the chain runs on although the scale is still 0, and 300 frames are 5 s to come
    // to rest in.
    chain->updateMode = 2;
    Frames(300);
    EXPECT_LT(glm::length(Tip()), 1e-3f);
}

TEST_F(Swinging, ItNeverStaysBehindAQuickTurnOrALeap)
{
    // Away from the axis, so that a turn also carries the tail's root along an arc.
    tail->GetTransform().LocalPosition({0, 0, -0.3f});
    const auto lagAfter = [&](const vec3& way, float degrees, int frames)
    {
        chain->Enable(false);
        chain->Enable(true);
        Frames(1);
        for (int frame = 1; frame <= frames; ++frame)
        {
            Step(way / static_cast<float>(frames));
            character->GetTransform().Euler({0, degrees * static_cast<float>(frame) / static_cast<float>(frames), 0});
            Frames(1);
        }
        return glm::length(Tip());
    };
    // The same way is spread over many frames or done in one: 0.4 over 8 frames is 0.05 a frame
    // and leaves a clear lag, while 0.4 at once is taken as a jump that the tail mostly follows.
    EXPECT_GT(lagAfter(vec3(0), 60, 20), 0.05f);
    EXPECT_LT(lagAfter(vec3(0), 180, 1), 0.05f);
    EXPECT_GT(lagAfter({0.4f, 0, 0}, 0, 8), 0.2f);
    EXPECT_LT(lagAfter({0.4f, 0, 0}, 0, 1), 0.1f);
}

TEST_F(Swinging, NothingStretchesUnderAnyValues)
{
    constexpr float WILD[] = {NAN, INFINITY, -INFINITY, 1e30f, -1e30f, 1e-30f, -1, 0, 0.01f, 0.5f, 0.99f, 1, 2, 50};
    const auto any = [&] { return WILD[Random::Int(0, std::size(WILD))]; };
    const Ref<Node> leg = Node::New("Leg");
    leg->Parent(character);
    auto* const capsule = leg->Add<CapsuleCollider>();
    // A fixed seed repeats the same values in each run, so the round named in a failure can be
    // found again.
    Random::Seed(7);
    for (int round = 0; round < 500; ++round)
    {
        SCOPED_TRACE(round);
        for (float* const field : {&chain->damping, &chain->elasticity, &chain->stiffness, &chain->inert,
                                   &chain->radius, &capsule->radius, &capsule->height})
            *field = any();
        chain->gravity = {any(), any(), any()};
        chain->force = {any(), any(), any()};
        chain->updateMode = Random::Int(-2, 4);
        chain->colliders = {capsule, nullptr};
        Stand(vec3(round % 2 * 2000, 0, 0));
        for (int frame = 0; frame < 40; ++frame)
        {
            Step(vec3(Random::Float(-1, 1), 0, Random::Float(-1, 1)));
            character->GetTransform().Euler({0, Random::Float(0, 360), 0});
            Frames(1, Random::Float(0, 0.2f));
            vec3 above = tail->GetTransform().Position();
            // glm::distance takes references, so its second argument is read after the exchange
            // and is this bone's place, while the first is the place of the one above. The
            // tolerance allows for rounding: near 2000 neighbouring floats are about 0.0001 apart.
            for (const Ref<Node>& bone : bones)
                ASSERT_NEAR(glm::distance(std::exchange(above, bone->GetTransform().Position()), above), LENGTH, 1e-3f);
        }
    }
}

TEST_F(Swinging, ItComesToRestWhateverPullsAndWhereverALegStands)
{
    const Ref<Node> leg = Node::New("Leg");
    leg->Parent(character);
    auto* const capsule = leg->Add<CapsuleCollider>();
    capsule->height = 1;
    chain->colliders = {capsule};
    const auto anyVector = [](float most)
    { return vec3(Random::Float(-most, most), Random::Float(-most, most), Random::Float(-most, most)); };
    Random::Seed(8);
    for (int round = 0; round < 100; ++round)
    {
        SCOPED_TRACE(round);
        // Damping and elasticity stay above zero, so that something always takes the swing away
        // and draws the tail back.
        chain->damping = Random::Float(0.05f, 1);
        chain->elasticity = Random::Float(0.01f, 1);
        chain->stiffness = Random::Float(0, 1);
        chain->gravity = anyVector(20);
        chain->force = anyVector(round % 4 == 0 ? 1000 : 20);
        capsule->radius = Random::Float(0.05f, 0.2f);
        leg->GetTransform().LocalPosition(anyVector(0.3f) - vec3(0, 0.4f, 0));
        // The leap of 2000 between rounds puts the tail back to its animated pose, so no round
        // inherits the swing of the last.
        Stand({round % 2 * 2000, 0, 0});
        Frames(1);
        Step({1, 0, 0.5f});
        // After 15 s only stillness is checked, not the place, since the force and the leg may
        // hold the tail anywhere.
        Frames(900);
        for (int frame = 0; frame < 10; ++frame)
        {
            const vec3 before = Tip();
            Frames(1);
            ASSERT_LT(glm::distance(before, Tip()), 1e-3f);
        }
    }
}

} // namespace
