/*
 * Cuts a text held whole in memory into lines by moving one index forward past each line and its
 * end.
 */
#include "foundation/files/textreader.h"

#include <algorithm>
#include <stdexcept>

std::optional<std::string> TextReader::ReadLine()
{
    if (mClosed)
        throw std::logic_error("the text file is closed");
    if (mNext == mText.size())
        return std::nullopt;
    const std::size_t start = mNext;
    std::size_t end = start;
    while (end < mText.size() && mText[end] != '\n' && mText[end] != '\r') // find_first_of makes a call a character
        ++end;
    // Steps over the end character, but not past the text when the last line has none.
    mNext = std::min(end + 1, mText.size());
    // CR LF counts as one end, so "a\r\nb" gives "a" and "b" with no blank line between.
    if (mNext < mText.size() && mText[end] == '\r' && mText[mNext] == '\n')
        ++mNext;
    return mText.substr(start, end - start);
}

std::size_t TextReader::LinesLeft() const
{
    const std::string_view rest = std::string_view(mText).substr(std::min(mNext, mText.size()));
    // CR LF counts twice here, which keeps this an upper limit.
    return 1 + static_cast<std::size_t>(std::ranges::count_if(rest, [](char c) { return c == '\n' || c == '\r'; }));
}
