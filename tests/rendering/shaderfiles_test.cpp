/*
 * Converts shader sources into the engine's own shader text, parses them and tries them on an
 * off-screen device. One test compiles what two folders hold, one compares a cube drawn at the
 * origin with the same cube drawn far out, and the last reads only error messages and so needs no
 * display. The first two open the display before they use the current device and close it at the
 * end.
 */
#include "engine/core/console.h"
#include "engine/core/folders.h"
#include "engine/core/frame.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/assets/material.h"
#include "engine/rendering/assets/picture.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "engine/rendering/renderers/renderer.h"
#include "tools/pack/convert.h"

#include <gmock/gmock.h>

using namespace engine;

namespace
{

TEST(ShaderFiles, AllCompileWithAndWithoutTheirKeywordsAndBones)
{
    Display::OpenOffScreen(8, 8);
    // The test learns of a failed compile from the console alone, so the recording has to begin
    // before the loop. Each recorded line, whatever its kind, becomes one failure below.
    const Console::Recording console;
    for (const std::string top : {"content", "src/engine/rendering/shaders"})
    {
        ContentFolder folder(top);
        for (const std::string& file : Folders::Files(top, "*.shader", true))
        {
            // Cuts off the folder and its slash: content/Assets/x.shader becomes Assets/x.shader,
            // as the ContentFolder is already rooted at content.
            const std::string path = file.substr(top.size() + 1);
            const Ref<Shader> shader = Shader::Parse(Convert({path, folder.Read(path), "", &folder}).front().text);
            Keywords all;
            for (const PropertyId keyword : shader->Keywords())
                all.Switch(keyword, true);
            // Only the two extremes are compiled, no keywords and all of them together; mixtures
            // are not tried.
            Device::Current()->Compile(*shader, {}, false);
            Device::Current()->Compile(*shader, all, true);
        }
    }
    for (const Console::Line& line : console.Lines())
        ADD_FAILURE() << line.text;
    Display::Close();
}

/// A turned cube close to the camera.
Picture CloseUp(const Ref<Shader>& shader, const vec3& place)
{
    const Ref<Node> eye = Node::New("camera"), cube = NewCube();
    eye->Add<Camera>()->nearPlane = 0.05f;
    eye->GetTransform().Position(place);
    cube->GetTransform().Position(place + vec3(0, 0, 1));
    cube->GetTransform().Euler({30, 40, 0});
    const auto material = Make<Material>(shader);
    material->Float("_Faceted", 1);
    cube->Get<Renderer>()->SharedMaterial(material);
    Frame::Run(0.02);
    Picture picture = Device::Current()->Read(nullptr, {0, 0, 128, 128});
    Frame::End();
    return picture;
}

TEST(ShaderFiles, FacesAreAsFlatFarFromTheMiddleOfTheWorld)
{
    Display::OpenOffScreen(128, 128);
    ContentFolder folder("content");
    for (const std::string path : {"Assets/Resources/shader/Scene/Scenery.shader", "Assets/Resources/shader/Model/Character.shader"})
    {
        const Ref<Shader> shader = Shader::Parse(Convert({path, folder.Read(path), "", &folder}).front().text);
        // At 2048 neighbouring floats lie 2^-12 apart, about 0.00024, against 2^-23 just above 1,
        // so whatever is worked out from world positions gets coarser there.
        const Picture near = CloseUp(shader, vec3(0)), far = CloseUp(shader, {2048, 0, -2048});
        // Counts the pixels whose green differs by more than 2; fewer than 30 of the 16384 may.
        int different = 0;
        for (int y = 0; y < 128; ++y)
            for (int x = 0; x < 128; ++x)
                different += std::abs(near.At(x, y)[1] - far.At(x, y)[1]) > 2;
        // Keeps two black pictures from passing as equal.
        EXPECT_GT(near.At(64, 64)[1], 60) << path;
        EXPECT_LT(different, 30) << path; // at its edges
    }
    Display::Close();
}

TEST(ShaderFiles, MistakesNameTheirLineThroughIncludes)
{
    const auto mistake = [](const std::string& text) -> std::string
    {
        const std::map<std::string, std::string> files{
            {"good", "float _A\nfloat _B\n"}, {"bad", "\nflaot _A\n"}, {"ring", "#include \"ring\"\n"}};
        try
        {
            Shader::Parse(Shader::Expand(text, [&](const std::string& name) { return files.at(name); }));
            return "";
        }
        catch (const Shader::Mistake& error)
        {
            return error.what();
        }
    };
    // The include brings two lines, so the mistake is the fourth line of the expanded text but has
    // to be reported as the third of the outer one.
    EXPECT_EQ(mistake("name X\n#include \"good\"\nflaot _C\n"), "line 3: unknown setting 'flaot'");
    EXPECT_EQ(mistake("name X\n#include \"bad\"\n"), "line 2 of bad: unknown setting 'flaot'");
    EXPECT_THAT(mistake("#include \"ring\"\n"), testing::HasSubstr("includes itself"));
}

} // namespace
