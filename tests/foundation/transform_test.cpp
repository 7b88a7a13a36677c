/*
 * Checks that the transform helpers change a node in any case, but log the change when IS_SHOW_LOG
 * is on and the node is the main camera. The flag is static, so the test turns it off again.
 */
#include "engine/core/node.h"
#include "foundation/nodes/transformextensions.h"
#include "recordedlog.h"

namespace
{

TEST(TransformExtensions, LogsChangesToTheMainCameraOnDemand)
{
    const engine::Ref<engine::Node> root = engine::Node::New("A");
    const engine::Ref<engine::Node> camera = engine::Node::New("ZoMainCamera"), other = engine::Node::New("maincamera");
    camera->Parent(root);
    EXPECT_EQ(TransformExtensions::GetFullHierarchyPath(camera->GetTransform()), "/A/ZoMainCamera");

    const RecordedLog log;
    TransformExtensions::SetLocalPosition(camera->GetTransform(), {2, 0, 0});
    TransformExtensions::IS_SHOW_LOG = true;
    TransformExtensions::AddLocalPosition(camera->GetTransform(), {1, 0, 0});
    TransformExtensions::MulLocalScale(other->GetTransform(), 0);
    TransformExtensions::IS_SHOW_LOG = false;

    EXPECT_EQ(camera->GetTransform().LocalPosition(), engine::vec3(3, 0, 0));
    EXPECT_EQ(other->GetTransform().LocalScale(), engine::vec3(0));
    // The first move came before the flag, and `maincamera` does not count as the main camera. The
    // logged line shows the position before the addition, 2.
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Count("\nZoMainCamera : (2.00, 0.00, 0.00) localPosition += (1.00, 0.00, 0.00)"), 1);
}

} // namespace
