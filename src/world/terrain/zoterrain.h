#pragma once

#include "engine/core/counted.h"
#include "world/debug/zodebugmeshrender.h"
#include "world/terrain/zoblockcachedata.h"
#include "world/terrain/zocollidehmap.h"

#include <map>
#include <memory>
#include <vector>

class ZoRayTrace;

/// The sizes of a terrain, from which its height map is made.
struct ZoTerrainConfig
{
    std::int32_t TotalGridRow = 0, TotalGridCol = 0;
    float BlockSize = 0, GridSize = 0;
    float HeightMin = 0, HeightMax = 0;
};

/// The ground of a scene, around the origin. Its height map answers what lies under a position. For rays it is divided
/// into square blocks, numbered row by row from the north-west corner.
class ZoTerrain : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    ZoTerrain();
    ~ZoTerrain() override;

    /// Loads the ground from a file. False, and the earlier ground stays, for damaged data.
    bool Load(ZoBinaryFile* file);
    /// Sets the sizes in metres and empties the blocks. The height map stays as it is.
    void Load(float terrainwidth, float terrainlength, float blocksize, float gridsize);
    void UnLoad();

    /// The height of the ground below or above a position, and its normal. Outside the terrain the height is 0 and the
    /// normal points up.
    float GetPosHeight(const vec3& pos, vec3& normal);
    /// Sends a ray from vStart to vStart + vVel * fTime. True when it hits the ground from above; `trace` takes the hit
    /// only when it is nearer than the one that it holds.
    bool RayTraceTerrain(const vec3& vStart, const vec3& vVel, float fTime, ZoRayTrace& trace);
    // The steps of RayTraceTerrain, for the current ray.
    bool RayTraceInBlocks();
    /// Goes to the first block under the ray. False when the ray misses the terrain.
    bool InitBlock2DDA();
    bool RayTraceInBlock(int row, int column, int blockindex);

    ZoCollideHMap& CollideHMap() { return mCollideMap; }
    ZoTerrainRaytrace& TerrainRayTrace() { return mRayTraceInfo; }
    const engine::Rect& TerrainRect() const { return mRcTerrain; } // its y and height are along z
    float BlockSize() const { return mBlockSize; }
    float GridSize() const { return mGridSize; }
    int BlockXNum() const { return mBlockXNum; }
    int BlockZNum() const { return mBlockZNum; }
    int BlockGrid() const { return mBlockGrid; } // the number of cells along the side of a block

    int GetBlockCount() const;
    bool IsBlockValid(int blockindex) const;
    /// Makes a block, or makes it anew, level at height 0. Null when the terrain has no such block.
    ZoBlockCacheData* CreateBlockData(int blockindex);
    /// The block with this number; null when there is none.
    ZoBlockCacheData* GetBlockData(int blockindex) const;
    /// The least x and z of a block.
    engine::vec2 GetBlockOffset(int blockindex) const;

    // A position on an edge counts as inside.
    bool IsXPosValid(float x) const;
    bool IsZPosValid(float z) const;
    bool IsTerrainPosValid(float x, float z) const;
    /// Finds the vertex that stands exactly at x and z. False when there is none.
    bool GetTerrainPos(float x, float z, int& blockindex, int& vertindex, vec3& pos) const;
    ZoTerrainConfig CreateCurTerrainConfig() const;

    // These show the grid around a place in the running scene. It is drawn anew when the place changes.
    const engine::Ref<ZoTerrainDebugParam>& DebugParam() const { return mDebugParam; }
    void DebugParam(const engine::Ref<ZoTerrainDebugParam>& value);
    void DebugColliderLine(bool debug, const vec3& pos);
    void DebugDrawColliderLine(const vec3& pos, float size);
    void DebugDestroyColliderLine(bool bdestroy);
    /// The drawing of the line with this number. A number beyond the last one makes a new line.
    ZoDebugMeshRender* GetColTempData(int index);
    void Update();

    // Shapes that lie on the ground. Length, width and size go from the middle to a side.
    /// The outline of a rectangle, as a line over the ground: clockwise from the north-west corner and back to it.
    std::vector<vec3> GetRectPointLstOnTerrain(const vec3& pos, float length, float width);
    /// The ground of a square as a mesh, cut to the terrain. False when nothing is left.
    bool GetTerrainMesh(const vec3& pos, float size, std::vector<vec3>& vlist, std::vector<std::uint32_t>& trilist,
                        std::vector<engine::vec2>& uvlist);
    /// Shows the mesh of such a square in the running scene.
    void CreateFilterMesh(const vec3& pos, float size);
    /// All vertices within a radius, as x and z, listed by the number of their block. A vertex on a border is listed in
    /// each of its blocks.
    std::map<int, std::vector<engine::vec2>> GetSelectVertexDic(const vec3& pos, float radius) const;
    /// Whether the list has a point with the same x and z.
    static bool IsPosInList(const std::vector<vec3>& points, const vec3& pos);
    /// For sorting from north to south, then from west to east: -1 when `a` comes first, otherwise 1.
    static int SortPosRect(const vec3& a, const vec3& b);

private:
    void FillBlock(ZoBlockCacheData& block);
    float GroundAt(float x, float z);
    /// The columns between two x, or rows between two z, of the terrain's vertices.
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
    std::vector<std::unique_ptr<ZoBlockCacheData>> mBlocks; // after a larger map there are more than are in use
    ZoCollideHMap mCollideMap{*this};
    ZoTwoDDDA mBlock2DDA;
    ZoTerrainRaytrace mRayTraceInfo;

    engine::Ref<ZoTerrainDebugParam> mDebugParam = engine::Make<ZoTerrainDebugParam>();
    vec3 mDebugOldPos{0};
    std::vector<engine::Ref<ZoDebugMeshRender>> mLineData;
    engine::Ref<engine::Node> mDebugMesh;
};
