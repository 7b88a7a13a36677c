#pragma once

#include <cstddef>
#include <span>

/// The zlib format, into blocks of a fixed size: what is longer than the block throws, and bytes behind the result stay
/// as they were.
namespace engine
{

struct Inflated
{
    std::size_t size;
    bool whole; // false when the data end before the stream does
};

/// Unpacks data. Damaged ones throw; when they end too early, it gives what there is.
Inflated Inflate(std::span<const std::byte> from, std::span<std::byte> to);
/// Packs data and gives their packed size. The level is 0 to 9, or -1 for the usual one.
std::size_t Deflate(std::span<const std::byte> from, std::span<std::byte> to, int level = -1);

} // namespace engine
