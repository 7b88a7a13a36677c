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

/// A ray through the terrain, and where it hits.
struct ZoTerrainRaytrace
{
    engine::vec3 vStart{0}, vEnd{0}, vDelta{0};
    engine::vec3 vNormal{0};
    float fFraction = 1; // how much of the way is done at the hit, from 0 to 1
};

/// A vertex of the terrain. Only tools use it.
struct VertTerrain
{
    engine::vec3 Pos{0}, Normal{0};
};

/// A square block of the terrain with the heights of its vertices, row by row from its north-west corner. It finds
/// where a ray meets the ground in the block.
class ZoBlockCacheData : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    ZoBlockCacheData(int index, ZoTerrain& parent);
    ~ZoBlockCacheData();

    int Index() const { return mIndex; }
    float GridSize() const { return mGridSize; }
    int BlockGrid() const { return mBlockGrid; } // the number of cells along a side
    const engine::Rect& BlockRect() const { return mBlockRect; }
    const std::vector<float>& HeightData() const { return mHeightData; }

    /// Sets size and place; the ground is level at height 0.
    void Init(float gridsize, int blockgrid, const engine::Rect& blockrect);
    void SetHeight(int vertindex, const vec3& pos);
    void UnLoad();

    bool IsInBlock(float x, float z) const;
    bool IsVertIndexValid(int vertindex) const;
    /// The number of the vertex that stands at this x and z; -1 when there is none.
    int GetVertIndexInBlock(float vx, float vz) const;
    // These find a vertex. False, and an unchanged position, when there is none.
    bool GetVertPos(const engine::vec2& pos, int& vertindex, vec3& vpos) const;
    bool GetVertPosByIndex(int vertindex, vec3& pos) const;
    bool GetPosByIndex(int index, vec3& pos) const;
    /// The normal of the mesh (see SetMeshFilter) at the vertex that stands there. False without one.
    bool GetVertNorByPos(float x, float z, int& vertindex, vec3& nor) const;
    /// Moves a vertex in the block, in the mesh and in the height map. The mesh shows it after UpdateMesh.
    void SetVertPos(int vertindex, const vec3& pos);
    /// The numbers of the vertices along the edges of the block.
    std::vector<int> GetBorderVertIndexList() const;

    // These test the terrain's current ray. True when it hits the ground from above; the ray then holds the hit.
    // `rcGridArea` is given in cells, and its corner shifts the cells that are tested.
    bool RayTraceInGridArea(const engine::Rect& rcGridArea);
    bool RayTraceInGrid(int nx, int nz) const;
    /// Cuts the area to the block and goes to the first cell under the ray. False when the ray misses the block.
    bool InitGrid2DDA(engine::Rect& rcGrid);

    // For tools: the mesh that shows the block. Its vertices must stand in the same order as those of the block.
    engine::MeshFilter* GetMeshFilter() const;
    /// Takes over the heights of a mesh, raised by an offset.
    void SetMeshFilter(engine::MeshFilter* mf, float offset);
    /// Copies the vertices of another block, raised by an offset.
    void Clone(const ZoBlockCacheData& data, float offset);
    /// Gives the mesh the vertices as they are now.
    void UpdateMesh();
    /// Sets the texture coordinates of the mesh so that one texture covers the whole block.
    void RecalocUV();
    /// Gives the mesh a light map: its number, and its part in that map.
    void ReCalocLightMapUV(int lmpindex, const engine::vec4& lmpoffset);
    /// Tags the node of the mesh, and hides it from the builder of the navigation mesh or shows it again.
    void SetMeshFilterNoNavMesh(bool nonavmesh, const std::string& nonavstr);

private:
    bool HasCell(int column, int row) const;
    bool HitsTriangle(const vec3& a, const vec3& b, const vec3& c) const;

    ZoTerrain& mParent;
    ZoTerrainRaytrace& mRay; // the terrain's current ray
    int mIndex;
    float mGridSize = 0;
    int mBlockGrid = 0;
    engine::Rect mBlockRect;
    std::vector<float> mHeightData;
    AABB mAABB; // always includes height 0
    ZoTwoDDDA mGrid2DDA;

    engine::Ref<engine::MeshFilter> mMeshFilter;
    std::vector<vec3> mPos;
};
