#pragma once

#include "engine/core/math.h"
#include "scene/data/zoscndata.h"

/// An animal that lives in the map.
class ZoScnDataCreature : public ZoScnData
{
public:
    ZoScnDataCreature() : ZoScnData(ScnDataType::SDT_CREATURE) {}

    engine::vec3 Position{0}, Direction{0};
    /// How near somebody must come to set it off, and the pause before the next time.
    float TriggerRadius = 0, TriggerCool = 0;
    float ShowRadius = 0, IdleCool = 0;
    std::string ModPath;

    void Reset() override;
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;
};
