/*
 * Lets a function write into a temporary file through ZoBinaryFile, then gives back the bytes and
 * removes the file.
 */
#include "tools/pack/recorded.h"

#include "engine/core/file.h"
#include "foundation/files/zobinaryfile.h"

#include <filesystem>
#include <unistd.h>

std::string Recorded(const std::function<bool(ZoBinaryFile&)>& write)
{
    // The process id keeps packers that run side by side apart, but calls within one process share
    // the path and must not overlap.
    const std::string path = std::filesystem::temp_directory_path() / ("record-" + std::to_string(::getpid()));
    const auto file = engine::Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    if (!file->OpenWrite(path, OPEN_MODE::OPEN_WRITE_CREATE) || !write(*file))
        throw std::runtime_error("can't write " + path);
    file->Close();
    std::string bytes = engine::File::ReadAll(path);
    std::filesystem::remove(path);
    return bytes;
}
