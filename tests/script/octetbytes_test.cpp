/*
 * Pins the byte layout of compact integers and the rules for turning script numbers into C++
 * integers. Two helpers encode a value into a fresh buffer, and the expected bytes are also fed to
 * the reading functions, so one table checks both directions.
 */
#include "script/octetbytes.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

namespace
{

using Bytes = std::vector<std::uint8_t>;

Bytes Unsigned(std::uint32_t value)
{
    // The writer returns how many bytes it used, so the buffer starts at the largest size and is
    // cut down afterwards.
    Bytes bytes(script::LARGEST_COMPACT);
    bytes.resize(script::WriteCompactUnsigned(bytes.data(), value));
    return bytes;
}

Bytes Signed(std::int32_t value)
{
    Bytes bytes(script::LARGEST_COMPACT);
    bytes.resize(script::WriteCompactSigned(bytes.data(), value));
    return bytes;
}

TEST(OctetBytes, CompactIntegersHaveTheseBytes)
{
    // Values stand on both sides of each change of length: 63 fits one byte, while 64 takes two,
    // 0x80 marking the length and 0x40 holding the value. From 0x20000000 on, four whole bytes
    // follow 0xE0.
    const std::pair<std::uint32_t, Bytes> unsignedCases[] = {{63, {0x3F}},
                                                             {64, {0x80, 0x40}},
                                                             {0x3FFF, {0xBF, 0xFF}},
                                                             {0x4000, {0xC0, 0, 0x40, 0}},
                                                             {0x1FFFFFFF, {0xDF, 0xFF, 0xFF, 0xFF}},
                                                             {0x20000000, {0xE0, 0x20, 0, 0, 0}},
                                                             {0xFFFFFFFF, {0xE0, 0xFF, 0xFF, 0xFF, 0xFF}}};
    for (const auto& [value, bytes] : unsignedCases)
    {
        EXPECT_EQ(Unsigned(value), bytes) << value;
        EXPECT_EQ(script::ReadCompactUnsigned(bytes.data()), value);
    }

    constexpr std::int32_t LOWEST = std::numeric_limits<std::int32_t>::min();
    // A sign bit sits below the length mark and the rest is the magnitude: -64 is 0x80 | 0x20,
    // then 0x40.
    const std::pair<std::int32_t, Bytes> signedCases[] = {{0, {0}},
                                                          {-1, {0x41}},
                                                          {-64, {0xA0, 0x40}},
                                                          {8191, {0x9F, 0xFF}},
                                                          {-8191, {0xBF, 0xFF}},
                                                          {8192, {0xC0, 0, 0x20, 0}},
                                                          {-8192, {0xD0, 0, 0x20, 0}},
                                                          {-0x0FFFFFFF, {0xDF, 0xFF, 0xFF, 0xFF}},
                                                          {0x10000000, {0xE0, 0x10, 0, 0, 0}},
                                                          {-0x10000000, {0xF0, 0x10, 0, 0, 0}},
                                                          {LOWEST, {0xF0, 0x80, 0, 0, 0}}};
    for (const auto& [value, bytes] : signedCases)
    {
        EXPECT_EQ(Signed(value), bytes) << value;
        EXPECT_EQ(script::ReadCompactSigned(bytes.data()), value);
        // The unsigned layout has no sign bit, so the bytes agree from zero up; 8192 is 0xC0, 0,
        // 0x20, 0 either way.
        if (value < 0)
            continue;
        EXPECT_EQ(script::ReadCompactUnsigned(bytes.data()), static_cast<std::uint32_t>(value));
    }
}

TEST(OctetBytes, ScriptNumbersKeepTheirLowBits)
{
    EXPECT_EQ(script::ToInteger<std::uint32_t>(-1), 0xFFFFFFFF);
    EXPECT_EQ(script::ToInteger<int>(-2.9), -2);
    // The fraction goes first, then the high bits: 257.5 becomes 257, whose low eight bits are 1.
    EXPECT_EQ(script::ToInteger<std::uint8_t>(257.5), 1);
    EXPECT_EQ(script::ToInteger<std::uint64_t>(0x1.8p63), 0xC000000000000000);
    EXPECT_EQ(script::ToInteger<int>(std::numeric_limits<double>::quiet_NaN()), 0);
    EXPECT_EQ(script::ToInteger<int>(-std::numeric_limits<double>::infinity()), 0);
}

} // namespace
