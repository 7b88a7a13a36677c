#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace engine
{

/// Leaves new elements without a value, since pixels are written at once.
template <class T>
struct PixelAllocator : std::allocator<T>
{
    template <class U>
    void construct(U* place) noexcept
    {
        ::new (place) U;
    }
};
using Pixels = std::vector<std::uint8_t, PixelAllocator<std::uint8_t>>;

/// Pixels in memory: four bytes each, r g b a, the bottom row first.
struct Picture
{
    // The limits for pictures and films from files.
    static constexpr int LARGEST_SIDE = 16384, MOST_PIXELS = 4096 * 4096;
    static bool MayHave(int width, int height);

    int width = 0, height = 0;
    Pixels pixels;
    bool hasAlpha = true;
    int channels = 4; // 1: alpha alone, which shaders see as white with that alpha

    /// Reads a PNG, JPEG or TGA file. Nothing when the bytes are no such picture, or one that is too large.
    static std::optional<Picture> Decode(std::span<const std::uint8_t> bytes);
    static Picture Filled(int width, int height, std::uint32_t rgba);
    /// A picture with one channel, in which all pixels are 0.
    static Picture OfAlpha(int width, int height);

    const std::uint8_t* At(int x, int y) const;
    std::vector<std::uint8_t> Png() const;
    std::vector<std::uint8_t> Jpeg(int quality = 75) const;
    /// False, and an error line, when the file cannot be written.
    bool SavePng(const std::string& file) const;
};

} // namespace engine
