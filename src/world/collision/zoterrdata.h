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

/// The kinds of collision data: the shape of a thing that stands still, a wall, the shape of a thing that moves.
enum class TERRAINDATA_TYPE
{
    CONVEX_HULL = 0,
    COLLIDE_WALL = 1,
    DYN_CONVEX_DATA = 2,
    TDT_NUMBER = 3
};

/// The version number at the start of files with convex shapes.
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
    /// A model or object owns this shape and removes it itself, so the end of the map leaves it alone.
    bool IsOwned = false;

    virtual void Update();
    virtual void UnLoad();
    /// False when the file is not open for reading or holds something else.
    virtual bool Load(ZoBinaryFile* fs, std::uint32_t version);
    virtual bool Save(ZoBinaryFile* fs);

    /// Makes an empty piece of this kind; null for a kind that is not loaded on its own.
    static engine::Ref<ZoTerrData> CreateTerrData(TERRAINDATA_TYPE type);

    void Describe(engine::Fields& f);
};

/// The scene's collision data: for each kind a table by id.
using ZoTerrDataDict = std::map<std::uint32_t, engine::Ref<ZoTerrData>>;
using ZoTerrDataDicts = std::array<ZoTerrDataDict, static_cast<std::size_t>(TERRAINDATA_TYPE::TDT_NUMBER)>;
