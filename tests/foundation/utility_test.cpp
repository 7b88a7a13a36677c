/*
 * Tests small helpers that do not depend on one another: conversions, frame counting, coding and
 * packing, bundle copying, and the reading of XML values and configurations. Clock and application
 * folders are shared by the process: the clock test puts its settings back, and tests that need
 * folders set them before calling the code. The last test goes from a missing file through a
 * broken and a sound one to two thousand damaged texts.
 */
#include "engine/assets/textasset.h"
#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/time.h"
#include "engine/services/encoding.h"
#include "foundation/base64coder.h"
#include "foundation/config/zoxmlconfigman.h"
#include "foundation/config/zoxmltools.h"
#include "foundation/jsonutilityarrays.h"
#include "foundation/temporaryfolder.h"
#include "foundation/zobundlecopy.h"
#include "foundation/zorealtime.h"
#include "foundation/zosysutil.h"
#include "foundation/zozlib.h"
#include "frame/zoengineroot.h"
#include "ui/dialog/rules/uirejectconf.h"

#include <gmock/gmock.h>

#include <random>

using engine::vec2;
using engine::vec3;

namespace
{

TEST(SysUtil, ConvertsAndCompares)
{
    // Fractions are cut: 1000 / 16 is 62.5 and gives 62. Zero gives 0 instead of a division by it.
    EXPECT_EQ(ZoSysUtil::MilliSecToFps(16), 62);
    EXPECT_EQ(ZoSysUtil::MilliSecToFps(0), 0);
    EXPECT_EQ(ZoSysUtil::FpsToMilliSec(30), 33);
    // Ten thousand ticks make a millisecond, and -1.5 is cut towards zero.
    EXPECT_EQ(ZoSysUtil::TickToMilliSec(-15000), -1);
    EXPECT_EQ(ZoSysUtil::GetMD5Str(std::string()), "d41d8cd98f00b204e9800998ecf8427e");
    // A character outside ASCII is hashed as a question mark, so texts that differ just there can
    // share a hash.
    EXPECT_EQ(ZoSysUtil::GetMD5Str("\xE6\x88\x98"), ZoSysUtil::GetMD5Str("?"));
    EXPECT_THAT(ZoSysUtil::CreateGUID(), testing::MatchesRegex("[0-9a-f]{32}"));
    EXPECT_EQ(ZoSysUtil::GetPureStr(" Fire-Ball Big "), "fire_ball_big");
    EXPECT_EQ(ZoSysUtil::RmEnterKeyInStr("a\r\n\r"), "a");
    EXPECT_TRUE(ZoSysUtil::IsEqualXZ({0, 0, 0}, {0.01f, 5, -0.01f}));
    EXPECT_FALSE(ZoSysUtil::IsEqualXZ({0, 0, 0}, {0.011f, 0, 0}));
    // Points that differ only in height have no direction in the XZ plane; the result is then the
    // zero vector.
    EXPECT_EQ(ZoSysUtil::MakeOrientation({1, 5, 1}, {1, 0, 1}), vec3(0));

    const engine::Plane ground({0, 1, 0}, {0, 2, 0});
    vec3 point(7);
    EXPECT_TRUE(ZoSysUtil::RaycastPlane({1, 5, 1}, {0, -3, 0}, ground, point));
    EXPECT_EQ(point, vec3(1, 2, 1));
    // A ray that misses does not leave the point as it was but sets it to zero.
    EXPECT_FALSE(ZoSysUtil::RaycastPlane({1, 5, 1}, {0, 1, 0}, ground, point));
    EXPECT_EQ(point, vec3(0));
}

TEST(Realtime, CountsTheFramesOfHalfASecond)
{
    engine::Time::ByHand(true);
    // With scaled time at a standstill, FPS must still count real time, while DeltaTime follows
    // the scale and stays 0.
    engine::Time::Scale(0);
    ZoRealtime clock;
    clock.Start();
    // Six steps of 0.1 make 0.6 seconds, enough to complete a count over half a second: about 5
    // frames in 0.5 seconds, so 10 a second.
    for (int i = 0; i < 6; ++i)
    {
        engine::Time::Advance(0.1);
        clock.Update();
    }
    EXPECT_NEAR(clock.FPS(), 10, 0.01);
    EXPECT_EQ(clock.DeltaTime(), 0);
    engine::Time::Scale(1);
    engine::Time::ByHand(false);
}

TEST(Base64Coder, KeepsAsciiWithAnyTable)
{
    Base64Coder coder;
    EXPECT_EQ(coder.Encode("ab"), "YWI=");
    EXPECT_FALSE(coder.SetCodeTable(std::string(63, 'a')));
    const std::string table = coder.GetCodeTable();
    coder.InterweaveCodeTable();
    EXPECT_NE(coder.GetCodeTable(), table);
    for (const std::string text : {"", "a", "ab", "abc", "any text at all"})
    {
        std::string coded = coder.Encode(text);
        // Three bytes give four characters, and a last group that is not full is padded: 1 byte
        // gives 4, 15 bytes give 20.
        EXPECT_EQ(coded.size(), (text.size() + 2) / 3 * 4);
        EXPECT_EQ(coder.Decode(coded.insert(coded.size() / 2, "\r\n")), text);
    }
}

TEST(Json, HoldsListsUnderOneName)
{
    EXPECT_EQ(JsonUtilityArrays::ToJson(std::vector{0.1f, 2.0f}), R"({"Items":[0.1,2.0]})");
    EXPECT_EQ(JsonUtilityArrays::FromJson<int>(R"({"Items":[1,2]})"), (std::vector{1, 2}));
}

TEST(ZLib, KeepsWhatACutStreamHolds)
{
    engine::Bytes packed(50), text(12);
    ZoZLib::zLibCompress(packed, engine::AsBytes("0123456789"));
    // The stream is cut at thirteen bytes, yet the result is GZ_OK and the text unpacked up to
    // there is kept.
    EXPECT_EQ(ZoZLib::zLibUnCompress(text, std::span(packed).first(13)), ZoZLibError::GZ_OK);
    EXPECT_EQ(engine::AsText(text).substr(0, 9), "012345678");
}

TEST(BundleCopy, LeavesTheFolderAloneWithoutASource)
{
    const TemporaryFolder folder;
    const auto write = [&](const std::string& name) { engine::File::Replace(folder / name, name); };
    for (const char* name : {"old", "data/StreamingAssets/sub/deeper", "old/kept"})
        engine::Folders::Create(folder / name);
    engine::Application::SetFolders(folder / "none", folder / "old");
    ZoEngineRoot::PersistentDataPath(folder / "old");
    write("old/a.txt");
    write("old/kept/b.txt");
    // The data folder does not exist, so the old files must not have been cleared.
    EXPECT_FALSE(ZoBundleCopy::CopyBundle());
    EXPECT_TRUE(engine::File::Exists(folder / "old/a.txt"));

    engine::Application::SetFolders(folder / "data", folder / "old");
    for (const char* name : {"Effect&a.bundle", "Model&a.bundle", "sub/b.bytes", "sub/deeper/c.bundle", "d.txt"})
        write(std::string("data/StreamingAssets/") + name);
    EXPECT_TRUE(ZoBundleCopy::CopyBundle());
    // a.txt is gone but kept/b.txt is not, so clearing stays at the top level. b.bytes lands there
    // without its folder `sub`, while the file in `deeper` and d.txt are not copied.
    EXPECT_EQ(engine::Folders::Files(folder / "old", "*", true),
              (std::vector{folder / "old/Effect&a.bundle", folder / "old/Model&a.bundle", folder / "old/b.bytes",
                           folder / "old/kept/b.txt"}));
}

TEST(XmlTools, ReadsTypedValues)
{
    const engine::XmlDocument document("<r i='12' n='x' e='' b='True' v=' ( 1, 2 ) ' w='1,2,3,4' l='1,x,3'>"
                                       "<p>1,2;3;4,5</p><q/><f>1.5,2</f></r>");
    const engine::XmlElement r = document.Root();
    engine::Console::Recording console;
    EXPECT_EQ(ZoXmlTools::GetInt(r, "i", true), 12);
    EXPECT_EQ(ZoXmlTools::GetInt(r, "n", true), 0);
    // An empty attribute is an empty text and a missing one is nullopt; read as an array, the
    // empty one gives nullopt too.
    EXPECT_EQ(ZoXmlTools::GetStr(r, "e", false), "");
    EXPECT_EQ(ZoXmlTools::GetStr(r, "none", false), std::nullopt);
    // `True` with a capital does not count as true.
    EXPECT_FALSE(ZoXmlTools::GetBool(r, "b", false));
    EXPECT_TRUE(ZoXmlTools::GetBoolWithDefault(r, "none", true));
    // Brackets and blanks are dropped and the missing third part is 0; four parts give the zero
    // vector.
    EXPECT_EQ(ZoXmlTools::GetVector3(r, "v", true), vec3(1, 2, 0));
    EXPECT_EQ(ZoXmlTools::GetVector3(r, "w", true), vec3(0));
    // A bad entry turns into 0 and keeps its place, as does the incomplete pair `3` below.
    EXPECT_EQ(ZoXmlTools::GetIntArray(r, "l", true), (std::vector{1, 0, 3}));
    EXPECT_EQ(ZoXmlTools::GetIntArray(r, "e", false), std::nullopt);
    EXPECT_EQ(ZoXmlTools::GetTagPosArray(r, "p", true), (std::vector{vec2(1, 2), vec2(0), vec2(4, 5)}));
    EXPECT_EQ(ZoXmlTools::GetTagIntArray(r, "q", false), std::vector<int>());
    EXPECT_EQ(ZoXmlTools::GetTagFloatArray(r, "f", true), (std::vector{1.5f, 2.0f}));

    engine::XmlDocument written = engine::XmlDocument::WithRoot("r");
    engine::XmlElement root = written.Root();
    ZoXmlTools::AddArray(root, "l", std::vector{1, 2});
    ZoXmlTools::AddTagArray(root, "t", std::vector<std::string>{"a", "b"});
    EXPECT_EQ(root.Attribute("l"), "1,2");
    EXPECT_EQ(ZoXmlTools::GetTagStr(root, "t", true), "a,b");
}

// Keeps the root's name to show that a loaded document got as far as ParseData.
struct Rules : ZoXmlConfigBase
{
    void ParseData(const engine::XmlDocument& document) override { name = document.Root().Name(); }
    std::string name;
};

engine::Ref<engine::TextAsset> Text(std::string text)
{
    return engine::Make<engine::TextAsset>(engine::Make<engine::SharedBytes>(std::move(text)));
}

TEST(XmlConfig, IsThereOnceItsFileIsSound)
{
    using Type = ZoXmlConfigMan::ConfigType;
    const TemporaryFolder folder;
    engine::Folders::Create(folder / "Resources/Config");
    engine::Application::SetFolders(folder.path, folder.path);
    ZoXmlConfigMan manager;
    EXPECT_FALSE(manager.Init());
    engine::File::Replace(folder / "Resources/Config/UIRejectConf.xml", "<Root>");
    EXPECT_FALSE(manager.Init());
    EXPECT_FALSE(manager.GetConfig<UIRejectConf>(Type::UIRejectConf));
    engine::Folders::Create(folder / "sound/Resources/Config");
    engine::File::Replace(folder / "sound/Resources/Config/UIRejectConf.xml", "<Root/>");
    engine::Application::SetFolders(folder / "sound", folder.path);
    // A failed Init can be repeated: the same manager succeeds once the folders lead to a sound
    // file.
    EXPECT_TRUE(manager.Init());
    EXPECT_TRUE(manager.GetConfig<UIRejectConf>(Type::UIRejectConf));

    Rules rules;
    EXPECT_TRUE(rules.LoadData(Text("<Root/>")));
    EXPECT_EQ(rules.name, "Root");

    const std::string good = "<?xml version=\"1.0\"?><Root a=\"1\"><b c=\"&lt;\">text</b><!-- d --><e><f/></e></Root>";
    std::mt19937 random(1);
    for (int i = 0; i < 2000; ++i)
    {
        // At least one character remains, so the remainder taken below is by a size above zero.
        std::string bad = good.substr(0, 1 + random() % good.size());
        // The ten characters to choose from include the zero byte inside the literal.
        for (int k = 0; k < 3; ++k)
            bad[random() % bad.size()] = "<>&;!-\"/\0 "[random() % 10];
        // The result is not checked; the parser just has to return for each damaged text.
        rules.LoadData(Text(bad));
    }
}

} // namespace
