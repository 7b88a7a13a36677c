/*
 * Checks the conversions between UTF-8 and other encodings, and what replaces the parts that
 * cannot be converted.
 */
#include "engine/core/encoding.h"

#include <gtest/gtest.h>

namespace
{

using Bytes = std::vector<std::uint8_t>;

TEST(Encoding, CarriesTextThroughUtf16)
{
    const Bytes bytes = engine::ToUtf16("a\xC3\xA9\xE6\x88\x98\xF0\x9F\x98\x80");
    // Low byte first: U+6218 becomes 0x18, 0x62, and U+1F600 the surrogate pair D83D, DE00.
    EXPECT_EQ(bytes, (Bytes{0x61, 0, 0xE9, 0, 0x18, 0x62, 0x3D, 0xD8, 0x00, 0xDE}));
    EXPECT_EQ(engine::FromUtf16(bytes), "a\xC3\xA9\xE6\x88\x98\xF0\x9F\x98\x80");
}

TEST(Encoding, MarksWhatItCannotRead)
{
    // The high surrogate without its partner and the odd last byte each become U+FFFD, while the
    // letter between them survives.
    EXPECT_EQ(engine::FromUtf16(Bytes{0x3D, 0xD8, 0x61, 0, 0x62}), "\xEF\xBF\xBD"
                                                                   "a\xEF\xBF\xBD");
    EXPECT_EQ(engine::ToLatin1("\xC3\xA9\xE6\x88\x98!\xFF"), (Bytes{0xE9, '?', '!', '?'}));
    EXPECT_EQ(engine::FromLatin1(Bytes{0xE9}), "\xC3\xA9");
}

TEST(Encoding, KnowsEncodingsByName)
{
    EXPECT_EQ(engine::ToEncoding("\xE6\x88\x98\xF0\x9F\x98\x80!", "gbk"), (Bytes{0xD5, 0xBD, '?', '!'}));
    EXPECT_EQ(engine::FromEncoding(Bytes{0xD5, 0xBD, 0xFF, 'a'}, "gbk"), "\xE6\x88\x98\xEF\xBF\xBD"
                                                                         "a");
    EXPECT_THROW(engine::ToEncoding("a", "no-such-encoding"), std::invalid_argument);
}

} // namespace
