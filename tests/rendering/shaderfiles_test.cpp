#include "engine/core/console.h"
#include "engine/core/folders.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/device.h"
#include "engine/rendering/display.h"
#include "tools/pack/convert.h"

#include <gmock/gmock.h>

using namespace engine;

namespace
{

TEST(ShaderFiles, AllCompileWithAndWithoutTheirKeywordsAndBones)
{
    Display::OpenOffScreen(8, 8);
    const Console::Recording console;
    for (const std::string top : {"content", "src/engine/rendering/shaders"})
    {
        ContentFolder folder(top);
        for (const std::string& file : Folders::Files(top, "*.shader", true))
        {
            const std::string path = file.substr(top.size() + 1);
            const Ref<Shader> shader = Shader::Parse(Convert({path, folder.Read(path), "", &folder}).front().text);
            Keywords all;
            for (const PropertyId keyword : shader->Keywords())
                all.Switch(keyword, true);
            Device::Current()->Compile(*shader, {}, false);
            Device::Current()->Compile(*shader, all, true);
        }
    }
    for (const Console::Line& line : console.Lines())
        ADD_FAILURE() << line.text;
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
    EXPECT_EQ(mistake("name X\n#include \"good\"\nflaot _C\n"), "line 3: unknown setting 'flaot'");
    EXPECT_EQ(mistake("name X\n#include \"bad\"\n"), "line 2 of bad: unknown setting 'flaot'");
    EXPECT_THAT(mistake("#include \"ring\"\n"), testing::HasSubstr("includes itself"));
}

} // namespace
