/*
 * Converts text between UTF-8 and UTF-16, Latin-1 or an encoding known to iconv. The first two go
 * one character at a time: Next decodes a code point from UTF-8 and Append encodes one. Named
 * encodings go through a Converter, which holds an iconv handle for one direction and carries on
 * after characters that cannot be converted.
 */
#include "engine/core/encoding.h"

#include <algorithm>
#include <cerrno>
#include <iconv.h>
#include <stdexcept>

namespace engine
{

namespace
{

constexpr char32_t UNREADABLE = 0xFFFD;

/// Takes one character off the front.
char32_t Next(std::string_view& text)
{
    // The text must not be empty. On bad input only this first byte is consumed, so the bytes
    // after it get their own chance to start a character.
    const auto first = static_cast<unsigned char>(text.front());
    text.remove_prefix(1);
    if (first < 0x80)
        return first;
    const std::size_t more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    // 0x80 to 0xC1 can't begin a valid character, and above 0xF4 the value would pass 0x10FFFF.
    if (first < 0xC2 || first > 0xF4 || text.size() < more)
        return UNREADABLE;
    // Keeps the value bits of the first byte: with two more bytes the mask is 0x0F, so 0xE2 gives
    // 2.
    char32_t value = first & (0x3F >> more);
    for (std::size_t i = 0; i < more; ++i)
    {
        const auto next = static_cast<unsigned char>(text[i]);
        if ((next & 0xC0) != 0x80)
            return UNREADABLE;
        value = value << 6 | (next & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    // Refuses values written with more bytes than they need, and the surrogates. E0 80 80 would
    // give 0, which is below the 0x800 for three bytes.
    if (value < smallest[more] || value > 0x10FFFF || (value >= 0xD800 && value < 0xE000))
        return UNREADABLE;
    text.remove_prefix(more);
    return value;
}

// The first byte tells the length and each later one carries six bits: U+20AC becomes E2 82 AC.
void Append(std::string& text, char32_t value)
{
    const auto put = [&text](char32_t byte) { text.push_back(static_cast<char>(byte)); };
    if (value < 0x80)
        return put(value);
    if (value < 0x800)
        put(0xC0 | value >> 6);
    else
    {
        if (value < 0x10000)
            put(0xE0 | value >> 12);
        else
        {
            put(0xF0 | value >> 18);
            put(0x80 | (value >> 12 & 0x3F));
        }
        put(0x80 | (value >> 6 & 0x3F));
    }
    put(0x80 | (value & 0x3F));
}

// Owns the iconv handle, so it can't be copied: two owners would close it twice.
class Converter
{
public:
    Converter(const std::string& to, const std::string& from) : mHandle(iconv_open(to.c_str(), from.c_str()))
    {
        // One side is UTF-8 in the calls below, so the message names the other one.
        if (mHandle == reinterpret_cast<iconv_t>(-1))
            throw std::invalid_argument("'" + (to == "UTF-8" ? from : to) + "' is not a supported encoding name");
    }
    Converter(const Converter&) = delete;
    ~Converter() { iconv_close(mHandle); }

    /// Puts `instead` where a character cannot be converted.
    std::string Convert(std::string_view text, std::string_view instead, bool toUtf8)
    {
        std::string result;
        char* from = const_cast<char*>(text.data());
        std::size_t left = text.size();
        while (true)
        {
            char part[512];
            char* to = part;
            std::size_t room = sizeof part;
            const std::size_t done = iconv(mHandle, left ? &from : nullptr, &left, &to, &room);
            // Saved at once, because the append may change errno.
            const int error = errno;
            // Needed after a failure too: iconv has already put out what came before the bad
            // character.
            result.append(part, to);
            if (done != static_cast<std::size_t>(-1))
            {
                if (!left)
                    return result;
            }
            else if (error != E2BIG)
            {
                // E2BIG only means that `part` is full, and the next round goes on with an empty
                // one. Other errors replace a piece of the input and step over it, so the loop
                // always advances.
                result += instead;
                std::string_view rest(from, left);
                // A foreign encoding is skipped by one byte, UTF-8 by a whole character, which
                // gives one replacement for each.
                toUtf8 ? rest.remove_prefix(1) : static_cast<void>(Next(rest));
                from = const_cast<char*>(rest.data());
                left = rest.size();
            }
        }
    }

private:
    iconv_t mHandle;
};

} // namespace

std::string FromUtf16(std::span<const std::uint8_t> bytes)
{
    std::string text;
    text.reserve(bytes.size());
    const auto unit = [&bytes](std::size_t i) { return static_cast<char32_t>(bytes[i] | bytes[i + 1] << 8); };
    std::size_t i = 0;
    for (; i + 1 < bytes.size(); i += 2)
    {
        char32_t value = unit(i);
        if (value >= 0xD800 && value < 0xE000)
        {
            // A second unit is read only after a high surrogate and when both its bytes exist. The
            // 0 fails the next test.
            const char32_t low = value < 0xDC00 && i + 3 < bytes.size() ? unit(i + 2) : 0;
            if (low >= 0xDC00 && low < 0xE000)
            {
                // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600.
                value = 0x10000 + ((value - 0xD800) << 10) + (low - 0xDC00);
                i += 2;
            }
            else
                value = UNREADABLE;
        }
        Append(text, value);
    }
    // An odd byte at the end is half a unit.
    if (i < bytes.size())
        Append(text, UNREADABLE);
    return text;
}

std::vector<std::uint8_t> ToUtf16(std::string_view text)
{
    std::vector<std::uint8_t> bytes;
    // Always enough: one to three bytes of UTF-8 give one unit, four give two.
    bytes.reserve(text.size() * 2);
    const auto put = [&bytes](char32_t unit)
    {
        bytes.push_back(static_cast<std::uint8_t>(unit));
        bytes.push_back(static_cast<std::uint8_t>(unit >> 8));
    };
    while (!text.empty())
    {
        const char32_t value = Next(text);
        if (value < 0x10000)
        {
            put(value);
            continue;
        }
        put(0xD800 + ((value - 0x10000) >> 10));
        put(0xDC00 + ((value - 0x10000) & 0x3FF));
    }
    return bytes;
}

std::string FromLatin1(std::span<const std::uint8_t> bytes)
{
    std::string text;
    text.reserve(bytes.size());
    // A Latin-1 byte is its own code point.
    for (const std::uint8_t byte : bytes)
        Append(text, byte);
    return text;
}

std::vector<std::uint8_t> ToLatin1(std::string_view text)
{
    std::vector<std::uint8_t> bytes;
    bytes.reserve(text.size());
    while (!text.empty())
    {
        const char32_t value = Next(text);
        // U+FFFD from unreadable input is above 0xFF, so it becomes '?' as well.
        bytes.push_back(value < 0x100 ? static_cast<std::uint8_t>(value) : '?');
    }
    return bytes;
}

std::string FromEncoding(std::span<const std::uint8_t> bytes, const std::string& encoding)
{
    return Converter("UTF-8", encoding)
        .Convert({reinterpret_cast<const char*>(bytes.data()), bytes.size()}, "\xEF\xBF\xBD", true);
}

std::vector<std::uint8_t> ToEncoding(std::string_view text, const std::string& encoding)
{
    // The '?' must itself be in the target encoding, where it may take several bytes. The text
    // then gets a new Converter, with a fresh state.
    const std::string instead = Converter(encoding, "UTF-8").Convert("?", "", false);
    const std::string bytes = Converter(encoding, "UTF-8").Convert(text, instead, false);
    return {bytes.begin(), bytes.end()};
}

} // namespace engine
