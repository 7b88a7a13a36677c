/*
 * Holds the chunks of a terrain, measures their grid and places the terrain's node. The chunk
 * counts times MaxChunk give the full size, from which the offset methods work out positions
 * around the centre. In MaxChunk and in a chunk's offset, y stands for the world's z.
 */
#include "effects/art/terraindatainfo.h"

#include "engine/core/fields.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/rendering/renderstate.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

namespace
{

const auto registeredTerrainDataInfo = engine::Register<TerrainDataInfo>("TerrainDataInfo");

} // namespace

void ChunkInfo::Describe(engine::Fields& f)
{
    f("mIndex", mIndex);
    f("mOffset", mOffset);
    f("MaxChunk", MaxChunk);
    f("ChunkName", ChunkName);
}

void TerrainDataInfo::First()
{
    HOOK_VOID(this);
    if (engine::RenderState::lightMaps.empty())
        return;
    // Only direct children are reached, and they all share one light map. Without loaded light
    // maps they keep their values.
    for (const auto& child : GetNode()->Children())
        if (auto* const renderer = child->Get<engine::MeshRenderer>())
        {
            renderer->lightMap = LightMapIndex;
            renderer->lightMapArea = {1, 1, 0, 0};
        }
}

void TerrainDataInfo::UpdatePos()
{
    HOOK_VOID(this);
    PlaceAtHeight(0);
}

void TerrainDataInfo::UpdateDownPos()
{
    HOOK_VOID(this);
    PlaceAtHeight(-1000);
}

void TerrainDataInfo::PlaceAtHeight(float height)
{
    // x and z go back to 0 too. The position is written only if it differs, the rotation at each
    // call.
    if (const engine::vec3 place(0, height, 0); GetTransform().Position() != place)
        TransformExtensions::SetPosition(GetTransform(), place);
    GetTransform().Rotation(engine::IDENTITY);
}

void TerrainDataInfo::Clear()
{
    HOOK_VOID(this);
    mChunkList.clear();
}

void TerrainDataInfo::AddChunk(int index, const engine::vec3& position, const std::string& name)
{
    HOOK_VOID(this, index, position, name);
    mChunkList.push_back({index, {position.x, position.z}, MaxChunk, name, this});
}

float TerrainDataInfo::GetTerrainXSize() const
{
    HOOK(this);
    return MaxChunk.x * static_cast<float>(mChunkXCount);
}

float TerrainDataInfo::GetTerrainZSize() const
{
    HOOK(this);
    return MaxChunk.y * static_cast<float>(mChunkZCount);
}

float TerrainDataInfo::GetXPosInOffset(float x) const
{
    HOOK(this, x);
    const float size = GetTerrainXSize();
    // With 4 chunks of 50 the size is 200, so x = 150 becomes 50.
    return size == 0 ? 0 : x - size / 2;
}

float TerrainDataInfo::GetZPosInOffset(float z) const
{
    HOOK(this, z);
    const float size = GetTerrainZSize();
    // z runs the other way, and one chunk is taken off: with the same numbers, z = 0 becomes 50
    // and z = 150 becomes -100.
    return size == 0 ? 0 : size / 2 - z - MaxChunk.y;
}

void TerrainDataInfo::Describe(engine::Fields& f)
{
    Component::Describe(f);
    f("mChunkXCount", mChunkXCount);
    f("mChunkZCount", mChunkZCount);
    f("MaxChunk", MaxChunk);
    f("SizePerVert", SizePerVert);
    f("mChunkList", mChunkList);
    f("LightMapIndex", LightMapIndex);
    // ChunkInfo does not describe mParent, so entries that have just been read get it here.
    for (ChunkInfo& chunk : mChunkList)
        chunk.mParent = this;
}
