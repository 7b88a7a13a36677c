/*
 * Wraps PCRE2 for UTF-8 text. The constructor compiles the pattern into mCode, which Find and
 * Replace only read and the destructor frees. Working memory for a match belongs to the single
 * call, so threads can share one Regex.
 */
#include "engine/services/regex.h"

#include <memory>
#include <stdexcept>

// Must come before the include: it makes the plain pcre2 names mean the 8-bit library.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

namespace engine
{

Regex::Regex(std::string_view pattern, bool ignoresCase)
{
    const std::unique_ptr<pcre2_compile_context, decltype(&pcre2_compile_context_free)> context(
        pcre2_compile_context_create(nullptr), &pcre2_compile_context_free);
    // Set here so that '.' and line ends don't depend on how the library was built.
    pcre2_set_newline(context.get(), PCRE2_NEWLINE_LF);
    int error = 0;
    PCRE2_SIZE place = 0;
    mCode = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(),
                          PCRE2_UTF | PCRE2_MATCH_INVALID_UTF | (ignoresCase ? PCRE2_CASELESS : 0), &error, &place,
                          context.get());
    if (!mCode)
        throw std::invalid_argument("bad regular expression at " + std::to_string(place) + ": " + std::string(pattern));
}

Regex::~Regex()
{
    pcre2_code_free(mCode);
}

std::optional<std::vector<std::string_view>> Regex::Find(std::string_view text) const
{
    const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(
        pcre2_match_data_create_from_pattern(mCode, nullptr), &pcre2_match_data_free);
    // Negative means no match or an error, and both give nothing. Zero, for too few slots, can't
    // occur, as the match data was sized from the pattern.
    if (pcre2_match(mCode, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), 0, 0, match.get(), nullptr) < 0)
        return std::nullopt;
    const PCRE2_SIZE* ends = pcre2_get_ovector_pointer(match.get());
    std::vector<std::string_view> groups(pcre2_get_ovector_count(match.get()));
    // Offsets come in pairs of start and end. A group that took no part stays an empty view:
    // "(a)|(b)" on "b" gives "b", "" and "b".
    for (std::size_t i = 0; i < groups.size(); ++i)
        if (ends[2 * i] != PCRE2_UNSET)
            groups[i] = text.substr(ends[2 * i], ends[2 * i + 1] - ends[2 * i]);
    return groups;
}

std::string Regex::Replace(std::string_view text, std::string_view with) const
{
    // The literal form knows no escapes in the replacement.
    constexpr std::uint32_t OPTIONS =
        PCRE2_SUBSTITUTE_GLOBAL | PCRE2_SUBSTITUTE_LITERAL | PCRE2_SUBSTITUTE_OVERFLOW_LENGTH;
    std::string result(text.size() + with.size() + 1, '\0');
    int replaced = PCRE2_ERROR_NOMEMORY;
    PCRE2_SIZE size = 0;
    // The first try is a guess, and a second has the exact size. Replacing each "a" of "aaaa" by
    // "bb" starts with 4 + 2 + 1 = 7, is told 9 with the closing zero, and then fits.
    for (int tries = 0; tries < 2 && replaced == PCRE2_ERROR_NOMEMORY; ++tries)
    {
        if (tries)
            result.resize(size); // what it asked for
        // Goes in as the room there is and comes out as the length without the closing zero, or as
        // the room needed.
        size = result.size();
        replaced = pcre2_substitute(mCode, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), 0, OPTIONS, nullptr,
                                    nullptr, reinterpret_cast<PCRE2_SPTR>(with.data()), with.size(),
                                    reinterpret_cast<PCRE2_UCHAR*>(result.data()), &size);
    }
    // Any other failure leaves the text as it was.
    if (replaced < 0)
        return std::string(text);
    result.resize(size);
    return result;
}

} // namespace engine
