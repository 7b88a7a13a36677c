#include "content.h"

#include "engine/assets/resources.h"
#include "engine/assets/textasset.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/core/node.h"
#include "engine/services/database.h"
#include "tools/pack/packer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

const char* const RULES = R"([
    {"take": "**/*.varne", "bundle": "{file}.bundle"},
    {"take": "Assets/Resources/Lua*/**", "bundle": "Lua.bundle"},
    {"take": "**/*.db.bytes", "bundle": "DB.bundle", "state": "CAN_UNLOAD_DB_PACKAGE"},
    {"take": "Assets/Resources/Config/**", "bundle": "Config.bundle"},
    {"take": "Assets/Resources/a/**", "bundle": "A.bundle", "stay": "GAME_LIFE"},
    {"take": "Assets/Resources/b/*", "bundle": "B.bundle"},
    {"take": "Assets/Resources/c/**", "bundle": "C.bundle"}
])";

std::string Naming(const std::string& path)
{
    return R"({"name": "x", "components": [{"type": "Test.Pointer", "asset": {"asset": "Assets/Resources/)" + path +
           R"("}}]})";
}

TEST(Packer, MakesTheSameBundlesFromTheSameContent)
{
    const Content content;
    const auto write = [&](const std::string& name, const std::string& text) { content.Write("in/" + name, text); };
    write("bundles.json", RULES);
    write("Lua/game/main.lua", "return 1");
    write("Assets/Resources/a/x.prefab", Naming("b/y.prefab"));
    write("Assets/Resources/b/y.prefab", Naming("c/z.txt"));
    write("Assets/Resources/c/z.txt", "z");
    write("Assets/Resources/c/Language_ZH_CN/z.txt", "z");
    write("Assets/Resources/map/town.varne", R"({"roots": [{"name": "town"}]})");
    write("Assets/Resources/Update/Hello.txt", "hello");
    write("StreamingAssets/film.mp4", "film");

    Packer packer(content.Path("in"), content.Path("out"));
    EXPECT_FALSE(packer.IsCurrent());
    ASSERT_TRUE(packer.Pack());
    EXPECT_EQ(packer.Bundles().at("A.bundle").dependencies, (std::vector<std::string>{"B.bundle", "C.bundle"}));
    EXPECT_EQ(packer.Bundles().at("C_language_zh_cn.bundle").language, "ZH_CN");
    EXPECT_EQ(File::ReadAll(content.Path("out/StreamingAssets/film.mp4")), "film");

    const std::string lua = File::ReadAll(content.Path("out/StreamingAssets/Lua.bundle"));
    EXPECT_NE(lua.find("Assets/Resources/LuaGen64/Lua/game/main.lua.bytes"), std::string::npos);
    EXPECT_TRUE(Packer(content.Path("in/"), content.Path("out/")).IsCurrent());

    Application::SetFolders(content.Path("out"), content.Path("data"));
    const Ref<TextAsset> built = Resources::Load<TextAsset>("Update/Hello");
    ASSERT_TRUE(built);
    EXPECT_EQ(built->Text(), "hello");
    EXPECT_FALSE(Resources::Load<Node>("Update/Hello"));
    EXPECT_FALSE(Resources::Load("Update/Hell"));
    EXPECT_EQ(Resources::LoadAll<TextAsset>("Update").size(), 1u);

    std::filesystem::remove(content.Path("in/Assets/Resources/map/town.varne"));
    write("Assets/Resources/b/new.txt", "new");
    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());
    EXPECT_FALSE(File::Exists(content.Path("out/StreamingAssets/town.bundle")));
    EXPECT_EQ(File::ReadAll(content.Path("out/StreamingAssets/Lua.bundle")), lua);
}

TEST(Packer, StoresTablesAsTextAndAsDatabase)
{
    const Content content;
    content.Write("in/bundles.json", RULES);
    content.Write("in/Assets/Resources/Config/a/t.txt", "// a table\n2=two\n1=one\n1=it's \"first\"\n");
    ASSERT_TRUE(Packer(content.Path("in"), content.Path("out")).Pack());

    const Ref<Bundle> texts = Bundle::Open(content.Path("out/StreamingAssets/Config.bundle"));
    EXPECT_TRUE(texts->Load("Assets/Resources/Config/a/t.txt"));
    const Ref<Bundle> databases = Bundle::Open(content.Path("out/StreamingAssets/DB.bundle"));
    const Ref<TextAsset> asset = Cast<TextAsset>(databases->Load("Assets/Resources/Config_DB/a/t.db.bytes"));
    ASSERT_TRUE(asset);
    Database database(content.Write("t.db", std::string(asset->Text())), Database::Mode::Read);
    Statement select(database, "SELECT content FROM Sheet1 WHERE id = '1'");
    ASSERT_TRUE(select.Next());
    EXPECT_EQ(select.Text(0), "it's \"first\"");
}

TEST(Packer, RefusesWhatTheGameCouldNotUse)
{
    const struct
    {
        Content::Files files;
        std::string reason;
    } CASES[] = {
        {{{"a/x.prefab", Naming("b/y.prefab")}, {"b/y.prefab", Naming("a/x.prefab")}}, "it needs itself"},
        {{{"a/x.prefab", Naming("b/y.prefab")}}, "there is no asset Assets/Resources/b/y.prefab"},
        {{{"d/x.txt", ""}}, "no rule in bundles.json takes it"},
        {{{"a/x.varne", "{}"}, {"c/x.varne", "{}"}}, "a scene needs a bundle to itself"},
        {{{"b/x.shadervariants", "{}"}}, "shaders need the state"},
        {{{"a/x.prefab", R"({"components": [{"type": "Test.Pointer",
                                             "other": {"asset": "Assets/Resources/c/z.txt"}}]})"},
          {"c/z.txt", ""}},
         "components/0/other: Assets/Resources/c/z.txt is no Test.Pointer"},
        {{{"a/x.prefab", "{"}}, "Assets/Resources/a/x.prefab could not be loaded: "},
    };
    for (const auto& [files, reason] : CASES)
    {
        Console::Recording console;
        const Content content;
        content.Write("in/bundles.json", RULES);
        for (const auto& [path, text] : files)
            content.Write("in/Assets/Resources/" + path, text);
        EXPECT_FALSE(Packer(content.Path("in"), content.Path("out")).Pack()) << reason;
        EXPECT_GE(console.Count(reason), 1) << reason;
        EXPECT_FALSE(File::Exists(content.Path("out/packed.txt")));
    }
}

} // namespace
