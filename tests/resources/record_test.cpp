#include "engine/core/folders.h"
#include "resources/packedgame.h"
#include "resources/zorecordbundle.h"

namespace
{

TEST(VersionFile, ReadsWhatItWritesAndRefusesDamage)
{
    const RecordedLog log;
    const std::string path = log.Folder() + "/version.txt";
    engine::File::Replace(path,
                          "{\"GameID\": \"ANDROID_BETA@20\",\r\n\"ResourceVersion\": 7, \"ForceUpdate\": \"True\",\n"
                          "\"BundleTotalCount\": 4}\n###JSON END###\na.bundle : 5 : x\n\nb.bundle:6:y:EN:3\n");
    ZoVersionBase version;
    ASSERT_TRUE(version.LoadFromFile(path));
    ASSERT_TRUE(version.Save(path));
    ZoVersionBase again;
    ASSERT_TRUE(again.LoadFromFile(path));
    EXPECT_EQ(again.GameID, GAME_ID::ANDROID_BETA);
    EXPECT_EQ(again.ResourceVersion, 7);
    EXPECT_TRUE(again.ForceUpdate);
    ASSERT_EQ(again.LstAssetItem().size(), 2u);
    EXPECT_EQ(again.FindItem("a.bundle")->VersionCode, "-1");
    EXPECT_EQ(again.FindItem("b.bundle")->CurrentLanguage, "EN");

    for (const char* bad :
         {"", "{}\n###JSON END###\n", "{\"GameID\": \"20\", \"BundleTotalCount\": 1}\n###JSON END###\na:1\n"})
    {
        engine::File::Replace(path, bad);
        EXPECT_FALSE(version.LoadFromFile(path)) << bad;
    }
}

TEST(RecordBundle, ListsWhatTheGameLoadsAndWhatIsLeft)
{
    PackedGame game;
    game.Start({{"a.bundle", {{{"a.txt", "A"}}}}, {"b.bundle", {{{"b.txt", "B"}}}}});
    ZoVersionBase full;
    for (const char* path : {"BundleInfo.bytes", "a.bundle", "b.bundle", "luagen.bundle"})
    {
        ZoAssetItem item;
        item.AssetPath = path;
        item.Size = 512000;
        full.AddAssetItem(item);
    }
    engine::Folders::Create(ZoEngineFileUtil::UPDATE_DIRECTORY());
    ASSERT_TRUE(full.Save(ZoEngineFileUtil::UPDATE_DIRECTORY() + "version.txt"));

    ZoRecordBundle recorder;
    recorder.StartRecordBundle();
    game.Man().GetAsset(game.Path("a.txt"));
    recorder.Update();
    EXPECT_EQ(recorder.GetSizeStr(), "资源总大小：1.46 MB");
    const auto paths = [](const char* name)
    {
        ZoVersionBase list;
        EXPECT_TRUE(list.LoadFromFile(ZoEngineFileUtil::RECORD_BUNDLE_DIRECTORY() + name));
        std::vector<std::string> found;
        for (const ZoAssetItem& item : list.LstAssetItem())
            found.push_back(item.AssetPath);
        return found;
    };
    EXPECT_EQ(paths("smallpackageversion.txt"),
              (std::vector<std::string>{"a.bundle", "BundleInfo.bytes", "luagen.bundle"}));
    EXPECT_EQ(paths("diffpackageversion.txt"), (std::vector<std::string>{"BundleInfo.bytes", "b.bundle"}));
}

TEST(RecordBundle, WritesSizes)
{
    EXPECT_EQ(ZoRecordBundle::FormatSize(512000), "500.0 KB");
    EXPECT_EQ(ZoRecordBundle::FormatSize(3145728), "3.00 MB");
    EXPECT_EQ(ZoRecordBundle::FormatSize(1048576), "1024.0 KB");
    EXPECT_EQ(ZoRecordBundle::FormatSize(-1), "未知大小");
}

} // namespace
