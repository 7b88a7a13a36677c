#include "engine/services/deflate.h"

#include <zlib.h>

#include <limits>
#include <stdexcept>
#include <string>

namespace engine
{

namespace
{

z_stream Begin(std::span<const std::byte> from, std::span<std::byte> to)
{
    if (std::max(from.size(), to.size()) > std::numeric_limits<uInt>::max())
        throw std::length_error("more than 4 GB at once");
    static Bytef nothing; // an address even for an empty block, which counts as an error otherwise
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<std::byte*>(from.data()));
    stream.avail_in = static_cast<uInt>(from.size());
    stream.next_out = to.empty() ? &nothing : reinterpret_cast<Bytef*>(to.data());
    stream.avail_out = static_cast<uInt>(to.size());
    return stream;
}

/// Whether the full block was too small, which shows when there is one more byte to fill.
bool WantsMore(z_stream& stream)
{
    Bytef spare;
    stream.next_out = &spare;
    stream.avail_out = 1;
    inflate(&stream, Z_FINISH);
    return stream.avail_out == 0;
}

[[noreturn]] void FailTooLong()
{
    throw std::length_error("the result is longer than the block for it");
}

} // namespace

Inflated Inflate(std::span<const std::byte> from, std::span<std::byte> to)
{
    z_stream stream = Begin(from, to);
    if (inflateInit(&stream) != Z_OK)
        throw std::bad_alloc();
    const int result = inflate(&stream, Z_FINISH);
    const std::string message = stream.msg ? stream.msg : "a dictionary is wanted";
    const std::size_t size = to.size() - stream.avail_out;
    const bool tooLong = result == Z_BUF_ERROR && !stream.avail_out && WantsMore(stream);
    inflateEnd(&stream);
    if (tooLong)
        FailTooLong();
    if (result != Z_STREAM_END && result != Z_BUF_ERROR)
        throw std::runtime_error("inflating failed: " + message);
    return {size, result == Z_STREAM_END};
}

std::size_t Deflate(std::span<const std::byte> from, std::span<std::byte> to, int level)
{
    z_stream stream = Begin(from, to);
    if (deflateInit(&stream, level) != Z_OK)
        throw std::invalid_argument("no such level of compression");
    const int result = deflate(&stream, Z_FINISH);
    deflateEnd(&stream);
    if (result != Z_STREAM_END)
        FailTooLong();
    return to.size() - stream.avail_out;
}

} // namespace engine
