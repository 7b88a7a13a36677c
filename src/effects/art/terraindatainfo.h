#pragma once

#include "engine/core/transform.h"

class TerrainDataInfo;

struct ChunkInfo
{
    int mIndex = -1;
    engine::vec2 mOffset{0}; // x and z
    engine::vec2 MaxChunk{0};
    std::string ChunkName;
    TerrainDataInfo* mParent = nullptr; // its owner

    void Describe(engine::Fields& f);
};

/// A terrain whose children are its pieces; they share one light map.
class TerrainDataInfo : public engine::Component
{
public:
    int mChunkXCount = 0, mChunkZCount = 0;
    engine::vec2 MaxChunk{16, 16}; // the size of one chunk
    engine::vec2 SizePerVert{0};
    std::vector<ChunkInfo> mChunkList;
    int LightMapIndex = 0;

    /// Moves the terrain to the world's origin.
    void UpdatePos();
    /// Moves the terrain far below the origin, out of sight.
    void UpdateDownPos();
    void Clear();
    void AddChunk(int index, const engine::vec3& position, const std::string& name);
    float GetTerrainXSize() const;
    float GetTerrainZSize() const;
    float GetXPosInOffset(float x) const;
    float GetZPosInOffset(float z) const;

    void First();
    void Describe(engine::Fields& f) override;

private:
    void PlaceAtHeight(float height);
};
