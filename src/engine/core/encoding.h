#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Between the program's own UTF-8 and the encodings of files and peers. What cannot be read becomes U+FFFD, what the
/// target lacks becomes '?'.
namespace engine
{

std::string FromUtf16(std::span<const std::uint8_t> littleEndian);
std::vector<std::uint8_t> ToUtf16(std::string_view text);

std::string FromLatin1(std::span<const std::uint8_t> bytes);
std::vector<std::uint8_t> ToLatin1(std::string_view text);

/// By the encoding's name, such as "gbk"; std::invalid_argument when there is none of that name.
std::string FromEncoding(std::span<const std::uint8_t> bytes, const std::string& encoding);
std::vector<std::uint8_t> ToEncoding(std::string_view text, const std::string& encoding);

} // namespace engine
