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

/// The text that bytes hold in an encoding. Damaged or cut characters become U+FFFD; nothing throws.
std::string Decode(std::span<const std::byte> bytes, Encoding encoding);
/// Decodes into an existing text, whose memory is used again.
void Decode(std::span<const std::byte> bytes, Encoding encoding, std::string& text);
/// The bytes of a text in an encoding. Characters that the encoding lacks become '?'.
Bytes Encode(std::string_view text, Encoding encoding);

/// Decode and Encode also take an encoding by its name, such as "gbk". An unknown name throws std::invalid_argument.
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

/// Gives the character at a place of a UTF-8 text, and moves the place behind it. A damaged one gives U+FFFD.
char32_t NextCharacter(std::string_view text, std::size_t& place);
void AppendCharacter(std::string& text, char32_t character);

/// The text of a whole file. A byte-order mark at its start is dropped and decides the encoding, also UTF-16 and UTF-32
/// of either byte order.
std::string DecodeFile(std::span<const std::byte> bytes, Encoding encoding = Encoding::UTF8);
/// The bytes that start a text file in this encoding; empty for ASCII and Latin-1.
std::string_view ByteOrderMark(Encoding encoding);
/// Drops the byte-order mark at the start, if any, and tells the encoding that it names (UTF-8 and UTF-16LE).
bool DropByteOrderMark(std::span<const std::byte>& bytes, Encoding& encoding);

} // namespace engine
