#pragma once

#include <cstddef>
#include <span>

namespace engine
{
class File;
}

enum class ZoZLibError
{
    GZ_OK = 0,
    GZ_STREAM_END = 1,
    GZ_NEED_DICT = 2,
    GZ_ERRNO = -1,
    GZ_STREAM_ERROR = -2,
    GZ_DATA_ERROR = -3,
    GZ_MEM_ERROR = -4,
    GZ_BUF_ERROR = -5,
    GZ_VERSION_ERROR = -6
};

/// Compresses and inflates whole blocks in the zlib format, into a block of the caller's that does not grow. Any
/// thread. Failures are thrown; the result is always GZ_OK.
class ZoZLib
{
public:
    /// Data that are cut short give what there is, with a warning.
    static ZoZLibError zLibUnCompress(std::span<std::byte> destination, std::span<const std::byte> source);
    /// Level 0 to 9, or -1 for the usual one.
    static ZoZLibError zLibCompress(std::span<std::byte> destination, std::span<const std::byte> source,
                                    int level = -1);
    static void CopyStream(engine::File& input, engine::File& output);
};
