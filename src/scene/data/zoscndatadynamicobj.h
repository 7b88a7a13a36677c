#pragma once

#include "engine/core/math.h"
#include "scene/data/zoscndata.h"

/// An object that is put into the map at run time, with a collision shape of its own.
class ZoScnDataDynamicObj : public ZoScnData
{
public:
    ZoScnDataDynamicObj() : ZoScnData(ScnDataType::SDT_DYNOBJ) {}

    std::string DynPathName, DynConvexPathName;
    std::uint32_t ConvexKey = 0; // the id of its shape among the collision data of the map
    std::int32_t ControlKey = 0;
    engine::vec3 Position{0}, Dir{0};
    std::int32_t PositionType = 0;
    float Scale = 1;
    bool GlobalDisplay = false;

    /// Takes its collider out of the scene.
    void UnLoad() override;
    void Reset() override;
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;
};
