#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// Base 32 without fill characters, over an alphabet that can be exchanged.
class Base32Coder
{
public:
    static Base32Coder& Get();

    Base32Coder() { SetCodeTable("ABCDEFGHIJKLMNOPQRSTUVWXYZ234567"); }

    /// Sets the alphabet. False, and nothing changes, unless there are 32 symbols.
    bool GenCodeTable(std::string_view symbols);
    std::string GetCodeTable() const;
    /// Shuffles the alphabet.
    void InterweaveCodeTable();

    std::string Encode(std::string_view bytes) const;
    /// Skips characters that are no symbols. '=' ends the text, but not as one of the first two of each eight. A byte
    /// that is no character of its own becomes U+FFFD.
    std::string Decode(std::string_view text) const;

    bool SetCodeTable(std::string_view symbols);
    /// The value of each character; -1 for one that is no symbol.
    std::vector<int> GetDecodeTable() const;

private:
    void GenDecodeTable();

    std::array<char, 32> mEncodeTable;
    std::array<std::int8_t, 128> mDecodeTable; // -1 for what is no symbol
};
