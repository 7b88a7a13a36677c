#pragma once

#include "engine/core/math.h"

#include <cstdint>

namespace engine
{

/// A colour with one byte, 0 to 255, for each channel.
struct Color32
{
    std::uint8_t r = 0, g = 0, b = 0, a = 0;

    Color ToColor() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }
    bool operator==(const Color32&) const = default;
};

} // namespace engine
