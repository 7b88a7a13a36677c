#pragma once

#include "engine/core/counted.h"
#include "world/debug/zodebugmeshrender.h"
#include "world/terrain/zoblockcachedata.h"
#include "world/terrain/zocollidehmap.h"

#include <map>
#include <memory>
#include <vector>

class ZoRayTrace;

/// The grid of a terrain as its height map takes it over.
struct ZoTerrainConfig
{
    std::int32_t TotalGridRow = 0, TotalGridCol = 0;
    float BlockSize = 0, GridSize = 0;
    float HeightMin = 0, HeightMax = 0;
};

/// The ground of a scene, around the origin. The height map answers what lies under a position. Rays walk through
/// square blocks, counted from the north-west one.
class ZoTerrain : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    ZoTerrain();
    ~ZoTerrain() override;

    /// False, and the earlier ground, for damaged data.
    bool Load(ZoBinaryFile* file);
    void Load(float terrainwidth, float terrainlength, float blocksize, float gridsize);
    void UnLoad();

    /// Off the ground the height is 0 and the normal points up.
    float GetPosHeight(const vec3& pos, vec3& normal);
    /// True for a hit from above; the result takes it only when it is nearer than what it has.
    bool RayTraceTerrain(const vec3& vStart, const vec3& vVel, float fTime, ZoRayTrace& trace);
    // Its steps, for the ray at hand.
    bool RayTraceInBlocks();
    /// Goes to the first block; false when the ray passes the terrain by.
    bool InitBlock2DDA();
    bool RayTraceInBlock(int row, int column, int blockindex);

    ZoCollideHMap& CollideHMap() { return mCollideMap; }
    ZoTerrainRaytrace& TerrainRayTrace() { return mRayTraceInfo; }
    const engine::Rect& TerrainRect() const { return mRcTerrain; } // y and height are z
    float BlockSize() const { return mBlockSize; }
    float GridSize() const { return mGridSize; }
    int BlockXNum() const { return mBlockXNum; }
    int BlockZNum() const { return mBlockZNum; }
    int BlockGrid() const { return mBlockGrid; } // cells along a block's side

    int GetBlockCount() const;
    bool IsBlockValid(int blockindex) const;
    /// Level at height 0, or made so again.
    ZoBlockCacheData* CreateBlockData(int blockindex);
    /// None where there is no block.
    ZoBlockCacheData* GetBlockData(int blockindex) const;
    /// Its least x and z.
    engine::vec2 GetBlockOffset(int blockindex) const;

    // Edges count as inside.
    bool IsXPosValid(float x) const;
    bool IsZPosValid(float z) const;
    bool IsTerrainPosValid(float x, float z) const;
    /// Of the vertex that stands exactly there; false without one.
    bool GetTerrainPos(float x, float z, int& blockindex, int& vertindex, vec3& pos) const;
    ZoTerrainConfig CreateCurTerrainConfig() const;

    // Show the grid around a place in the running scene. It is drawn anew when the place changes.
    const engine::Ref<ZoTerrainDebugParam>& DebugParam() const { return mDebugParam; }
    void DebugParam(const engine::Ref<ZoTerrainDebugParam>& value);
    void DebugColliderLine(bool debug, const vec3& pos);
    void DebugDrawColliderLine(const vec3& pos, float size);
    void DebugDestroyColliderLine(bool bdestroy);
    /// The drawing of that number, or a new one at the end.
    ZoDebugMeshRender* GetColTempData(int index);
    void Update();

    // Shapes that lie on the ground. Lengths go from the middle to a side.
    /// Clockwise from the north-west corner, back to it.
    std::vector<vec3> GetRectPointLstOnTerrain(const vec3& pos, float length, float width);
    /// A square, cut to the terrain. False when nothing is left.
    bool GetTerrainMesh(const vec3& pos, float size, std::vector<vec3>& vlist, std::vector<std::uint32_t>& trilist,
                        std::vector<engine::vec2>& uvlist);
    /// Shows that square.
    void CreateFilterMesh(const vec3& pos, float size);
    /// The vertices around a place, by the blocks that have them.
    std::map<int, std::vector<engine::vec2>> GetSelectVertexDic(const vec3& pos, float radius) const;
    /// As seen from above.
    static bool IsPosInList(const std::vector<vec3>& points, const vec3& pos);
    /// North to south, then west to east: -1 when the first comes first, else 1.
    static int SortPosRect(const vec3& a, const vec3& b);

private:
    void FillBlock(ZoBlockCacheData& block);
    float GroundAt(float x, float z);
    /// Columns between two x, or rows between two z, of the terrain's vertices.
    struct Span
    {
        int first, last;
    };
    Span ColumnsBetween(float west, float east) const;
    Span RowsBetween(float north, float south) const;
    float XOf(int column) const { return mRcTerrain.x + mGridSize * static_cast<float>(column); }
    float ZOf(int row) const { return mRcTerrain.Top() - mGridSize * static_cast<float>(row); }

    float mBlockSize = 0, mGridSize = 0;
    int mBlockXNum = 0, mBlockZNum = 0, mBlockGrid = 0;
    engine::Rect mRcTerrain;
    std::vector<std::unique_ptr<ZoBlockCacheData>> mBlocks; // more than are in use after a larger map
    ZoCollideHMap mCollideMap{*this};
    ZoTwoDDDA mBlock2DDA;
    ZoTerrainRaytrace mRayTraceInfo;

    engine::Ref<ZoTerrainDebugParam> mDebugParam = engine::Make<ZoTerrainDebugParam>();
    vec3 mDebugOldPos{0};
    std::vector<engine::Ref<ZoDebugMeshRender>> mLineData;
    engine::Ref<engine::Node> mDebugMesh;
};
