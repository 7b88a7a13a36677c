#pragma once

#include <bit>
#include <cmath>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>

/// How numbers stand in byte buffers: big-endian, and compact integers of 1, 2, 4 or 5 bytes. Shared by the buffers of
/// the network and those that scripts make. None of these looks at the end of a buffer.
namespace script
{

/// Turns the order of the bytes around.
template <std::integral T>
constexpr T SwapBytes(T value)
{
    if constexpr (sizeof(T) == 8)
        return static_cast<T>(__builtin_bswap64(static_cast<std::uint64_t>(value)));
    else if constexpr (sizeof(T) == 4)
        return static_cast<T>(__builtin_bswap32(static_cast<std::uint32_t>(value)));
    else if constexpr (sizeof(T) == 2)
        return static_cast<T>(__builtin_bswap16(static_cast<std::uint16_t>(value)));
    else
        return value;
}

template <std::integral T>
void WriteBigEndian(std::uint8_t* to, T value)
{
    if constexpr (std::endian::native == std::endian::little)
        value = SwapBytes(value);
    std::memcpy(to, &value, sizeof value);
}

template <std::integral T>
T ReadBigEndian(const std::uint8_t* from)
{
    T value;
    std::memcpy(&value, from, sizeof value);
    return std::endian::native == std::endian::little ? SwapBytes(value) : value;
}

inline constexpr std::size_t LARGEST_COMPACT = 5;

/// How many bytes a compact integer takes, which its first byte tells. It is the same with and without a sign.
constexpr std::size_t CompactSize(std::uint8_t first)
{
    return first < 0x80 ? 1 : first < 0xC0 ? 2 : first < 0xE0 ? 4 : 5;
}

namespace detail
{

inline std::size_t WriteMarked(std::uint8_t* to, std::uint8_t mark, std::uint32_t value)
{
    *to = mark;
    WriteBigEndian(to + 1, value);
    return 5;
}
inline std::size_t Write16(std::uint8_t* to, std::uint32_t value)
{
    WriteBigEndian(to, static_cast<std::uint16_t>(value));
    return 2;
}
inline std::size_t Write32(std::uint8_t* to, std::uint32_t value)
{
    WriteBigEndian(to, value);
    return 4;
}

} // namespace detail

/// Writes a compact integer without a sign, and gives the number of bytes written.
inline std::size_t WriteCompactUnsigned(std::uint8_t* to, std::uint32_t value)
{
    if (value < 0x40)
    {
        *to = static_cast<std::uint8_t>(value);
        return 1;
    }
    if (value < 0x4000)
        return detail::Write16(to, value | 0x8000);
    if (value < 0x20000000)
        return detail::Write32(to, value | 0xC0000000);
    return detail::WriteMarked(to, 0xE0, value);
}

inline std::uint32_t ReadCompactUnsigned(const std::uint8_t* from)
{
    switch (CompactSize(*from))
    {
    case 1:
        return *from;
    case 2:
        return ReadBigEndian<std::uint16_t>(from) & 0x7FFF;
    case 4:
        return ReadBigEndian<std::uint32_t>(from) & 0x3FFFFFFF;
    default:
        return ReadBigEndian<std::uint32_t>(from + 1);
    }
}

/// Writes a compact integer with a sign, as sign and magnitude. If the value is not negative, ReadCompactUnsigned reads
/// it too.
inline std::size_t WriteCompactSigned(std::uint8_t* to, std::int32_t value)
{
    const bool negative = value < 0;
    const std::uint32_t magnitude =
        negative ? 0u - static_cast<std::uint32_t>(value) : static_cast<std::uint32_t>(value);
    if (magnitude < 0x40)
    {
        *to = static_cast<std::uint8_t>(magnitude | (negative ? 0x40 : 0));
        return 1;
    }
    if (magnitude < 0x2000)
        return detail::Write16(to, magnitude | (negative ? 0xA000 : 0x8000));
    if (magnitude < 0x10000000)
        return detail::Write32(to, magnitude | (negative ? 0xD0000000 : 0xC0000000));
    return detail::WriteMarked(to, negative ? 0xF0 : 0xE0, magnitude);
}

inline std::int32_t ReadCompactSigned(const std::uint8_t* from)
{
    const auto signedAs = [](bool negative, std::uint32_t magnitude)
    { return static_cast<std::int32_t>(negative ? 0u - magnitude : magnitude); };
    switch (CompactSize(*from))
    {
    case 1:
        return signedAs(*from & 0x40, *from & 0x3F);
    case 2:
        return signedAs(*from & 0x20, ReadBigEndian<std::uint16_t>(from) & (*from & 0x20 ? 0x5FFF : 0x7FFF));
    case 4:
        return signedAs(*from & 0x10, ReadBigEndian<std::uint32_t>(from) & (*from & 0x10 ? 0x2FFFFFFF : 0x3FFFFFFF));
    default:
        return signedAs(*from & 0x10, ReadBigEndian<std::uint32_t>(from + 1));
    }
}

namespace detail
{

[[gnu::noinline]] inline std::uint64_t LowBits(double number)
{
    if (!std::isfinite(number))
        return 0;
    const double rest = std::fmod(number, 0x1p64);
    return rest < 0 ? 0 - static_cast<std::uint64_t>(-rest) : static_cast<std::uint64_t>(rest);
}

} // namespace detail

/// A script's number as an integer: truncated toward zero, the low bits kept, so that -1 is 4294967295 for an unsigned
/// one. Not-a-number and infinity are 0.
template <std::integral T>
T ToInteger(double number)
{
    if (std::abs(number) < 0x1p63) [[likely]]
        return static_cast<T>(static_cast<std::int64_t>(number));
    return static_cast<T>(detail::LowBits(number));
}

} // namespace script
