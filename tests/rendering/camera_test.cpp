/*
 * Checks a camera's conversions between world, viewport, screen and rays, its written view matrix
 * and the choice of the main camera. Each test gets a new node with one camera, and expected
 * points are worked out by hand or by converting there and back.
 */
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

void ExpectNear(const vec3& a, const vec3& b)
{
    EXPECT_LT(glm::distance(a, b), 1e-3f) << ToText(a) << " against " << ToText(b);
}

struct CameraTest : testing::Test
{
    // The node is destroyed at once, so its camera cannot become the main one in a later test.
    ~CameraTest() override { DestroyNow(camera->GetNode()); }
    const Ref<Camera> camera = Node::New()->Add<Camera>();
};

TEST_F(CameraTest, ConvertsBetweenWorldAndScreen)
{
    camera->GetTransform().Position({0, 0, -10});
    camera->fieldOfView = 90;
    ExpectNear(camera->WorldToViewport({0, 0, 0}), {0.5f, 0.5f, 10});
    // At 90 degrees and a distance of 10 half the view is 10 * tan(45°) = 10 high, so y = 10 is
    // the top edge, 1080. The half width is 10 * 16 / 9, the right edge, 1920.
    ExpectNear(camera->WorldToScreen({0, 10, 0}), {960, 1080, 10});
    ExpectNear(camera->WorldToScreen({10 * 16 / 9.0f, -10, 0}), {1920, 0, 10});
    EXPECT_LT(camera->WorldToViewport({0, 0, -20}).z, 0);
    const vec3 atTheEye = camera->WorldToViewport({0, 0, -10});
    // NaN is unequal to itself, so this comparison fails if any part is NaN.
    EXPECT_EQ(atTheEye, atTheEye) << "never NaN";

    camera->GetTransform().Euler({20, 130, 5});
    for (const bool isOrthographic : {false, true})
    {
        camera->isOrthographic = isOrthographic;
        const vec3 point = camera->ScreenToWorld({300, 200, 7});
        ExpectNear(camera->WorldToScreen(point), {300, 200, 7});
        const Ray ray = camera->ScreenToRay({300, 200});
        // The point is projected onto the ray. It must land on itself, wherever the ray begins.
        ExpectNear(ray.At(glm::dot(point - ray.Origin(), ray.Direction())), point);
    }
}

TEST_F(CameraTest, SurvivesAWildViewport)
{
    camera->viewport = {0, 0, INFINITY, INFINITY};
    EXPECT_EQ(camera->WorldToViewport({0, 0, 10}).z, 10);
}

TEST_F(CameraTest, KeepsAWrittenMatrixUntilItIsTakenBack)
{
    const mat4 written = camera->WorldToCamera();
    // Writing the matrix, even an unchanged one, cuts it off from the node's position.
    camera->WorldToCamera(written);
    camera->GetTransform().Position({5, 0, 0});
    EXPECT_EQ(camera->WorldToCamera(), written);
    camera->TakeBackWorldToCamera();
    ExpectNear(TransformPoint(camera->WorldToCamera(), {5, 0, 3}), {0, 0, 3});
}

TEST_F(CameraTest, TheMainOneIsTheFirstEnabledOneWithTheTag)
{
    // Created after the fixture's camera but tagged before it, so the order of creation and that
    // of tagging differ.
    const Ref<Node> later = Node::New();
    later->Add<Camera>();
    EXPECT_EQ(Camera::Main(), nullptr);
    later->Tag("MainCamera");
    EXPECT_EQ(Camera::Main(), later->Get<Camera>());
    camera->GetNode()->Tag("MainCamera");
    camera->Enable(false);
    camera->Enable(true);
    EXPECT_EQ(Camera::Main(), camera) << "by creation, not by enabling";
    camera->GetNode()->Activate(false);
    EXPECT_EQ(Camera::Main(), later->Get<Camera>());
    DestroyNow(later);
}

} // namespace
