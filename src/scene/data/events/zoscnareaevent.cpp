/*
 * Creates, resets, copies and stores areas, and tells whether a point lies in one. A water or
 * audio area is stored as two records, first the fields that all areas share and then its own; a
 * shadow area needs only the first. AreaPlace limits the first record to the shared fields, and
 * DescribePlace keeps them out of the second. An audio area also holds a list of numbers derived
 * from its text, which must be parsed again whenever the text changes.
 */
#include "scene/data/events/zoscnareaevent.h"

#include "engine/core/type.h"
#include "engine/services/text.h"
#include "foundation/recordfields.h"
#include "script/hook.h"

namespace
{

const bool enteredScnAreaEvent =
    engine::Enumeration::Enter<AREA_TYPE>({{"TYPE_SHADOW", 0}, {"TYPE_WATER", 1}, {"TYPE_AUDIO", 2}, {"TYPE_NULL", 3}});

/// What all kinds of areas have.
struct AreaPlace
{
    ZoScnAreaEvent& event;

    // The qualified call bypasses the virtual one. A plain call on a water area would reach
    // ZoSAEWater::Describe and put the water's fields into the shared record.
    void Describe(engine::Fields& f) { event.ZoScnAreaEvent::Describe(f); }
};

} // namespace

ZoScnAreaEvent& ZoScnAreaEvent::operator=(const ZoScnAreaEvent& source)
{
    // Only the shape is assigned. The Counted base is left alone as well as the sound, and the
    // assignments of the derived classes go through here too.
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
    // Also reached by a number outside the enumeration, so callers must be ready for null.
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
    // The assignment above leaves this field alone, so it has to be cleared by itself.
    ActSpecialSoundId = 0;
}

void ZoScnAreaEvent::CloneData(const ZoScnAreaEvent* source)
{
    HOOK_VOID(this, source);
    // With a null source the area keeps its shape, and the bound is still built from it.
    if (source)
        ZoScnAreaEvent::operator=(*source);
    BuildBound();
}

bool ZoScnAreaEvent::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    AreaPlace place{*this};
    return LoadRecord(file, place, version);
}

bool ZoScnAreaEvent::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    AreaPlace place{*this};
    return SaveRecord(file, place);
}

void ZoScnAreaEvent::Describe(engine::Fields& f)
{
    f("RegionShape", RegionShape);
    DescribeSize(f);
    // Stands between the size and the points. A file of version 12 goes straight from one to the
    // other, and the id stays as it was.
    if (f.Since(13))
        f("ActSpecialSoundId", ActSpecialSoundId);
    DescribePoints(f);
}

void ZoScnAreaEvent::DescribePlace(engine::Fields& f)
{
    // Of gives something only for a record file, where the shared fields already have a record of
    // their own. With other kinds of Fields they are described here, together with those of the
    // kind.
    if (!RecordFields::Of(f))
        ZoScnAreaEvent::Describe(f);
}

void ZoSAEShadow::Reset()
{
    HOOK_OVER_VOID(ZoScnAreaEvent::Reset(), this);
    ZoScnAreaEvent::Reset();
    // Replaces the radius of 0 that the base Reset has just set.
    Radius(2);
}

void ZoSAEWater::Reset()
{
    HOOK_OVER_VOID(ZoSAEShadow::Reset(), this);
    ZoSAEShadow::Reset();
    *this = ZoSAEWater();
}

void ZoSAEWater::CloneData(const ZoScnAreaEvent* source)
{
    HOOK_OVER_VOID(ZoSAEShadow::CloneData(source), this, source);
    ZoSAEShadow::CloneData(source);
    // The cast gives null for a null source or an area of another kind; the water then takes over
    // only the shape and keeps its own fields.
    if (const auto* water = dynamic_cast<const ZoSAEWater*>(source))
        *this = *water;
    // The assignment has copied the shape once more since the base class built the bound, so it is
    // built again.
    BuildBound();
}

bool ZoSAEWater::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnAreaEvent::Load(file, version), this, file, version);
    // The shared record must come first, as Save writes it first. If it fails, the second is not
    // tried and the water's own fields are not read.
    return ZoScnAreaEvent::Load(file, version) && LoadRecord(file, *this, version);
}

bool ZoSAEWater::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnAreaEvent::Save(file), this, file);
    return ZoScnAreaEvent::Save(file) && SaveRecord(file, *this);
}

void ZoSAEWater::Describe(engine::Fields& f)
{
    DescribePlace(f);
    // A water area of version 11 has only the shared fields, so a new one keeps its default times
    // of 0.6 and 0.3 seconds.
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
    HOOK_VOID(this, value);
    mDataSet = value;
    // Keeps the list in step with the text, since ContainsDataID looks only at the list.
    ParseDataIDs();
}

std::vector<std::int32_t> ZoSAEAudio::GetDataIDs() const
{
    HOOK(this);
    return mDataIDs;
}

void ZoSAEAudio::ParseDataIDs()
{
    HOOK_VOID(this);
    mDataIDs.clear();
    // A piece that is no number counts as 0 and is not skipped: "3|x|7" gives 3, 0 and 7, and
    // ContainsDataID(0) is then true.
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
    ZoScnAreaEvent::Reset();
    *this = ZoSAEAudio();
    // Must follow the assignment, which brings in the shape of a new area together with its
    // radius.
    Radius(0);
}

void ZoSAEAudio::CloneData(const ZoScnAreaEvent* source)
{
    HOOK_OVER_VOID(ZoScnAreaEvent::CloneData(source), this, source);
    ZoScnAreaEvent::CloneData(source);
    // Copies the text and the parsed list together, so nothing has to be parsed here.
    if (const auto* audio = dynamic_cast<const ZoSAEAudio*>(source))
        *this = *audio;
    BuildBound();
}

bool ZoSAEAudio::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnAreaEvent::Load(file, version), this, file, version);
    return ZoScnAreaEvent::Load(file, version) && LoadRecord(file, *this, version);
}

bool ZoSAEAudio::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnAreaEvent::Save(file), this, file);
    return ZoScnAreaEvent::Save(file) && SaveRecord(file, *this);
}

void ZoSAEAudio::Describe(engine::Fields& f)
{
    DescribePlace(f);
    f.ShortText("AudioPath", AudioPath);
    f("Volume", Volume);
    f.Byte("Loop", Loop);
    f.Byte("Is3DLevel", Is3DLevel);
    if (f.Since(11))
        f("LoopInterval", LoopInterval);
    // Files of versions 11 to 13 have LoopInterval but no DataSet; a new area then keeps the text
    // "0" and the list with the single number 0.
    if (!f.Since(14))
        return;
    f.ShortText("DataSet", mDataSet);
    // Reading fills mDataSet directly and bypasses the setter, so the list is parsed here. When
    // writing, the text does not change and the list still fits it.
    if (f.IsReading())
        ParseDataIDs();
}
