#include "foundation/files/textreader.h"

#include <stdexcept>
#include <utility>

std::optional<std::string> TextReader::ReadLine()
{
    if (mClosed)
        throw std::logic_error("the text file is closed");
    if (mNext == mText.size())
        return std::nullopt;
    const std::size_t start = mNext, end = std::min(mText.find_first_of("\r\n", start), mText.size());
    mNext = std::min(end + 1, mText.size());
    if (mNext < mText.size() && mText[end] == '\r' && mText[mNext] == '\n')
        ++mNext;
    return mText.substr(start, end - start);
}

std::string TextReader::ReadToEnd()
{
    if (mClosed)
        throw std::logic_error("the text file is closed");
    return mText.substr(std::exchange(mNext, mText.size()));
}
