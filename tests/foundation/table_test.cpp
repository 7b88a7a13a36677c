/*
 * Tests key-value text tables, the databases that take their place, and the language and package
 * settings read from such content. Tests write files below temporary data and persistent folders
 * and load them by asset path; once the engine root is started in bundle mode, the same path leads
 * to a database. Root, platform and review state are shared by the process, so the fixture clears
 * or restores them after a test.
 */
#include "engine/core/application.h"
#include "foundation/config/stringsmap.h"
#include "foundation/config/stringsmapreader.h"
#include "foundation/config/zocommonconfigman.h"
#include "foundation/config/zosqlitehelper.h"
#include "foundation/temporaryfolder.h"
#include "foundation/zolanguage.h"
#include "foundation/zomultipackage.h"
#include "frame/zoengineroot.h"
#include "platform/platform.h"
#include "platform/zoplatformman.h"
#include "recordedlog.h"
#include "resources/packedgame.h"
#include "update/zoupdateutil.h"

#include <random>

using engine::Application;
using engine::AsBytes;
using engine::File;
using Kind = ZoLanguage::ENUM_LANGUAGE_RES;
using Table = StringsMapReader::Pairs;

namespace
{

// Lets a comparison tell a null pointer from an empty text: null gives none, an empty text gives
// two quotes.
std::string Shown(const std::string* text)
{
    return text ? "'" + *text + "'" : "none";
}

/// An application with content of its own.
struct ContentTest : testing::Test
{
    ContentTest()
    {
        // The next line reads the persistent folder back from Application, so it has to be set
        // first.
        Application::SetFolders(folder / "data", folder / "persistent");
        ZoEngineRoot::PersistentDataPath(Application::PersistentDataFolder());
    }
    // The body runs before the members are destroyed, so the root goes while its folder still
    // exists. The platform values are static and would otherwise reach later tests.
    ~ContentTest() override
    {
        ZoEngineRoot::DestroyRoot();
        ZoPlatformMan::ReleaseInstance();
        Platform::GameID = gameBefore;
        Platform::ForceReviewState = 0;
    }

    void Write(const std::string& name, const std::string& text) const
    {
        const std::string path = folder / name;
        engine::Folders::Create(path.substr(0, path.rfind('/')));
        File::Replace(path, text);
    }

    TemporaryFolder folder;
    const GAME_ID gameBefore = Platform::GameID;
};

TEST(StringsMap, ReadsEachLineByItsRules)
{
    const std::string_view text = "\xEF\xBB\xBF"
                                  "a=1\r\n\r\n//b=2\n c = x = y \r=d\ne=\n\tf=\\n1\n //x=1\ng==b\nh=i=j\nk= \nk=w";
    // Dropped are the blank line, the line that starts with //, `=d` without a key and `e=`
    // without a value. A space before // makes it part of an ordinary key. Keys and values are
    // trimmed, the value starts after the first run of '=', and a backslash followed by n becomes
    // a line break.
    EXPECT_EQ(StringsMapReader(AsBytes(text)).ReadStr2StrDict("path"),
              (Table{{"a", "1"}, {"c", "x = y"}, {"f", "\n1"}, {"//x", "1"}, {"g", "b"}, {"h", "i=j"}, {"k", "w"}}));
    // Keys that are not unsigned numbers, here -2 and x, lose their lines.
    EXPECT_EQ(StringsMapReader(AsBytes("1=a\n-2=b\nx=c\n 3 =d")).ReadID2StrDict("path"),
              (std::unordered_map<std::uint32_t, std::string>{{1, "a"}, {3, "d"}}));
}

TEST_F(ContentTest, ATableComesFromTextOrFromADatabase)
{
    Write("data/Resources/Config/cs_client_conf.txt", "key=value\n");
    StringsMap table;
    ASSERT_TRUE(table.LoadData(ZoCommonConfigMan::CS_CLINET_CONF));
    EXPECT_EQ(Shown(table.GetString("key")), "'value'");
    EXPECT_EQ(Shown(table.GetString("missing")), "none");
    EXPECT_FALSE(table.LoadData("Assets&Resources&Config&other.txt"));

    // From here the same asset path means a database below the persistent folder. It does not
    // exist yet, so loading fails, and the value loaded from text before is gone too.
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    EXPECT_FALSE(table.LoadData(ZoCommonConfigMan::CS_CLINET_CONF));
    const std::string path = StringsMap::GetDBFilePathByAssetPath(ZoCommonConfigMan::CS_CLINET_CONF);
    EXPECT_EQ(path, folder / "persistent/DB/Config_DB/cs_client_conf.db");
    // In bundle mode a key that is not there gives an empty text instead of null.
    EXPECT_EQ(Shown(table.GetString("key")), "''");
    EXPECT_EQ(table.Count(), 0); // a failure is not kept as an answer

    engine::Folders::Create(folder / "persistent/DB/Config_DB");
    ZoSqLiteHelper writer(path);
    writer.CreateTable("Sheet1");
    EXPECT_TRUE(writer.InsertDataLst({"key", "o'key"}, {"stored", "x"}, "Sheet1"));
    // `key` is already taken, which undoes the whole list: below, `new` is absent and the count is
    // 2.
    EXPECT_FALSE(writer.InsertDataLst({"new", "key"}, {"1", "2"}, "Sheet1")); // none of them
    writer.Release();
    EXPECT_FALSE(writer.InsertData("a", "b", "Sheet1"));

    ASSERT_TRUE(ZoCommonConfigMan::Instance().Init());
    // The text file still says `value`, so `stored` shows that the database was read.
    EXPECT_EQ(ZoCommonConfigMan::Instance().GetClientConfigText("key"), "stored");
    ASSERT_TRUE(table.LoadData(ZoCommonConfigMan::CS_CLINET_CONF));
    EXPECT_EQ(Shown(table.GetString("o'key")), "'x'");
    EXPECT_EQ(Shown(table.GetString("new")), "''");
    EXPECT_EQ(table.Count(), 2);
}

TEST_F(ContentTest, ARepeatedKeyIsReportedAndKeepsItsPlace)
{
    Write("data/Resources/Config/twice.txt", "k=v\nother=1\nk=w\n");
    const RecordedLog log;
    StringsMap table;
    ASSERT_TRUE(table.LoadDataFromResource("Config/twice"));
    // The second k replaces the value but not the position, so w stands before `other`.
    EXPECT_EQ(table.GetDicStrs(), (Table{{"k", "w"}, {"other", "1"}}));
    EXPECT_EQ(log.Count("配置文本字段名重复:Config/twice key:k"), 1);
}

TEST_F(ContentTest, ATableDoesNotLeaveItsFolder)
{
    // '&' separates the folders of an asset path. Refused are steps upward, an empty first part, a
    // drive, backslashes and the empty path.
    for (const char* path :
         {"Assets&Resources&Config&..&..&x.txt", "&etc&x.txt", "Config&C:&x.txt", "a&\\..\\x.txt", ""})
        EXPECT_EQ(StringsMap::GetDBFilePathByAssetPath(path), "") << path;
    // This file exists right above StreamingAssets, so the load below fails because of its path
    // and not for want of a file.
    Write("data/x.txt", "a=b");
    Write("data/StreamingAssets/y.txt", "a=b");
    EXPECT_FALSE(StringsMap().LoadDataFromStreamingAssetsSynchronous("../x.txt"));
    EXPECT_TRUE(StringsMap().LoadDataFromStreamingAssetsSynchronous("y.txt"));
}

TEST(StringsMap, ComesLaterWithTheResourceManager)
{
    PackedGame game;
    game.content.Write("data/StreamingAssets/y.txt", "a=b");
    game.Start({});
    StringsMap table;
    table.LoadDataFromStreamingAssets("y.txt");
    StringsMap().LoadDataFromStreamingAssets("y.txt"); // gone when its file comes
    ASSERT_TRUE(game.RunUntil([&] { return table.IsLoadedFromStreamingAssets(); }));
    EXPECT_EQ(Shown(table.GetString("a")), "'b'");
}

TEST_F(ContentTest, ASavedTableIsReadBack)
{
    StringsMap table;
    table.Add("a", "line\nline");
    table.Add("b", "=x");
    // Adding a key again leaves its first value, unlike a repeated key in a file, where the last
    // one counts.
    table.Add("a", "later");
    const std::string path = folder / "new/table.txt";
    ASSERT_TRUE(table.SaveFileToPath(path));
    EXPECT_EQ(StringsMapReader(AsBytes(File::ReadAll(path))).ReadStr2StrDict(path),
              (Table{{"a", "line\nline"}, {"b", "x"}})); // '=' that follow each other count as one
    // The save above made `new` a folder, so it cannot be written as a file.
    EXPECT_FALSE(table.SaveFileToPath(folder / "new"));
}

TEST_F(ContentTest, ADamagedDatabaseGivesNothing)
{
    const std::string path = folder / "a.db";
    ZoSqLiteHelper writer(path);
    writer.CreateTable("Sheet1");
    std::vector<std::string> keys;
    for (int i = 0; i < 200; ++i)
        keys.push_back("key" + std::to_string(i));
    ASSERT_TRUE(writer.InsertDataLst(keys, keys, "Sheet1"));
    writer.Release();
    const std::string good = File::ReadAll(path);
    std::mt19937 random(1);
    for (int i = 0; i < 100; ++i)
    {
        // Odd rounds keep the full length, even ones cut the file at a random place, possibly to
        // nothing; the loop's check for an empty text then avoids a remainder by zero.
        std::string bad = good.substr(0, i % 2 ? good.size() : random() % good.size());
        for (int k = 0; k < 20 && !bad.empty(); ++k)
            bad[random() % bad.size()] = static_cast<char>(random());
        File(path, File::Mode::Create).Write(bad);
        // The answer is not checked: a round passes when the query neither crashes nor throws.
        ZoSqLiteHelper(path, true).SelectData(keys[random() % keys.size()], "Sheet1"); // something or nothing
    }
}

TEST_F(ContentTest, ContentComesInTheCurrentLanguage)
{
    Write("data/Resources/Update/Language.txt", "ZH_CN\nEN\nZH_CN\nZH_TW\n\nDE\n");
    Write("data/Resources/Update/Language/Language_EN/UpdateText.txt", "a=b");
    ZoLanguage::SetCurLanguage("EN");
    // The repeated ZH_CN counts once, and the blank line ends the list, so DE is left out.
    EXPECT_EQ(*ZoLanguage::GetMultiLanguagePath(), (std::vector<std::string>{"ZH_CN", "EN", "ZH_TW"}));
    const auto path = [](const char* name, Kind kind) { return ZoLanguage::GetPathByCurLanguage(name, kind); };
    EXPECT_EQ(path("Update/Language/Language_ZH_CN/UpdateText", Kind::LANGUAGE_RES_UPDATE),
              "Update/Language/Language_EN/UpdateText");
    // Besides the language, the separators become '&', Config becomes Config_DB and .txt becomes
    // .db.bytes.
    EXPECT_EQ(path("Assets/Resources/Config/Language/Language_ZH_CN/label.txt", Kind::LANGUAGE_RES_CONFIG_TXT),
              "Assets&Resources&Config_DB&Language&Language_EN&label.db.bytes"); // nobody can say that it is missing
    EXPECT_EQ(path("Assets/Config/a.txt", Kind::LANGUAGE_RES_CONFIG_TXT), "Assets/Config/a.txt");

    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_NO, false);
    const std::string table = "Assets&Resources&Config&Language&Language_ZH_CN&static_label.txt";
    // A language given by name is put in even though no bundle has it, while the current language
    // gives way to the path passed in.
    EXPECT_EQ(ZoLanguage::GetPathWithLanguage(table, "ZH_TW", Kind::LANGUAGE_RES_CONFIG_TXT),
              "Assets&Resources&Config_DB&Language&Language_ZH_TW&static_label.db.bytes");
    EXPECT_EQ(ZoLanguage::GetPathByCurLanguage(table, Kind::LANGUAGE_RES_CONFIG_TXT), table); // no bundle has another

    EXPECT_EQ(ZoLanguage::SDKLanguage2ZoLanguage("zh"), "ZH_TW");
    // Codes without a partner fall back to Chinese: de gives ZH_CN, and DE gives zh_cn.
    EXPECT_EQ(ZoLanguage::SDKLanguage2ZoLanguage("de"), "ZH_CN");
    EXPECT_EQ(ZoLanguage::ZoLanguage2SDKLanguage("ZH_TW"), "zh");
    EXPECT_EQ(ZoLanguage::ZoLanguage2SDKLanguage("DE"), "zh_cn");
}

TEST_F(ContentTest, AnUnlistedLanguageOfTheChannelEndsWithTheDefault)
{
    Write("data/Resources/Update/Language.txt", "ZH_CN\nEN\n");
    Write("data/Resources/Update/Language/Language_EN/UpdateText.txt", "greeting=hello");
    const RecordedLog log;
    Platform::GameID = GAME_ID::OSTREVAN_RELEASE_ANDROID; // without an SDK, its language is the empty text
    ZoLanguage::SetCurLanguage("ZH_CN");
    // The request for ZH_CN is told to the SDK as cn. The SDK's empty answer is not in the list,
    // so EN is set and told as en. One line of each shows that the fallback does not repeat
    // itself.
    EXPECT_EQ(log.Count("Set Ostrevan SDK Language = cn"), 1);
    EXPECT_EQ(log.Count("Set Ostrevan SDK Language = en"), 1);
    EXPECT_EQ(ZoLanguage::GetCurLanguage(), "EN");
    EXPECT_EQ(ZoUpdateUtil::GetText("greeting"), "hello");
}

TEST_F(ContentTest, APackageHasSwitchesOfItsOwn)
{
    Write("data/Resources/Update/MultiPackage/MultiPackage.txt",
          "TextConfigPath=review.txt\nBgTexPath=a\nBgTexPath_Release=b\n");
    Write("data/StreamingAssets/review.txt", "IsAlwaysShowReviewBackground= TRUE \n");
    ZoMultiPackage package;
    EXPECT_TRUE(package.IsMultiPackage());
    EXPECT_TRUE(package.IsAlwaysShowReviewBackground());
    // Outside review the key with _Release wins; forcing review below switches the same object to
    // the plain key.
    EXPECT_EQ(package.GetMultiPackUpdateBg(), "b");
    EXPECT_EQ(package.GetMultiPackHealthyGamePath(), std::nullopt);
    Platform::ForceReviewState = 1;
    EXPECT_EQ(package.GetMultiPackUpdateBg(), "a");
}

} // namespace
