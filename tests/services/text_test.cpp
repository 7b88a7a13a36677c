/*
 * Pins down the exact output of the text, encoding and digest helpers, mostly with inputs at the
 * edge of a rule. Numbers must read back whole or not at all, damaged text turns into replacement
 * characters, and malformed Base64 or an unknown encoding name throws.
 */
#include "engine/services/digest.h"
#include "engine/services/text.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

TEST(Text, WritesNumbersTheSameEverywhere)
{
    const std::pair<float, const char*> floats[] = {
        {3, "3"},        {0.5f, "0.5"}, {1.0f / 3, "0.3333333"}, {9999999, "9999999"}, {1e-5f, "1E-05"},
        {1e7f, "1E+07"}, {-0.0f, "0"},  {0.0001f, "0.0001"}};
    for (const auto& [value, text] : floats)
        EXPECT_EQ(Text(value), text);
    EXPECT_EQ(Fixed(1.25f, 1), "1.3");
    // The float nearest 0.35 lies slightly below it, yet 0.4 is wanted, so rounding must follow
    // the short decimal form and not the binary value.
    EXPECT_EQ(Fixed(0.35f, 1), "0.4");
    EXPECT_EQ(Fixed(1.005, 2), "1.01");
    EXPECT_EQ(Fixed(1280.0f, 1, true), "1,280.0");
    EXPECT_EQ(Fixed(-6.0f, 1), "-6.0");
    EXPECT_EQ(Fixed(0.04f, 1), "0.0");
    EXPECT_EQ(Fixed(0.0004f, 3), "0.000");
    EXPECT_EQ(Fixed(99.96f, 1), "100.0");
}

TEST(Text, ReadsAWholeNumberOrNone)
{
    EXPECT_EQ(Read<int>(" +5 "), 5);
    EXPECT_EQ(Read<int>("-2147483648"), std::numeric_limits<int>::min());
    for (const char* bad : {"", "12a", "1.5", "2147483648", "- 5", "+-5"})
        EXPECT_FALSE(Read<int>(bad)) << bad;
    EXPECT_EQ(Read<std::uint32_t>("-1"), std::nullopt);
    EXPECT_EQ(Read<float>("1,280.5"), 1280.5f);
    // Too small a number becomes zero, but one too large for the type gives no value: 1e39 is past
    // the float maximum of about 3.4e38.
    EXPECT_EQ(Read<float>("1e-50"), 0.0f);
    EXPECT_FALSE(Read<float>("1e39"));
    EXPECT_EQ(Read<double>("1e-400"), 0.0);
    for (const char* bad : {"1e400", "0x10", "1.5.2", "."})
        EXPECT_FALSE(Read<double>(bad)) << bad;
    EXPECT_EQ(Read<bool>(" TRUE "), true);
    EXPECT_EQ(ToInt<std::int32_t>(3e10), std::numeric_limits<std::int32_t>::max());
    EXPECT_EQ(ToInt<std::int64_t>(-1e30), std::numeric_limits<std::int64_t>::min());
}

TEST(Text, FillsWhatItCan)
{
    // An index without an argument and an unpaired brace stay as written.
    EXPECT_EQ(Format("{0}/{1:F2} {{x}} {2} {", {"a", 1.5}), "a/1.50 {x} {2} {");
    EXPECT_EQ(Trim("\xE3\x80\x80 a b\xC2\xA0\n"), "a b");
    EXPECT_EQ(Split("a,,b", ',', true), (std::vector<std::string_view>{"a", "b"}));
}

TEST(Encoding, NeverFailsOnDamagedText)
{
    const std::string text = "a攻\xF0\x9F\x98\x80";
    EXPECT_EQ(Decode(Encode(text, Encoding::UTF16LE), Encoding::UTF16LE), text);
    // The length keeps the embedded zeros, and the split literal stops b from joining the hex
    // escape. The bytes are a, a lone high surrogate and half a unit, so two replacement
    // characters follow the a.
    EXPECT_EQ(Decode(AsBytes(std::string_view("a\0\0\xD8"
                                              "b",
                                              5)),
                     Encoding::UTF16LE),
              "a\xEF\xBF\xBD\xEF\xBF\xBD");
    // A cut-off sequence gives one replacement character for each of its two bytes.
    EXPECT_EQ(Decode(AsBytes("\xE6\x94"), Encoding::UTF8), "\xEF\xBF\xBD\xEF\xBF\xBD");
    EXPECT_EQ(AsText(Encode("é攻", Encoding::LATIN1)), "\xE9?");
}

TEST(Encoding, GoesByNameToo)
{
    EXPECT_EQ(AsText(Encode("战\xF0\x9F\x98\x80!", "gbk")), "\xD5\xBD?!");
    EXPECT_EQ(Decode(AsBytes("\xD5\xBD\xFF!"), "gbk"), "战\xEF\xBF\xBD!");
    EXPECT_THROW(Encode("a", "no-such-encoding"), std::invalid_argument);
}

TEST(Digest, GivesTheKnownValues)
{
    EXPECT_EQ(Hex(Md5({})), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Hex(Sha1(AsBytes("abc"))), "a9993e364706816aba3e25717850c26c9cd0d89d");
    for (const char* text : {"", "a", "ab", "abc", "abcd"})
        EXPECT_EQ(AsText(FromBase64(ToBase64(AsBytes(text)))), text);
    EXPECT_EQ(AsText(FromBase64("YW\nJj ZA==")), "abcd");
    // Padding must complete a group of four and end the text.
    for (const char* bad : {"a", "YQ=", "YQ==YQ==", "Y===", "Y*==", "====", "YQ=a"})
        EXPECT_THROW(FromBase64(bad), std::invalid_argument) << bad;
    EXPECT_EQ(NewGuid().size(), 32u);
}

} // namespace
