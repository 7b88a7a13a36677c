#pragma once

#include "engine/core/four.h"

#include <bit>

namespace engine
{

/// The matrix a * b, bit for bit as glm gives it but several times as fast. For what runs for every bone in every
/// frame.
inline mat4 Product(const mat4& a, const mat4& b)
{
    const auto column = [&a](const vec4& by)
    {
        return std::bit_cast<vec4>(std::bit_cast<Four>(a[0]) * by.x + std::bit_cast<Four>(a[1]) * by.y +
                                   std::bit_cast<Four>(a[2]) * by.z + std::bit_cast<Four>(a[3]) * by.w);
    };
    return {column(b[0]), column(b[1]), column(b[2]), column(b[3])};
}

} // namespace engine
