#include "scene/data/zoscndataarea.h"

#include "engine/core/fields.h"
#include "script/hook.h"

bool ZoScnDataArea::IsPointIn(float x, float y, float z) const
{
    HOOK(this, x, y, z);
    return CurEvent->IsPointIn(x, y, z);
}

std::uint32_t ZoScnDataArea::RegionType2Mask(AREA_TYPE type)
{
    HOOK(type);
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
    for (const engine::vec2& point : CurEvent->LstPoints())
        drawing.SetPoint(corner++, {point.x, CurEvent->Position().y + 0.5f, point.y});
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
    if (const auto* area = dynamic_cast<const ZoScnDataArea*>(source))
        *this = *area;
    else
        ZoScnData::CloneData(source);
}

void ZoScnDataArea::Describe(engine::Fields& f)
{
    DescribeHeader(f, 15);
    f("RegionType", RegionType);
    engine::Ref<ZoScnAreaEvent> event = f.IsReading() ? ZoScnAreaEvent::CreateEvent(RegionType) : CurEvent;
    if (!event)
        throw UnknownKind();
    f("CurEvent", *event);
    CurEvent = event;
}
