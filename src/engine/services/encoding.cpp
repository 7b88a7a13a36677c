#include "engine/services/encoding.h"

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdint>
#include <cstring>
#include <stdexcept>

#include <iconv.h>

namespace engine
{

namespace
{

constexpr char32_t DAMAGED = 0xFFFD;

/// Copies the plain ASCII that nearly all texts in data files begin with, mostly to their end; returns how many
/// characters that were.
std::size_t CopyPlainUtf16(std::span<const std::byte> bytes, char* to)
{
    const std::size_t count = bytes.size() / 2;
    std::size_t i = 0;
    for (std::uint64_t four; i + 4 <= count; i += 4)
    {
        std::memcpy(&four, &bytes[2 * i], 8);
        if (four & 0xFF80FF80FF80FF80)
            break;
        four = (four | four >> 8) & 0x0000FFFF0000FFFF;
        const auto packed = static_cast<std::uint32_t>(four | four >> 16);
        std::memcpy(to + i, &packed, 4);
    }
    for (; i < count && bytes[2 * i] < std::byte{0x80} && bytes[2 * i + 1] == std::byte{0}; ++i)
        to[i] = static_cast<char>(bytes[2 * i]);
    return i;
}

void DecodeUtf16(std::span<const std::byte> bytes, std::string& text)
{
    text.resize(bytes.size() / 2);
    const std::size_t plain = CopyPlainUtf16(bytes, text.data());
    text.resize(plain);
    bytes = bytes.subspan(2 * plain);
    const auto unit = [&](std::size_t i) {
        return static_cast<char32_t>(std::to_integer<unsigned>(bytes[i]) | std::to_integer<unsigned>(bytes[i + 1])
                                                                               << 8);
    };
    std::size_t i = 0;
    while (i + 1 < bytes.size())
    {
        const char32_t high = unit(i);
        i += 2;
        if (high < 0x80)
            text += static_cast<char>(high);
        else if (high < 0xD800 || high > 0xDFFF)
            AppendCharacter(text, high);
        else if (high < 0xDC00 && i + 1 < bytes.size() && unit(i) >= 0xDC00 && unit(i) <= 0xDFFF)
        {
            AppendCharacter(text, 0x10000 + ((high - 0xD800) << 10) + (unit(i) - 0xDC00));
            i += 2;
        }
        else
            AppendCharacter(text, DAMAGED);
    }
    if (i < bytes.size())
        AppendCharacter(text, DAMAGED);
}

std::string DecodeUtf32(std::span<const std::byte> bytes, bool littleEndian)
{
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); i += 4)
    {
        char32_t character = 0;
        for (std::size_t k = 0; k < 4 && i + 3 < bytes.size(); ++k)
            character = character << 8 | std::to_integer<char32_t>(bytes[i + (littleEndian ? 3 - k : k)]);
        const bool sound = i + 3 < bytes.size() && character < 0x110000 && (character & ~0x7FFu) != 0xD800;
        AppendCharacter(text, sound ? character : DAMAGED);
    }
    return text;
}

class Converter
{
public:
    Converter(const std::string& to, const std::string& from) : mHandle(::iconv_open(to.c_str(), from.c_str()))
    {
        if (mHandle == reinterpret_cast<iconv_t>(-1))
            throw std::invalid_argument("no encoding of that name: " + (to == "UTF-8" ? from : to));
    }
    Converter(const Converter&) = delete;
    Converter& operator=(const Converter&) = delete;
    ~Converter() { ::iconv_close(mHandle); }

    /// Where a character cannot be converted, `skip` passes it and `instead` takes its place.
    template <class Skip>
    std::string Convert(std::string_view text, std::string_view instead, Skip skip)
    {
        std::string result;
        char* from = const_cast<char*>(text.data());
        std::size_t left = text.size();
        while (true)
        {
            std::array<char, 512> part;
            char* to = part.data();
            std::size_t room = part.size();
            const bool failed =
                ::iconv(mHandle, left ? &from : nullptr, &left, &to, &room) == static_cast<std::size_t>(-1);
            const bool full = failed && errno == E2BIG;
            result.append(part.data(), to);
            if (!failed && !left)
                return result;
            if (!failed || full)
                continue;
            result += instead;
            const std::size_t skipped = skip(std::string_view(from, left));
            from += skipped;
            left -= skipped;
        }
    }

private:
    iconv_t mHandle;
};

} // namespace

char32_t NextCharacter(std::string_view text, std::size_t& place)
{
    const auto byteAt = [&](std::size_t i) { return static_cast<std::uint8_t>(text[i]); };
    const std::uint8_t first = byteAt(place++);
    if (first < 0x80)
        return first;
    const int more = first >= 0xF0 && first < 0xF5   ? 3
                     : first >= 0xE0 && first < 0xF0 ? 2
                                                     : first >= 0xC2 && first < 0xE0;
    if (more == 0)
        return DAMAGED;
    char32_t character = first & (0x3F >> more);
    std::size_t next = place;
    for (int i = 0; i < more; ++i, ++next)
    {
        if (next >= text.size() || (byteAt(next) & 0xC0) != 0x80)
            return DAMAGED;
        character = character << 6 | (byteAt(next) & 0x3F);
    }
    static constexpr char32_t SMALLEST[] = {0, 0x80, 0x800, 0x10000};
    if (character < SMALLEST[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        return DAMAGED;
    place = next;
    return character;
}

void AppendCharacter(std::string& text, char32_t c)
{
    if (c < 0x80)
        text += static_cast<char>(c);
    else if (c < 0x800)
        text += {static_cast<char>(0xC0 | c >> 6), static_cast<char>(0x80 | (c & 0x3F))};
    else if (c < 0x10000)
        text += {static_cast<char>(0xE0 | c >> 12), static_cast<char>(0x80 | (c >> 6 & 0x3F)),
                 static_cast<char>(0x80 | (c & 0x3F))};
    else
        text += {static_cast<char>(0xF0 | c >> 18), static_cast<char>(0x80 | (c >> 12 & 0x3F)),
                 static_cast<char>(0x80 | (c >> 6 & 0x3F)), static_cast<char>(0x80 | (c & 0x3F))};
}

std::string Decode(std::span<const std::byte> bytes, Encoding encoding)
{
    std::string text;
    Decode(bytes, encoding, text);
    return text;
}

void Decode(std::span<const std::byte> bytes, Encoding encoding, std::string& text)
{
    if (encoding == Encoding::UTF16LE)
        return DecodeUtf16(bytes, text);

    const std::string_view raw = AsText(bytes);
    if (std::all_of(raw.begin(), raw.end(), [](char c) { return static_cast<std::uint8_t>(c) < 0x80; }))
    {
        text = raw;
        return;
    }
    text.clear();
    for (std::size_t i = 0; i < raw.size();)
        if (encoding == Encoding::UTF8)
            AppendCharacter(text, NextCharacter(raw, i));
        else
        {
            const std::uint8_t one = static_cast<std::uint8_t>(raw[i++]);
            AppendCharacter(text, encoding == Encoding::ASCII && one >= 0x80 ? DAMAGED : one);
        }
}

Bytes Encode(std::string_view text, Encoding encoding)
{
    Bytes bytes;
    if (encoding == Encoding::UTF8)
    {
        const auto raw = AsBytes(text);
        bytes.assign(raw.begin(), raw.end());
        return bytes;
    }
    const auto unit = [&](char32_t value)
    {
        bytes.push_back(static_cast<std::byte>(value & 0xFF));
        bytes.push_back(static_cast<std::byte>(value >> 8));
    };
    bytes.reserve(text.size() * (encoding == Encoding::UTF16LE ? 2 : 1));
    for (std::size_t i = 0; i < text.size();)
    {
        const char32_t c = NextCharacter(text, i);
        if (encoding != Encoding::UTF16LE)
            bytes.push_back(static_cast<std::byte>(c < (encoding == Encoding::ASCII ? 0x80u : 0x100u) ? c : U'?'));
        else if (c < 0x10000)
            unit(c);
        else
        {
            unit(0xD800 + ((c - 0x10000) >> 10));
            unit(0xDC00 + ((c - 0x10000) & 0x3FF));
        }
    }
    return bytes;
}

std::string Decode(std::span<const std::byte> bytes, const std::string& encoding)
{
    return Converter("UTF-8", encoding).Convert(AsText(bytes), "\xEF\xBF\xBD", [](std::string_view) { return 1; });
}

Bytes Encode(std::string_view text, const std::string& encoding)
{
    const auto skip = [](std::string_view rest)
    {
        std::size_t place = 0;
        NextCharacter(rest, place);
        return place;
    };
    const std::string instead = Converter(encoding, "UTF-8").Convert("?", "", skip);
    const std::string converted = Converter(encoding, "UTF-8").Convert(text, instead, skip);
    const auto bytes = AsBytes(converted);
    return {bytes.begin(), bytes.end()};
}

std::string DecodeFile(std::span<const std::byte> bytes, Encoding encoding)
{
    using namespace std::string_view_literals;
    const std::string_view raw = AsText(bytes);
    const bool wide = raw.starts_with("\xFF\xFE\0\0"sv); // asked first: it begins like the mark of UTF-16
    if (wide || raw.starts_with("\0\0\xFE\xFF"sv))
        return DecodeUtf32(bytes.subspan(4), wide);
    if (raw.starts_with("\xFE\xFF"))
    {
        Bytes swapped(bytes.begin() + 2, bytes.end());
        for (std::size_t i = 0; i + 1 < swapped.size(); i += 2)
            std::swap(swapped[i], swapped[i + 1]);
        return Decode(swapped, Encoding::UTF16LE);
    }
    DropByteOrderMark(bytes, encoding);
    return Decode(bytes, encoding);
}

std::string_view ByteOrderMark(Encoding encoding)
{
    return encoding == Encoding::UTF8 ? "\xEF\xBB\xBF" : encoding == Encoding::UTF16LE ? "\xFF\xFE" : "";
}

bool DropByteOrderMark(std::span<const std::byte>& bytes, Encoding& encoding)
{
    const std::string_view raw = AsText(bytes);
    if (raw.starts_with("\xEF\xBB\xBF"))
        encoding = Encoding::UTF8;
    else if (raw.starts_with("\xFF\xFE"))
        encoding = Encoding::UTF16LE;
    else
        return false;
    bytes = bytes.subspan(encoding == Encoding::UTF8 ? 3 : 2);
    return true;
}

} // namespace engine
