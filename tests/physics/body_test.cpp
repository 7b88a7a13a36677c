/*
 * Checks the simulation of rigid bodies by running frames and reading back where the bodies are.
 * The fixture makes balls and a floor, and Wait moves time on in short frames while the physics
 * advances in longer fixed steps. The tests go from single impulses and resting contacts to nested
 * bodies and joints, including mirrored parents. Positions are compared in world space, with
 * tolerances where a body has to settle.
 */
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/core/time.h"
#include "engine/physics/groundcollider.h"
#include "engine/physics/rigidbody.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace
{

class Bodies : public testing::Test
{
protected:
    // Longer than the frames of 0.02 that Wait runs, so some frames fall between two steps.
    Bodies() { Time::FixedStep(0.05f); }
    ~Bodies() override
    {
        Frame::End();
        Frame::Run(0);
        // The step length is static, so it is set again for the tests that follow.
        Time::FixedStep(0.02f);
    }

    static RigidBody* Ball(const vec3& position, Node* parent = nullptr)
    {
        const Ref<Node> node = Node::New("Ball");
        node->Parent(parent);
        // Set after the parent, because it is a position in the world and not relative to the
        // parent.
        node->GetTransform().Position(position);
        node->Add<SphereCollider>()->radius = 0.25f;
        return node->Add<RigidBody>();
    }
    static BoxCollider* Floor()
    {
        auto* floor = Node::New("Floor")->Add<BoxCollider>();
        // Puts the top of the box at height 0, so a ball of radius 0.25 rests at 0.25.
        floor->centre = {0, -0.5f, 0};
        floor->size = {50, 1, 50};
        return floor;
    }
    static void Wait(double seconds)
    {
        // The small bound absorbs rounding from the repeated subtraction, which could otherwise
        // add a frame.
        for (; seconds > 0.001; seconds -= 0.02)
            Frame::Run(0.02);
    }
    static vec3 At(const RigidBody* body) { return body->GetTransform().Position(); }
};

TEST_F(Bodies, AnImpulseActsAtOnceAndWildNumbersDoNoHarm)
{
    RigidBody* body = Ball({0, 0, 0});
    body->mass = 5;
    body->AddImpulse({0, 10, 0});
    // The impulse of 10 divided by the mass of 5.
    EXPECT_EQ(body->velocity, vec3(0, 2, 0));
    body->Kinematic(true);
    body->AddImpulse({0, 10, 0});
    body->Kinematic(false);
    body->mass = 0;
    // A mass of 0 counts as 1 here, though it still reads as 0. The result also shows that the
    // earlier speed of 2 was lost while kinematic, and that the NAN impulse is ignored.
    body->AddImpulse({3, 0, 0});
    body->AddImpulse({NAN, 0, 0});
    EXPECT_EQ(body->velocity, vec3(3, 0, 0));
    EXPECT_EQ(body->mass, 0);

    body->angularVelocity = vec3(INFINITY);
    body->drag = NAN;
    body->Get<SphereCollider>()->radius = NAN;
    Wait(0.2);
    // Fails for NAN too, since comparing with it is false.
    EXPECT_LT(glm::length(At(body)), 2);
}

TEST_F(Bodies, MoveEvenlyBetweenTheSteps)
{
    RigidBody* body = Ball({0, 0, 0});
    body->usesGravity = false;
    body->velocity = {1, 0, 0};
    // Lets a few steps pass first, so that there are positions to move between.
    Wait(0.2);
    for (int frame = 0; frame < 20; ++frame)
    {
        const float was = At(body).x;
        Frame::Run(0.016);
        // At speed 1 a frame of 0.016 moves the body by 0.016, although steps come only every
        // 0.05.
        EXPECT_NEAR(At(body).x - was, 0.016f, 1e-4f);
    }
    // Drag times step is 100 * 0.05 = 5, more than the whole speed, so the body must stop and not
    // turn back.
    body->drag = 100;
    Wait(0.06);
    EXPECT_EQ(body->velocity, vec3(0));
}

TEST_F(Bodies, FallOnWhatIsSolidOnly)
{
    BoxCollider* floor = Floor();
    RigidBody *solid = Ball({0, 2, 0}), *ghost = Ball({2, 2, 0}), *widget = Ball({4, 2, 0}), *held = Ball({6, 2, 0});
    ghost->detectsCollisions = false;
    widget->GetNode()->Layer(16);
    held->Kinematic(true);
    Wait(4);
    // The ball's radius above the floor.
    EXPECT_NEAR(At(solid).y, 0.25f, 0.02f);
    EXPECT_LT(At(ghost).y, -5);
    EXPECT_LT(At(widget).y, -5);
    EXPECT_EQ(At(held).y, 2);
    // The ball is at rest by now and has to start falling again when the floor stops being solid.
    floor->isTrigger = true;
    Wait(1);
    EXPECT_LT(At(solid).y, -2);
}

TEST_F(Bodies, LieOnTheHeightsAndSolidsOfTheGround)
{
    const auto shape = Make<GroundShape>();
    shape->corner = {10, 20};
    shape->cellSize = 4;
    shape->columns = 3;
    // Four rows of three heights, with rows 4 apart along z. The ball at z = 21 lies between the
    // first two rows, at height 1, and the one at z = 31 between the last two, at height 3. The
    // solid box is 4 high around the origin, so its top is at 2.
    shape->heights = {1, 1, 9, 1, 1, 9, 3, 3, 9, 3, 3, 9};
    shape->solids = {{{0, 0, 0}, {0, 0, 0}, {2, 4, 2}}};
    Node::New("Ground")->Add<GroundCollider>()->shape = shape;
    RigidBody *low = Ball({11, 6, 21}), *high = Ball({11, 6, 31}), *onBox = Ball({0, 6, 0});
    // In one step this covers 150 * 0.05 = 7.5, enough to get from height 6 past the ground, so
    // the path must be checked and not just its end.
    low->velocity.y = -150;
    Wait(2);
    EXPECT_NEAR(At(low).y, 1.25f, 0.05f);
    EXPECT_NEAR(At(high).y, 3.25f, 0.05f);
    EXPECT_NEAR(At(onBox).y, 2.25f, 0.05f);
}

TEST_F(Bodies, NestedOnesMoveOnTheirOwnAndFollowANodeThatCodeMoves)
{
    const Ref<Node> root = Node::New("Root");
    RigidBody* parent = Ball({0, 0, 0}, root);
    RigidBody* child = Ball({0, 0, 5}, parent->GetNode());
    parent->usesGravity = child->usesGravity = false;
    parent->velocity = {1, 0, 0};
    parent->angularVelocity = {0, 2, 0};
    Wait(1);
    // The parent has moved and turned, but a child with a body of its own does not go along.
    EXPECT_NEAR(glm::distance(At(child), vec3(0, 0, 5)), 0, 1e-3f);
    root->GetTransform().Position({0, 100, 0});
    Wait(0.2);
    // Moving the root by code, however, carries both bodies with it.
    EXPECT_NEAR(glm::distance(At(child), vec3(0, 100, 5)), 0, 1e-3f);
    EXPECT_NEAR(At(parent).y, 100, 1e-3f);
    DestroyNow(parent);
    // Nothing is expected of these frames but that they run after a body, and then the whole tree,
    // was removed.
    Wait(0.1);
    DestroyNow(root);
    Wait(0.1);
}

TEST_F(Bodies, AJointHoldsAndBendsOneWayOnly)
{
    // An arm that points along z and may bend downwards, or upwards, by 90 degrees; also when mirrored.
    for (const vec3& scale : {vec3(1), vec3(-1, 1, 1), vec3(1, 1, -2)})
        for (const auto& [bend, height] : {std::pair{45.0f, -1.0f}, {-45.0f, 0.0f}})
        {
            const Ref<Node> root = Node::New("Root");
            root->GetTransform().LocalScale(scale);
            RigidBody* shoulder = Ball({0, 0, 0}, root);
            shoulder->Kinematic(true);
            // Placed again in local terms, because Ball sets a world position and knows nothing of
            // the root's scale.
            shoulder->GetTransform().SetLocal(vec3(0), AngleAxis(30, {0, 1, 0}), vec3(1));
            RigidBody* arm = Ball({0, 0, 0}, shoulder->GetNode());
            arm->GetTransform().SetLocal({0.5f, 0, 1}, IDENTITY, vec3(1));
            // Moves the weight away from the joint, so that gravity can turn the arm.
            arm->Get<SphereCollider>()->centre = {0, 0, 1};
            // Damps the swinging, so the arm is at rest when it is measured.
            arm->drag = 2;
            auto* joint = arm->GetNode()->Add<Joint>();
            joint->Connected(shoulder);
            joint->axis = {0, 0, 1};
            joint->swing1 = 45;
            joint->swing2 = 5;
            joint->bend = bend;
            Wait(4);
            EXPECT_LT(glm::distance(At(arm), shoulder->GetTransform().ToWorld({0.5f, 0, 1})), 0.02f);
            EXPECT_NEAR(glm::normalize(arm->GetTransform().ToWorld({0, 0, 1}) - At(arm)).y, height, 0.1f);
            DestroyNow(root);
        }
}

TEST_F(Bodies, AChainHangsTogetherAlsoWhenMirrored)
{
    for (const float side : {1.0f, -1.0f})
    {
        const Ref<Node> root = Node::New("Root");
        root->GetTransform().LocalEuler({0, 40, 0});
        root->GetTransform().LocalScale({side, 1, 1});
        const vec3 step(0.4f, 0.1f, 0.2f);
        std::vector<RigidBody*> chain{Ball({0, 0, 0}, root)};
        chain[0]->GetTransform().SetLocal(vec3(0), IDENTITY, vec3(1));
        chain[0]->Kinematic(true);
        for (int i = 0; i < 4; ++i)
        {
            RigidBody* const above = chain.back();
            // The pointer above is a copy, so it stays valid when the vector grows.
            RigidBody* const link = chain.emplace_back(Ball({0, 0, 0}, above->GetNode()));
            link->GetTransform().SetLocal(step, FromEuler({20, 30, 0}), vec3(1));
            link->GetNode()->Add<Joint>()->Connected(above);
        }
        float widestGap = 0;
        for (int i = 0; i < 30; ++i)
        {
            Wait(0.1);
            // The widest gap of all moments counts, so a joint that comes apart briefly is noticed
            // as well.
            for (std::size_t link = 1; link < chain.size(); ++link)
                widestGap =
                    std::max(widestGap, glm::distance(At(chain[link]), chain[link - 1]->GetTransform().ToWorld(step)));
        }
        EXPECT_LT(widestGap, 0.05f) << side;
        // The links start out rising by 0.1 each, so an end this low shows that the chain really
        // fell.
        EXPECT_LT(At(chain.back()).y, -0.5f) << side;
        DestroyNow(root);
    }
}

} // namespace
