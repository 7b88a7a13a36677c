#pragma once

#include "engine/core/counted.h"

#include <array>
#include <cstdint>
#include <map>

namespace engine
{
class Fields;
}
class ZoBinaryFile;

enum class TERRAINDATA_TYPE
{
    CONVEX_HULL = 0,
    COLLIDE_WALL = 1,
    DYN_CONVEX_DATA = 2,
    TDT_NUMBER = 3
};

/// What files of convex shapes begin with.
struct ZoConvexVersion
{
    static constexpr std::uint32_t CONVEX_DATA_VERSION = 2;
};

/// A piece of collision data of the scene.
class ZoTerrData : public engine::Counted
{
public:
    explicit ZoTerrData(TERRAINDATA_TYPE type) : TDatType(type) {}

    const TERRAINDATA_TYPE TDatType;
    std::uint32_t ID = 0;
    bool IsOwned = false; // a model or an object takes it out of the scene; the end of the map leaves it there

    virtual void Update();
    virtual void UnLoad();
    /// False for a file that is not open for reading, or that does not hold such a piece.
    virtual bool Load(ZoBinaryFile* fs, std::uint32_t version);
    virtual bool Save(ZoBinaryFile* fs);

    /// None for a kind that is not loaded on its own.
    static engine::Ref<ZoTerrData> CreateTerrData(TERRAINDATA_TYPE type);

    void Describe(engine::Fields& f);
};

/// The scene's pieces: a table for each kind, by id.
using ZoTerrDataDict = std::map<std::uint32_t, engine::Ref<ZoTerrData>>;
using ZoTerrDataDicts = std::array<ZoTerrDataDict, static_cast<std::size_t>(TERRAINDATA_TYPE::TDT_NUMBER)>;
