#include "tools/pack/navmesh.h"

#include "world/geometry/convexdata.h"
#include "world/navigation/zodetourman.h"
#include "world/terrain/zoterrain.h"
#include "world/zocollision.h"

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

using engine::vec3;

namespace
{

// The character, and how finely the map is looked at; all in metres.
constexpr float WALKER_HEIGHT = 1.8f, WALKER_RADIUS = 0.4f;
constexpr float CELL = 0.25f, CELL_HEIGHT = 0.1f;
constexpr int HEIGHT = static_cast<int>(WALKER_HEIGHT / CELL_HEIGHT + 0.5f);
constexpr int RADIUS = static_cast<int>(WALKER_RADIUS / CELL + 0.99f);
constexpr int STEP = static_cast<int>(ZoCollision::MOVE_STEP_HEIGHT / CELL_HEIGHT + 0.01f);
// What one tile can hold.
constexpr int LONGEST_SIDE = 1024, GREATEST_RISE = 800;
static_assert(GREATEST_RISE / CELL_HEIGHT < RC_SPAN_MAX_HEIGHT);

template <class T, void (*Release)(T*)>
struct Releaser
{
    void operator()(T* object) const { Release(object); }
};
template <class T, void (*Release)(T*)>
using Owned = std::unique_ptr<T, Releaser<T, Release>>;

void Need(bool done)
{
    if (!done)
        throw std::runtime_error("the navigation mesh can't be built");
}

/// The builder's x is the map's z, and its z the map's x.
class Builder
{
public:
    Builder(ZoTerrain& terrain, std::span<const engine::Ref<ConvexData>> hulls) : mTerrain(terrain), mHulls(hulls)
    {
        const engine::Rect& area = terrain.TerrainRect();
        mMins = {area.y, 0, area.x};
        mMaxs = {area.Top(), 0, area.Right()};
        for (float height : terrain.CollideHMap().HeightMap())
            Enclose(height);
        for (const auto& hull : hulls)
            Enclose(hull->GetAABB().Mins().y), Enclose(hull->GetAABB().Maxs().y);
        mMins.y -= 1;
        mMaxs.y += WALKER_HEIGHT + 1;
        if (!glm::all(glm::lessThanEqual(mMaxs - mMins, vec3(LONGEST_SIDE, GREATEST_RISE, LONGEST_SIDE))))
            throw std::runtime_error("a map is at most " + std::to_string(LONGEST_SIDE) + " m wide and " +
                                     std::to_string(GREATEST_RISE) + " m high, its solids included");
    }

    std::string Build()
    {
        FillColumns();
        FindFloors();
        MakePolygons();
        return MakeFile();
    }

private:
    void Enclose(float height)
    {
        mMins.y = std::min(mMins.y, height);
        mMaxs.y = std::max(mMaxs.y, height);
    }

    /// What stands in the way, column by column.
    void FillColumns()
    {
        int width = 0, depth = 0;
        rcCalcGridSize(&mMins.x, &mMaxs.x, CELL, &width, &depth);
        Need(rcCreateHeightfield(&mContext, *mSolid, width, depth, &mMins.x, &mMaxs.x, CELL, CELL_HEIGHT));
        for (int row = 0; row < depth; ++row)
            for (int column = 0; column < width; ++column)
            {
                const vec3 middle(mMins.z + CELL * (static_cast<float>(row) + 0.5f), 0,
                                  mMins.x + CELL * (static_cast<float>(column) + 0.5f));
                vec3 normal;
                const float ground = mTerrain.GetPosHeight(middle, normal);
                Fill(column, row, mMins.y, ground, normal);
                for (const auto& hull : mHulls)
                    FillHull(column, row, middle, *hull);
            }
    }

    void FillHull(int column, int row, const vec3& middle, const ConvexData& hull)
    {
        float low = mMins.y, high = mMaxs.y;
        vec3 top(0);
        for (const CovFace& face : hull.Faces())
        {
            const float distance = face.Dist2Plane(middle), rise = face.Normal().y;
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
        if (low < high)
            Fill(column, row, low, high, top);
    }

    void Fill(int column, int row, float low, float high, const vec3& top)
    {
        const auto steps = [&](float height) { return (height - mMins.y) / CELL_HEIGHT; };
        const auto from = static_cast<unsigned short>(std::max(std::floor(steps(low)), 0.0f));
        const auto to = static_cast<unsigned short>(std::max(std::round(steps(high)), from + 1.0f));
        const unsigned char area = top.y > ZoCollision::STAY_SLOP_MIN_Y ? RC_WALKABLE_AREA : RC_NULL_AREA;
        Need(rcAddSpan(&mContext, *mSolid, column, row, from, to, area, 1));
    }

    void FindFloors()
    {
        rcFilterLowHangingWalkableObstacles(&mContext, STEP, *mSolid);
        rcFilterLedgeSpans(&mContext, HEIGHT, STEP, *mSolid);
        rcFilterWalkableLowHeightSpans(&mContext, HEIGHT, *mSolid);
        Need(rcBuildCompactHeightfield(&mContext, HEIGHT, STEP, *mSolid, *mFloors) &&
             rcErodeWalkableArea(&mContext, RADIUS, *mFloors) && rcBuildDistanceField(&mContext, *mFloors) &&
             rcBuildRegions(&mContext, *mFloors, 0, 64, 400));
    }

    void MakePolygons()
    {
        Need(rcBuildContours(&mContext, *mFloors, 1.3f, 48, *mOutlines) &&
             rcBuildPolyMesh(&mContext, *mOutlines, DT_VERTS_PER_POLYGON, *mPolygons) && mPolygons->npolys > 0 &&
             rcBuildPolyMeshDetail(&mContext, *mPolygons, *mFloors, CELL * 6, CELL_HEIGHT, *mDetail));
        std::fill_n(mPolygons->areas, mPolygons->npolys, ZoDetourMan::SAMPLE_POLYAREA_GROUND);
        std::fill_n(mPolygons->flags, mPolygons->npolys, ZoDetourMan::SAMPLE_POLYFLAGS_WALK);
    }

    /// One tile, in the order in which the game reads it.
    std::string MakeFile()
    {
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
        params.walkableHeight = WALKER_HEIGHT;
        params.walkableRadius = WALKER_RADIUS;
        params.walkableClimb = ZoCollision::MOVE_STEP_HEIGHT;
        std::copy_n(mPolygons->bmin, 3, params.bmin);
        std::copy_n(mPolygons->bmax, 3, params.bmax);
        params.cs = CELL;
        params.ch = CELL_HEIGHT;
        params.buildBvTree = true;
        unsigned char* data = nullptr;
        int size = 0;
        Need(dtCreateNavMeshData(&params, &data, &size));

        const std::string tile(reinterpret_cast<const char*>(data), static_cast<std::size_t>(size));

        // The library says under which number the tile will stand.
        const dtNavMeshParams set{
            {mMins.x, mMins.y, mMins.z}, mMaxs.x - mMins.x, mMaxs.z - mMins.z, 1, params.polyCount};
        dtNavMesh mesh;
        dtTileRef place = 0;
        Need(dtStatusSucceed(mesh.init(&set)) &&
             dtStatusSucceed(mesh.addTile(data, size, DT_TILE_FREE_DATA, 0, &place)));

        std::string file;
        const auto add = [&](const auto& value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
        for (std::int32_t value : {0x4D534554, 1, 1}) // mark, version, number of tiles
            add(value);
        add(set);
        add(place);
        add(size);
        return file + tile;
    }

    ZoTerrain& mTerrain;
    std::span<const engine::Ref<ConvexData>> mHulls;
    vec3 mMins, mMaxs;

    rcContext mContext{false};
    Owned<rcHeightfield, rcFreeHeightField> mSolid{rcAllocHeightfield()};
    Owned<rcCompactHeightfield, rcFreeCompactHeightfield> mFloors{rcAllocCompactHeightfield()};
    Owned<rcContourSet, rcFreeContourSet> mOutlines{rcAllocContourSet()};
    Owned<rcPolyMesh, rcFreePolyMesh> mPolygons{rcAllocPolyMesh()};
    Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> mDetail{rcAllocPolyMeshDetail()};
};

} // namespace

std::string BuildNavMesh(ZoTerrain& terrain, std::span<const engine::Ref<ConvexData>> hulls)
{
    return Builder(terrain, hulls).Build();
}
