// Reads picture files, which may come from anywhere.

#include "engine/rendering/assets/picture.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <memory>
#include <new>

namespace
{

/// The largest block of memory that the library may take. For the largest picture it needs eight bytes a pixel at once,
/// but a small file may unpack to any size.
constexpr std::size_t LARGEST_PICTURE_BLOCK = std::size_t{engine::Picture::MOST_PIXELS} * 8 + (1 << 20);

thread_local bool isMemoryFull = false; // which is no fault of the file

void* ResizePictureBlock(void* block, std::size_t size)
{
    if (size > LARGEST_PICTURE_BLOCK)
        return nullptr;
    // New blocks are empty: a damaged file may use tables that it lacks.
    void* const resized = block ? std::realloc(block, size) : std::calloc(1, size);
    isMemoryFull |= !resized;
    return resized;
}

} // namespace

// Compiled here, and without the library's other formats, which crash on damaged files.
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_ONLY_TGA
#define STBI_NO_STDIO
#define STBI_MALLOC(size) ResizePictureBlock(nullptr, size)
#define STBI_REALLOC(block, size) ResizePictureBlock(block, size)
#define STBI_FREE(block) std::free(block)
// A PNG's data may begin with an empty part, of which the library copies nothing to nowhere.
#define memcpy(to, from, size) ((size) > 0 ? std::memcpy(to, from, size) : nullptr)
#include <stb/stb_image.h>
#undef memcpy

namespace engine
{

namespace
{

/// Whether no table of a JPEG file has more codes than there are: before its version 2.28 the library writes them past
/// its own table's end. This walks from part to part as the library does; other files have no such tables.
bool HasRoomForCodes(std::span<const std::uint8_t> file)
{
    constexpr int MARK = 0xff, FIRST_PART = 0xc0, CODES = 0xc4, FIRST_LONE = 0xd0, LAST_LONE = 0xd8, END = 0xd9;
    constexpr int LENGTHS = 16, MOST_CODES = 256;
    const auto byte = [&](std::size_t at) { return at < file.size() ? int{file[at]} : 0; };
    for (std::size_t at = 0; byte(0) == MARK && at < file.size();)
    {
        const int part = byte(at) == MARK ? byte(at + 1) : 0;
        if (part == END)
            return true;
        if (part < FIRST_PART || part == MARK || (part >= FIRST_LONE && part <= LAST_LONE))
        {
            ++at; // inside the picture's data
            continue;
        }
        const std::size_t end = at + 2 + static_cast<std::size_t>(byte(at + 2) << 8 | byte(at + 3));
        for (std::size_t table = at + 4; part == CODES && table < end;)
        {
            int codes = 0;
            for (int length = 1; length <= LENGTHS; ++length)
                codes += byte(table + length);
            if (codes > MOST_CODES)
                return false;
            table += 1 + LENGTHS + codes;
        }
        at = end;
    }
    return true;
}

} // namespace

bool Picture::MayHave(int width, int height)
{
    return width > 0 && height > 0 && width <= LARGEST_SIDE && height <= LARGEST_SIDE && width * height <= MOST_PIXELS;
}

std::optional<Picture> Picture::Decode(std::span<const std::uint8_t> bytes)
{
    int width = 0, height = 0, channels = 0;
    const int size = static_cast<int>(std::min<std::size_t>(bytes.size(), INT32_MAX));
    if (!HasRoomForCodes(bytes) || !stbi_info_from_memory(bytes.data(), size, &width, &height, &channels) ||
        !MayHave(width, height))
        return {};
    isMemoryFull = false;
    const std::unique_ptr<stbi_uc, void (*)(void*)> decoded(
        stbi_load_from_memory(bytes.data(), size, &width, &height, &channels, 4), stbi_image_free);
    if (isMemoryFull)
        throw std::bad_alloc();
    if (!decoded)
        return {};

    Picture picture{width, height, {}, channels == 2 || channels == 4};
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    picture.pixels.resize(row * height);
    for (int y = 0; y < height; ++y)
        std::copy_n(decoded.get() + row * (height - 1 - y), row, picture.pixels.data() + row * y);
    return picture;
}

} // namespace engine
