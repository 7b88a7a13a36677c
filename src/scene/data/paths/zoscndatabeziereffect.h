#pragma once

#include "scene/data/zoscndata.h"

/// An effect that is repeated along a path, at every EffectInterval metres.
class ZoScnDataBezierEffect : public ZoScnData
{
public:
    ZoScnDataBezierEffect() : ZoScnData(ScnDataType::SDT_BEZIEREFFECT) {}

    std::uint32_t BezierID = 0;
    std::string EffectPath;
    float EffectInterval = 0;

    void Reset() override;
    void CloneData(const ZoScnData* source) override;
    bool Load(ZoBinaryFile* file, std::uint32_t version) override;
    bool Save(ZoBinaryFile* file) override;
    void Describe(engine::Fields& f) override;
};
