#include "scene/data/paths/zoscndatabeziereffect.h"

#include "engine/core/fields.h"
#include "script/hook.h"

void ZoScnDataBezierEffect::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    *this = ZoScnDataBezierEffect();
}

void ZoScnDataBezierEffect::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    if (const auto* effect = dynamic_cast<const ZoScnDataBezierEffect*>(source))
        *this = *effect;
}

bool ZoScnDataBezierEffect::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return LoadForm(SERVER, file, version);
}

bool ZoScnDataBezierEffect::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    return SaveForm(SERVER, file);
}

void ZoScnDataBezierEffect::Describe(engine::Fields& f)
{
    DescribeHeader(f, 11);
    f("BezierID", BezierID);
    f.ShortText("EffectPath", EffectPath);
    f("EffectInterval", EffectInterval);
}
