/*
 * Tests the list of bundles that a game loads from, and two small coders for file names and text.
 * Maps are built by hand or from fixed bytes, written in binary or text form, read again and
 * compared; damaged copies show what loading refuses and what it merely leaves out. A RecordedLog
 * gives the tests a folder and lets them count messages.
 */
#include "engine/assets/resources.h"
#include "resources/base32coder.h"
#include "resources/packedgame.h"
#include "resources/zobundlecoder.h"

using engine::AsBytes;
using engine::Ref;

namespace
{

// Version 1, one bundle "a" with the asset "b", for no language, needing nothing.
const std::string SMALL("\1\0\0\0\1\0\0\0\2\0\0\0a\0\0\0\0\0\0\0\0\0\0\0\0\0\1\0\0\0\2\0\0\0b\0\0\0\0\0", 40);

// The three records differ on purpose: the first stays for the whole game and needs the other two
// in reverse order, the second has another state, and each has one asset name outside ASCII.
std::unique_ptr<ZoBundleInfoMap> MakeMap()
{
    auto map = std::make_unique<ZoBundleInfoMap>();
    for (const char* name : {"a.bundle", "b.bundle", "c.bundle"})
    {
        const auto bundle = engine::Make<ZoBundle>(name);
        bundle->CurrentLanguage = "COMMON";
        bundle->AddFile(std::string("Assets&") + name + "&1.txt");
        bundle->AddFile(std::string("Assets&") + name + "&中.txt");
        map->AddBundle(bundle);
    }
    map->LstBundle()[0]->StayType = ASSET_STAY_TYPE::GAME_LIFE;
    map->LstBundle()[0]->SetDependencyBundles({map->LstBundle()[2], map->LstBundle()[1]});
    map->LstBundle()[1]->BundleState = BUNDLE_STATE::CAN_UNLOAD_DB_PACKAGE;
    return map;
}

TEST(BundleInfoMap, HasTheAgreedBytes)
{
    ZoBundleInfoMap map;
    ASSERT_TRUE(map.LoadFromBytes(AsBytes(SMALL), true));
    EXPECT_EQ(map.Version, 1u);
    ASSERT_TRUE(map.GetBundleByAssetName("b"));
    EXPECT_EQ(map.GetBundleByAssetName("b")->BundleName, "a");
    const RecordedLog log;
    ASSERT_TRUE(map.SaveDLCFile());
    // Reading and writing could change together and still agree with each other, so the result is
    // compared with fixed bytes.
    EXPECT_EQ(engine::File::ReadAll(ZoEngineFileUtil::UPDATE_DIRECTORY() + "BundleInfo.bytes"), SMALL);
}

TEST(BundleInfoMap, ComesBackFromBothForms)
{
    const RecordedLog log;
    const auto map = MakeMap();
    // Both forms share one path and text comes last, because the check after the failed save reads
    // that path as text.
    for (const bool binary : {true, false})
    {
        ASSERT_TRUE(map->SaveToPath(log.Folder() + "/map", 7, binary));
        ZoBundleInfoMap read;
        ASSERT_TRUE(read.LoadFromPath(log.Folder() + "/map", binary));
        EXPECT_TRUE(read.Equal(*map));
        EXPECT_EQ(read.Version, 7u);
    }

    // A save that fails leaves what was there.
    map->LstBundle()[0]->SetDependencyBundles({engine::Make<ZoBundle>("elsewhere")});
    EXPECT_FALSE(map->SaveToPath(log.Folder() + "/map", 8, false));
    EXPECT_EQ(log.Count("save bundleinfomap dependency bundle error!!! elsewhere"), 1);
    EXPECT_TRUE(ZoBundleInfoMap().LoadFromPath(log.Folder() + "/map", false));
}

TEST(BundleInfoMap, ADamagedRecordIsLeftOutAndACutFileRefused)
{
    const RecordedLog log;
    ASSERT_TRUE(MakeMap()->SaveToPath(log.Folder() + "/map", 1, true));
    const std::string good = engine::File::ReadAll(log.Folder() + "/map");
    ZoBundleInfoMap map;
    for (std::size_t size = 0; size < good.size(); ++size)
    {
        EXPECT_FALSE(map.LoadFromBytes(AsBytes(std::string_view(good).substr(0, size)), true)) << size;
        EXPECT_TRUE(map.LstBundle().empty());
    }

    // The second bundle needs -1 others: the first one still gets the third.
    std::string bad = good;
    // Names take two bytes a character, and the first c.b is where the name of the third record
    // begins. The 4 bytes before it hold the length of that name, and the 4 before those are the
    // last field of the second record, its count of needed bundles. Hence size() - 8, and four
    // bytes of 0xFF for -1.
    const std::string third = bad.substr(0, bad.find(std::string("c\0.\0b\0", 6)));
    bad.replace(third.size() - 8, 4, "\xFF\xFF\xFF\xFF");
    ASSERT_TRUE(map.LoadFromBytes(AsBytes(bad), true));
    ASSERT_EQ(map.LstBundle().size(), 2u);
    ASSERT_EQ(map.LstBundle()[0]->GetDependencyBundles().size(), 1u);
    EXPECT_EQ(map.LstBundle()[0]->GetDependencyBundles()[0]->BundleName, "c.bundle");
    EXPECT_EQ(log.Count("LoadBundleInfo LoadBinary bitem load fail Error b.bundle"), 1);
}

TEST(BundleInfoMap, OfTwoBundlesWithAnAssetTheFirstHasIt)
{
    const RecordedLog log;
    const auto map = MakeMap();
    const auto other = engine::Make<ZoBundle>("other.bundle");
    other->AddFile("Assets&a.bundle&1.txt");
    map->AddBundle(other);
    EXPECT_EQ(map->GetBundleByAssetName("Assets&a.bundle&1.txt")->BundleName, "a.bundle");
    EXPECT_EQ(log.Count("add asset in bundle error: Assets&a.bundle&1.txt bundlename:other.bundle"), 1);
}

TEST(BundleCoder, EachReplacementWorksOnWhatThoseBeforeItLeft)
{
    PackedGame game;
    game.content.Write("data/StreamingAssets/ServerList/name.txt", "A=B\nB=C\n");
    ZoEngineRoot::InitRoot(RES_LOAD_TYPE::RESLOAD_FROM_BUNDLE, LOG_TYPE::LOG_FILE, false);
    EXPECT_TRUE(ZoEngineRoot::HasBase64Coder());
    // The first rule turns xA into xB, the second that into xC. With the lines swapped, B=C finds
    // nothing in xA yet, and A=B then leaves xB.
    EXPECT_EQ(ZoBundleCoder::FileName("xA"), "xC");
    game.content.Write("data/StreamingAssets/ServerList/name.txt", "B=C\nA=B\n");
    // The rules are kept once they are read, so they must be dropped before the changed file
    // counts.
    ZoBundleCoder::Destroy();
    EXPECT_EQ(ZoBundleCoder::FileName("xA"), "xB");
    ZoEngineRoot::HasBase64Coder(false);
}

TEST(Base32Coder, CodesWithoutFill)
{
    Base32Coder coder;
    EXPECT_EQ(coder.Encode("abc"), "MFRGG");
    // MFR holds 15 bits, which make one whole byte, so in MFR=GG the letters behind the sign do
    // not count.
    for (const auto& [text, bytes] :
         {std::pair("MFRGG", "abc"), {"MFRGG===", "abc"}, {"M=FRGG", "abc"}, {"MFR=GG", "a"}})
        EXPECT_EQ(coder.Decode(text), bytes) << text;
    EXPECT_FALSE(coder.SetCodeTable("abc"));
    coder.InterweaveCodeTable();
    EXPECT_EQ(coder.Decode(coder.Encode("any text")), "any text");
}

} // namespace
