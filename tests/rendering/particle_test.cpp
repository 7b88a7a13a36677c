/*
 * Particle systems and trails are moved forward in time by hand or by whole frames, and then the
 * number, places and bounds of what they hold are checked. The fixture gives each test a fresh
 * node with a looping system whose rate, life and burst are simple enough to count births on
 * paper. Simulate moves a system directly, while Frame::Run goes through the game's clock and
 * component callbacks.
 */
#include "engine/core/frame.h"
#include "engine/core/time.h"
#include "engine/rendering/renderers/particlesystem.h"
#include "engine/rendering/renderers/ribbonrenderer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

using namespace engine;

namespace
{

struct Particles : testing::Test
{
    Particles()
    {
        // Ten particles a second live for one second each, and a burst of 20 comes at half a
        // second. Tests that state counts rely on these values.
        system->duration = 2;
        system->rate = 10;
        system->life = {1, 1};
        system->bursts = {{0.5f, 20}};
    }
    ~Particles() override
    {
        // One test stops the clock, which is global, so it is set going again for the next.
        Time::Scale(1);
        Frame::End();
    }
    std::size_t Count() const { return system->Particles().size(); }

    const Ref<Node> node = Node::New("effect");
    // Must stay below the node, because members are made in the order of their declaration.
    const Ref<ParticleSystem> system = node->Add<ParticleSystem>();
};

TEST_F(Particles, StayWithinTheirLimitWhateverTheRateAndTheBursts)
{
    // A rate that is negative or not a number counts as none, leaving two bursts of 3. Two bursts
    // of INT_MAX would overflow an int if they were simply added. A negative limit allows nothing,
    // and the largest one is still held to 100,000.
    const struct
    {
        float rate;
        int burst, most;
        std::size_t expected;
    } cases[] = {{1e30f, 0, 50, 50},          {INFINITY, 0, 50, 50}, {NAN, 3, 50, 6},
                 {-1e30f, 3, 50, 6},          {0, INT_MAX, 50, 50},  {0, 3, INT_MIN, 0},
                 {1e30f, 0, INT_MAX, 100'000}};
    for (const auto& [rate, burst, most, expected] : cases)
    {
        system->rate = rate;
        system->bursts = {{0, burst}, {0, burst}};
        system->most = most;
        // Starts the system afresh, so that particles of the case before aren't counted again.
        system->Enabled();
        system->Simulate(0.1f);
        EXPECT_EQ(Count(), expected) << rate << " a second, bursts of " << burst;
    }
}

TEST_F(Particles, AreBornByRateAndBurstAndDieOfAge)
{
    system->isLooping = false;
    system->Simulate(0.46f);
    // Born at 0.1, 0.2, 0.3 and 0.4 seconds.
    EXPECT_EQ(Count(), 4u);
    system->Simulate(0.1f);
    // At 0.56 seconds there are 5 by rate and 20 from the burst.
    EXPECT_EQ(Count(), 25u);
    system->Simulate(1.1f);
    // At 1.66 seconds whatever was born before 0.66 is dead, the burst included, which leaves
    // those from 0.7 to 1.6.
    EXPECT_EQ(Count(), 10u);
    system->Simulate(2);
    EXPECT_EQ(Count(), 0u);
    EXPECT_FALSE(system->IsPlaying());

    node->Activate(false);
    node->Activate(true);
    EXPECT_TRUE(system->IsPlaying()) << "it starts again with its node";
    system->most = 3;
    system->Simulate(0.9f);
    EXPECT_EQ(Count(), 3u);
}

TEST_F(Particles, StandStillAtTimeScaleZeroUntilTheyAreMovedByHand)
{
    const Ref<Node> child = Node::New("child");
    child->Parent(node);
    const Ref<ParticleSystem> below = child->Add<ParticleSystem>();
    child->Activate(false);
    // The child is switched off at this point and is counted all the same.
    EXPECT_EQ(ParticleSystem::CountBelow(*node), 2);
    child->Activate(true);
    Time::Scale(0);
    Frame::Run(0.3);
    EXPECT_EQ(Count(), 0u);
    // Simulate ignores the time scale and takes the systems below the node along, so both reach 4.
    system->Simulate(0.45f);
    EXPECT_EQ(Count(), 4u);
    EXPECT_EQ(below->Particles().size(), 4u);
}

TEST_F(Particles, ComeFromABoundRendererAsLongAsItIsThere)
{
    const Ref<Node> source = NewCube(), bone = Node::New("bone");
    SkinnedMeshRenderer* skin = source->Add<SkinnedMeshRenderer>();
    const Ref<Mesh> mesh = Make<Mesh>();
    // With a single vertex there is only one place where a particle can be born: the origin,
    // carried to x = 7 by the bone.
    mesh->Vertices({{0, 0, 0}});
    mesh->BoneWeights({{{0, 0, 0, 0}, {1, 0, 0, 0}}});
    skin->Mesh(mesh);
    skin->Bones({&bone->GetTransform()});
    bone->GetTransform().Position({7, 0, 0});
    system->shape.kind = EmissionKind::SkinnedMeshRenderer;
    system->shape.skinnedMeshRenderer = skin;
    system->isInWorld = true;
    system->speed = {0, 0};
    system->Simulate(0.25f);
    ASSERT_EQ(Count(), 2u);
    EXPECT_EQ(system->Particles()[0].position, vec3(7, 0, 0));
    DestroyNow(source);
    system->Simulate(0.5f);
    // Neither the rate nor the burst at 0.5 seconds adds anything once the source is gone, and the
    // two old particles are still younger than a second.
    EXPECT_EQ(Count(), 2u);
}

TEST_F(Particles, FallDownInTheWorldAndStayInsideTheirBox)
{
    const Ref<ParticleRenderer> renderer = node->Add<ParticleRenderer>();
    // The node is tipped over so that its own axes differ from the world's. Gravity applied along
    // the wrong ones would show up in z.
    node->GetTransform().Euler({-90, 0, 0});
    system->shape.radius = 0;
    system->speed = {0, 0};
    system->gravity = 10;
    system->sizeOverLife.Add({0, 5});
    system->Simulate(0.9f);
    const vec3 oldest = node->GetTransform().ToWorld(system->Particles().front().position);
    // The oldest has fallen for about 0.8 seconds: half of 10 times 0.64 is 3.2.
    EXPECT_LT(oldest.y, -2);
    EXPECT_NEAR(oldest.z, 0, 1e-3f);
    // At size 5 the corners lie 2.5 from the centre, and the box must contain them as well as the
    // centre.
    EXPECT_TRUE(renderer->Bounds().Contains(oldest + vec3(2.5f, -2.5f, 0)));

    DestroyNow(node);
    system->Simulate(1);
    EXPECT_EQ(renderer->Bounds(), Box());
}

TEST_F(Particles, GrowWithTheirNodeAlsoInTheWorld)
{
    const Ref<ParticleRenderer> renderer = node->Add<ParticleRenderer>();
    node->GetTransform().LocalScale(vec3(3));
    // Without radius and angle no chance is left in places and directions, so the two runs can be
    // compared.
    system->shape.radius = system->shape.angle = 0;
    system->gravity = 10;
    system->Simulate(0.9f);
    const Box withNode = renderer->Bounds();
    system->isInWorld = true;
    system->Enabled();
    system->Simulate(0.9f);
    EXPECT_LT(glm::distance(renderer->Bounds().centre, withNode.centre), 1e-3f);
    EXPECT_LT(glm::distance(renderer->Bounds().extents, withNode.extents), 1e-3f);
}

TEST_F(Particles, KeepTheTurnOfTheirBirthInTheWorld)
{
    system->isInWorld = true;
    system->shape.radius = system->shape.angle = 0;
    for (int degrees = 0; degrees < 360; degrees += 10)
    {
        node->GetTransform().Euler({0, degrees, 0});
        system->Simulate(0.1f);
        // Particles of up to ten earlier turns are alive together, so one that followed the node's
        // present turn would no longer match its velocity.
        for (const ParticleSystem::Particle& particle : system->Particles())
            EXPECT_TRUE(Near(particle.turn * vec3(0, 0, 5), particle.velocity)) << degrees;
    }
}

TEST_F(Particles, AreSpreadOverTheWayOfAnEmitterInTheWorld)
{
    system->isInWorld = true;
    system->rate = 50;
    system->bursts.clear();
    system->shape.radius = 0;
    system->speed = {0, 0};
    // Each step of 0.2 seconds bears 10 particles. A way of 10 between two steps therefore leaves
    // them 1 apart.
    for (const float place : {1000, 1010, 1020}) // the first one it was only put to
    {
        node->GetTransform().Position({place, 0, 0});
        system->Simulate(0.2f);
    }
    ASSERT_NEAR(Count(), 30, 1);
    EXPECT_FLOAT_EQ(system->Particles()[9].position.x, 1000);
    for (std::size_t i = 11; i < Count(); ++i)
        EXPECT_NEAR(system->Particles()[i].position.x - system->Particles()[i - 1].position.x, 1, 0.01f) << i;
}

TEST_F(Particles, LeaveNothingOnTheWayOfAnEmitterThatIsPutFarAway)
{
    const Ref<TrailRenderer> trail = node->Add<TrailRenderer>();
    system->isInWorld = true;
    system->rate = 50;
    system->shape.radius = 0;
    system->speed = {0, 0};
    // The node creeps at most 0.6 from each place, so a distance of 2 can only be exceeded by
    // something born on the way between places.
    const auto isNear = [](const vec3& point, const vec3& place) { return glm::distance(point, place) < 2; };
    const vec3 places[] = {{0, 0, 0}, {500, 0, 0}, {2000, 100, 0}};
    for (const double seconds : {0.016, 0.1})
        for (const vec3& place : places)
        {
            for (int step = 0; step < 3; ++step)
            {
                node->GetTransform().Position(place + vec3(step * 0.3f, 0, 0));
                Frame::Run(seconds);
            }
            EXPECT_GT(Count(), 0u);
            for (const ParticleSystem::Particle& particle : system->Particles())
                EXPECT_TRUE(std::ranges::any_of(places, [&](const vec3& at) { return isNear(particle.position, at); }))
                    << particle.position.x;
            EXPECT_LT(trail->Bounds().extents.x, 2);
        }
}

TEST_F(Particles, DifferBetweenCopies)
{
    const Ref<ParticleSystem> copy = Clone(node)->Get<ParticleSystem>();
    system->Simulate(0.2f);
    copy->Simulate(0.2f);
    // Equal settings must not mean equal chance: a clone draws its own random places.
    EXPECT_NE(system->Particles().front().position, copy->Particles().front().position);
}

TEST_F(Particles, TrailsFollowWhatALateCallbackMoves)
{
    struct LateMover : Component
    {
        void Late() { GetTransform().Position(GetTransform().Position() + vec3(1, 0, 0)); }
    };
    TrailRenderer* trail = node->Add<TrailRenderer>();
    node->Add<LateMover>();
    Frame::Run(0.1);
    // The callback moves the node to x = 1 and half the trail's width comes on top. A trail that
    // took its point before the callback would end at 0.5.
    EXPECT_EQ(trail->Bounds().Maximum().x, 1.5f);
    trail->startWidth = 4;
    EXPECT_EQ(trail->Bounds().Maximum().x, 3);
}

} // namespace
