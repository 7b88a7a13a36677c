/*
 * Turns bytes into text of 32 symbols and back, five bits to a symbol. Encode reads mEncodeTable
 * and Decode reads its inverse, mDecodeTable, so whatever changes the first must rebuild the
 * second through GenDecodeTable. Both directions shift their input through a small bit buffer and
 * take out a group as soon as it is complete.
 */
#include "resources/base32coder.h"

#include "engine/core/random.h"
#include "script/hook.h"

#include <algorithm>

Base32Coder& Base32Coder::Get()
{
    HOOK_REF();
    static Base32Coder instance;
    return instance;
}

bool Base32Coder::GenCodeTable(std::string_view symbols)
{
    HOOK(this, symbols);
    if (symbols.size() != mEncodeTable.size())
        return false;
    std::copy(symbols.begin(), symbols.end(), mEncodeTable.begin());
    GenDecodeTable();
    return true;
}

void Base32Coder::GenDecodeTable()
{
    HOOK_VOID(this);
    mDecodeTable.fill(-1);
    for (std::size_t i = mEncodeTable.size(); i-- > 0;) // of a symbol that is there twice the first one counts
        if (const auto code = static_cast<unsigned char>(mEncodeTable[i]); code < mDecodeTable.size())
            mDecodeTable[code] = static_cast<std::int8_t>(i);
}

void Base32Coder::InterweaveCodeTable()
{
    HOOK_VOID(this);
    for (char& symbol : mEncodeTable)
        std::swap(symbol, mEncodeTable[static_cast<std::size_t>(engine::Random::Int(0, 31))]);
    // Without this, Decode would still follow the old order. Text encoded before the shuffle no
    // longer decodes to the same bytes.
    GenDecodeTable();
}

std::string Base32Coder::Encode(std::string_view bytes) const
{
    HOOK(this, bytes);
    std::string text;
    std::uint32_t buffer = 0;
    int bits = 0; // in the buffer, waiting for a symbol
    for (const char byte : bytes)
    {
        buffer = buffer << 8 | static_cast<unsigned char>(byte);
        // With the default alphabet "f" (01100110) gives 01100, which is 12 or 'M'. Three bits
        // stay, and the step after the loop fills them up with zeros to 11000, which is 24 or 'Y'.
        for (bits += 8; bits >= 5; bits -= 5)
            text += mEncodeTable[buffer >> (bits - 5) & 31];
    }
    if (bits > 0)
        text += mEncodeTable[buffer << (5 - bits) & 31];
    return text;
}

std::string Base32Coder::Decode(std::string_view text) const
{
    HOOK(this, text);
    std::string bytes;
    std::uint32_t buffer = 0;
    int bits = 0;
    int symbols = 0;
    for (const char symbol : text)
    {
        const auto code = static_cast<unsigned char>(symbol);
        // "MY======" stops here after two symbols. In "M=Y" only one has come, so '=' is looked up
        // like other characters and, with the default alphabet, skipped.
        if (code == '=' && symbols % 8 >= 2)
            break;
        if (code >= mDecodeTable.size() || mDecodeTable[code] < 0)
            continue;
        buffer = buffer << 5 | static_cast<std::uint32_t>(mDecodeTable[code]);
        bits += 5;
        ++symbols;
        if (bits < 8)
            continue;
        bits -= 8;
        // The cast cuts off bits that were used before. "MY" gives 12 * 32 + 24 = 408 in ten bits;
        // 408 >> 2 is 102, "f", and the two bits left at the end are dropped.
        const auto byte = static_cast<unsigned char>(buffer >> bits);
        if (byte < 128)
            bytes += static_cast<char>(byte);
        else
            bytes += "\uFFFD";
    }
    return bytes;
}

std::string Base32Coder::GetCodeTable() const
{
    HOOK(this);
    return {mEncodeTable.begin(), mEncodeTable.end()};
}

bool Base32Coder::SetCodeTable(std::string_view symbols)
{
    HOOK(this, symbols);
    return GenCodeTable(symbols);
}

std::vector<int> Base32Coder::GetDecodeTable() const
{
    HOOK(this);
    return {mDecodeTable.begin(), mDecodeTable.end()};
}
