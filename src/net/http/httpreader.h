#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

namespace HttpProc
{

/// Thrown when the connection ends before the answer does.
struct CutOff : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Reads one HTTP/1.1 answer, however damaged it may be.
class HttpReader
{
public:
    /// Gives some of the next bytes, and 0 at the end of the connection.
    using Source = std::function<std::size_t(char* to, std::size_t size)>;

    explicit HttpReader(Source source) : mSource(std::move(source)) {}

    /// Reads the head with the empty line behind it. It is empty when the connection ended at once.
    std::string ReadHead();

    // These tell how long the body is. Without either, it lasts until the connection ends.
    void ExpectLength(std::int64_t length) { mDeclared = mLeft = length; }
    void ExpectChunks() { mChunked = true; }

    /// The length that the server has declared, or -1. For a chunked body it is the length of the chunks that have
    /// begun.
    std::int64_t Declared() const { return mDeclared; }
    /// Reads some of the body, and gives 0 at its end.
    std::size_t Read(char* to, std::size_t size);
    /// Whether bytes of the body have arrived already.
    bool HasMore() const { return mAt < mBuffer.size(); }

private:
    std::size_t Take(char* to, std::size_t size);
    std::string ReadLine();
    /// Goes on to the next chunk. False behind the last one.
    bool NextChunk();

    Source mSource;
    std::string mBuffer; // what has come with the head, or with a chunk's size
    std::size_t mAt = 0;
    std::int64_t mDeclared = -1;
    std::int64_t mLeft = -1; // what is left of the body or chunk
    bool mChunked = false;
    bool mEnded = false;
};

} // namespace HttpProc
