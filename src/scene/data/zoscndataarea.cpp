/*
 * Keeps one area of the map as a kind and an event object that holds its shape. Questions about
 * bounds and points go straight to CurEvent, which therefore must be set. Describe lists the
 * stored fields for both reading and writing.
 */
#include "scene/data/zoscndataarea.h"

#include "foundation/recordfields.h"
#include "script/hook.h"

engine::Box ZoScnDataArea::GetAABB() const
{
    HOOK(this);
    return CurEvent->GetAABB();
}

bool ZoScnDataArea::IsPointIn(float x, float y, float z) const
{
    HOOK(this, x, y, z);
    return CurEvent->IsPointIn(x, y, z);
}

std::uint32_t ZoScnDataArea::RegionType2Mask(AREA_TYPE type)
{
    HOOK(type);
    // Listing the kinds keeps other values away from the shift. The bits can be combined: shadow
    // and audio together give 1 | 4 = 5.
    switch (type)
    {
    case AREA_TYPE::TYPE_SHADOW:
    case AREA_TYPE::TYPE_WATER:
    case AREA_TYPE::TYPE_AUDIO:
        return 1u << static_cast<int>(type);
    default:
        return 0;
    }
}

void ZoScnDataArea::DebugRender(bool on)
{
    HOOK_VOID(this, on);
    if (!on)
        return ClearDebugRender();
    ZoDebugRender& drawing = mDebugRender.Make();
    drawing.CreateLineRender();
    if (RegionType != AREA_TYPE::TYPE_SHADOW && RegionType != AREA_TYPE::TYPE_WATER)
        return;
    int corner = 0;
    // The corners are flat, so the y of a point becomes z in the world. With the event at height
    // 10, the point (3, 7) is drawn at (3, 10.5, 7).
    for (const engine::vec2& point : CurEvent->LstPoints())
        drawing.SetPoint(corner++, {point.x, CurEvent->Position().y + 0.5f, point.y});
}

void ZoScnDataArea::ClearDebugRender()
{
    HOOK_VOID(this);
    mDebugRender.Clear();
}

void ZoScnDataArea::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    RegionType = AREA_TYPE::TYPE_SHADOW;
    if (CurEvent)
        CurEvent->Reset();
}

void ZoScnDataArea::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    if (const auto* area = dynamic_cast<const ZoScnDataArea*>(source))
    {
        RegionType = area->RegionType;
        CurEvent = area->CurEvent;
        CurEvent->BuildBound();
    }
}

bool ZoScnDataArea::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    return LoadForm(SERVER, file, version);
}

bool ZoScnDataArea::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    return SaveForm(SERVER, file);
}

void ZoScnDataArea::Describe(engine::Fields& f)
{
    DescribeHeader(f, 15);
    f("RegionType", RegionType);
    // RegionType has to be read before this line, as it decides which event is created. CurEvent
    // is replaced only after the new event has been read, so an exception on the way leaves the
    // old one in place.
    engine::Ref<ZoScnAreaEvent> event = f.IsReading() ? ZoScnAreaEvent::CreateEvent(RegionType) : CurEvent;
    if (!event)
        throw UnknownKind();
    DescribePart(f, "CurEvent", *event);
    CurEvent = event;
}
