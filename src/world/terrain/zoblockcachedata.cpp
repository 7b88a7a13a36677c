/*
 * Keeps the vertex heights of one square terrain block and tests the terrain's ray against the
 * ground they form. Init gives the block its size and level heights, which SetHeight and
 * SetVertPos then change, while a bounding box grows along with them. For a ray test, a grid walk
 * picks the cells under the ray, and each cell is tested as two triangles. The ray belongs to the
 * terrain: it must be set before a test, and a hit is written back into it. Tools can also tie the
 * block to a mesh, whose vertices share the numbering of the heights.
 */
#include "world/terrain/zoblockcachedata.h"

#include "engine/rendering/renderers/renderer.h"
#include "engine/services/text.h"
#include "script/hook.h"
#include "world/collision/zocollisionutil.h"
#include "world/terrain/gridcount.h"
#include "world/terrain/zoterrain.h"

#include <algorithm>
#include <cmath>

using engine::vec2;
using engine::vec3;

// The block keeps references to the terrain and to its ray, not copies, so the terrain must
// outlive the block.
ZoBlockCacheData::ZoBlockCacheData(int index, ZoTerrain& parent)
    : mParent(parent), mRay(parent.TerrainRayTrace()), mIndex(index)
{
}

ZoBlockCacheData::~ZoBlockCacheData() = default;

void ZoBlockCacheData::Init(float gridsize, int blockgrid, const engine::Rect& blockrect)
{
    HOOK_VOID(this, gridsize, blockgrid, blockrect);
    mGridSize = gridsize;
    mBlockGrid = blockgrid;
    mBlockRect = blockrect;
    // A row of cells has one more vertex than cells: 32 cells along a side need 33 * 33 = 1089
    // heights.
    const auto side = static_cast<std::size_t>(blockgrid) + 1;
    mHeightData.assign(side * side, 0);
    // The y of the rectangle is the south edge and its Top() the north edge, both on the z axis.
    mAABB.Merge({blockrect.x, 0, blockrect.y}, {blockrect.Right(), 0, blockrect.Top()});
}

void ZoBlockCacheData::SetHeight(int vertindex, const vec3& pos)
{
    HOOK_VOID(this, vertindex, pos);
    if (!IsVertIndexValid(vertindex))
        return;
    mHeightData[vertindex] = pos.y;
    // The box is only widened here. Lowering a hill leaves it as high as before, which costs a ray
    // some extra cell tests but loses no hit.
    mAABB.AddVertex(pos);
}

void ZoBlockCacheData::UnLoad()
{
    HOOK_VOID(this);
    // Without heights no vertex number is valid and HasCell refuses each cell, although the
    // block's size and place are kept.
    mHeightData.clear();
    mAABB.Clear();
    mGrid2DDA.Clear();
}

bool ZoBlockCacheData::IsInBlock(float x, float z) const
{
    HOOK(this, x, z);
    // All four edges count as inside, so a point on the edge between two blocks is in both.
    return x >= mBlockRect.x && x <= mBlockRect.Right() && z >= mBlockRect.y && z <= mBlockRect.Top();
}

bool ZoBlockCacheData::IsVertIndexValid(int vertindex) const
{
    HOOK(this, vertindex);
    return vertindex >= 0 && static_cast<std::size_t>(vertindex) < mHeightData.size();
}

int ZoBlockCacheData::GetVertIndexInBlock(float vx, float vz) const
{
    HOOK(this, vx, vz);
    // Rows count southwards from the north edge. With cells of size 2, four to a side, and the
    // north-west corner at x 0, z 8, the point (4, 6) is 4 east and 2 south: column 2, row 1,
    // number 2 + 1 * 5 = 7.
    const float east = vx - mBlockRect.x, south = mBlockRect.Top() - vz;
    const int column = GridCount(east, mGridSize), row = GridCount(south, mGridSize);
    // GridCount rounds down, so a point between vertices gets a count too. This check turns it
    // away unless it lies within a thousandth of a cell of the grid line.
    const auto isAt = [&](float way, int count)
    { return count <= mBlockGrid && std::abs(way - mGridSize * static_cast<float>(count)) <= mGridSize * 0.001f; };
    return isAt(east, column) && isAt(south, row) ? column + row * (mBlockGrid + 1) : -1;
}

bool ZoBlockCacheData::GetVertPos(const vec2& pos, int& vertindex, vec3& vpos) const
{
    HOOK(this, pos, vertindex, vpos);
    vertindex = GetVertIndexInBlock(pos.x, pos.y);
    // The number is already written at this point, so a caller sees -1 in it after a miss.
    if (!IsVertIndexValid(vertindex))
        return false;
    vpos = {pos.x, mHeightData[vertindex], pos.y};
    return true;
}

bool ZoBlockCacheData::GetVertPosByIndex(int vertindex, vec3& pos) const
{
    HOOK(this, vertindex, pos);
    return IsVertIndexValid(vertindex) && GetPosByIndex(vertindex, pos);
}

bool ZoBlockCacheData::GetPosByIndex(int index, vec3& pos) const
{
    HOOK(this, index, pos);
    // A negative index becomes a huge unsigned number, so this one comparison refuses it as well.
    if (static_cast<std::size_t>(index) >= mHeightData.size())
        return false;
    const int side = mBlockGrid + 1;
    // This undoes the numbering of GetVertIndexInBlock: with five vertices in a row, number 7 is
    // column 7 % 5 = 2 and row 7 / 5 = 1.
    pos = {mBlockRect.x + mGridSize * static_cast<float>(index % side), mHeightData[index],
           mBlockRect.Top() - mGridSize * static_cast<float>(index / side)};
    return true;
}

bool ZoBlockCacheData::GetVertNorByPos(float x, float z, int& vertindex, vec3& nor) const
{
    HOOK(this, x, z, vertindex, nor);
    vertindex = GetVertIndexInBlock(x, z);
    const engine::Mesh* mesh = mMeshFilter ? mMeshFilter->Mesh() : nullptr;
    if (!mesh || !IsVertIndexValid(vertindex) || static_cast<std::size_t>(vertindex) >= mesh->Normals().size())
        return false;
    nor = mesh->Normals()[vertindex];
    return true;
}

void ZoBlockCacheData::SetVertPos(int vertindex, const vec3& pos)
{
    HOOK_VOID(this, vertindex, pos);
    if (!IsVertIndexValid(vertindex))
        return;
    SetHeight(vertindex, pos);
    // The list of mesh positions is empty until SetMeshFilter or Clone fills it, and may differ in
    // length from the heights.
    if (static_cast<std::size_t>(vertindex) < mPos.size())
        mPos[vertindex] = pos;
    // The height map looks the vertex up by x and z, not by number, so the position must be the
    // vertex's own place.
    mParent.CollideHMap().SetPosHeight(pos);
}

std::vector<int> ZoBlockCacheData::GetBorderVertIndexList() const
{
    HOOK(this);
    const int side = mBlockGrid + 1, south = side * mBlockGrid;
    std::vector<int> border;
    for (int i = 0; i < side; ++i)
    {
        border.push_back(i);
        // With no cells the north and south rows are the same single vertex, which must not be
        // listed twice.
        if (mBlockGrid > 0)
            border.push_back(south + i);
    }
    // The corners are in the list already, so only the inner rows add their two ends. A block of 2
    // by 2 cells gives 0, 6, 1, 7, 2, 8, 3, 5.
    for (int row = 1; row < mBlockGrid; ++row)
        border.insert(border.end(), {side * row, side * row + mBlockGrid});
    return border;
}

/// Whether the block has this cell and heights for it: a mesh may have brought another number of heights.
bool ZoBlockCacheData::HasCell(int column, int row) const
{
    const auto side = static_cast<std::size_t>(mBlockGrid) + 1;
    return column >= 0 && row >= 0 && column < mBlockGrid && row < mBlockGrid && mHeightData.size() == side * side;
}

bool ZoBlockCacheData::InitGrid2DDA(engine::Rect& rcGrid)
{
    HOOK(this, rcGrid);
    const auto cut = [this](float cells) { return cells > 0 ? std::min(cells, static_cast<float>(mBlockGrid)) : 0; };
    const float x = cut(rcGrid.x), y = cut(rcGrid.y);
    // Both edges are cut before the width is taken. An area from -3 that is 10 wide ends at 7, so
    // it becomes 0 to 7 with width 7.
    rcGrid = {x, y, cut(rcGrid.Right()) - x, cut(rcGrid.Top()) - y};
    return mGrid2DDA.Begin(mRay.vStart, mRay.vDelta, mAABB.Mins(), mAABB.Maxs(), mGridSize, mBlockGrid, mBlockGrid);
}

bool ZoBlockCacheData::RayTraceInGridArea(const engine::Rect& rcGridArea)
{
    HOOK(this, rcGridArea);
    // InitGrid2DDA rewrites the area it is given, so it works on a copy.
    engine::Rect area = rcGridArea;
    if (!InitGrid2DDA(area))
        return false;
    const int west = engine::ToInt<int>(area.x), top = engine::ToInt<int>(area.y);
    do
    {
        const int column = mGrid2DDA.Column() + west, row = mGrid2DDA.Row() + top;
        // In this loop continue jumps to the condition, so the walk still moves on to its next
        // cell.
        if (!HasCell(column, row))
            continue;
        const float* north = &mHeightData[column + row * (mBlockGrid + 1)];
        const float* south = north + mBlockGrid + 1;
        // Comparing the ray with the four corner heights is the cheap test; it spares the triangle
        // tests where the ray stays above the cell.
        if (!mGrid2DDA.PassesOver(north[0], north[1], south[0], south[1]) && RayTraceInGrid(column, row))
            return true;
    } while (mGrid2DDA.Next());
    return false;
}

bool ZoBlockCacheData::RayTraceInGrid(int nx, int nz) const
{
    HOOK(this, nx, nz);
    if (!HasCell(nx, nz))
        return false;
    const int north = nx + nz * (mBlockGrid + 1), south = north + mBlockGrid + 1;
    const float west = mBlockRect.x + mGridSize * static_cast<float>(nx), east = west + mGridSize;
    const float top = mBlockRect.Top() - mGridSize * static_cast<float>(nz), bottom = top - mGridSize;
    const vec3 nw(west, mHeightData[north], top), se(east, mHeightData[south + 1], bottom);
    // Both triangles share the edge from north-west to south-east. Their corner order makes the
    // cross product in HitsTriangle point upwards; swapping two corners would turn the normal
    // down.
    return HitsTriangle(nw, {east, mHeightData[north + 1], top}, se) ||
           HitsTriangle(nw, se, {west, mHeightData[south], bottom});
}

/// Whether the ray hits this triangle. The triangle is enlarged a little, so that no ray slips through between two of
/// them.
bool ZoBlockCacheData::HitsTriangle(const vec3& a, const vec3& b, const vec3& c) const
{
    const vec3 ab = b - a, ac = c - a;
    // An edge along a level cell side is as long as the grid size, so this factor moves its end by
    // 0.001 units, whatever the cell size.
    const float more = 0.001f / mGridSize;
    vec3 point;
    float fraction = 0;
    if (!ZoCollisionUtil::RayToTriangle(mRay.vStart, mRay.vDelta, a - (ab + ac) * more, b + ab * more, c + ac * more,
                                        point, false, fraction))
        return false;
    // The ray is written only on a hit, even from a const method, since it is a reference. An
    // earlier hit is replaced without comparing fractions.
    mRay.vNormal = engine::Normalised(glm::cross(ab, ac));
    mRay.fFraction = fraction;
    return true;
}

engine::MeshFilter* ZoBlockCacheData::GetMeshFilter() const
{
    HOOK(this);
    return mMeshFilter;
}

void ZoBlockCacheData::SetMeshFilter(engine::MeshFilter* mf, float offset)
{
    HOOK_VOID(this, mf, offset);
    if (!mf || !mf->Mesh())
        return;
    mMeshFilter = mf;
    mPos = mf->Mesh()->Vertices();
    // From here on the mesh decides how many heights there are, while the grid size and rectangle
    // stay as Init set them. HasCell compares the two.
    mHeightData.clear();
    for (const vec3& vertex : mPos)
        mHeightData.push_back(vertex.y + offset);
    const engine::Box& bounds = mf->Mesh()->Bounds();
    mAABB = AABB(bounds.Minimum(), bounds.Maximum());
}

void ZoBlockCacheData::Clone(const ZoBlockCacheData& data, float offset)
{
    HOOK_VOID(this, data, offset);
    mPos = data.mPos;
    mHeightData = data.mHeightData;
    mGridSize = data.mGridSize;
    mBlockGrid = data.mBlockGrid;
    mBlockRect = data.mBlockRect;
    // The box is built anew from the raised positions. Index, terrain and mesh filter remain this
    // block's own.
    mAABB.Clear();
    for (float& height : mHeightData)
        height += offset;
    for (vec3& position : mPos)
    {
        position.y += offset;
        mAABB.AddVertex(position);
    }
}

void ZoBlockCacheData::UpdateMesh()
{
    HOOK_VOID(this);
    if (engine::Mesh* mesh = mMeshFilter ? mMeshFilter->Mesh() : nullptr)
    {
        mesh->Vertices(mPos);
        // The bounds would otherwise still describe the old vertices, and SetMeshFilter takes the
        // block's box from them.
        mesh->RecomputeBounds();
    }
}

void ZoBlockCacheData::RecalocUV()
{
    HOOK_VOID(this);
    engine::Mesh* mesh = mMeshFilter ? mMeshFilter->Mesh() : nullptr;
    if (!mesh)
        return;
    std::vector<vec2> coordinates = mesh->Coordinates();
    // Coordinates run from the west and south edges: in a block 8 wide and high with its corner at
    // 0, the vertex at x 4, z 6 gets (0.5, 0.75). Entries without a matching vertex keep their
    // value.
    for (std::size_t i = 0; i < coordinates.size(); ++i)
        if (vec3 position; GetVertPosByIndex(static_cast<int>(i), position))
            coordinates[i] = {std::abs(position.x - mBlockRect.x) / mBlockRect.width,
                              std::abs(position.z - mBlockRect.y) / mBlockRect.height};
    mesh->Coordinates(0, std::move(coordinates));
}

void ZoBlockCacheData::ReCalocLightMapUV(int lmpindex, const engine::vec4& lmpoffset)
{
    HOOK_VOID(this, lmpindex, lmpoffset);
    engine::Mesh* mesh = mMeshFilter ? mMeshFilter->Mesh() : nullptr;
    if (!mesh)
        return;
    // The light map reuses the layout of the first set as it is now, so RecalocUV has to run
    // before this to have an effect on it.
    mesh->Coordinates(1, mesh->Coordinates());
    if (auto* renderer = mMeshFilter->GetNode()->Get<engine::MeshRenderer>())
    {
        renderer->lightMap = lmpindex;
        renderer->lightMapArea = lmpoffset;
    }
}

void ZoBlockCacheData::SetMeshFilterNoNavMesh(bool nonavmesh, const std::string& nonavstr)
{
    HOOK_VOID(this, nonavmesh, nonavstr);
    if (!mMeshFilter)
        return;
    // The tag is set whether the node is switched off or on, so a caller that shows it again must
    // pass the tag it should have then.
    mMeshFilter->GetNode()->Tag(nonavstr);
    mMeshFilter->GetNode()->Activate(!nonavmesh);
}
