/*
 * Wraps the engine's inflate and deflate for buffers that the caller has sized, and copies one
 * file into another block by block.
 */
#include "foundation/zozlib.h"

#include "diagnostics/zologman.h"
#include "engine/core/file.h"
#include "engine/services/deflate.h"
#include "script/hook.h"

#include <array>

ZoZLibError ZoZLib::zLibUnCompress(std::span<std::byte> destination, std::span<const std::byte> source)
{
    HOOK(destination, source);
    const engine::Inflated result = engine::Inflate(source, destination);
    // An empty source is not whole either, but it passes without a warning.
    if (!result.whole && !source.empty())
        ZoLogMan::LogWarning({"the compressed data are cut short; inflated bytes: ", result.size}, true);
    return ZoZLibError::GZ_OK;
}

ZoZLibError ZoZLib::zLibCompress(std::span<std::byte> destination, std::span<const std::byte> source, int level)
{
    HOOK(destination, source, level);
    engine::Deflate(source, destination, level);
    return ZoZLibError::GZ_OK;
}

void ZoZLib::CopyStream(engine::File& input, engine::File& output)
{
    HOOK_VOID(input, output);
    std::array<char, 4000> block;
    // A read of 0 bytes ends the loop. The last block is often shorter, so only the bytes read are
    // written.
    while (const std::size_t count = input.Read(block.data(), block.size()))
        output.Write(block.data(), count);
    output.Flush();
}
