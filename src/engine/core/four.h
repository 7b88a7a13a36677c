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

/// Stores four vectors one behind the other. Each write but the last also touches the place of the next vector.
inline void StoreVec3s(vec3* to, Four a, Four b, Four c, Four d)
{
    std::memcpy(&to[0].x, &a, sizeof a);
    std::memcpy(&to[1].x, &b, sizeof b);
    std::memcpy(&to[2].x, &c, sizeof c);
    std::memcpy(&to[3].x, &d, sizeof(vec3));
}

} // namespace engine
