/*
 * Builds a navigation mesh from a height map and convex hulls with Recast and Detour, and gives it
 * as one string of bytes. BuildNavMesh measures the map and BuildTiles shares its square tiles
 * among threads. Each Tile fills columns with solid spans, finds the floors on them and turns
 * these into polygons and then Detour data; each step reads what the one before has left in the
 * members, so the order is fixed. At the end the tiles are added to a real dtNavMesh, because the
 * file also holds the references that it gives them.
 */
#include "tools/pack/navmesh.h"

#include "world/geometry/convexdata.h"
#include "world/navigation/zodetourman.h"
#include "world/terrain/zoterrain.h"
#include "world/zocollision.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <future>
#include <memory>
#include <stdexcept>
#include <thread>

using engine::vec3;

namespace
{

// The character, and how finely the map is looked at; all in metres.
constexpr float WALKER_HEIGHT = 1.8f, WALKER_HALF_WIDTH = 0.4f;
constexpr float CELL = 0.15f, CELL_HEIGHT = 0.1f;
// The half rounds to the nearest number of cells: 1.8 / 0.1 gives 18.
constexpr int HEIGHT = static_cast<int>(WALKER_HEIGHT / CELL_HEIGHT + 0.5f);
// Rounds down, so that no step higher than the game allows is taken. The 0.01 keeps a quotient
// that should be whole from falling just below it.
constexpr int STEP = static_cast<int>(ZoCollision::MOVE_STEP_HEIGHT / CELL_HEIGHT + 0.01f);

// In cells. A way keeps the character's half width off walls, besides what the outline of its polygons cuts off.
constexpr float OUTLINE_ERROR = 1.3f;
// 0.4 / 0.15 is 2.67 cells, and 1.3 more make 3.97. The 0.99 rounds that up to 4 cells, or 0.6 m.
constexpr int MARGIN = static_cast<int>(WALKER_HALF_WIDTH / CELL + OUTLINE_ERROR + 0.99f);
// 860 cells of 0.15 m make a tile 129 m wide.
constexpr int TILE = 860;
constexpr int BORDER = MARGIN + 3; // how much of its neighbours a tile looks at

// Further out places are too coarse to walk, and higher up the cells can't be counted.
constexpr int LONGEST_SIDE = 8192, GREATEST_RISE = 800;
// Recast keeps the height of a span in 13 bits. 800 m are 8000 cells, which still fit.
static_assert(GREATEST_RISE / CELL_HEIGHT < RC_SPAN_MAX_HEIGHT);

template <class T, void (*Release)(T*)>
struct Releaser
{
    // Recast objects must go back through the library's own function, not through delete.
    void operator()(T* object) const { Release(object); }
};
template <class T, void (*Release)(T*)>
using Owned = std::unique_ptr<T, Releaser<T, Release>>;

void Need(bool done)
{
    // In a worker thread the exception is kept by its future and thrown again in BuildTiles.
    if (!done)
        throw std::runtime_error("the navigation mesh can't be built");
}

bool IsFloor(const vec3& normal)
{
    // The steeper a face, the smaller the y of its normal; faces that look down have a negative
    // one.
    return normal.y > ZoCollision::STAY_SLOP_MIN_Y;
}

/// The map from which the tiles are made. The mesh's x is the map's z, and its z the map's x.
struct Map
{
    ZoTerrain& terrain;
    std::span<const engine::Ref<ConvexData>> hulls;
    vec3 mins, maxs; // of the mesh

    Map(ZoTerrain& terrain, std::span<const engine::Ref<ConvexData>> hulls) : terrain(terrain), hulls(hulls)
    {
        const engine::Rect& area = terrain.TerrainRect();
        // The rectangle's y is the map's z and so the mesh's x; the swap is made here and undone
        // in Tile::Middle.
        mins = {area.y, 0, area.x};
        maxs = {area.Top(), 0, area.Right()};
        const auto enclose = [&](float height)
        {
            mins.y = std::min(mins.y, height);
            maxs.y = std::max(maxs.y, height);
        };
        std::ranges::for_each(terrain.CollideHMap().HeightMap(), enclose);
        for (const auto& hull : hulls)
        {
            enclose(hull->GetAABB().Mins().y);
            enclose(hull->GetAABB().Maxs().y);
        }
        // Even the lowest ground gets a column 10 cells thick below it, and the highest floor
        // keeps room for a walker above it.
        mins.y -= 1;
        maxs.y += WALKER_HEIGHT + 1;
        // All three sides are compared at once. A side that is not a number is refused too, since
        // comparisons with it are false.
        if (!glm::all(glm::lessThanEqual(maxs - mins, vec3(LONGEST_SIDE, GREATEST_RISE, LONGEST_SIDE))))
            throw std::runtime_error("a map is at most " + std::to_string(LONGEST_SIDE) + " m wide and " +
                                     std::to_string(GREATEST_RISE) + " m high, its solids included");
    }

    // A rest of a cell counts as a whole one: 100 m are 666.7 cells and give 667.
    int Columns() const { return static_cast<int>(std::ceil((maxs.x - mins.x) / CELL)); }
    int Rows() const { return static_cast<int>(std::ceil((maxs.z - mins.z) / CELL)); }
};

/// A square of the mesh with TILE cells on each side, or fewer at the end of the map.
class Tile
{
public:
    // With 1000 columns, tile 1 has the 140 that tile 0 leaves, and 14 for the two borders. Its
    // lower corner lies 7 cells before its own first cell, so that it sees the edges of its
    // neighbour's floors.
    Tile(const Map& map, int x, int z)
        : mMap(map), mX(x), mZ(z), mWidth(std::min(map.Columns() - x * TILE, TILE) + 2 * BORDER),
          mDepth(std::min(map.Rows() - z * TILE, TILE) + 2 * BORDER),
          mMins(map.mins + vec3(x * TILE - BORDER, 0, z * TILE - BORDER) * CELL),
          mMaxs(mMins.x + static_cast<float>(mWidth) * CELL, map.maxs.y, mMins.z + static_cast<float>(mDepth) * CELL)
    {
    }

    /// The tile as the game reads it; empty when nobody can stand there.
    std::string Build()
    {
        FillColumns();
        FindFloors();
        // BuildTiles drops the tiles that come back empty.
        return MakePolygons() ? MakeData() : "";
    }

private:
    /// Marks the cells in which something stands, column by column.
    void FillColumns()
    {
        Need(rcCreateHeightfield(&mContext, *mSolid, mWidth, mDepth, &mMins.x, &mMaxs.x, CELL, CELL_HEIGHT));
        const engine::Rect& area = mMap.terrain.TerrainRect();
        for (int row = 0; row < mDepth; ++row)
            for (int column = 0; column < mWidth; ++column)
            {
                const vec3 middle = Middle(column, row);
                // Border cells beyond the terrain get no ground, so floors end at the edge of the
                // map.
                if (middle.x < area.x || middle.x > area.Right() || middle.z < area.y || middle.z > area.Top())
                    continue;
                vec3 normal;
                const float ground = mMap.terrain.GetPosHeight(middle, normal);
                // The ground is solid from the bottom of the tile up to its surface.
                Fill(column, row, mMins.y, ground, normal);
            }
        for (const auto& hull : mMap.hulls)
            FillHull(*hull);
    }

    /// The middle of a column, on the map.
    vec3 Middle(int column, int row) const
    {
        // Rows run along the map's x and columns along its z. The height of 0 matters to FillHull,
        // which measures from there.
        return {mMins.z + CELL * (static_cast<float>(row) + 0.5f), 0,
                mMins.x + CELL * (static_cast<float>(column) + 0.5f)};
    }

    void FillHull(const ConvexData& hull)
    {
        const vec3 mins = hull.GetAABB().Mins(), maxs = hull.GetAABB().Maxs();
        // Clamping comes before the cast, so that a hull far outside the tile gives an empty range
        // and not a number too great for an int.
        const auto cell = [](float way, int count)
        { return static_cast<int>(std::clamp(way / CELL, 0.0f, static_cast<float>(count))); };
        // The added cell makes the end exclusive: a hull from 0.2 to 0.4 m starts at cell 1 and
        // ends before cell 3, so cells 1 and 2 are looked at.
        for (int row = cell(mins.x - mMins.z, mDepth); row < cell(maxs.x - mMins.z + CELL, mDepth); ++row)
            for (int column = cell(mins.z - mMins.x, mWidth); column < cell(maxs.z - mMins.x + CELL, mWidth); ++column)
                FillHull(column, row, hull);
    }

    void FillHull(int column, int row, const ConvexData& hull)
    {
        // Follows the upright line through the middle of the cell. Faces that look down raise its
        // lower end, faces that look up cut its upper end, and what remains between them is inside
        // the hull.
        const vec3 middle = Middle(column, row);
        float low = mMins.y, high = mMaxs.y;
        vec3 top(0);
        for (const CovFace& face : hull.Faces())
        {
            // A cell is full when a wall only reaches into it, but not when one merely touches it.
            const vec3 normal = glm::abs(face.Normal());
            // For a wall that faces straight along x this is 0.0735 m, just under half a cell.
            // Floors get none, so that their height is exact at the middle.
            const float reach = IsFloor(face.Normal()) ? 0 : (normal.x + normal.z) * CELL * 0.49f;
            // The distance is measured at height 0 and grows by `rise` for each metre up, so the
            // plane is met at -distance / rise. A flat top at 2 m has distance -2 and rise 1,
            // which gives 2.
            const float distance = face.Dist2Plane(middle) - reach, rise = face.Normal().y;
            // An upright face is never met by the line, and dividing by its rise would give
            // nonsense; the line is wholly on one side of it.
            if (std::abs(rise) < 1e-5f)
            {
                if (distance > 0)
                    return;
            }
            else if (const float height = -distance / rise; rise < 0)
                low = std::max(low, height);
            else if (height < high)
                high = height, top = face.Normal();
        }
        // When the ends have crossed, the line misses the hull.
        if (low < high)
            Fill(column, row, low, high, top);
    }

    void Fill(int column, int row, float low, float high, const vec3& top)
    {
        const auto steps = [&](float height) { return (height - mMins.y) / CELL_HEIGHT; };
        // Clamped at 0, since a hull may reach below the tile and a negative number has no place
        // in an unsigned one.
        const auto from = static_cast<unsigned short>(std::max(std::floor(steps(low)), 0.0f));
        // A thin plate still fills one cell: from 1.02 to 1.04 m above the bottom gives 10 and 10,
        // which becomes 10 and 11.
        const auto to = static_cast<unsigned short>(std::max(std::round(steps(high)), from + 1.0f));
        // Steep tops are entered as well: nobody can stand on them, but they still block the way.
        const unsigned char area = IsFloor(top) ? RC_WALKABLE_AREA : RC_NULL_AREA;
        // The 1 lets a span stay walkable when it is merged with another whose top is at most one
        // cell higher or lower.
        Need(rcAddSpan(&mContext, *mSolid, column, row, from, to, area, 1));
    }

    void FindFloors()
    {
        // The first filter makes low obstacles walkable again, so it runs before the two that take
        // floors away, for a drop beside them or for too little room above.
        rcFilterLowHangingWalkableObstacles(&mContext, STEP, *mSolid);
        rcFilterLedgeSpans(&mContext, HEIGHT, STEP, *mSolid);
        rcFilterWalkableLowHeightSpans(&mContext, HEIGHT, *mSolid);
        Need(rcBuildCompactHeightfield(&mContext, HEIGHT, STEP, *mSolid, *mFloors));
        // Each pass takes one cell from both sides. After all passes along x and then along z, a
        // cell is left only if the whole square of 9 by 9 cells around it was open.
        for (int i = 0; i < MARGIN; ++i)
            KeepOffEdges(0);
        for (int i = 0; i < MARGIN; ++i)
            KeepOffEdges(1);
        // Regions grow from the distance field, so it comes first. Islands under 64 cells, about
        // 1.4 square metres, are dropped, and regions under 400 are merged into others where
        // possible. The border gets no region and therefore no polygons.
        Need(rcBuildDistanceField(&mContext, *mFloors) && rcBuildRegions(&mContext, *mFloors, BORDER, 64, 400));
    }

    /// Takes away the outermost cells of all floors along x or z. The library's own way makes the margin round, but the
    /// character's box is square whichever way it turns, and so its corners would get stuck.
    void KeepOffEdges(int axis)
    {
        // Each pass judges by the areas as they were before it. Without the copy, a cell just
        // taken away would take its neighbour with it, and so on across the whole floor.
        const std::vector<unsigned char> areas(mFloors->areas, mFloors->areas + mFloors->spanCount);
        const auto isOpen = [&](int column, int row, const rcCompactSpan& span, int direction)
        {
            const int floor = rcGetCon(span, direction);
            if (floor == RC_NOT_CONNECTED)
                return false;
            const int x = column + rcGetDirOffsetX(direction), z = row + rcGetDirOffsetY(direction);
            // The connection is the number of the span within the neighbour's column, so the
            // column's first index is added.
            return areas[mFloors->cells[x + z * mWidth].index + static_cast<unsigned>(floor)] != RC_NULL_AREA;
        };
        for (int row = 0; row < mDepth; ++row)
            for (int column = 0; column < mWidth; ++column)
            {
                const rcCompactCell& cell = mFloors->cells[column + row * mWidth];
                // Directions 0 and 2 are the two sides along x, 1 and 3 those along z; a cell
                // stays only when both sides are open.
                for (unsigned i = cell.index, end = i + cell.count; i < end; ++i)
                    if (!isOpen(column, row, mFloors->spans[i], axis) ||
                        !isOpen(column, row, mFloors->spans[i], axis + 2))
                        mFloors->areas[i] = RC_NULL_AREA;
            }
    }

    bool MakePolygons()
    {
        // The 0 leaves long edges whole.
        Need(rcBuildContours(&mContext, *mFloors, OUTLINE_ERROR, 0, *mOutlines) &&
             rcBuildPolyMesh(&mContext, *mOutlines, DT_VERTS_PER_POLYGON, *mPolygons));
        if (mPolygons->npolys == 0)
            return false;
        // Heights are sampled every 12 cells, 1.8 m, and may be off by 2 cell heights, 0.2 m.
        Need(rcBuildPolyMeshDetail(&mContext, *mPolygons, *mFloors, CELL * 12, CELL_HEIGHT * 2, *mDetail));
        // The game's own area and flag take the place of Recast's area numbers and of the flags
        // that Recast leaves for the caller to fill.
        std::fill_n(mPolygons->areas, mPolygons->npolys, ZoDetourMan::SAMPLE_POLYAREA_GROUND);
        std::fill_n(mPolygons->flags, mPolygons->npolys, ZoDetourMan::SAMPLE_POLYFLAGS_WALK);
        return true;
    }

    std::string MakeData()
    {
        // Whatever is not set below stays zero, so there are no links between places apart from
        // the polygons themselves.
        dtNavMeshCreateParams params{};
        params.verts = mPolygons->verts;
        params.vertCount = mPolygons->nverts;
        params.polys = mPolygons->polys;
        params.polyAreas = mPolygons->areas;
        params.polyFlags = mPolygons->flags;
        params.polyCount = mPolygons->npolys;
        params.nvp = mPolygons->nvp;
        params.detailMeshes = mDetail->meshes;
        params.detailVerts = mDetail->verts;
        params.detailVertsCount = mDetail->nverts;
        params.detailTris = mDetail->tris;
        params.detailTriCount = mDetail->ntris;
        params.tileX = mX;
        params.tileY = mZ;
        // These three are in metres, unlike HEIGHT, MARGIN and STEP, which count cells.
        params.walkableHeight = WALKER_HEIGHT;
        params.walkableRadius = WALKER_HALF_WIDTH;
        params.walkableClimb = ZoCollision::MOVE_STEP_HEIGHT;
        // These bounds come from the polygon mesh, where the border is already taken off, unlike
        // in mMins and mMaxs.
        std::copy_n(mPolygons->bmin, 3, params.bmin);
        std::copy_n(mPolygons->bmax, 3, params.bmax);
        params.cs = CELL;
        params.ch = CELL_HEIGHT;
        params.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        Need(dtCreateNavMeshData(&params, &data, &size));
        // The bytes are copied before the library's own memory is given back.
        std::string bytes(reinterpret_cast<const char*>(data), static_cast<std::size_t>(size));
        dtFree(data);
        return bytes;
    }

    const Map& mMap;
    int mX, mZ;
    // These must stay declared before mMins and mMaxs, since members are initialised in this order
    // and mMaxs is computed from them.
    int mWidth, mDepth;
    vec3 mMins, mMaxs; // with the border

    // Switches off the library's log and timers.
    rcContext mContext{false};
    Owned<rcHeightfield, rcFreeHeightField> mSolid{rcAllocHeightfield()};
    Owned<rcCompactHeightfield, rcFreeCompactHeightfield> mFloors{rcAllocCompactHeightfield()};
    Owned<rcContourSet, rcFreeContourSet> mOutlines{rcAllocContourSet()};
    Owned<rcPolyMesh, rcFreePolyMesh> mPolygons{rcAllocPolyMesh()};
    Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> mDetail{rcAllocPolyMeshDetail()};
};

/// Makes all tiles and leaves out the empty ones. All processors share the work.
std::vector<std::string> BuildTiles(const Map& map)
{
    // Both divisions round up: 1000 columns need (1000 + 859) / 860 = 2 tiles.
    const int across = (map.Columns() + TILE - 1) / TILE, count = across * ((map.Rows() + TILE - 1) / TILE);
    std::vector<std::string> tiles(static_cast<std::size_t>(count));
    std::atomic<int> next = 0;
    const auto work = [&]
    {
        // Each number goes to one thread only, and each thread writes only the places of its
        // numbers in a vector that no longer grows, so no lock is needed. The terrain and the
        // hulls are read by all threads at once.
        for (int i = next++; i < count; i = next++)
            tiles[static_cast<std::size_t>(i)] = Tile(map, i % across, i / across).Build();
    };
    // Declared after what the threads use: the futures of std::async wait when they are destroyed,
    // so when one worker fails, the others end before `tiles` and `next` are gone.
    std::vector<std::future<void>> workers;
    // The number of processors may be given as 0 when it is not known.
    for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
        workers.push_back(std::async(std::launch::async, work));
    for (std::future<void>& worker : workers)
        worker.get();
    // The gaps may close, since each tile carries its own x and y in its header.
    std::erase(tiles, "");
    return tiles;
}

} // namespace

std::string BuildNavMesh(ZoTerrain& terrain, std::span<const engine::Ref<ConvexData>> hulls)
{
    const Map map(terrain, hulls);
    const std::vector<std::string> tiles = BuildTiles(map);
    int mostPolygons = 0;
    // Detour's data begins with its header, from which the size of the largest tile is taken; the
    // mesh needs this limit before any tile is added.
    for (const std::string& tile : tiles)
        mostPolygons = std::max(mostPolygons, reinterpret_cast<const dtMeshHeader*>(tile.data())->polyCount);
    const dtNavMeshParams params{
        {map.mins.x, map.mins.y, map.mins.z}, TILE * CELL, TILE * CELL, static_cast<int>(tiles.size()), mostPolygons};
    dtNavMesh mesh;
    // A map on which nobody can stand has no tiles and is refused here.
    Need(!tiles.empty() && dtStatusSucceed(mesh.init(&params)));

    std::string file;
    const auto add = [&](const auto& value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
    // The file is the mark, the version, the number of tiles and the parameters, then for each
    // tile its reference, its size and its bytes. All numbers are written as they lie in memory.
    add(std::int32_t{0x4D534554}); // its mark
    add(std::int32_t{1});          // and version
    add(params.maxTiles);
    add(params);
    for (const std::string& tile : tiles)
    {
        // The library says under which number the tile will stand.
        const int size = static_cast<int>(tile.size());
        // The mesh frees this copy with dtFree, so it must come from dtAlloc. It also writes links
        // into it, while the file gets the tile as it was made.
        auto* own = static_cast<unsigned char*>(dtAlloc(tile.size(), DT_ALLOC_PERM));
        std::ranges::copy(tile, own);
        dtTileRef place = 0;
        Need(dtStatusSucceed(mesh.addTile(own, size, DT_TILE_FREE_DATA, 0, &place)));
        add(place);
        add(size);
        file += tile;
    }
    return file;
}
