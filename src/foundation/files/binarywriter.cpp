/*
 * Encodes a text before counting it, since the length in front counts encoded bytes, not
 * characters.
 */
#include "foundation/files/binarywriter.h"

void BinaryWriter::Write(std::string_view text)
{
    const std::vector<std::byte> bytes = Encode(text, mEncoding);
    std::size_t count = bytes.size();
    for (; count >= 0x80; count >>= 7)
        Write(static_cast<std::uint8_t>(count | 0x80));
    Write(static_cast<std::uint8_t>(count));
    Write(bytes);
}
