#pragma once

#include "engine/core/counted.h"
#include "engine/core/file.h"

#include <cstddef>
#include <optional>
#include <span>

/// Writes bytes into a file, or into a block of memory that cannot grow. What doesn't fit throws.
class ByteSink : public engine::Counted
{
public:
    explicit ByteSink(engine::File file) : mFile(std::move(file)), mAtStart(mFile->Position() == 0) {}
    explicit ByteSink(std::span<std::byte> block) : mBlock(block) {}

    void Write(std::span<const std::byte> bytes);
    bool IsAtStart() const { return mAtStart; }
    /// Closes the file. Only when this returns, the file holds everything. Writing to a closed sink throws.
    void Close();

private:
    std::optional<engine::File> mFile;
    std::span<std::byte> mBlock; // the part of the block that is still free
    bool mAtStart = true;
};
