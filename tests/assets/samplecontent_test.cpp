/*
 * Packs a copy of the content folder with an added start scene, runs the packed game off screen
 * and checks that a Lua script turns a node without a line on the console. The script state and
 * the display are closed in the reverse order of their opening.
 */
#include "content.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "engine/rendering/display.h"
#include "script/state.h"
#include "tools/pack/packer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

TEST(SampleContent, ShowsAStartSceneMovedByAScript)
{
    const Content folder;
    std::filesystem::copy("content", folder.Path("content"), std::filesystem::copy_options::recursive);
    folder.Write("content/Assets/Resources/Update/Start.varne",
                 R"({"roots": [{"name": "Gem", "components": [{"type": "NodeScript", "eachFrame": "Turn",
                     "file": {"asset": "Assets/Resources/Update/turn.lua"}}]}]})");
    folder.Write("content/Assets/Resources/Update/turn.lua", R"(
        local time = 0
        function Turn(node, seconds)
            time = time + seconds
            node.Transform:SetEuler(0, 40 * time, 0)
        end)");
    ASSERT_TRUE(Packer(folder.Path("content"), folder.Path("game")).Pack());
    Application::SetFolders(folder.Path("game"), folder.Path("data"));
    Display::OpenOffScreen(64, 36);
    script::State::Create();
    Console::Recording console;

    // The scene becomes active only in a later frame, so frames are run until its name shows up.
    Scenes::Load("Start");
    while (Scenes::Active().Name() != "Start")
        Frame::Run(0.02);
    const Ref<Node> gem = Node::FindInWorld("Gem");
    ASSERT_TRUE(gem);
    const quat before = gem->GetTransform().Rotation();
    // Ten frames of 0.05 s make 0.5 s, so the script's angle grows by 40 * 0.5 = 20.
    for (int i = 0; i < 10; ++i)
        Frame::Run(0.05);
    EXPECT_FALSE(Near(gem->GetTransform().Rotation(), before));
    // The message is evaluated only on failure, so front() is never called on an empty list.
    EXPECT_TRUE(console.Lines().empty()) << console.Lines().front().text;

    Frame::End();
    script::State::Close();
    Display::Close();
}

} // namespace
