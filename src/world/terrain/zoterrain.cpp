/*
 * Holds a terrain as a height map plus a list of square blocks, and answers questions about
 * positions, vertices and rays from them. Loading reads the height map first, derives the sizes
 * and the rectangle around the origin from it, and then fills the blocks with vertex heights. A
 * ray is kept in mRayTraceInfo while mBlock2DDA walks the blocks beneath it, and the first block
 * that reports a hit ends the walk. Blocks are numbered as column + row * mBlockXNum, so a column
 * has to be checked before it goes into a number.
 */
#include "world/terrain/zoterrain.h"

#include "engine/core/node.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomacroconf.h"
#include "script/hook.h"
#include "world/collision/zoraytrace.h"
#include "world/terrain/gridcount.h"

using engine::vec2;
using engine::vec3;

ZoTerrain::ZoTerrain() = default;
ZoTerrain::~ZoTerrain() = default;

bool ZoTerrain::Load(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !mCollideMap.Load(file, 1))
        return false;
    const float cell = mCollideMap.GridSize();
    Load(cell * static_cast<float>(mCollideMap.NumTotalGridCol()),
         cell * static_cast<float>(mCollideMap.NumTotalGridRow()), mCollideMap.BlockSize(), cell);
    // The sizes must be set before this loop, because GetBlockCount and CreateBlockData work from
    // them. Each index lies below the count, so the pointer is not null here.
    for (int i = 0; i < GetBlockCount(); ++i)
        FillBlock(*CreateBlockData(i));
    return true;
}

void ZoTerrain::Load(float terrainwidth, float terrainlength, float blocksize, float gridsize)
{
    HOOK_VOID(this, terrainwidth, terrainlength, blocksize, gridsize);
    // Blocks are emptied but stay in the list, so a smaller map leaves spare ones behind.
    for (const auto& block : mBlocks)
        block->UnLoad();
    mBlockSize = blocksize;
    mGridSize = gridsize;
    mBlockXNum = GridCount(terrainwidth, blocksize);
    mBlockZNum = GridCount(terrainlength, blocksize);
    mBlockGrid = GridCount(blocksize, gridsize);
    mRcTerrain = {-terrainwidth * 0.5f, -terrainlength * 0.5f, terrainwidth, terrainlength};
}

// Numbers the vertices row by row from the north-west corner and includes both borders. With
// mBlockGrid at 4 a block has 25 vertices, and vertex 7 stands in row 1, column 2.
void ZoTerrain::FillBlock(ZoBlockCacheData& block)
{
    const engine::Rect& area = block.BlockRect();
    int vertex = 0;
    for (int row = 0; row <= mBlockGrid; ++row)
        for (int column = 0; column <= mBlockGrid; ++column)
        {
            const float x = area.x + mGridSize * static_cast<float>(column);
            const float z = area.Top() - mGridSize * static_cast<float>(row);
            block.SetHeight(vertex++, {x, mCollideMap.GetMapHeight(x, z), z});
        }
}

void ZoTerrain::UnLoad()
{
    HOOK_VOID(this);
    mCollideMap.UnLoad();
    for (const auto& block : mBlocks)
        block->UnLoad();
    DebugDestroyColliderLine(true);
    if (mDebugMesh)
        ZoStelletUtil::Destroy(mDebugMesh);
    mDebugMesh = nullptr;
}

float ZoTerrain::GetPosHeight(const vec3& pos, vec3& normal)
{
    HOOK(this, pos, normal);
    return mCollideMap.GetPosHeight(pos, normal);
}

int ZoTerrain::GetBlockCount() const
{
    HOOK(this);
    return mBlockZNum * mBlockXNum;
}

bool ZoTerrain::IsBlockValid(int blockindex) const
{
    HOOK(this, blockindex);
    return blockindex >= 0 && blockindex < GetBlockCount();
}

ZoBlockCacheData* ZoTerrain::CreateBlockData(int blockindex)
{
    HOOK(this, blockindex);
    if (!IsBlockValid(blockindex))
        return nullptr;
    // The place in the list must equal the block number, so the blocks before this one are made
    // too: asking an empty list for block 5 makes 0 to 5.
    while (mBlocks.size() <= static_cast<std::size_t>(blockindex))
        mBlocks.push_back(std::make_unique<ZoBlockCacheData>(static_cast<int>(mBlocks.size()), *this));
    const vec2 offset = GetBlockOffset(blockindex);
    ZoBlockCacheData& block = *mBlocks[blockindex];
    block.Init(mGridSize, mBlockGrid, {offset.x, offset.y, mBlockSize, mBlockSize});
    return &block;
}

ZoBlockCacheData* ZoTerrain::GetBlockData(int blockindex) const
{
    HOOK(this, blockindex);
    // The first test hides spare blocks of a larger map, the second covers blocks that are not
    // made yet.
    return IsBlockValid(blockindex) && static_cast<std::size_t>(blockindex) < mBlocks.size() ? mBlocks[blockindex].get()
                                                                                             : nullptr;
}

vec2 ZoTerrain::GetBlockOffset(int blockindex) const
{
    HOOK(this, blockindex);
    if (mBlockXNum == 0)
        return {mRcTerrain.x, mRcTerrain.y};
    // Rows count down from the top, but the offset is the southern edge, hence the + 1. With the
    // west edge at -64, the top at 64, blocks of 32 and four columns, block 6 is column 2, row 1
    // and starts at x 0, z 0.
    return {mRcTerrain.x + mBlockSize * static_cast<float>(blockindex % mBlockXNum),
            mRcTerrain.Top() - mBlockSize * static_cast<float>(blockindex / mBlockXNum + 1)};
}

bool ZoTerrain::IsXPosValid(float x) const
{
    HOOK(this, x);
    return x >= mRcTerrain.x && x <= mRcTerrain.Right();
}

bool ZoTerrain::IsZPosValid(float z) const
{
    HOOK(this, z);
    return z >= mRcTerrain.y && z <= mRcTerrain.Top();
}

bool ZoTerrain::IsTerrainPosValid(float x, float z) const
{
    HOOK(this, x, z);
    return IsXPosValid(x) && IsZPosValid(z);
}

bool ZoTerrain::GetTerrainPos(float x, float z, int& blockindex, int& vertindex, vec3& pos) const
{
    HOOK(this, x, z, blockindex, vertindex, pos);
    if (!IsTerrainPosValid(x, z))
        return false;
    // The last edges belong to the last blocks.
    const int column = GridCount(x - mRcTerrain.x, mBlockSize) - (x == mRcTerrain.Right());
    const int row = GridCount(mRcTerrain.Top() - z, mBlockSize) - (z == mRcTerrain.y);
    blockindex = column + row * mBlockXNum;
    // A column past the last one would give the number of a block in the next row, so it is tested
    // before the lookup. A row too far gives a number that GetBlockData rejects.
    const ZoBlockCacheData* block = column < mBlockXNum ? GetBlockData(blockindex) : nullptr;
    return block && block->GetVertPos({x, z}, vertindex, pos);
}

ZoTerrainConfig ZoTerrain::CreateCurTerrainConfig() const
{
    HOOK(this);
    return {
        GridCount(mRcTerrain.height, mGridSize), GridCount(mRcTerrain.width, mGridSize), mBlockSize, mGridSize, 0, 0};
}

bool ZoTerrain::RayTraceTerrain(const vec3& vStart, const vec3& vVel, float fTime, ZoRayTrace& trace)
{
    HOOK(this, vStart, vVel, fTime, trace);
    const vec3 delta = vVel * fTime;
    mRayTraceInfo = {vStart, vStart + delta, delta, vec3(0), 1};
    if (!RayTraceInBlocks())
        return false;
    const vec3 way = delta * mRayTraceInfo.fFraction;
    ZoTraceRt& result = *trace.traceRt;
    // The hit is a fraction of delta: with a delta 20 long and a fraction of 0.25 it lies 5 from
    // the start. When the stored hit is nearer it stays, yet the result is still true.
    if (const float distance = glm::length(way); distance < result.hitDist)
    {
        result.hitPos = vStart + way;
        result.hitDist = distance;
        result.hitNormal = mRayTraceInfo.vNormal;
        ZoMacroConf::RayTraceTerrainHitUV(result.hitPos, mRcTerrain, &trace);
    }
    return true;
}

bool ZoTerrain::RayTraceInBlocks()
{
    HOOK(this);
    // Blocks come in the order in which the ray reaches them, so the walk can stop at the first
    // hit.
    for (bool inside = InitBlock2DDA(); inside; inside = mBlock2DDA.Next())
        if (const int row = mBlock2DDA.Row(), column = mBlock2DDA.Column();
            RayTraceInBlock(row, column, column + row * mBlockXNum))
            return true;
    return false;
}

bool ZoTerrain::InitBlock2DDA()
{
    HOOK(this);
    const vec3 mins(mRcTerrain.x, -ZoCollideHMap::HEIGHT_MAX, mRcTerrain.y);
    const vec3 maxs(mRcTerrain.Right(), ZoCollideHMap::HEIGHT_MAX, mRcTerrain.Top());
    return mBlock2DDA.Begin(mRayTraceInfo.vStart, mRayTraceInfo.vDelta, mins, maxs, mBlockSize, mBlockXNum, mBlockZNum);
}

bool ZoTerrain::RayTraceInBlock(int row, int column, int blockindex)
{
    HOOK(this, row, column, blockindex);
    if (row < 0 || column < 0 || row >= mBlockZNum || column >= mBlockXNum)
        return false;
    ZoBlockCacheData* const block = GetBlockData(blockindex);
    const auto cells = static_cast<float>(mBlockGrid);
    return block && block->RayTraceInGridArea({0, 0, cells, cells});
}
