/*
 * Takes values off the front of the block by moving mNext. ReadString throws for a text that isn't
 * all there, while ReadBytes and ReadCountedText give what is left and set mWasCutShort for good.
 */
#include "foundation/files/binaryreader.h"

// The lowest seven bits come first, and a set high bit announces another group: 0xAC, 0x02 gives
// 44 + (2 << 7) = 300. A fifth group with that bit set throws.
std::size_t BinaryReader::ReadPrefix()
{
    std::uint32_t count = 0;
    for (int shift = 0; shift < 35; shift += 7)
    {
        const auto group = Read<std::uint8_t>();
        count |= static_cast<std::uint32_t>(group & 0x7F) << shift;
        if (group & 0x80)
            continue;
        if (count > INT32_MAX)
            break;
        return count;
    }
    throw std::runtime_error("a text's length makes no sense");
}

std::string BinaryReader::ReadString()
{
    const std::size_t count = ReadPrefix();
    if (count > Remaining())
        throw EndOfData();
    return Decode(ReadBytes(count), mEncoding);
}

std::span<const std::byte> BinaryReader::ReadBytes(std::size_t count)
{
    const std::span bytes(mNext, std::min(count, Remaining()));
    mNext += bytes.size();
    mWasCutShort |= bytes.size() < count;
    return bytes;
}

void BinaryReader::ReadCountedText(std::string& text)
{
    const std::int32_t count = ReadInt32();
    // A negative count is taken as an empty text.
    if (count > 0)
        Decode(ReadBytes(static_cast<std::size_t>(count)), mEncoding, text);
    else
        text.clear();
}

int BinaryReader::PeekChar() const
{
    const std::size_t unit = mEncoding == engine::Encoding::UTF16LE ? 2 : 1;
    if (Remaining() < unit)
        return -1;
    if (unit == 2)
        return std::to_integer<int>(mNext[0]) | std::to_integer<int>(mNext[1]) << 8;
    // Four bytes hold the longest UTF-8 character, so no more are decoded.
    const std::string text = Decode({mNext, std::min<std::size_t>(Remaining(), 4)}, mEncoding);
    std::size_t at = 0;
    return static_cast<int>(engine::NextCharacter(text, at));
}
