/*
 * Checks the byte buffer and the two streams built on it: growth and editing, the exact bytes
 * written for each kind of value, and what happens when a read asks for more than there is. A
 * stream appends at its end and reads from a position of its own, so the tests write and then read
 * the same object. OctetsStream writes the highest byte first and lengths in a compact form;
 * OctetsStreamLE writes the lowest byte first and lengths as plain four-byte numbers.
 */
#include "net/octets/octets.h"
#include "net/octets/octetsstream.h"
#include "net/octets/octetsstreamle.h"

#include <gmock/gmock.h>

#include <limits>

namespace
{

using namespace YELK::Common;
using Bytes = Octets::Bytes;

TEST(Octets, GrowsInPowersOfTwo)
{
    Octets octets;
    EXPECT_EQ(octets.get_capacity(), 128);
    // 100 is below the 128 there already, so nothing changes; 129 is the first size that doubles
    // the storage.
    octets.push_back(7).reserve(100);
    EXPECT_EQ(octets.get_capacity(), 128);
    octets.reserve(129);
    EXPECT_EQ(octets.get_capacity(), 256);
    EXPECT_EQ(octets.get_bytes(), Bytes{7});
    // Even a size of 0 gets the smallest storage of 16.
    EXPECT_EQ(Octets(0).get_capacity(), 16);
    EXPECT_EQ(Octets::roundup(17).size(), 32u);
    // The next power of two would be 2^31, which an int cannot hold. The refusal leaves the
    // content as it was.
    EXPECT_THROW(octets.reserve((1 << 30) + 1), std::length_error);
    EXPECT_EQ(octets.get_bytes(), Bytes{7});
}

TEST(Octets, EditsInPlace)
{
    Octets octets(Bytes{1, 2, 3});
    EXPECT_EQ(octets.insert(1, Bytes{9, 9}, 0, 2).get_bytes(), (Bytes{1, 9, 9, 2, 3}));
    // The second number is the end and not a count: positions 1 and 2 go, 3 stays.
    EXPECT_EQ(octets.erase(1, 3).get_bytes(), (Bytes{1, 2, 3}));
    // The size doubles each time, from 3 to 6, 12 and 24.
    for (int i = 0; i < 3; ++i)
        octets.insert(1, octets); // outgrows its storage while it is the source
    EXPECT_EQ(octets.get_size(), 24);
    // Source and target are the same object here too, so the range must be read before it is
    // overwritten.
    EXPECT_EQ(octets.replace(octets, 1, 3).get_bytes(), (Bytes{1, 1, 1}));
}

TEST(Octets, RefusesRangesOutsideItself)
{
    Octets octets(Bytes{1, 2, 3});
    const Bytes other{4, 5};
    constexpr int LARGEST = std::numeric_limits<int>::max();
    EXPECT_THROW(octets.get_byte(-1), std::out_of_range);
    EXPECT_THROW(octets.set_byte(16, 0), std::out_of_range);
    // The end lies before the beginning.
    EXPECT_THROW(octets.erase(2, 1), std::out_of_range);
    EXPECT_THROW(octets.erase(-1, 1), std::out_of_range);
    EXPECT_THROW(octets.erase(0, 4), std::out_of_range);
    EXPECT_THROW(octets.insert(4, other), std::out_of_range);
    EXPECT_THROW(octets.insert(0, other, 1, 2), std::out_of_range);
    // The sum of both numbers overflows an int, so a check that simply adds them would let this
    // pass.
    EXPECT_THROW(octets.replace(other, LARGEST, LARGEST), std::out_of_range);
    EXPECT_THROW(octets.replace(other, 0, -1), std::out_of_range);
    EXPECT_THROW(octets.get_string_single(10, 7), std::out_of_range);
    EXPECT_THROW(octets.resize(-1), std::out_of_range);
    // Every refusal must come before the first change.
    EXPECT_EQ(octets.get_bytes(), (Bytes{1, 2, 3}));
}

TEST(Octets, ComparesLengthBeforeContent)
{
    // The shorter one is smaller, although its first byte is larger.
    EXPECT_EQ(Octets(Bytes{5}).CompareTo(Octets(Bytes{1, 1})), -1);
    // Bytes compare without a sign: 0x80 - 0x01 is 127, while a signed byte would make it
    // negative.
    EXPECT_EQ(Octets(Bytes{0x80}).CompareTo(Octets(Bytes{0x01})), 127);
    // Starts at 1 and takes 31 times the sum plus the byte: 31 + 1 = 32, then 32 * 31 + 2 = 994.
    EXPECT_EQ(Octets(Bytes{1, 2}).GetHashCode(), 994);
    Octets octets;
    EXPECT_EQ(octets.GetHashCode(), 1);
    // Hashes to 0, so a buffer reset this way differs from one that is merely empty.
    octets.reset(true);
    EXPECT_EQ(octets.GetHashCode(), 0);
}

TEST(Octets, DropsOnlyTheZerosAtTheEndOfAText)
{
    // Two bytes make a character, lowest byte first. The zero between a and b is part of the text;
    // only the one at the end goes.
    EXPECT_EQ(Octets(Bytes{'a', 0, 0, 0, 'b', 0, 0, 0}).to_string_double(), std::string("a\0b", 3));
    Octets octets;
    // Two bytes of UTF-8 become one byte per character, and the storage is exactly that long
    // instead of a power of two.
    octets.set_string_single("\xC3\xA9");
    EXPECT_EQ(octets.get_bytes(), Bytes{0xE9});
    EXPECT_EQ(octets.get_capacity(), 1);
}

TEST(OctetsStream, WritesCompactIntegers)
{
    // The first bits tell the length: below 0x40 one byte, below 0x4000 two with 0x8000 added,
    // below 0x20000000 four with 0xC0000000 added, and above that 0xE0 and four plain bytes. So 64
    // becomes 0x8040.
    const std::pair<std::uint32_t, Bytes> unsignedCases[] = {{63, {0x3F}},
                                                             {64, {0x80, 0x40}},
                                                             {0x3FFF, {0xBF, 0xFF}},
                                                             {0x4000, {0xC0, 0x00, 0x40, 0x00}},
                                                             {0x1FFFFFFF, {0xDF, 0xFF, 0xFF, 0xFF}},
                                                             {0x20000000, {0xE0, 0x20, 0x00, 0x00, 0x00}}};
    for (const auto& [value, bytes] : unsignedCases)
    {
        OctetsStream stream;
        EXPECT_EQ(stream.compact_uint32(value).get_bytes(), bytes);
        EXPECT_EQ(stream.uncompact_uint32(), value);
        EXPECT_TRUE(stream.eos());
        EXPECT_EQ(stream.clear().get_position(), 0);
    }
    // The bit behind the prefix is the sign and the rest the magnitude, so each form reaches half
    // as far: -1 is 0x40 + 1, and 8192 already needs four bytes. The smallest int has the
    // magnitude 0x80000000, which fits only without a sign.
    const std::pair<std::int32_t, Bytes> signedCases[] = {
        {-1, {0x41}},
        {-64, {0xA0, 0x40}},
        {8192, {0xC0, 0x00, 0x20, 0x00}},
        {-8192, {0xD0, 0x00, 0x20, 0x00}},
        {0x10000000, {0xE0, 0x10, 0x00, 0x00, 0x00}},
        {-0x10000000, {0xF0, 0x10, 0x00, 0x00, 0x00}},
        {std::numeric_limits<std::int32_t>::min(), {0xF0, 0x80, 0x00, 0x00, 0x00}}};
    for (const auto& [value, bytes] : signedCases)
    {
        OctetsStream stream;
        EXPECT_EQ(stream.compact_sint32(value).get_bytes(), bytes);
        EXPECT_EQ(stream.uncompact_int32(), value);
        EXPECT_TRUE(stream.eos());
    }
    // Bytes that the writer does not produce but the reader takes: 127 in a single byte, and a
    // zero with its sign bit set.
    OctetsStream odd(Octets(Bytes{0x7F, 0x40}));
    EXPECT_EQ(odd.uncompact_uint32(), 127u);
    EXPECT_EQ(odd.uncompact_int32(), 0);
}

TEST(OctetsStream, ReadsBackWhatItWrote)
{
    OctetsStream stream;
    stream.marshal(1.0f).marshal(std::int16_t{-2}).marshal(true).marshal_byte(2);
    EXPECT_EQ(stream.get_bytes(), (Bytes{0x3F, 0x80, 0, 0, 0xFF, 0xFE, 1, 2}));
    EXPECT_EQ(stream.unmarshal_float(), 1.0f);
    EXPECT_EQ(stream.unmarshal_short(), -2);
    EXPECT_TRUE(stream.unmarshal_boolean());
    // The byte is 2, and only 1 counts as true here.
    EXPECT_FALSE(stream.unmarshal_boolean());

    // The fraction is cut off towards zero, and -1 wraps to 64 set bits.
    stream.marshal_long(-5.9).marshal_ulong(-1).marshal_double(0.5).marshal_string_double("a\xE6\x88\x98");
    EXPECT_EQ(stream.unmarshal_long(), -5);
    EXPECT_EQ(stream.unmarshal_64bits(), ~0ull);
    EXPECT_EQ(stream.unmarshal_double(), 0.5);
    EXPECT_EQ(stream.unmarshal_string_double(), "a\xE6\x88\x98");

    // The reading position must not matter: the whole stream goes into the outer one, not just
    // what is left to read.
    stream.set_position(5);
    OctetsStream outer;
    outer.marshal_OctetsStream(stream);
    EXPECT_EQ(outer.unmarshal_Octets()->CompareTo(stream), 0);
    outer.marshal_Octets(outer); // moves its own storage
}

TEST(OctetsStream, PutsLengthsInFrontOfBytes)
{
    OctetsStream stream;
    stream.marshal(Bytes(10000, 7));
    // 10000 is 0x2710, which needs the four-byte form: 0xC0002710.
    EXPECT_THAT(Bytes(stream.Valid().begin(), stream.Valid().begin() + 4), testing::ElementsAre(0xC0, 0, 0x27, 0x10));
    EXPECT_EQ(stream.unmarshal_bytes(), Bytes(10000, 7));
}

TEST(OctetsStream, NamesMissingBytes)
{
    OctetsStream stream(Octets(Bytes{1, 2, 3}));
    EXPECT_THROW(stream.unmarshal_int(), MarshalException);
    // A failed read must not move the position, so that it can be tried again once more bytes have
    // come.
    EXPECT_EQ(stream.position(), 0);
    for (const int position : {-1, 4, std::numeric_limits<int>::max(), std::numeric_limits<int>::min()})
    {
        stream.set_position(position);
        EXPECT_THROW(stream.unmarshal_byte(), MarshalException);
        EXPECT_THROW(stream.get_buffer_ptr(), std::out_of_range);
        // With a position outside the data Commit must leave the content alone.
        EXPECT_EQ(stream.Commit().get_size(), 3);
    }
    // Lengths that would be negative as signed numbers, or that name far more than there is.
    for (const std::uint32_t length : {0xFFFFFFFFu, 0x80000000u, 0x7FFFFFFFu, 5u})
    {
        // Four bytes follow the length, so even 5 is one too many.
        OctetsStream cut;
        cut.compact_uint32(length).marshal_int(0);
        // Reads from a copy, so that the next attempt finds the length still in front.
        EXPECT_THROW(cut.Clone()->unmarshal_Octets(), MarshalException);
        EXPECT_THROW(cut.unmarshal_bytes(), MarshalException);
        cut.set_position(0);
        try
        {
            cut.unmarshal_string_single();
            ADD_FAILURE();
        }
        catch (const std::runtime_error& error) // and so not incomplete data
        {
            EXPECT_STREQ(error.what(), "MarshalException");
        }
    }
}

TEST(OctetsStream, DropsConsumedBytesOnceTheyPileUp)
{
    OctetsStream stream(Octets(Bytes(30000)));
    stream.set_position(100);
    // 100 consumed bytes are not worth moving the other 29900, but 20000 are, and then the
    // position goes back to 0.
    EXPECT_EQ(stream.Commit().get_size(), 30000);
    stream.set_position(20000);
    EXPECT_EQ(stream.Commit().get_size(), 10000);
    EXPECT_EQ(stream.position(), 0);
    stream.set_position(1);
    // New content starts at position 0; with the old position of 1 only one byte would remain.
    EXPECT_EQ(stream.replace(Octets(Bytes(2))).get_remain_size(), 2);
    stream.set_position(1);
    stream.set_string_single("abc");
    EXPECT_EQ(stream.get_remain_size(), 3);
}

TEST(OctetsStreamLE, HasPlainLengthsAndTheOtherOrder)
{
    OctetsStreamLE stream;
    // The text counts its bytes and not its characters, so its length is 3.
    stream.marshal(1).marshal(1.0f).marshal_bytes(Bytes{7, 8, 9}).marshal_byte(2).marshal("a\xC3\xA9");
    EXPECT_EQ(stream.get_bytes(),
              (Bytes{1, 0, 0, 0, 0, 0, 0x80, 0x3F, 3, 0, 0, 0, 7, 8, 9, 2, 3, 0, 0, 0, 'a', 0xC3, 0xA9}));
    EXPECT_EQ(stream.unmarshal_int(), 1);
    EXPECT_EQ(stream.unmarshal_float(), 1.0f);
    EXPECT_EQ(stream.unmarshal_Octets()->get_bytes(), (Bytes{7, 8, 9}));
    // The byte is 2 again, but this stream takes it as true.
    EXPECT_TRUE(stream.unmarshal_boolean());
    EXPECT_THROW(stream.marshal("a", "no-such-charset"), std::runtime_error);

    OctetsStreamLE cut;
    cut.marshal(10).marshal(0);
    EXPECT_THROW(cut.unmarshal_bytes(), MarshalException);
    // The length has been read and stays consumed, unlike a failed read of a single number from an
    // OctetsStream.
    EXPECT_EQ(cut.position(), 4);

    Octets five(Bytes{1, 2, 3, 4, 5});
    EXPECT_EQ(OctetsStreamLE::wrap(five)->get_size(), 5);
    // The stream has taken over the bytes, and the source goes on as an empty buffer of the
    // default size.
    EXPECT_EQ(five.get_size(), 0);
    EXPECT_EQ(five.get_capacity(), 128);
}

} // namespace
