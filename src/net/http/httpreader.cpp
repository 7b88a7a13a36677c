#include "net/http/httpreader.h"

#include <algorithm>
#include <charconv>

namespace HttpProc
{

namespace
{

constexpr std::size_t LONGEST_HEAD = 64 * 1024;
constexpr std::size_t LONGEST_LINE = 4096;
constexpr std::size_t BLOCK = 4096;
constexpr int MOST_DIGITS = 15; // of a chunk's size

} // namespace

std::string HttpReader::ReadHead()
{
    constexpr std::string_view END = "\r\n\r\n";
    std::size_t searched = 0, end;
    while ((end = mBuffer.find(END, searched)) == std::string::npos)
    {
        if (mBuffer.size() >= LONGEST_HEAD)
            throw std::runtime_error("the answer's head is too long");
        searched = mBuffer.size() < END.size() ? 0 : mBuffer.size() - (END.size() - 1);
        char block[BLOCK];
        const std::size_t count = mSource(block, sizeof block);
        if (!count && mBuffer.empty())
            return "";
        if (!count)
            throw CutOff("the answer's head was cut off");
        mBuffer.append(block, count);
    }
    mAt = end + END.size();
    return mBuffer.substr(0, mAt);
}

std::size_t HttpReader::Take(char* to, std::size_t size)
{
    if (!HasMore())
        return mSource(to, size);
    const std::size_t count = std::min(size, mBuffer.size() - mAt);
    std::copy_n(mBuffer.data() + mAt, count, to);
    mAt += count;
    return count;
}

std::string HttpReader::ReadLine()
{
    std::string line;
    while (!line.ends_with('\n'))
    {
        if (!HasMore())
        {
            mBuffer.resize(BLOCK);
            mAt = 0;
            mBuffer.resize(mSource(mBuffer.data(), BLOCK));
            if (mBuffer.empty())
                throw CutOff("the answer was cut off");
        }
        const std::size_t end = std::min(mBuffer.find('\n', mAt), mBuffer.size() - 1) + 1;
        line.append(mBuffer, mAt, end - mAt);
        mAt = end;
        if (line.size() > LONGEST_LINE)
            throw std::runtime_error("a line of the answer is too long");
    }
    return line;
}

bool HttpReader::NextChunk()
{
    if (mLeft == 0 && ReadLine() != "\r\n")
        throw std::runtime_error("a chunk has the wrong size");
    const std::string line = ReadLine();
    std::int64_t size = -1;
    const char* const end = line.data() + std::min<std::size_t>(line.size(), MOST_DIGITS);
    if (std::from_chars(line.data(), end, size, 16).ec != std::errc() || size < 0)
        throw std::runtime_error("a chunk without a size");
    if (size == 0)
    {
        for (std::size_t trailer = 0; trailer < LONGEST_HEAD;)
        {
            const std::string more = ReadLine();
            if (more == "\r\n")
                return false;
            trailer += more.size();
        }
        throw std::runtime_error("the answer does not end");
    }
    if (std::max<std::int64_t>(mDeclared, 0) > INT64_MAX - size)
        throw std::runtime_error("the answer is too long");
    mDeclared = std::max<std::int64_t>(mDeclared, 0) + size;
    mLeft = size;
    return true;
}

std::size_t HttpReader::Read(char* to, std::size_t size)
{
    if (mEnded)
        return 0;
    if (mChunked && mLeft <= 0 && !NextChunk())
    {
        mDeclared = std::max<std::int64_t>(mDeclared, 0);
        mEnded = true;
        return 0;
    }
    if (mLeft == 0)
        return 0;
    if (mLeft > 0)
        size = static_cast<std::size_t>(std::min(static_cast<std::int64_t>(size), mLeft));
    const std::size_t count = Take(to, size);
    if (!count && mLeft > 0)
        throw CutOff("the answer was cut off");
    if (!count)
        mEnded = true;
    else if (mLeft > 0)
        mLeft -= static_cast<std::int64_t>(count);
    return count;
}

} // namespace HttpProc
