/*
 * Creates pictures, finds pixels in them and writes them as PNG or JPEG. Memory holds the bottom
 * row first, while files start at the top, so both encoders take their pixels from FileRows. The
 * image library hands its output to Append, which collects it in a vector that SavePng can put on
 * disk.
 */
#include "engine/rendering/assets/picture.h"

#include "engine/core/console.h"

#include <stb/stb_image_write.h>

#include <algorithm>
#include <fstream>

namespace engine
{

namespace
{

// The library may call this several times for one file, so the bytes go to the end.
void Append(void* target, void* data, int size)
{
    auto& bytes = *static_cast<std::vector<std::uint8_t>*>(target);
    bytes.insert(bytes.end(), static_cast<std::uint8_t*>(data), static_cast<std::uint8_t*>(data) + size);
}

/// The rows as files need them: the top one first, and without alpha for an opaque picture.
std::vector<std::uint8_t> FileRows(const Picture& picture, int channels)
{
    std::vector<std::uint8_t> rows;
    rows.reserve(static_cast<std::size_t>(picture.width) * picture.height * channels);
    for (int y = picture.height; y-- > 0;)
        for (int x = 0; x < picture.width; ++x)
            rows.insert(rows.end(), picture.At(x, y), picture.At(x, y) + channels);
    return rows;
}

} // namespace

Picture Picture::Filled(int width, int height, std::uint32_t rgba)
{
    Picture picture{std::max(width, 0), std::max(height, 0), {}, true};
    picture.pixels.resize(static_cast<std::size_t>(picture.width) * picture.height * 4);
    // The highest byte is red: 0x11223344 is shifted by 24, 16, 8 and 0 and gives the bytes 11,
    // 22, 33, 44 in hexadecimal.
    for (std::size_t i = 0; i < picture.pixels.size(); ++i)
        picture.pixels[i] = static_cast<std::uint8_t>(rgba >> (24 - 8 * (i % 4)));
    return picture;
}

Picture Picture::OfAlpha(int width, int height)
{
    Picture picture{std::max(width, 0), std::max(height, 0), {}, true, 1};
    picture.pixels.assign(static_cast<std::size_t>(picture.width) * picture.height, 0);
    return picture;
}

// The position must lie inside the picture. With a width of 10 and 4 channels, At(2, 1) is (1 * 10
// + 2) * 4 = 48 bytes in.
const std::uint8_t* Picture::At(int x, int y) const
{
    return pixels.data() + (static_cast<std::size_t>(y) * width + x) * channels;
}

std::vector<std::uint8_t> Picture::Png() const
{
    // A single channel stays one; four become three when the picture is opaque.
    const int written = std::min(channels, hasAlpha ? 4 : 3);
    std::vector<std::uint8_t> file;
    stbi_write_png_to_func(Append, &file, width, height, written, FileRows(*this, written).data(), width * written);
    return file;
}

std::vector<std::uint8_t> Picture::Jpeg(int quality) const
{
    std::vector<std::uint8_t> file;
    const int written = std::min(channels, 3);
    stbi_write_jpg_to_func(Append, &file, width, height, written, FileRows(*this, written).data(), quality);
    return file;
}

bool Picture::SavePng(const std::string& file) const
{
    const std::vector<std::uint8_t> bytes = Png();
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    // Closing writes out what is still buffered, so that a failure there shows in the test below.
    out.close();
    if (out && !bytes.empty())
        return true;
    Console::Error("The picture could not be written: " + file);
    return false;
}

} // namespace engine
