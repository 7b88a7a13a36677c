/*
 * Turns text into Base64 and back with a table of 64 symbols that can be replaced or shuffled.
 * mEncodeTable leads from six bits to a symbol and mDecodeTable leads back, so each change of the
 * first is followed by GenDecodeTable. Get hands out one shared instance, so a new table there
 * affects all its users, and coded text can be read only with the table that made it.
 */
#include "foundation/base64coder.h"

#include "engine/core/random.h"
#include "engine/services/encoding.h"
#include "script/hook.h"

#include <algorithm>

namespace
{

/// The low bytes of the text's UTF-16 units.
std::string LowBytes(const std::string& text)
{
    const engine::Bytes units = engine::Encode(text, engine::Encoding::UTF16LE);
    std::string bytes;
    // The low byte comes first in each unit, so every second byte is taken. The high byte is lost:
    // U+0141 becomes 0x41, the letter A.
    for (std::size_t i = 0; i < units.size(); i += 2)
        bytes += std::to_integer<char>(units[i]);
    return bytes;
}

} // namespace

Base64Coder::Base64Coder()
{
    GenCodeTable("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/");
}

Base64Coder& Base64Coder::Get()
{
    HOOK_REF();
    static Base64Coder instance;
    return instance;
}

bool Base64Coder::SetCodeTable(const std::string& symbols)
{
    HOOK(this, symbols);
    return GenCodeTable(symbols);
}

std::string Base64Coder::GetCodeTable() const
{
    HOOK(this);
    return engine::Decode(std::as_bytes(std::span(mEncodeTable)), engine::Encoding::UTF8);
}

void Base64Coder::InterweaveCodeTable()
{
    HOOK_VOID(this);
    // Swapping only moves symbols about, so the table keeps the same 64.
    for (std::uint8_t& symbol : mEncodeTable)
        std::swap(symbol, mEncodeTable[static_cast<std::size_t>(engine::Random::Int(0, 63))]);
    GenDecodeTable();
}

bool Base64Coder::GenCodeTable(const std::string& symbols)
{
    HOOK(this, symbols);
    const std::string bytes = LowBytes(symbols);
    // Checked before anything is written, so a refused table leaves the old one in use.
    if (bytes.size() != mEncodeTable.size())
        return false;
    std::copy(bytes.begin(), bytes.end(), mEncodeTable.begin());
    GenDecodeTable();
    return true;
}

void Base64Coder::GenDecodeTable()
{
    HOOK_VOID(this);
    mDecodeTable.fill(INVALID_IDX);
    for (int i = 63; i >= 0; --i) // the first place of a symbol counts
        if (const std::uint8_t symbol = mEncodeTable[static_cast<std::size_t>(i)]; symbol < mDecodeTable.size())
            mDecodeTable[symbol] = i;
}

std::string Base64Coder::Encode(const std::string& text) const
{
    HOOK(this, text);
    const std::string bytes = LowBytes(text);
    engine::Bytes coded;
    for (std::size_t i = 0; i < bytes.size(); i += 3)
    {
        const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t group = 0;
        // Missing bytes at the end count as zero, so the group is always 24 bits wide.
        for (std::size_t k = 0; k < 3; ++k)
            group = group << 8 | (k < count ? static_cast<std::uint8_t>(bytes[i + k]) : 0);
        // A group of count bytes needs count + 1 symbols, and the sign fills the rest. With the
        // standard table, a lone "A" (0x41) gives the group 0x410000, the places 16 and 16, and so
        // "QQ==".
        for (std::size_t k = 0; k < 4; ++k)
            coded.push_back(static_cast<std::byte>(k <= count ? mEncodeTable[group >> (18 - 6 * k) & 63] : EQUAL_SIGN));
    }
    return engine::Decode(coded, engine::Encoding::UTF8);
}

std::string Base64Coder::Decode(const std::string& coded) const
{
    HOOK(this, coded);
    const std::string symbols = LowBytes(coded);
    std::string text;
    std::size_t at = 0;
    // Asked before the third and fourth symbols, because next would skip the sign as a character
    // outside the table and read on.
    const auto isOver = [&] { return at == symbols.size() || symbols[at] == EQUAL_SIGN; };
    const auto next = [&](int& value)
    {
        // Passes over characters that the table lacks, such as line breaks with the standard
        // table, and fails only at the end of the text.
        for (value = INVALID_IDX; value == INVALID_IDX && at < symbols.size(); ++at)
            if (const auto symbol = static_cast<std::uint8_t>(symbols[at]); symbol < mDecodeTable.size())
                value = mDecodeTable[symbol];
        return value != INVALID_IDX;
    };
    // The shifts below can leave bits above the eighth, which both masks ignore. A byte from 0x80
    // up becomes U+FFFD, so only ASCII text survives coding and decoding.
    const auto emit = [&](int byte) { engine::AppendCharacter(text, (byte & 0x80) ? 0xFFFD : byte & 0x7F); };
    int a, b, c, d;
    while (next(a) && next(b))
    {
        // For "QQ==", a and b are 16, which gives 64 | 1 = 65, the letter A; the sign then ends
        // the loop.
        emit(a << 2 | b >> 4);
        if (isOver() || !next(c))
            break;
        emit(b << 4 | c >> 2);
        if (isOver() || !next(d))
            break;
        emit(c << 6 | d);
    }
    return text;
}
