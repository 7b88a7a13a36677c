#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine
{

using Bytes = std::vector<std::byte>;

/// Text is UTF-8 in memory; other encodings exist only at the edge.
enum class Encoding
{
    UTF8 = 0,
    UTF16LE = 1,
    ASCII = 2,
    LATIN1 = 3
};

/// Damaged or cut input gives U+FFFD; nothing throws.
std::string Decode(std::span<const std::byte> bytes, Encoding encoding);
/// The same into a text that is there already.
void Decode(std::span<const std::byte> bytes, Encoding encoding, std::string& text);
/// Characters that the encoding lacks become '?'.
Bytes Encode(std::string_view text, Encoding encoding);

/// By the encoding's name, such as "gbk"; std::invalid_argument when there is none of that name.
std::string Decode(std::span<const std::byte> bytes, const std::string& encoding);
Bytes Encode(std::string_view text, const std::string& encoding);

inline std::span<const std::byte> AsBytes(std::string_view text)
{
    return std::as_bytes(std::span(text.data(), text.size()));
}
inline std::string_view AsText(std::span<const std::byte> bytes)
{
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

/// The code point at a place of a UTF-8 text, and the place behind it; U+FFFD for a damaged one.
char32_t NextCharacter(std::string_view text, std::size_t& place);
void AppendCharacter(std::string& text, char32_t character);

/// A whole text file: a byte-order mark at its start is dropped and names the encoding, also UTF-16 and UTF-32 of
/// either byte order.
std::string DecodeFile(std::span<const std::byte> bytes, Encoding encoding = Encoding::UTF8);
/// What stands at the start of a text file; none for ASCII and Latin-1.
std::string_view ByteOrderMark(Encoding encoding);
/// Drops the byte-order mark at the start, if any, and tells the encoding that it names (UTF-8 and UTF-16LE).
bool DropByteOrderMark(std::span<const std::byte>& bytes, Encoding& encoding);

} // namespace engine
