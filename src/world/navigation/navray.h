#pragma once

#include "engine/core/math.h"

#include <cstdint>

class dtNavMesh;
class dtQueryFilter;

/// A straight walk over the navigation mesh, until it meets a border.
struct NavRay
{
    float reached = 0;         // the part of the way that is free; above 1 when all of it is
    std::uint32_t polygon = 0; // the last polygon that it crossed; 0 for none

    /// Walks from `start`, which lies in `polygon`. Positions are in the coordinates of the mesh (x and z swapped).
    /// This replaces the function of the navigation library, which never ends where the polygons of a damaged file
    /// overlap.
    static NavRay Cast(const dtNavMesh& mesh, const dtQueryFilter& filter, std::uint32_t polygon,
                       const engine::vec3& start, const engine::vec3& end);
};
