/*
 * Checks the MPPC compressor and decompressor against known blocks and against each other, then
 * feeds the decompressor damaged and random streams. Compressed and Decompressed wrap the in-place
 * calls, the second one feeding the input in small pieces. Both sides keep a history from call to
 * call, so blocks must be decompressed in the order in which they were written, by an object that
 * has seen them all.
 */
#include "net/mppc.h"

#include <gtest/gtest.h>

#include <random>

namespace
{

using namespace YELK::Common;
using namespace YELK::Common::Security;
using Bytes = Octets::Bytes;

Bytes Of(std::string_view text)
{
    return {text.begin(), text.end()};
}

Bytes Compressed(Compress& compress, const Bytes& bytes)
{
    Octets octets{Octets::View(bytes)};
    // The block replaces the plain bytes inside octets.
    compress.Final(octets);
    return octets.get_bytes();
}

/// Fed in pieces of up to that many bytes.
Bytes Decompressed(Decompress& decompress, const Bytes& bytes, std::size_t piece)
{
    Bytes all;
    for (std::size_t at = 0; at < bytes.size(); at += piece)
    {
        Octets octets{Octets::View(bytes).subspan(at, std::min(piece, bytes.size() - at))};
        decompress.Update(octets);
        all.insert(all.end(), octets.Valid().begin(), octets.Valid().end());
    }
    return all;
}

TEST(Mppc, WritesTheKnownBlocks)
{
    // "A" is 8 bits and the end mark 1111000000 another 10, which fill 3 bytes with zeros behind.
    // Eleven times "a" is one literal and a copy of 10 from 1 back, and "abcabcabc" three literals
    // and a copy of 6 from 3 back. Bytes from 0x80 up take 9 bits. No input gives no block, not
    // even an end mark.
    const std::pair<Bytes, Bytes> cases[] = {{Of("A"), {0x41, 0xF0, 0x00}},
                                             {Of("aaaaaaaaaaa"), {0x61, 0xF0, 0x72, 0xF0, 0x00}},
                                             {Of("abcabcabc"), {0x61, 0x62, 0x63, 0xF0, 0xEB, 0xC0}},
                                             {{0x80, 0xFF}, {0x80, 0x5F, 0xFC, 0x00}},
                                             {{}, {}}};
    for (const auto& [plain, block] : cases)
    {
        Compress compress;
        EXPECT_EQ(Compressed(compress, plain), block);
        Decompress decompress;
        EXPECT_EQ(Decompressed(decompress, block, 100), plain);
    }
}

TEST(Mppc, CarriesAnyDataInAnyPieces)
{
    std::mt19937 random(7);
    Compress compress;
    Decompress whole, cut;
    // The sizes lie around the 8192 bytes of history and far above, and one compressor serves them
    // all, so copies may reach back into earlier rounds.
    for (const std::size_t size : {8192u, 1u, 8190u, 30000u, 3u, 100000u, 8192u, 5u})
        for (const int alphabet : {256, 3, 1})
        {
            Bytes plain(size);
            // 256 values hardly compress, 3 give many short copies, and 1 gives a single long run
            // of 255.
            for (std::uint8_t& byte : plain)
                byte = static_cast<std::uint8_t>(255 - random() % static_cast<unsigned>(alphabet));
            const Bytes blocks = Compressed(compress, plain);
            ASSERT_EQ(Decompressed(whole, blocks, blocks.size()), plain);
            ASSERT_EQ(Decompressed(cut, blocks, 1 + random() % 7), plain);
        }
}

/// What no compressor writes: what came before is delivered, then the stream is bad for good.
TEST(Mppc, MarksBadStreams)
{
    const Bytes impossibleCopy{0x41, 0xF0, 0x88, 0x42, 0x42, 0x42};                 // 2 back after a single byte
    const Bytes invalidLength{0x41, 0xF0, 0x7F, 0xFC, 0x42, 0x42, 0x42};            // twelve ones
    const Bytes beforeTheLastBit(invalidLength.begin(), invalidLength.begin() + 3); // eleven of them not yet here
    for (const Bytes& bytes : {impossibleCopy, invalidLength})
    {
        Decompress decompress;
        EXPECT_EQ(Decompressed(decompress, bytes, 1), Of("A"));
        EXPECT_TRUE(decompress.IsBad());
        // Once bad, the stream yields nothing more, even for bytes that would be plain literals.
        EXPECT_EQ(Decompressed(decompress, Of("BBB"), 1), Bytes());
    }
    Decompress waiting;
    Decompressed(waiting, beforeTheLastBit, 1);
    EXPECT_FALSE(waiting.IsBad());

    Decompress endless;
    // Each "x" is a literal of 8 bits, and no end mark ever comes. The history is full after 8192
    // bytes, and the stream counts as bad.
    EXPECT_EQ(Decompressed(endless, Bytes(9000, 'x'), 1000).size(), 8192u);
    EXPECT_TRUE(endless.IsBad());
}

TEST(Mppc, SurvivesRandomStreams)
{
    std::mt19937 random(11);
    for (int round = 0; round < 2000; ++round)
    {
        Bytes bytes(random() % 300);
        // About a third of the bytes are set to 0xFF, because the codes for copies and long
        // lengths begin with ones and would otherwise be rare.
        for (std::uint8_t& byte : bytes)
            byte = static_cast<std::uint8_t>(random() % 3 ? random() : 0xFF);
        Decompress whole, cut;
        const Bytes decoded = Decompressed(whole, bytes, 300);
        // Where the input is cut must change neither the output nor, as checked next, the verdict.
        ASSERT_EQ(Decompressed(cut, bytes, 1 + random() % 5), decoded);
        ASSERT_EQ(cut.IsBad(), whole.IsBad());
    }
}

} // namespace
