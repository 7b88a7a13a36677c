/*
 * Loads a navigation mesh for the Detour library and answers questions about it. ReadMesh builds
 * the mesh from a header and a run of tiles, passing their bytes through FaultOfNavTile first, and
 * then binds the query object to it. A query turns its positions into mesh coordinates, takes the
 * sender's filter, finds the nearest polygons through Nearest or FindEnds, and only then asks the
 * library or NavRay. mNavMesh is null while nothing is loaded, and that is what keeps the query
 * object from being used. ProcessPolysByBrush sets the polygon flags that the filters test.
 */
#include "world/navigation/zodetourman.h"

#include "diagnostics/zologman.h"
#include "engine/core/console.h"
#include "foundation/files/binaryreader.h"
#include "world/navigation/idetoursender.h"
#include "world/navigation/navray.h"
#include "world/navigation/navtile.h"
#include "world/zocollisioinman.h"

#include <DetourCommon.h>
#include <DetourNavMesh.h>
#include <DetourNavMeshQuery.h>

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <stdexcept>

using engine::vec3;

namespace
{

constexpr std::int32_t NAVMESHSET_MAGIC = 0x4D534554;
constexpr std::int32_t NAVMESHSET_VERSION = 1;
constexpr int MOST_TILES = 1 << 16; // the library reserves room for as many as the file names
constexpr int MOST_ID_BITS = 22;    // of tile and polygon together

// The bits needed for the indices 0 to count - 1: 5 tiles need bit_width(4) = 3, a single one
// needs 0. The count must be above 0.
int Bits(int count)
{
    return std::bit_width(static_cast<unsigned>(count - 1));
}

/// Whether tiles can have this size. Too small ones would make a query walk over endless tiles, and in too large ones
/// its distances would overflow.
bool IsTileSize(float size)
{
    // Both comparisons are false for what is no number, so such a size is refused too.
    return size >= 0.1f && size < 1e8f;
}

/// Whether the library can count the tiles around a position. It does that in an int, and past the end of that a search
/// never ends on some processors.
bool AreTilesCountable(const dtNavMeshParams& sizes, const vec3& point, const vec3& extents)
{
    constexpr float MOST = 1e6f; // to each side of the mesh's origin
    // The distance from the origin to the far side of the search box: a point 100 away with a
    // reach of 2 gives 102, which is 10.2 tiles of width 10.
    const float x = std::abs(point.x - sizes.orig[0]) + extents.x, z = std::abs(point.z - sizes.orig[2]) + extents.z;
    return x / sizes.tileWidth < MOST && z / sizes.tileHeight < MOST; // false for what is no number
}

// Read as raw bytes, so the order and size of the fields are the file format: three numbers of 4
// bytes and 28 bytes of parameters make the 40 that are asserted below.
struct NavMeshSetHeader
{
    std::int32_t magic, version, numTiles;
    dtNavMeshParams params;
};
struct NavMeshTileHeader
{
    std::uint32_t tileRef;
    std::int32_t dataSize;
};
// The class hands out polygon references as std::uint32_t, so the library must be built with
// 32-bit references.
static_assert(sizeof(NavMeshSetHeader) == 40 && sizeof(dtPolyRef) == 4);

/// Working memory of the queries.
std::array<dtPolyRef, ZoDetourMan::MAX_POLYS> sPolygons;
// The library writes plain floats into this array, so a vec3 must be three floats without padding.
std::array<vec3, ZoDetourMan::MAX_POLYS> sCorners;

} // namespace

void ZoDetourMan::Release::operator()(dtNavMesh* mesh) const
{
    // Memory from the library's allocator must go back through it. This also frees the tiles that
    // were added with DT_TILE_FREE_DATA.
    dtFreeNavMesh(mesh);
}

void ZoDetourMan::Release::operator()(dtNavMeshQuery* query) const
{
    dtFreeNavMeshQuery(query);
}

ZoDetourMan::ZoDetourMan(ZoCollisioinMan& brushes) : mBrushes(brushes), mFilter(std::make_unique<dtQueryFilter>())
{
    // A cost multiplies the length of the way: 10 metres over grass count as 20, so a way round of
    // 15 over plain ground is preferred.
    mFilter->setAreaCost(SAMPLE_POLYAREA_WATER, 10);
    mFilter->setAreaCost(SAMPLE_POLYAREA_GRASS, 2);
    mFilter->setAreaCost(SAMPLE_POLYAREA_JUMP, 1.5f);
}

// Defined here because the unique pointer to the filter needs the complete type to delete it.
ZoDetourMan::~ZoDetourMan() = default;

// The mesh

bool ZoDetourMan::LoadNavMesh(std::span<const std::byte> data)
{
    // This returns before anything is touched, so an earlier mesh stays loaded.
    if (data.empty())
    {
        ZoLogMan::LogWarning({"invalid mesh data"});
        return false;
    }
    try
    {
        ReadMesh(data);
    }
    catch (const std::exception& error)
    {
        engine::Console::Error(dynamic_cast<const EndOfData*>(&error) ? "error bytes" : error.what());
        // ReadMesh may have stopped with a mesh that is only partly filled; without it, queries
        // find nothing rather than half a scene.
        UnLoadNavMesh();
        return false;
    }
    return true;
}

// Visits the places of the mesh that hold a tile; one without a header is empty. Without a mesh
// nothing is visited. The polygons are handed over for writing, even though the method is const.
template <class F>
void ZoDetourMan::EachTile(F&& visit) const
{
    const dtNavMesh* mesh = mNavMesh.get();
    for (int i = 0; mesh && i < mesh->getMaxTiles(); ++i)
        if (const dtMeshTile* tile = mesh->getTile(i); tile->header)
            visit(*tile, std::span(tile->polys, static_cast<std::size_t>(tile->header->polyCount)));
}

void ZoDetourMan::ReadMesh(std::span<const std::byte> data)
{
    BinaryReader reader(data, engine::Encoding::UTF8);
    const auto header = reader.Read<NavMeshSetHeader>();
    if (header.magic != NAVMESHSET_MAGIC)
        throw std::runtime_error("bad magic code");
    if (header.version != NAVMESHSET_VERSION)
        throw std::runtime_error("bad mesh version");
    mNavMesh.reset(dtAllocNavMesh());
    const dtNavMeshParams& sizes = header.params;
    // The counts must be tested before Bits gets them, since 0 would wrap around to 32 bits there.
    if (sizes.maxTiles <= 0 || sizes.maxTiles > MOST_TILES || sizes.maxPolys <= 0 ||
        Bits(sizes.maxTiles) + Bits(sizes.maxPolys) > MOST_ID_BITS || !IsTileSize(sizes.tileWidth) ||
        !IsTileSize(sizes.tileHeight) || dtStatusFailed(mNavMesh->init(&sizes)))
        throw std::runtime_error("mesh.init failed");

    for (int i = 0; i < header.numTiles; ++i)
    {
        const auto tile = reader.Read<NavMeshTileHeader>();
        // A negative size becomes 0 before the conversion, which would otherwise make it huge; the
        // sign itself is tested below.
        const auto size = static_cast<std::size_t>(std::max(tile.dataSize, 0));
        const std::span<const std::byte> bytes = reader.ReadBytes(size);
        // A size that is negative or runs past the data ends the whole load, because the start of
        // the next tile is then unknown. A tile that is merely faulty can be skipped.
        if (tile.dataSize < 0 || bytes.size() < size)
            throw EndOfData();
        if (size == 0)
        {
            ZoLogMan::LogWarning({"navigation tile ", i, " is left out: it is empty"});
            continue;
        }

        // The mesh frees this memory itself later, so it must come from dtAlloc. The copy also
        // provides the alignment that FaultOfNavTile requires, which the bytes in the file need
        // not have.
        auto* own = static_cast<unsigned char*>(dtAlloc(size, DT_ALLOC_PERM));
        std::memcpy(own, bytes.data(), size);
        const char* fault = FaultOfNavTile({own, size}, sizes.maxPolys);
        if (!fault && dtStatusFailed(mNavMesh->addTile(own, tile.dataSize, DT_TILE_FREE_DATA, tile.tileRef, nullptr)))
            fault = "the mesh has no place for it";
        if (fault)
        {
            // addTile takes the memory over only when it succeeds, so after either kind of fault
            // it still belongs to this method.
            dtFree(own);
            ZoLogMan::LogWarning({"navigation tile ", i, " is left out: ", fault});
        }
    }

    // FaultOfNavTile does not know the tile size of the mesh, so the extent is tested here: with a
    // width of 32, a tile may span up to 64. A larger one fails the whole load.
    EachTile(
        [&](const dtMeshTile& tile, auto)
        {
            const dtMeshHeader& own = *tile.header; // its border may reach over the tile's cell
            if (own.bmax[0] - own.bmin[0] > 2 * sizes.tileWidth || own.bmax[2] - own.bmin[2] > 2 * sizes.tileHeight)
                throw std::runtime_error("mesh.init failed");
        });

    if (!mNavQuery)
        mNavQuery.reset(dtAllocNavMeshQuery());
    // Binds the query to the new mesh, which is needed after each load, even when the query object
    // is an old one.
    if (dtStatusFailed(mNavQuery->init(mNavMesh.get(), MAX_NODE)))
        throw std::runtime_error("mesh.init failed");
}

void ZoDetourMan::UnLoadNavMesh()
{
    // Until the next load the query still refers to the freed mesh, so mNavMesh must be tested
    // before any use of it, as Nearest and FindEnds do.
    mNavMesh.reset(); // the query stays for the next one
}

void ZoDetourMan::ProcessPolysByBrush(float offset)
{
    std::vector<bool> isBlocked;
    EachTile(
        [&](const dtMeshTile& tile, std::span<dtPoly> polygons)
        {
            // Polygons share vertices, so each vertex of the tile is tested against the brushes
            // once, and the polygons look the answer up by index.
            isBlocked.clear();
            for (int i = 0; i < tile.header->vertCount; ++i)
            {
                const float* vertex = tile.verts + i * 3;
                isBlocked.push_back(
                    mBrushes.PointInBrush(Vector3DetourToVarne({vertex[0], vertex[1], vertex[2]}), offset));
            }
            for (dtPoly& polygon : polygons)
            {
                // This replaces the flags from the file. Afterwards a polygon has WALK or nothing,
                // so a sender that may only swim finds no polygon at all.
                polygon.flags = SAMPLE_POLYFLAGS_WALK;
                for (int i = 0; i < polygon.vertCount; ++i)
                    if (isBlocked[polygon.verts[i]])
                        polygon.flags = 0;
            }
        });
}

void ZoDetourMan::GetNavPoints(std::vector<std::vector<vec3>>& points, bool flag) const
{
    points.clear();
    EachTile(
        [&](const dtMeshTile& tile, std::span<dtPoly> polygons)
        {
            for (const dtPoly& polygon : polygons)
            {
                if (flag && polygon.flags == 0)
                    continue;
                std::vector<vec3>& outline = points.emplace_back();
                for (int i = 0; i < polygon.vertCount; ++i)
                {
                    const float* vertex = tile.verts + polygon.verts[i] * 3;
                    outline.push_back(Vector3DetourToVarne({vertex[0], vertex[1], vertex[2]}));
                }
            }
        });
}

// Queries

const dtQueryFilter& ZoDetourMan::Filter(IDetourSender* sender) const
{
    if (!sender)
        return *mFilter;
    // The result is shared: the next call with a sender overwrites it, so it must not be kept
    // beyond the current query.
    static dtQueryFilter filter;
    // Copies the area costs; only the flags depend on the sender.
    filter = *mFilter;
    const auto open = static_cast<std::uint16_t>(sender->GetMotionAilityFlags());
    filter.setIncludeFlags(open);
    // A polygon is refused as soon as it has one flag that the sender lacks: with WALK and DOOR
    // (5), a polygon with SWIM and DOOR (6) stays closed although DOOR matches.
    filter.setExcludeFlags(static_cast<std::uint16_t>(~open));
    return filter;
}

std::uint32_t ZoDetourMan::Nearest(const vec3& point, const vec3& extents, const dtQueryFilter& filter) const
{
    dtPolyRef polygon = 0;
    // The order matters: without a mesh there are no parameters to read and no valid query. The
    // search also succeeds when nothing is near, and then leaves the polygon at 0.
    const bool found = mNavMesh && AreTilesCountable(*mNavMesh->getParams(), point, extents) &&
                       dtStatusSucceed(mNavQuery->findNearestPoly(&point.x, &extents.x, &filter, &polygon, nullptr));
    return found ? polygon : 0;
}

int ZoDetourMan::FindEnds(const dtQueryFilter& filter, const vec3* extents, Ends& ends) const
{
    // Nearest gives 0 for a missing mesh too, so this must be tested first to give that case its
    // own code. When both ends are off the mesh, the start is reported.
    if (!mNavMesh)
        return DT_ERR_NO_MESH;
    const vec3& reach = extents ? *extents : DT_EXTEND;
    ends.startPolygon = Nearest(ends.start, reach, filter);
    if (!ends.startPolygon)
        return DT_ERR_NO_NEAR_START;
    ends.endPolygon = Nearest(ends.end, reach, filter);
    return ends.endPolygon ? DT_SUCCESS : DT_ERR_NO_NEAR_END;
}

int ZoDetourMan::FindStraightPath(IDetourSender* sender, const vec3& start, const vec3& end,
                                  std::vector<vec3>& nodeList, const vec3* extents)
{
    nodeList.clear();
    const dtQueryFilter& filter = Filter(sender);
    Ends ends{Vector3VarneToDetour(start), Vector3VarneToDetour(end)};
    if (const int code = FindEnds(filter, extents, ends); code != DT_SUCCESS)
        return code;

    int polygons = 0;
    if (dtStatusFailed(mNavQuery->findPath(ends.startPolygon, ends.endPolygon, &ends.start.x, &ends.end.x, &filter,
                                           sPolygons.data(), &polygons, MAX_POLYS)) ||
        polygons == 0)
        return DT_ERR_NO_PATH;
    // A path that only comes near the end stops in another polygon. The target then moves to the
    // point of that polygon closest to the end, so that the corners stay on the path.
    vec3 target = ends.end;
    if (sPolygons[polygons - 1] != ends.endPolygon)
        mNavQuery->closestPointOnPoly(sPolygons[polygons - 1], &ends.end.x, &target.x, nullptr);

    int corners = 0;
    if (dtStatusFailed(mNavQuery->findStraightPath(&ends.start.x, &target.x, sPolygons.data(), polygons, &sCorners[0].x,
                                                   nullptr, nullptr, &corners, MAX_POLYS)))
        return DT_ERR_NO_PATH;
    // The library puts the start first, shifted to the edge of the first polygon if it lies
    // outside. Only a corner exactly equal to the start is dropped, so a shifted one stays in the
    // list.
    for (const vec3& corner : std::span(sCorners).first(static_cast<std::size_t>(corners)))
        if (corner != ends.start)
            nodeList.push_back(Vector3DetourToVarne(corner));
    return DT_SUCCESS;
}

bool ZoDetourMan::CheckPass(IDetourSender* sender, const vec3& start, const vec3& end, const vec3* extents)
{
    const dtQueryFilter& filter = Filter(sender);
    Ends ends{Vector3VarneToDetour(start), Vector3VarneToDetour(end)};
    if (FindEnds(filter, extents, ends) != DT_SUCCESS)
        return false;
    int polygons = 0;
    const dtStatus status = mNavQuery->findPath(ends.startPolygon, ends.endPolygon, &ends.start.x, &ends.end.x, &filter,
                                                sPolygons.data(), &polygons, MAX_POLYS);
    // findPath also succeeds when it only came near the end; the detail bit marks such a path,
    // which does not count as a way here.
    return dtStatusSucceed(status) && !dtStatusDetail(status, DT_PARTIAL_RESULT);
}

float ZoDetourMan::GetHeight(IDetourSender* sender, const vec3& point)
{
    const vec3 place = Vector3VarneToDetour(point);
    const dtPolyRef polygon = Nearest(place, DT_EXTEND, Filter(sender));
    float height = 0;
    // The polygon may lie up to 2 metres to the side. The library gives no height for a position
    // that is not over the polygon, and the answer is then 0.
    return polygon && dtStatusSucceed(mNavQuery->getPolyHeight(polygon, &place.x, &height)) ? height : 0;
}

bool ZoDetourMan::IsPositionWalkable(IDetourSender* sender, const vec3& point)
{
    const dtPolyRef polygon = Nearest(Vector3VarneToDetour(point), DT_EXTEND, Filter(sender));
    const dtMeshTile* tile = nullptr;
    const dtPoly* found = nullptr;
    return polygon && dtStatusSucceed(mNavMesh->getTileAndPolyByRef(polygon, &tile, &found)) && found->flags != 0;
}

int ZoDetourMan::Raycast(IDetourSender* sender, const vec3& start, const vec3& end, vec3& hitpoint)
{
    hitpoint = vec3(0);
    const dtQueryFilter& filter = Filter(sender);
    const vec3 from = Vector3VarneToDetour(start), to = Vector3VarneToDetour(end);
    const dtPolyRef polygon = Nearest(from, DT_EXTEND, filter);
    if (!polygon)
        return -1;
    if (!dtVisfinite(&to.x))
        return -2;
    const NavRay ray = NavRay::Cast(*mNavMesh, filter, polygon, from, to);
    // NavRay gives a value above 1 only for a free way, so exactly 1 still counts as blocked.
    if (ray.reached > 1)
    {
        hitpoint = end;
        return 1;
    }
    // With 0.25 of a way of 8 metres free, the hit is 2 metres from the start. Its height is then
    // taken from the last polygon crossed; if there was none, the hit is the start itself.
    vec3 hit = from + (to - from) * ray.reached;
    if (ray.polygon && dtStatusFailed(mNavQuery->getPolyHeight(ray.polygon, &hit.x, &hit.y)))
        hit.y = 0;
    hitpoint = Vector3DetourToVarne(hit);
    return 0;
}

float ZoDetourMan::RaycastDistance(IDetourSender* sender, const vec3& start, const vec3& dir)
{
    vec3 hit;
    // The condition runs first and fills `hit`. The distance covers all three axes, so the
    // difference between the height of `start` and that of the hit counts as well.
    return Raycast(sender, start, start + dir * 10.0f, hit) < 0 ? 0 : glm::distance(start, hit);
}
