#pragma once

#include "engine/core/math.h"

#include <cstdint>

class dtNavMesh;
class dtQueryFilter;

/// How far a look along the navigation mesh is free.
struct NavRay
{
    float reached = 0;         // of the way; above 1 for all of it
    std::uint32_t polygon = 0; // the last one it crossed; 0 for none

    /// Places are those of the mesh, and the start lies in the polygon. It ends on any mesh: the library's own goes
    /// round for ever where the polygons of a damaged file overlap.
    static NavRay Cast(const dtNavMesh& mesh, const dtQueryFilter& filter, std::uint32_t polygon,
                       const engine::vec3& start, const engine::vec3& end);
};
