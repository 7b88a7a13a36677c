/*
 * Checks the helpers that turn text into values, dates and names, that find assets by path and
 * that test mail addresses. Most cases come in pairs: text that is accepted quietly, and text that
 * falls back to a default, writes a log line or throws. The log, the clock, the asset table and
 * the random numbers are shared state, which the tests set up themselves.
 */
#include "engine/assets/resources.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "foundation/accountextensions.h"
#include "foundation/config/commonutility.h"
#include "foundation/nodes/goextensions.h"
#include "recordedlog.h"

using engine::Color;
using engine::DateTime;
using engine::vec3;

namespace
{

enum class Fruit
{
    NONE = 0,
    APPLE = 1,
    PEAR = 2
};
// The initializer runs before the tests start, so the names are known by then. NONE is left out
// and serves as the fallback value.
const bool entered = engine::Enumeration::Enter<Fruit>({{"APPLE", 1}, {"PEAR", 2}});

TEST(CommonUtility, ReadsValuesWithPatience)
{
    const RecordedLog log;
    EXPECT_TRUE(CommonUtility::GetBool("True"));
    // Unlike numbers, a bool is not trimmed: the leading blank makes it false.
    EXPECT_FALSE(CommonUtility::GetBool(" true"));
    EXPECT_EQ(CommonUtility::GetInt(" 42 "), 42);
    EXPECT_EQ(CommonUtility::GetInt("", true), -1);
    EXPECT_EQ(CommonUtility::GetFloat("1e-1"), 0.1f);
    EXPECT_EQ(CommonUtility::GetVector("(1, 2, 3)", true), vec3(1, 2, 3));
    // A missing z counts as 0 without complaint, whereas a colour without its alpha is refused as
    // a whole further down.
    EXPECT_EQ(CommonUtility::GetVector("1,2", true), vec3(1, 2, 0));
    EXPECT_EQ(CommonUtility::GetColor("1,0.5,0,1", true), (Color{1, 0.5f, 0, 1}));
    EXPECT_EQ(CommonUtility::GetColor("", true), engine::BLACK);
    EXPECT_EQ(CommonUtility::GetEnum<Fruit>(" PEAR ", true), Fruit::PEAR);
    // Names joined by a comma are combined by bits: 1 | 2 = 3, which has no name of its own in
    // Fruit.
    EXPECT_EQ(CommonUtility::GetEnum<Fruit>("APPLE,PEAR", true), static_cast<Fruit>(3));
    // Nothing so far may have logged; empty text quietly gives -1 or black.
    EXPECT_EQ(log.Lines().size(), 0u);

    EXPECT_EQ(CommonUtility::GetInt("12a", true), -1);
    EXPECT_EQ(log.Count("\nGetInt x Parse error 12a\r"), 1);
    // Each part is read for itself, so only the bad y becomes 0. Four parts spoil the whole
    // vector.
    EXPECT_EQ(CommonUtility::GetVector("(1, x,3)", true), vec3(1, 0, 3));
    EXPECT_EQ(log.Count("\nXml error : y Parse error  x\r"), 1);
    EXPECT_EQ(CommonUtility::GetVector("(1,2,3,4)", true), vec3(0));
    EXPECT_EQ(log.Count("\nXml error : format error 1,2,3,4\r"), 1);
    EXPECT_EQ(CommonUtility::GetColor("1,0,0", true), engine::BLACK);
    EXPECT_EQ(log.Count("\nXml error : a Parse error \r"), 1);
    // Names are matched with their case. GetEnum falls back and logs, while ChangeType throws for
    // the same text.
    EXPECT_EQ(CommonUtility::GetEnum<Fruit>("pear", true), Fruit::NONE);
    EXPECT_EQ(log.Count("\nXml error : format error pear, e == "), 1);
    EXPECT_THROW(CommonUtility::ChangeType<Fruit>("pear"), std::invalid_argument);
    EXPECT_THROW(CommonUtility::ChangeType<int>("1.5"), std::invalid_argument);
    EXPECT_EQ(CommonUtility::ChangeType<bool>("true"), true);
}

TEST(CommonUtility, ReadsDatesAndTimes)
{
    EXPECT_EQ(CommonUtility::ConverStringToDateTime("2021/3/15-20:30:00"), DateTime({2021, 3, 15, 20, 30, 0}));
    // Text of the wrong shape gives the default date. Text of the right shape with an impossible
    // month throws instead.
    for (const char* text : {"", "2021/3/15 20:30:00", "2021/3/15-20:30", "2021/3/15-20:30:00-"})
        EXPECT_EQ(CommonUtility::ConverStringToDateTime(text), DateTime()) << text;
    EXPECT_THROW(CommonUtility::ConverStringToDateTime("2021/13/15-20:30:00"), std::out_of_range);
    // 1 * 3600 + 2 * 60 + 3 = 3723. All three parts are required, so "10:00" gives -1.
    EXPECT_EQ(CommonUtility::ConverStringToSeconds("1:02:03"), 3723);
    EXPECT_EQ(CommonUtility::ConverStringToSeconds("10:00"), -1);
    EXPECT_EQ(CommonUtility::CompareDateTime(DateTime(5), DateTime(6)), -1);

    engine::Time::ByHand(true);
    // Halves go to the even second: 100.5 becomes 100, but 101.5 becomes 102.
    for (const auto& [seconds, stamp] : {std::pair(100.5, 100), {101.5, 102}, {101.4, 101}})
    {
        engine::Time::SetUtcSeconds(seconds);
        EXPECT_EQ(CommonUtility::GetCurUtcNowTimeStamp(), stamp);
    }
    // The clock is global, so it has to run by itself again for the tests that follow.
    engine::Time::ByHand(false);
}

TEST(CommonUtility, CutsTexts)
{
    // With true only a match at the very start is cut, and only once, so "xabc" stays whole.
    EXPECT_EQ(CommonUtility::RemoveSubString("abcabc", "abc", true), "abc");
    EXPECT_EQ(CommonUtility::RemoveSubString("abc", "abc"), "");
    EXPECT_EQ(CommonUtility::RemoveSubString("xabc", "abc", true), "xabc");
    EXPECT_EQ(CommonUtility::RemoveSubString("xabc", "abc"), "x");
    // The name begins after the last & and loses only its last ending. Without any & the text
    // comes back whole, ending included.
    EXPECT_EQ(CommonUtility::GetFileName("Assets&a.b&icon.x.png"), "icon.x");
    EXPECT_EQ(CommonUtility::GetFileName("Assets&icon.png", true), "icon.png");
    EXPECT_EQ(CommonUtility::GetFileName("icon.png"), "icon.png");
    EXPECT_EQ(CommonUtility::ConvertListToString(std::vector<int>{}), "0 : []");
    EXPECT_EQ(CommonUtility::ConvertListToString(std::vector<std::string>{"a", "b"}), "2 : [a, b]");
    EXPECT_EQ(CommonUtility::ConcatString({"a", 1, 0.5f, true}), "a10.5True");
    // Empty text has no character that is not a digit, so it passes.
    EXPECT_TRUE(CommonUtility::IsNum(""));
    EXPECT_FALSE(CommonUtility::IsNum("1a"));
    EXPECT_TRUE(CommonUtility::ContainsAnyChar("密码", "a码"));
    EXPECT_FALSE(CommonUtility::ContainsAnyChar("密码", "abc"));
}

TEST(CommonUtility, GetsAssetsByTheirPath)
{
    const engine::Ref<engine::Object> asset = engine::Make<engine::Node>("Logo");
    // Assets are registered without the leading folders and the ending, and with / in place of &.
    engine::Resources::Register("Update/DlgLogo", asset);
    EXPECT_EQ(CommonUtility::GetAsset("Assets&Resources&Update&DlgLogo.prefab"), asset);
    EXPECT_EQ(CommonUtility::GetAsset(""), nullptr);
    EXPECT_EQ(GOExtensions::ConstructFromResource<engine::Transform>("Update/DlgLogo")->Name(), "Logo");
    // Registering null takes the asset away. GetAsset then returns null, but building an object
    // from it throws.
    engine::Resources::Register("Update/DlgLogo", nullptr);
    EXPECT_EQ(CommonUtility::GetAsset("Assets&Resources&Update&DlgLogo.prefab"), nullptr);
    EXPECT_ANY_THROW(GOExtensions::ConstructFromResource<engine::Transform>("Update/DlgLogo"));
}

TEST(AccountExtensions, ChecksAddresses)
{
    for (const char* good : {"a@bc.de", "A.B+c@host.co.uk", "@bc.de", "\"a b\\\"\"@x-1.com", "a@b_c.example.com"})
        EXPECT_TRUE(AccountExtensions::IsValidEmailAddress(good)) << good;
    // These break rules about dots at the edges of the name or in a row, a first domain part of
    // one letter, an ending that is too short or has a digit, and stray blanks or line breaks.
    for (const char* bad : {"", "a", ".a@bc.de", "a.@bc.de", "a..b@bc.de", "a@b.de", "a@bc.d", "a@bc.de\n", "a b@bc.de",
                            "a@@bc.de", "a@bc.d3"})
        EXPECT_FALSE(AccountExtensions::IsValidEmailAddress(bad)) << bad;
    // The largest 32-bit draw is the edge case: it must still pick a name inside the list.
    engine::Random::scripted = {0xFFFFFFFF};
    EXPECT_EQ(AccountExtensions::GetRandomName(), "Willow");
}

} // namespace
