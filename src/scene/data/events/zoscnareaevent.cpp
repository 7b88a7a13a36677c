#include "scene/data/events/zoscnareaevent.h"

#include "engine/core/type.h"
#include "engine/services/text.h"
#include "foundation/recordfields.h"
#include "script/hook.h"

namespace
{

const bool enteredScnAreaEvent =
    engine::Enumeration::Enter<AREA_TYPE>({{"TYPE_SHADOW", 0}, {"TYPE_WATER", 1}, {"TYPE_AUDIO", 2}, {"TYPE_NULL", 3}});

} // namespace

ZoScnAreaEvent& ZoScnAreaEvent::operator=(const ZoScnAreaEvent& source)
{
    GroundShape::operator=(source);
    return *this;
}

engine::Ref<ZoScnAreaEvent> ZoScnAreaEvent::CreateEvent(AREA_TYPE type)
{
    HOOK(type);
    switch (type)
    {
    case AREA_TYPE::TYPE_SHADOW:
        return engine::Make<ZoSAEShadow>();
    case AREA_TYPE::TYPE_WATER:
        return engine::Make<ZoSAEWater>();
    case AREA_TYPE::TYPE_AUDIO:
        return engine::Make<ZoSAEAudio>();
    default:
        return nullptr;
    }
}

bool ZoScnAreaEvent::IsPointIn(float x, float y, float z) const
{
    HOOK(this, x, y, z);
    return Contains({x, y, z});
}

void ZoScnAreaEvent::Reset()
{
    HOOK_VOID(this);
    *this = ZoScnAreaEvent();
    Radius(0);
    ActSpecialSoundId = 0;
}

void ZoScnAreaEvent::CloneData(const ZoScnAreaEvent* source)
{
    HOOK_VOID(this, source);
    if (source)
        ZoScnAreaEvent::operator=(*source);
    BuildBound();
}

bool ZoScnAreaEvent::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoScnAreaEvent::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

void ZoScnAreaEvent::Describe(engine::Fields& f)
{
    f("RegionShape", RegionShape);
    DescribeSize(f);
    if (f.Since(13))
        f("ActSpecialSoundId", ActSpecialSoundId);
    DescribePoints(f);
}

void ZoSAEShadow::Reset()
{
    HOOK_OVER_VOID(ZoScnAreaEvent::Reset(), this);
    ZoScnAreaEvent::Reset();
    Radius(2);
}

void ZoSAEWater::Reset()
{
    HOOK_OVER_VOID(ZoSAEShadow::Reset(), this);
    *this = ZoSAEWater();
    ActSpecialSoundId = 0;
}

void ZoSAEWater::CloneData(const ZoScnAreaEvent* source)
{
    HOOK_OVER_VOID(ZoSAEShadow::CloneData(source), this, source);
    if (const auto* water = dynamic_cast<const ZoSAEWater*>(source))
        *this = *water;
    else
        ZoSAEShadow::CloneData(source);
    BuildBound();
}

void ZoSAEWater::Describe(engine::Fields& f)
{
    ZoSAEShadow::Describe(f);
    if (!f.Since(12))
        return;
    f.ShortText("EffectPath", EffectPath);
    f.Byte("PlayOnStand", PlayOnStand);
    f("CoolOnStand", CoolOnStand);
    f("CoolOnMove", CoolOnMove);
    f.Byte("UsePersonHeight", UsePersonHeight);
}

void ZoSAEAudio::DataSet(const std::string& value)
{
    mDataSet = value;
    mDataIDs.clear();
    for (const std::string_view id : engine::Split(mDataSet, '|'))
        mDataIDs.push_back(engine::Read<std::int32_t>(id).value_or(0));
}

bool ZoSAEAudio::ContainsDataID(std::int32_t id) const
{
    HOOK(this, id);
    return std::find(mDataIDs.begin(), mDataIDs.end(), id) != mDataIDs.end();
}

void ZoSAEAudio::Reset()
{
    HOOK_OVER_VOID(ZoScnAreaEvent::Reset(), this);
    *this = ZoSAEAudio();
    Radius(0);
    ActSpecialSoundId = 0;
}

void ZoSAEAudio::CloneData(const ZoScnAreaEvent* source)
{
    HOOK_OVER_VOID(ZoScnAreaEvent::CloneData(source), this, source);
    if (const auto* audio = dynamic_cast<const ZoSAEAudio*>(source))
        *this = *audio;
    else
        ZoScnAreaEvent::CloneData(source);
    BuildBound();
}

void ZoSAEAudio::Describe(engine::Fields& f)
{
    ZoScnAreaEvent::Describe(f);
    f.ShortText("AudioPath", AudioPath);
    f("Volume", Volume);
    f.Byte("Loop", Loop);
    f.Byte("Is3DLevel", Is3DLevel);
    if (f.Since(11))
        f("LoopInterval", LoopInterval);
    if (!f.Since(14))
        return;
    f.ShortText("DataSet", mDataSet);
    if (f.IsReading())
        DataSet(std::string(mDataSet));
}
