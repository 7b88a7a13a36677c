/*
 * Checks the recorder that splits a full file list in two: what the game has loaded so far, and
 * what is left. The game runs on two bundles and loads an asset from one of them. The full list
 * and damaged results of an earlier run are put in their folders before the recorder starts.
 */
#include "engine/core/folders.h"
#include "resources/packedgame.h"
#include "resources/zorecordbundle.h"
#include "update/versions/zoversionbase.h"

namespace
{

TEST(RecordBundle, ListsWhatTheGameLoadsAndWhatIsLeft)
{
    PackedGame game;
    game.Start({{"a.bundle", {{{"a.txt", "A"}}}}, {"b.bundle", {{{"b.txt", "B"}}}}});
    const auto full = engine::Make<ZoVersionBase>();
    for (const char* path : {"BundleInfo.bytes", "a.bundle", "b.bundle", "luagen.bundle"})
    {
        const auto item = engine::Make<ZoAssetItem>();
        item->AssetPath = path;
        item->Size = 512000;
        full->AddAssetItem(item);
    }
    engine::Folders::Create(ZoEngineFileUtil::UPDATE_DIRECTORY());
    const std::string version = ZoEngineFileUtil::UPDATE_DIRECTORY() + "version.txt";
    ASSERT_TRUE(full->Save(version, true));
    engine::Folders::Create(ZoEngineFileUtil::RECORD_BUNDLE_DIRECTORY());
    for (const char* name : {"smallpackageversion.txt", "diffpackageversion.txt"}) // damaged ones of a run before
        engine::File::Replace(ZoEngineFileUtil::RECORD_BUNDLE_DIRECTORY() + name,
                              engine::Replace(engine::File::ReadAll(version), "luagen.bundle:", "luagen.bundle"));

    ZoRecordBundle recorder;
    recorder.StartRecordBundle();
    game.Man().GetAsset(game.Path("a.txt"));
    recorder.Update();
    // Three files of 512000 bytes are 1536000, and divided by 1048576 that is 1.46. Besides
    // a.bundle, BundleInfo.bytes and luagen.bundle count although the test did not ask for them.
    EXPECT_EQ(recorder.GetSizeStr(), "资源总大小：1.46 MB");
    const auto paths = [](const char* name)
    {
        const auto list = engine::Make<ZoVersionBase>();
        EXPECT_TRUE(list->LoadFromFile(ZoEngineFileUtil::RECORD_BUNDLE_DIRECTORY() + name));
        std::vector<std::string> found;
        for (const engine::Ref<ZoAssetItem>& item : list->LstAssetItem())
            found.push_back(item->AssetPath);
        return found;
    };
    EXPECT_EQ(paths("smallpackageversion.txt"),
              (std::vector<std::string>{"a.bundle", "BundleInfo.bytes", "luagen.bundle"}));
    // BundleInfo.bytes is in both lists; b.bundle is left because nothing was loaded from it.
    EXPECT_EQ(paths("diffpackageversion.txt"), (std::vector<std::string>{"BundleInfo.bytes", "b.bundle"}));
}

TEST(RecordBundle, WritesSizes)
{
    EXPECT_EQ(ZoRecordBundle::FormatSize(512000), "500.0 KB");
    EXPECT_EQ(ZoRecordBundle::FormatSize(3145728), "3.00 MB");
    // MB begins above 1048576 bytes, so exactly that many are still written in KB.
    EXPECT_EQ(ZoRecordBundle::FormatSize(1048576), "1024.0 KB");
    EXPECT_EQ(ZoRecordBundle::FormatSize(-1), "未知大小");
}

} // namespace
