#pragma once

#include "engine/services/encoding.h"

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

/// Reads the text form of a table: lines of key, '=' and value. "//" at the start makes a comment, "\n" in a value is a
/// line feed, and of a repeated key the later line counts.
class StringsMapReader
{
public:
    using Pairs = std::vector<std::pair<std::string, std::string>>;

    explicit StringsMapReader(std::span<const std::byte> bytes) : mBuffer(engine::DecodeFile(bytes)) {}

    bool canRead() const { return mOffset < mBuffer.size(); }
    /// The next line that is not empty.
    std::optional<std::string_view> ReadLine();
    static std::string ReadLine(std::span<const std::byte> bytes, std::size_t start, std::size_t count);

    /// Reads all pairs, in the order of the keys' first lines. A repeated key is logged with the path.
    Pairs ReadStr2StrDict(const std::string& path);
    /// Reads all pairs whose key is a number, and skips the others.
    std::unordered_map<std::uint32_t, std::string> ReadID2StrDict(const std::string& path);

private:
    template <class Take>
    void ReadPairs(Take take);

    std::string mBuffer;
    std::size_t mOffset = 0;
};
