#include "world/zoareasman.h"

#include "scene/data/zoscndataarea.h"
#include "script/hook.h"

#include <algorithm>

using engine::Ref;

ZoAreasMan::ZoAreasMan(const Records& areas, OnLeaveArea onLeaveArea, OnFootStep onFootStep)
    : mRecords(areas), mOnLeaveArea(std::move(onLeaveArea)), mOnFootStep(std::move(onFootStep))
{
}

ZoAreasMan::~ZoAreasMan() = default;

void ZoAreasMan::ResetAreaTree()
{
    HOOK_VOID(this);
    ZoAreasTree::Areas areas;
    for (const auto& [id, record] : mRecords)
        if (const auto area = engine::Cast<ZoScnDataArea>(record))
            areas.push_back(area);
    mAreaTree.Build(areas);
}

void ZoAreasMan::UnLoad()
{
    HOOK_VOID(this);
    mAreaTree.Release();
    for (const Ref<ZoScnDataArea>& area : std::exchange(mInside, {}))
        Leave(*area);
}

AreaTraceInfoSet& ZoAreasMan::IsPointInArea(const engine::vec3& pos)
{
    HOOK_REF(this, pos);
    mInfoSet.Reset();
    std::swap(mInside, mWasInside);
    mInside.clear();
    static const ZoAreasTree::Areas none;
    const ZoAreasTree::Areas* found = mAreaTree.Near(pos);
    const ZoAreasTree::Areas& near = found ? *found : none;
    for (const Ref<ZoScnDataArea>& area : near)
        if (area->IsPointIn(pos.x, pos.y, pos.z))
        {
            mInside.push_back(area);
            Enter(*area);
        }
        else
            Leave(*area);
    for (const Ref<ZoScnDataArea>& area : mWasInside)
        if (std::ranges::find(near, area) == near.end())
            Leave(*area);
    return mInfoSet;
}

void ZoAreasMan::Enter(const ZoScnDataArea& area)
{
    AreaTraceInfo info;
    info.IsIn = true;
    info.RegionTypes = ZoScnDataArea::RegionType2Mask(area.RegionType);
    info.CurEvent = area.CurEvent;
    if (area.RegionType == AREA_TYPE::TYPE_WATER)
        info.WaterHeight = area.CurEvent->Position().y;
    if (area.RegionType == AREA_TYPE::TYPE_AUDIO)
        mInfoSet.Audios.push_back(info);
    else
        mInfoSet.ShadowOrWater = info;

    if (area.CurEvent->ActSpecialSoundId != 0)
    {
        mSpecialSoundEvent = area.CurEvent;
        mOnFootStep(area.CurEvent->ActSpecialSoundId);
    }
}

void ZoAreasMan::Leave(ZoScnDataArea& area)
{
    mOnLeaveArea(&area);
    if (mSpecialSoundEvent && area.CurEvent == mSpecialSoundEvent)
    {
        mOnFootStep(0);
        mSpecialSoundEvent = nullptr;
    }
}

void ZoAreasMan::Update()
{
    HOOK_VOID(this);
    for (const auto& [id, record] : mRecords)
        if (const auto area = engine::Cast<ZoScnDataArea>(record); area && area->GetDebugRender())
            area->GetDebugRender()->Update();
}
