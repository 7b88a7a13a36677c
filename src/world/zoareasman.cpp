/*
 * Collects the area records of the scene into a search tree and answers point queries from it. The
 * record table is held by reference, so it must outlive this object, and changes to it reach the
 * tree only through ResetAreaTree.
 */
#include "world/zoareasman.h"

#include "scene/data/zoscndataarea.h"
#include "script/hook.h"

ZoAreasMan::ZoAreasMan(const Records& areas, OnLeaveArea onLeaveArea, OnFootStep onFootStep)
    : mRecords(areas), mAreaTree(std::move(onLeaveArea), std::move(onFootStep))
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
    mAreaTree.LeaveAll();
}

AreaTraceInfoSet& ZoAreasMan::IsPointInArea(const engine::vec3& pos)
{
    HOOK_REF(this, pos);
    // The set is reused, so results of the previous query must go first.
    mInfoSet.Reset();
    mAreaTree.IsPointIn(mInfoSet, pos);
    return mInfoSet;
}

void ZoAreasMan::Update()
{
    HOOK_VOID(this);
    for (const auto& [id, record] : mRecords)
        if (const auto area = engine::Cast<ZoScnDataArea>(record); area && area->GetDebugRender())
            area->GetDebugRender()->Update();
}
