/*
 * Follows a straight line over the navigation mesh from polygon to polygon. Cast clips the line
 * against the current polygon in the x-z plane, keeps the furthest exit as a fraction of the way,
 * and asks Behind for the polygon across the exit edge. Behind uses LeadsOn to choose among the
 * links of that edge at a tile border. The walk stops when the line ends inside a polygon or
 * misses it, when no open polygon lies behind the edge, or after a fixed number of crossings.
 */
#include "world/navigation/navray.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <algorithm>
#include <limits>

using engine::vec3;

namespace
{

constexpr int MOST_POLYGONS = 1 << 14; // far more than a look crosses on a sound mesh

/// Whether a link leads on from this place. A link across the border of a tile may take only a part of its edge.
bool LeadsOn(const dtLink& link, const float* left, const float* right, const vec3& place)
{
    // A link within the tile has the side 0xff, and the limits 0 and 255 cover the whole edge, so
    // the place does not matter for either.
    if (link.side == 0xff || (link.bmin == 0 && link.bmax == 255))
        return true;
    // Sides 0 and 4 are borders of constant x, so places on them differ in z (index 2); on the
    // others they differ in x.
    const int along = link.side % 4 == 0 ? 2 : 0; // the border
    // On an edge from 10 to 20, the place 14 gives 0.4 * 255 = 102, which a link with the limits 0
    // and 127 lets through.
    const float part = (place[along] - left[along]) / (right[along] - left[along]) * 255;
    return link.bmin <= part && part <= link.bmax;
}

dtPolyRef Behind(const dtNavMesh& mesh, const dtQueryFilter& filter, const dtMeshTile& tile, const dtPoly& polygon,
                 int edge, const vec3& place)
{
    const float* left = tile.verts + polygon.verts[edge] * 3;
    const float* right = tile.verts + polygon.verts[(edge + 1) % polygon.vertCount] * 3;
    for (unsigned i = polygon.firstLink; i != DT_NULL_LINK; i = tile.links[i].next)
    {
        const dtLink& link = tile.links[i];
        if (link.edge != edge || !LeadsOn(link, left, right, place))
            continue;
        const dtMeshTile* nextTile = nullptr;
        const dtPoly* next = nullptr;
        mesh.getTileAndPolyByRefUnsafe(link.ref, &nextTile, &next);
        const bool isOpen = (next->flags & filter.getIncludeFlags()) && !(next->flags & filter.getExcludeFlags());
        if (isOpen && next->getType() != DT_POLYTYPE_OFFMESH_CONNECTION)
            return link.ref;
    }
    return 0;
}

} // namespace

NavRay NavRay::Cast(const dtNavMesh& mesh, const dtQueryFilter& filter, std::uint32_t polygon, const vec3& start,
                    const vec3& end)
{
    NavRay ray;
    for (int crossed = 0; polygon && crossed < MOST_POLYGONS; ++crossed)
    {
        const dtMeshTile* tile = nullptr;
        const dtPoly* shape = nullptr;
        mesh.getTileAndPolyByRefUnsafe(polygon, &tile, &shape);
        float corners[DT_VERTS_PER_POLYGON * 3];
        for (int i = 0; i < shape->vertCount; ++i)
            dtVcopy(corners + i * 3, tile->verts + shape->verts[i] * 3);

        float entry = 0, exit = 0;
        int entryEdge = -1, exitEdge = -1;
        if (!dtIntersectSegmentPoly2D(&start.x, &end.x, corners, shape->vertCount, entry, exit, entryEdge, exitEdge))
            break;
        ray.polygon = polygon;
        // Where polygons overlap, a later one may have an earlier exit; the part already walked
        // must not shrink.
        ray.reached = std::max(ray.reached, exit);
        if (exitEdge < 0) // it ends in here
        {
            // A value above 1 tells a free way from one that is blocked exactly at its end.
            ray.reached = std::numeric_limits<float>::max();
            break;
        }
        // Behind gives 0 at a border, which ends the loop while ray.polygon still names the last
        // polygon crossed.
        polygon = Behind(mesh, filter, *tile, *shape, exitEdge, start + (end - start) * exit);
    }
    return ray;
}
