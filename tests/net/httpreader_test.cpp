/*
 * Checks that the HTTP reader splits an answer into head and body however the bytes are cut up on
 * their way. Pieces plays the connection, and ReadAll drains the body. A reader is used in a fixed
 * order: ReadHead first, then ExpectLength, ExpectChunks or neither, then Read until it gives 0.
 */
#include "net/http/httpreader.h"

#include <gtest/gtest.h>

#include <random>

namespace
{

using HttpProc::CutOff;
using HttpProc::HttpReader;

/// Gives an answer in pieces, then the end of the connection.
HttpReader::Source Pieces(std::string answer, std::size_t piece)
{
    return [answer = std::move(answer), piece, at = std::size_t{0}](char* to, std::size_t size) mutable
    {
        // At the end copy finds nothing and returns 0, which the reader takes as the end of the
        // connection.
        const std::size_t count = answer.copy(to, std::min(piece, size), at);
        at += count;
        return count;
    };
}

std::string ReadAll(HttpReader& reader)
{
    std::string all;
    char block[100];
    while (const std::size_t count = reader.Read(block, sizeof block))
        all.append(block, count);
    return all;
}

TEST(HttpReader, FindsTheBodyInAnyPieces)
{
    // Pieces of 1 split each line end in two, while 1000 brings head and body in one read, so the
    // reader must keep what it read too far.
    for (const std::size_t piece : {1u, 2u, 7u, 1000u})
    {
        HttpReader withLength(Pieces("HTTP/1.1 200 OK\r\nA: b\r\n\r\nhello, more", piece));
        EXPECT_EQ(withLength.ReadHead(), "HTTP/1.1 200 OK\r\nA: b\r\n\r\n");
        withLength.ExpectLength(5);
        EXPECT_EQ(ReadAll(withLength), "hello");

        // With no expectation set, the body runs to the end of the connection, and a start that
        // looks like a chunk size stays text.
        HttpReader toTheEnd(Pieces("HTTP/1.1 200 OK\r\n\r\n1a is no size here", piece));
        toTheEnd.ReadHead();
        EXPECT_EQ(ReadAll(toTheEnd), "1a is no size here");
        EXPECT_EQ(toTheEnd.Declared(), -1);

        // Sizes are hexadecimal and may carry an extension: 5 and 0c give 5 + 12 = 17 bytes. The
        // trailer and what follows it are not part of the body.
        HttpReader chunked(Pieces("\r\n\r\n5\r\nhello\r\n0c;x=y\r\n, in chunks!\r\n0\r\nT: x\r\n\r\nmore", piece));
        chunked.ReadHead();
        chunked.ExpectChunks();
        EXPECT_EQ(ReadAll(chunked), "hello, in chunks!");
        EXPECT_EQ(chunked.Declared(), 17);
    }
}

TEST(HttpReader, TellsWhenSomethingIsMissing)
{
    // A connection that ends before its first byte gives an empty head; one that ends inside the
    // head throws.
    EXPECT_EQ(HttpReader(Pieces("", 1)).ReadHead(), "");
    EXPECT_THROW(HttpReader(Pieces("HTTP/1.1 200 OK\r\n", 100)).ReadHead(), CutOff);
    EXPECT_THROW(HttpReader(Pieces(std::string(100000, 'x'), 100)).ReadHead(), std::runtime_error);
    // The ends fall inside the data, before its line end, before the next size, inside a size line
    // and before any size.
    for (const char* body : {"5\r\nhell", "5\r\nhello", "5\r\nhello\r\n", "5", ""})
    {
        HttpReader reader(Pieces("\r\n\r\n" + std::string(body), 3));
        reader.ReadHead();
        reader.ExpectChunks();
        EXPECT_THROW(ReadAll(reader), CutOff) << body;
    }
    // No digit, a sign, a size of 4 before 5 bytes so that "o" stands where the line end belongs,
    // and 18 digits, which are 72 bits.
    for (const char* body : {"x\r\n", "-5\r\nhello\r\n", "4\r\nhello\r\n0\r\n\r\n", "ffffffffffffffffff\r\nhello"})
    {
        HttpReader reader(Pieces("\r\n\r\n" + std::string(body), 3));
        reader.ReadHead();
        reader.ExpectChunks();
        EXPECT_THROW(ReadAll(reader), std::runtime_error) << body;
    }
}

TEST(HttpReader, SurvivesAnyAnswer)
{
    std::mt19937 random(5);
    const std::string good =
        "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n3\r\nabc\r\n10\r\n0123456789abcdef\r\n0\r\n\r\n";
    for (int round = 0; round < 20000; ++round)
    {
        std::string answer = good;
        // Changes up to five bytes, mostly to characters that mean something in a head or a size
        // line; the cut below may then drop the end.
        for (std::uint32_t i = random() % 6; i > 0; --i)
            answer[random() % answer.size()] = "\r\n0f:;-\xFF"[random() % 8];
        answer.resize(random() % (answer.size() + 1));
        HttpReader reader(Pieces(answer, 1 + random() % 20));
        try
        {
            reader.ReadHead();
            if (random() % 2)
                reader.ExpectChunks();
            else
                reader.ExpectLength(random() % 100);
            // Only framing is taken away, so a body larger than the answer would mean bytes
            // delivered twice or made up.
            EXPECT_LE(ReadAll(reader).size(), answer.size());
        }
        catch (const std::runtime_error&)
        {
        }
    }
}

} // namespace
