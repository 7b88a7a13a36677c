#pragma once

#include "engine/core/four.h"

#include <bit>

namespace engine
{

/// a * b bit for bit, in vector registers. For what runs for every bone in every frame: the compiler makes several
/// times as much of glm's own.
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
