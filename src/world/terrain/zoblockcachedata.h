#pragma once

#include "engine/core/counted.h"
#include "world/geometry/aabb.h"
#include "world/terrain/zotwoddda.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine
{
class MeshFilter;
}
class ZoTerrain;

/// A ray through the terrain, and its hit.
struct ZoTerrainRaytrace
{
    engine::vec3 vStart{0}, vEnd{0}, vDelta{0};
    engine::vec3 vNormal{0};
    float fFraction = 1; // of the delta
};

/// For tools.
struct VertTerrain
{
    engine::vec3 Pos{0}, Normal{0};
};

/// A square block of the terrain with the heights of its vertices, row by row from its north-west corner. It finds
/// where a ray meets its ground.
class ZoBlockCacheData : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    ZoBlockCacheData(int index, ZoTerrain& parent);
    ~ZoBlockCacheData();

    int Index() const { return mIndex; }
    float GridSize() const { return mGridSize; }
    int BlockGrid() const { return mBlockGrid; } // cells along a side
    const engine::Rect& BlockRect() const { return mBlockRect; }
    const std::vector<float>& HeightData() const { return mHeightData; }

    /// Level at height 0.
    void Init(float gridsize, int blockgrid, const engine::Rect& blockrect);
    void SetHeight(int vertindex, const vec3& pos);
    void UnLoad();

    bool IsInBlock(float x, float z) const;
    bool IsVertIndexValid(int vertindex) const;
    /// -1 where there is no vertex.
    int GetVertIndexInBlock(float vx, float vz) const;
    // False, and an unchanged position, where there is no vertex.
    bool GetVertPos(const engine::vec2& pos, int& vertindex, vec3& vpos) const;
    bool GetVertPosByIndex(int vertindex, vec3& pos) const;
    bool GetPosByIndex(int index, vec3& pos) const;
    /// Of the mesh.
    bool GetVertNorByPos(float x, float z, int& vertindex, vec3& nor) const;
    /// Changes the block, the mesh's positions and the height map.
    void SetVertPos(int vertindex, const vec3& pos);
    /// The vertices along its edges.
    std::vector<int> GetBorderVertIndexList() const;

    // For the terrain's ray: true for a hit from above, which the ray then holds. An area counts in cells, and its
    // corner shifts the cells that are tested.
    bool RayTraceInGridArea(const engine::Rect& rcGridArea);
    bool RayTraceInGrid(int nx, int nz) const;
    /// Cuts the area to the block and goes to the ray's first cell; false when it passes the block by.
    bool InitGrid2DDA(engine::Rect& rcGrid);

    // For tools: a mesh whose vertices lie in the order of the block's.
    engine::MeshFilter* GetMeshFilter() const;
    void SetMeshFilter(engine::MeshFilter* mf, float offset);
    /// Another block's vertices, raised.
    void Clone(const ZoBlockCacheData& data, float offset);
    void UpdateMesh();
    /// Spreads the texture over the block.
    void RecalocUV();
    void ReCalocLightMapUV(int lmpindex, const engine::vec4& lmpoffset);
    /// Hides it from the builder of the navigation mesh, or shows it.
    void SetMeshFilterNoNavMesh(bool nonavmesh, const std::string& nonavstr);

private:
    bool HasCell(int column, int row) const;
    bool HitsTriangle(const vec3& a, const vec3& b, const vec3& c) const;

    ZoTerrain& mParent;
    ZoTerrainRaytrace& mRay; // the terrain's
    int mIndex;
    float mGridSize = 0;
    int mBlockGrid = 0;
    engine::Rect mBlockRect;
    std::vector<float> mHeightData;
    AABB mAABB; // reaches height 0
    ZoTwoDDDA mGrid2DDA;

    engine::Ref<engine::MeshFilter> mMeshFilter;
    std::vector<vec3> mPos;
};
