#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

namespace HttpProc
{

/// The connection ended before the answer did.
struct CutOff : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// Takes one HTTP/1.1 answer apart, whatever comes.
class HttpReader
{
public:
    /// Gives some of the next bytes, 0 at the end of the connection.
    using Source = std::function<std::size_t(char* to, std::size_t size)>;

    explicit HttpReader(Source source) : mSource(std::move(source)) {}

    /// Up to and with the empty line; nothing when the connection ended at once.
    std::string ReadHead();

    // How long the body is; without either it lasts until the connection ends.
    void HasLength(std::int64_t length) { mDeclared = mLeft = length; }
    void IsChunked() { mChunked = true; }

    /// The length that the peer declared: of a chunked body, of the chunks that have begun. -1 for none.
    std::int64_t Declared() const { return mDeclared; }
    /// Some of the body, 0 bytes at its end.
    std::size_t Read(char* to, std::size_t size);
    /// Bytes of the body that are here already.
    bool HasMore() const { return mAt < mBuffer.size(); }

private:
    std::size_t Take(char* to, std::size_t size);
    std::string ReadLine();
    /// Goes on to the next chunk; false behind the last one.
    bool NextChunk();

    Source mSource;
    std::string mBuffer; // what came with the head, or with a chunk's size
    std::size_t mAt = 0;
    std::int64_t mDeclared = -1;
    std::int64_t mLeft = -1; // of the body or chunk
    bool mChunked = false;
    bool mEnded = false;
};

} // namespace HttpProc
