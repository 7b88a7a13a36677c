/*
 * Tests the two ways to files outside bundles: web requests into the streaming folder, and content
 * the application itself has in its resources. Requests pass through Man() as for bundled assets,
 * and the fixture notes each answer as a path, followed by the text if there was one. The first
 * test follows a file through sharing, cache and release; the second builds a developer's folder,
 * starts the game from it and then changes the load type.
 */
#include "engine/assets/textasset.h"
#include "engine/core/node.h"
#include "platform/platforminternal.h"
#include "resources/packedgame.h"
#include "resources/zowwwloading.h"

using engine::Ref;

namespace
{

struct GameFiles : testing::Test, PackedGame
{
    // A failed load leaves the path alone, a loaded text gives path=text, so one list shows both.
    AssetCallback Note()
    {
        return [this](const std::string& path, const Ref<engine::Object>& object)
        {
            const auto text = engine::Cast<engine::TextAsset>(object);
            calls.push_back(path + (text ? "=" + std::string(text->Text()) : ""));
        };
    }
    std::vector<std::string> calls;
};

TEST_F(GameFiles, ComeByWebRequestForAllWhoWait)
{
    Start({});
    // The space in the name checks that the path survives being turned into a web address.
    content.Write("data/StreamingAssets/a b.txt", "A");
    for (int i = 0; i < 2; ++i)
        EXPECT_TRUE(Man().GetAssetFromStreamingAssets("a b.txt", Note(), WWWLOAD_TYPE::BYTES, false));
    // Requests for files that cannot be found are accepted as well; the failure comes later,
    // through the callback.
    EXPECT_TRUE(Man().GetAssetFromStreamingAssets("missing", Note(), WWWLOAD_TYPE::BYTES, false));
    EXPECT_TRUE(Man().GetAssetFromStreamingAssets("../missing", Note(), WWWLOAD_TYPE::TEXTURE, false));
    const AssetCallback withdrawn = Note();
    EXPECT_TRUE(Man().GetAssetFromStreamingAssets("a b.txt", withdrawn, WWWLOAD_TYPE::BYTES, false));
    EXPECT_TRUE(Man().ReleaseAssetCallbackForWWW("a b.txt", withdrawn));
    // Two texts and two failures; the withdrawn request must not make a fifth.
    ASSERT_TRUE(RunUntil([&] { return calls.size() == 4; }));
    std::sort(calls.begin(), calls.end());
    EXPECT_EQ(calls, (std::vector<std::string>{"../missing", "a b.txt=A", "a b.txt=A", "missing"}));

    content.Write("data/StreamingAssets/a b.txt", "changed");
    Man().GetAssetFromStreamingAssets("a b.txt", Note(), WWWLOAD_TYPE::BYTES, false);
    EXPECT_EQ(calls.back(), "a b.txt=A"); // at once, from the cache
    // Three requests were answered with the text, two at first and one from the cache, so three
    // releases are due. Only after the last is the file read anew.
    for (int i = 0; i < 3; ++i)
        Man().ReleaseAssetForWWW("a b.txt", true);
    Man().GetAssetFromStreamingAssets("a b.txt", Note(), WWWLOAD_TYPE::BYTES, false);
    ASSERT_TRUE(RunUntil([&] { return calls.size() == 6; }));
    EXPECT_EQ(calls.back(), "a b.txt=changed");
}

/// Content as it lies in a developer's folder: the index says what is there, the application has it.
TEST_F(GameFiles, ComeOutOfTheApplicationItself)
{
    // The working folder belongs to the whole process, so it is remembered here and put back once
    // the game has started.
    const std::filesystem::path before = std::filesystem::current_path();
    for (const char* folder : {"Assets/Resources/", "data/Resources/"})
    {
        content.Write(folder + std::string("Config/a.txt"), "A");
        // Lies beside the text but has an ending that is not taken for an asset, so HasAsset must
        // deny it.
        content.Write(folder + std::string("Config/a.doc"), "no asset");
        const std::string dialog = "Interface/Dialog/Dlg.prefab";
        content.Write(folder + dialog, engine::PackAsset("Assets/Resources/" + dialog, R"({"name": "Dlg"})").content);
    }
    content.Write("data/Resources/Data_DB/x/a.db", "tables");
    // Has to come before Start, which looks for the local data from the working folder.
    std::filesystem::current_path(content.Path(""));
    PlatformInternal::UseLocalData = true;
    Start({});
    PlatformInternal::UseLocalData = false;
    std::filesystem::current_path(before);
    // Read after the working folder was put back, so the path must not depend on it.
    EXPECT_EQ(engine::File::ReadAll(ZoEngineFileUtil::DATA_DB_PATH() + "/x/a.db"), "tables");

    ZoEngineRoot::ResLoadType(RES_LOAD_TYPE::RESLOAD_FROM_RESOURCES);
    EXPECT_TRUE(Man().HasAsset(Path("Config/a.txt")));
    EXPECT_FALSE(Man().HasAsset(Path("Config/a.doc")));
    EXPECT_TRUE(Man().GetAsset(Path("Config/a.txt"), Note()));
    EXPECT_TRUE(Man().GetAsset(Path("Config/a.txt"), Note()));
    EXPECT_FALSE(Man().GetAsset(Path("Config/b.txt"), Note()));
    ASSERT_TRUE(RunUntil([&] { return calls.size() == 3; }));
    // The missing file was asked for last but is answered first, as its failure needs no waiting.
    EXPECT_EQ(calls, (std::vector<std::string>{Path("Config/b.txt"), Path("Config/a.txt") + "=A",
                                               Path("Config/a.txt") + "=A"}));
    EXPECT_FALSE(Man().PreloadAsset(Path("Config/a.txt"), Note(), LOADPRIORITY::LOW, ASSET_STAY_TYPE::USE_LIFE));

    const auto dialog = engine::Cast<engine::Node>(Man().GetAsset(Path("Interface/Dialog/Dlg.prefab")));
    // Stops the test here if either is null, since the lines below follow both pointers.
    ASSERT_TRUE(dialog && dialog->Parent());
    EXPECT_EQ(dialog->Parent()->Name(), "UIPrefabRoot"); // a copy that stays inactive
    EXPECT_FALSE(dialog->IsActive());
}

} // namespace
