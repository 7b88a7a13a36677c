/*
 * Checks ray casts and point queries against colliders placed straight into the world. A test puts
 * a collider on a node of its own, then casts along +z from z = -10 or asks which collider holds a
 * point. No frame is run in between, so a query has to see nodes and colliders as they are at the
 * moment of the call.
 */
#include "engine/core/frame.h"
#include "engine/core/node.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace
{

class Casts : public testing::Test
{
protected:
    ~Casts() override { Frame::End(); }

    template <class T>
    static T* Place(const vec3& position, int layer = 0)
    {
        const Ref<Node> node = Node::New();
        node->Layer(layer);
        node->GetTransform().Position(position);
        return node->Add<T>();
    }
    static std::vector<RayHit> Forward(float x, float y, std::uint32_t mask = ~0u)
    {
        return Physics::Cast({{x, y, -10}, {0, 0, 1}}, 100, mask);
    }
};

TEST_F(Casts, AFlatBoxIsHitWhereItsNodeStandsNow)
{
    auto* box = Place<BoxCollider>({0, 0, 0}, 16);
    box->size = {200, 100, 0};
    box->isTrigger = true;
    Transform& transform = box->GetTransform();
    // The width is 200 * 0.002 = 0.4 and the height 0.2, so at x = 1 the box spans 0.8 to 1.2 and
    // -0.1 to 0.1. A depth scale of 0 must not hide it.
    for (const float depthScale : {0.002f, 0.0f})
    {
        transform.LocalScale({0.002f, 0.002f, depthScale});
        transform.Position({1, 0, 0});
        EXPECT_TRUE(Forward(0, 0).empty());
        ASSERT_EQ(Forward(1.19f, 0.09f, 1 << 16).size(), 1u);
        EXPECT_FLOAT_EQ(Forward(1, 0)[0].distance, 10);
        // From behind, the flat box is hit as well.
        EXPECT_EQ(Physics::Cast({{1, 0, 3}, {0, 0, -1}}, 100, ~0u).size(), 1u);
    }
    EXPECT_TRUE(Forward(1, 0, 1 << 17).empty());
    // The quarter turn swaps the half extents: 0.1 along x now misses 1.19, and 0.2 along y
    // reaches 0.19.
    transform.Euler({0, 0, 90});
    EXPECT_TRUE(Forward(1.19f, 0).empty());
    EXPECT_EQ(Forward(1, 0.19f).size(), 1u);
    transform.LocalScale(vec3(0));
    EXPECT_TRUE(Forward(1, 0).empty());
    transform.LocalScale(vec3(1));
    box->size.x = NAN;
    EXPECT_TRUE(Forward(1, 0).empty());
}

TEST_F(Casts, AllHitsComeNearestFirst)
{
    Collider* capsule = Place<CapsuleCollider>({0, -0.8f, 5});
    Collider* sphere = Place<SphereCollider>({0, 0, 1});
    Collider* around = Place<BoxCollider>({0, 0, -10});
    // None of the next six may be hit: beyond the length of 100, behind the origin, without a
    // mesh, disabled, on an inactive node, destroyed.
    Place<BoxCollider>({0, 0, 200});
    Place<BoxCollider>({0, 0, -20});
    Place<MeshCollider>({0, 0, 0});
    Place<BoxCollider>({0, 0, 0})->Enable(false);
    Place<BoxCollider>({0, 0, 0})->GetNode()->Activate(false);
    DestroyNow(Place<BoxCollider>({0, 0, 0}));

    const std::vector<RayHit> hits = Forward(0, 0);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ((std::array{hits[0].collider, hits[1].collider, hits[2].collider}),
              (std::array{around, sphere, capsule}));
    // The ray starts inside this box, which counts as a hit at distance 0.
    EXPECT_EQ(hits[0].distance, 0);
    EXPECT_NEAR(hits[1].point.z, 0.5f, 1e-4f);
    // 4.6 fits a cap of radius 0.5 centred 0.3 below the ray: sqrt(0.25 - 0.09) = 0.4, and 5 - 0.4
    // = 4.6.
    EXPECT_NEAR(hits[2].point.z, 4.6f, 1e-4f);
}

TEST_F(Casts, APointFindsTheOldestThatHoldsIt)
{
    auto* triangle = Place<PolygonCollider>({10, 0, 3});
    triangle->points = {{0, 0}, {2, 0}, {0, 2}};
    auto* box = Place<BoxCollider>({11, 1, -4});
    box->centre.z = -2;
    // The slanted edge lies on x + y = 12. This point (11.4) is inside both shapes and goes to the
    // older one; the next (12.6) is only in the box. Depth plays no part.
    EXPECT_EQ(Physics::At({10.7f, 0.7f}, 1), triangle);
    EXPECT_EQ(Physics::At({11.3f, 1.3f}, 1), box);
    EXPECT_FALSE(Physics::At({11.3f, 1.3f}, 2));
    EXPECT_FALSE(Physics::At({9, 0}, 1));
}

} // namespace
