/*
 * Packs a small set of game content into a temporary folder, draws it off screen and compares the
 * result with expected colours, shader names and packer messages. The fixture lays out the content
 * and opens the display, but leaves packing to the tests, since one of them expects it to fail;
 * the others must pack before they load anything. Paths are relative, so the program has to start
 * in the folder that holds content and tests.
 */
#include "assets/content.h"
#include "stage.h"

#include "engine/assets/resources.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "tools/pack/packer.h"
#include "ui/toolkit/uishaderfinder.h"
#include "ui/toolkit/zowidgethost.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

/// The game's own shaders, atlas and font, packed with the showcase and used as before any bundle is open.
struct DrawnWidgets : testing::Test
{
    DrawnWidgets()
    {
        for (const char* part :
             {"Assets/Resources/shader/UI", "Assets/Resources/Interface/Atlas/Atlas_Common",
              "Assets/Resources/Interface/AtlasSource/Common", "Assets/Resources/Interface/Dependency/Font",
              "Assets/Resources/Interface/Dependency/Textures"})
        {
            // The parent folders must exist first: a recursive copy makes the last folder of its
            // target but not those above it.
            std::filesystem::create_directories(folder.Path("content/") + part);
            std::filesystem::copy(std::string("content/") + part, folder.Path("content/") + part,
                                  std::filesystem::copy_options::recursive);
        }
        folder.Write("content/bundles.json", File::ReadAll("content/bundles.json"));
        folder.Write("content/Assets/Resources/Update/Showcase.prefab", File::ReadAll("tests/widgets/showcase.prefab"));
        // The fill is 200, 100, 50, opaque. With four bytes to a pixel, bytes 4 and 12 are the
        // reds of pixels 1 and 3, so the right column becomes 40, 100, 50. The spots below look
        // for both colours.
        Picture colors = Picture::Filled(2, 2, 0xc86432ff);
        colors.pixels[4] = colors.pixels[12] = 40;
        const std::vector<std::uint8_t> png = colors.Png();
        folder.Write("content/Assets/Resources/Update/colors.png", {png.begin(), png.end()});
        // Without blending, a spot 2 units from the seam between the columns still has a pure
        // colour.
        folder.Write("content/Assets/Resources/Update/colors.png.json", R"({"filter": "Point"})");
        Application::SetFolders(folder.Path("game"), folder.Path("data"));
        Display::OpenOffScreen(1280, 720);
        ZoWidgetHost::Install();
    }
    // Host, shader cache and screen size are global and would outlive the fixture, so they are
    // reset for the tests that follow; those on rects count on 1920 by 1080.
    ~DrawnWidgets() override
    {
        Frame::End();
        Display::Close();
        WidgetHost::Current(nullptr);
        UIShaderFinder::ClearCache();
        Screen::Resize(1920, 1080);
    }

    bool Pack() const { return Packer(folder.Path("content"), folder.Path("game")).Pack(); }

    Content folder;
};

TEST_F(DrawnWidgets, TheShowcaseLooksRight)
{
    ASSERT_TRUE(Pack());
    const Console::Recording console;
    const Ref<Node> root = Node::New("root", {&TypeOf<UIRoot>()});
    auto* camera = WivelTools::AddChild(root)->Add<Camera>();
    camera->isOrthographic = true;
    camera->orthographicSize = 1;
    // The widgets stand in the camera's own plane, so the near plane has to lie behind it.
    camera->nearPlane = -10;
    camera->clear = ClearKind::Color;
    camera->background = BLACK;
    const Ref<Node> layout = WivelTools::AddChild(root, Resources::Load<Node>("Update/Showcase"));
    Stage::Step();
    Stage::Step();
    const Picture picture = Device::Current()->Read(nullptr, {0, 0, 1280, 720});
    picture.SavePng("build/showcase.png"); // for people to look at
    EXPECT_TRUE(console.Lines().empty()) << console.Lines().front().text;

    const glm::ivec3 back(31, 42, 68), amber(242, 163, 61), blue(51, 128, 230);
    // The offset is in the node's own units, measured from its origin, and goes through the node's
    // transform to a pixel. Lowlight, for example, halves the picture's 200, 100, 50 to 100, 50,
    // 25, while gray makes the three channels equal.
    const struct
    {
        const char* node;
        vec2 offset;
        glm::ivec3 color;
    } spots[] = {{"Sliced", {0, 0}, back},
                 {"Radial360", {-20, 20}, amber},
                 {"Radial360", {20, 20}, back},
                 {"plain", {-20, 0}, {200, 100, 50}},
                 {"highlight", {-20, 0}, {255, 150, 88}},
                 {"gray", {-20, 0}, {74, 74, 74}},
                 {"lowlight", {-20, 0}, {100, 50, 25}},
                 {"light", {0, 0}, {255, 255, 255}},
                 {"light", {-100, 0}, blue},
                 {"portrait", {-60, 60}, back},
                 {"portrait", {-20, 0}, {200, 100, 50}},
                 {"mask", {-62, 0}, back},
                 {"mask", {2, 0}, {40, 100, 50}},
                 {"front", {-20, 20}, {255, 0, 0}},
                 {"outer/inner/innermost", {-100, 0}, amber},
                 {"outer/inner/innermost", {-100, 80}, blue},
                 {"outer/inner/innermost", {30, 0}, back}};
    for (const auto& [node, offset, color] : spots)
    {
        const glm::ivec2 at = camera->WorldToScreen(layout->Find(node)->GetTransform().ToWorld(vec3(offset, 0)));
        const std::uint8_t* pixel = picture.At(at.x, at.y);
        // Room for rounding: 2 off in each channel is a distance of about 3.5 and passes, 3 off is
        // about 5.2 and fails.
        EXPECT_LT(glm::distance(vec3(pixel[0], pixel[1], pixel[2]), vec3(color)), 4) << node << ' ' << ToText(offset);
    }
}

TEST_F(DrawnWidgets, EveryShaderIsAtItsPathAndCompiles)
{
    ASSERT_TRUE(Pack());
    const Console::Recording console;
    const std::vector<Ref<Shader>> shaders = Resources::LoadAll<Shader>("shader/UI");
    // The number has to be changed along with the shaders in the folder.
    EXPECT_EQ(shaders.size(), 56u);
    for (const Ref<Shader>& shader : shaders)
    {
        EXPECT_EQ(UIShaderFinder::Find(shader->Name()), shader.Get()) << shader->Name();
        // The result is not looked at, so a shader that fails to compile has to show as a line in
        // the console.
        if (!shader->Name().starts_with("Hidden/"))
            Device::Current()->Compile(*shader, {}, false);
    }
    EXPECT_TRUE(console.Lines().empty()) << console.Lines().front().text;
}

TEST_F(DrawnWidgets, ThePackerRefusesABorderWithoutAPicture)
{
    folder.Write("content/Assets/Resources/Update/x.atlas",
                 R"({"pictures": "../Interface/AtlasSource/Common", "borders": {"pannel": [1, 1, 1, 1]}})");
    // Recording starts before packing, as the message comes from there; it must name the picture
    // and appear once.
    const Console::Recording console;
    EXPECT_FALSE(Pack());
    EXPECT_EQ(console.Count("borders: there is no picture \"pannel\""), 1);
}

} // namespace
