/*
 * Splits a decoded text buffer into lines and the lines into key and value, which it collects as
 * an ordered list or as a map by number. Both collectors run on ReadPairs, which pulls lines from
 * ReadLine until the buffer ends. They share one offset that only moves forward, so a reader
 * serves for a single pass.
 */
#include "foundation/config/stringsmapreader.h"

#include "diagnostics/zologman.h"
#include "engine/services/text.h"

#include <algorithm>

std::optional<std::string_view> StringsMapReader::ReadLine()
{
    // Skips line breaks, tabs and other control characters, but not spaces. This also takes the
    // '\n' that a "\r\n" leaves behind.
    while (canRead() && static_cast<unsigned char>(mBuffer[mOffset]) < 0x20)
        ++mOffset;
    if (!canRead())
        return std::nullopt;
    // Without a further line break the search gives npos, which min turns into the end of the
    // buffer.
    const std::size_t start = mOffset, end = std::min(mBuffer.find_first_of("\r\n", start), mBuffer.size());
    mOffset = end + 1;
    return std::string_view(mBuffer).substr(start, end - start);
}

std::string StringsMapReader::ReadLine(std::span<const std::byte> bytes, std::size_t start, std::size_t count)
{
    // Clamping start and count keeps both spans within the bytes; a start past the end gives an
    // empty text.
    bytes = bytes.subspan(std::min(start, bytes.size()));
    return Decode(bytes.first(std::min(count, bytes.size())), engine::Encoding::UTF8);
}

template <class Take>
void StringsMapReader::ReadPairs(Take take)
{
    constexpr std::size_t NONE = std::string_view::npos;
    while (const auto line = ReadLine())
    {
        if (line->starts_with("//"))
            continue;
        // Runs of '=' count as one separator: "=a==b=c" gives key "a" and value "b=c". A line
        // without a key or without anything after the '=' is skipped.
        const std::size_t key = line->find_first_not_of('='), cut = line->find('=', key);
        const std::size_t value = cut == NONE ? NONE : line->find_first_not_of('=', cut);
        if (value != NONE)
            take(engine::Trim(line->substr(key, cut - key)),
                 engine::Replace(engine::Trim(line->substr(value)), "\\n", "\n"));
    }
}

StringsMapReader::Pairs StringsMapReader::ReadStr2StrDict(const std::string& path)
{
    Pairs pairs;
    // Maps each key to its index in pairs. Its keys are views, so the text behind them must stay
    // unchanged during the loop.
    std::unordered_map<std::string_view, std::size_t> places;
    ReadPairs(
        [&](std::string_view key, std::string value)
        {
            const auto [place, isNew] = places.try_emplace(key, pairs.size());
            if (isNew)
                pairs.emplace_back(key, "");
            else
                ZoLogMan::LogException({"配置文本字段名重复:", path, " key:", key});
            // Lines a=1, b=2, a=3 give (a,3), (b,2): the place of the first, the value of the
            // last.
            pairs[place->second].second = std::move(value);
        });
    return pairs;
}

std::unordered_map<std::uint32_t, std::string> StringsMapReader::ReadID2StrDict(const std::string&)
{
    std::unordered_map<std::uint32_t, std::string> table;
    ReadPairs(
        [&](std::string_view key, std::string value)
        {
            // A repeated number replaces the earlier text without a log entry.
            if (const auto id = engine::Read<std::uint32_t>(key))
                table[*id] = std::move(value);
        });
    return table;
}
