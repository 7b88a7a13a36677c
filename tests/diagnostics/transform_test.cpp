/*
 * Changes transforms through the logging helpers and checks both the new values and that a console
 * line appears only for a main camera while IS_SHOW_LOG is on.
 */
#include "diagnostics/transformextensions.h"
#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "engine/core/node.h"

#include <gtest/gtest.h>

namespace
{

TEST(TransformExtensions, LogsChangesToTheMainCameraOnDemand)
{
    const engine::Ref<engine::Node> root = engine::Node::New("A");
    const engine::Ref<engine::Node> camera = engine::Node::New("ZoMainCamera"), other = engine::Node::New("maincamera");
    camera->Parent(root);
    EXPECT_EQ(TransformExtensions::GetFullHierarchyPath(camera->GetTransform()), "/A/ZoMainCamera");

    const engine::Console::Recording console;
    ZoLogMan::LogType(LOG_TYPE::LOG_FILE_AND_CONSOLE);
    ZoLogMan::persistentDataPath = [] { return testing::TempDir(); };
    TransformExtensions::SetLocalPosition(camera->GetTransform(), {2, 0, 0});
    TransformExtensions::IS_SHOW_LOG = true;
    TransformExtensions::AddLocalPosition(camera->GetTransform(), {1, 0, 0});
    TransformExtensions::MulLocalScale(other->GetTransform(), 0);
    TransformExtensions::IS_SHOW_LOG = false;
    ZoLogMan::LogType(LOG_TYPE::LOG_NO);

    EXPECT_EQ(camera->GetTransform().LocalPosition(), engine::vec3(3, 0, 0));
    EXPECT_EQ(other->GetTransform().LocalScale(), engine::vec3(0));
    // One of three changes is logged: the first comes before the flag is set, and maincamera does
    // not match because case matters in the name. The line gives the position before the change,
    // 2, and then the amount added, 1.
    EXPECT_EQ(console.Lines().size(), 1u);
    EXPECT_EQ(console.Count("\nZoMainCamera : (2.00, 0.00, 0.00) localPosition += (1.00, 0.00, 0.00)"), 1);
}

} // namespace
