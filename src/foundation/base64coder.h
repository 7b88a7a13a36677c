#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

/// Base64 with symbols of the caller's choice: coded text can only be read with the same table. It keeps ASCII text;
/// other characters get lost. A new coder has the usual symbols. The client itself uses engine::ToBase64.
class Base64Coder
{
public:
    static constexpr int INVALID_IDX = -1;
    static constexpr std::uint32_t INVALID_U_IDX = 0xFFFFFFFF;
    static constexpr int EQUAL_SIGN = '=';

    Base64Coder();
    static Base64Coder& Get();

    /// Sets the symbols. False, and nothing changes, unless there are 64. '=' cannot be one of them.
    bool SetCodeTable(const std::string& symbols);
    std::string GetCodeTable() const;
    /// Shuffles the table.
    void InterweaveCodeTable();

    std::string Encode(const std::string& text) const;
    /// Characters that are no symbols are skipped.
    std::string Decode(const std::string& coded) const;

private:
    bool GenCodeTable(const std::string& symbols);
    void GenDecodeTable();

    std::array<std::uint8_t, 64> mEncodeTable;
    std::array<int, 128> mDecodeTable;
};
