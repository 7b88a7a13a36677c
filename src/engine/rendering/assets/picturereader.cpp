// Reads picture files, which may come from anywhere.

#include "engine/rendering/assets/picture.h"

#include <algorithm>
#include <cstdlib>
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
    void* const resized = std::realloc(block, size);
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
#include <stb/stb_image.h>

namespace engine
{

bool Picture::MayHave(int width, int height)
{
    return width > 0 && height > 0 && width <= LARGEST_SIDE && height <= LARGEST_SIDE && width * height <= MOST_PIXELS;
}

std::optional<Picture> Picture::Decode(std::span<const std::uint8_t> bytes)
{
    int width = 0, height = 0, channels = 0;
    const int size = static_cast<int>(std::min<std::size_t>(bytes.size(), INT32_MAX));
    if (!stbi_info_from_memory(bytes.data(), size, &width, &height, &channels) || !MayHave(width, height))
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
