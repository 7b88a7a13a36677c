#pragma once

#include "engine/core/math.h"

#include <cstring>

namespace engine
{

/// Four floats that the processor adds and multiplies at once; for the few loops that run over thousands of vectors.
using Four = float __attribute__((vector_size(sizeof(vec4))));

inline Four ToFour(const vec3& v)
{
    return Four{v.x, v.y, v.z, 0};
}

inline vec3 ToVec3(Four v)
{
    return {v[0], v[1], v[2]};
}

/// Four vectors in a row, in three writes.
inline void StoreVec3s(vec3* to, Four a, Four b, Four c, Four d)
{
    const auto store = [to](int place, Four four) { std::memcpy(&to->x + 4 * place, &four, sizeof four); };
    store(0, __builtin_shufflevector(a, b, 0, 1, 2, 4));
    store(1, __builtin_shufflevector(b, c, 1, 2, 4, 5));
    store(2, __builtin_shufflevector(c, d, 2, 4, 5, 6));
}

} // namespace engine
