/*
 * Sends bytes to the file, or copies them to the front of the block's free part, which shrinks
 * with each write.
 */
#include "foundation/files/bytesink.h"

#include <algorithm>
#include <stdexcept>

void ByteSink::Write(std::span<const std::byte> bytes)
{
    if (mFile)
        mFile->Write(bytes.data(), bytes.size());
    else if (bytes.size() > mBlock.size())
        throw std::length_error("more is written than the block holds");
    else
    {
        std::copy(bytes.begin(), bytes.end(), mBlock.begin());
        mBlock = mBlock.subspan(bytes.size());
    }
    mAtStart = mAtStart && bytes.empty();
}

void ByteSink::Close()
{
    // With no room left, a block takes no more bytes after this.
    mBlock = {};
    if (mFile)
        mFile->Close();
}
