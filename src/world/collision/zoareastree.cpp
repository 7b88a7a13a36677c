/*
 * Finds the areas around a point with a tree that quarters the ground in x and z, and reports
 * which of them the point is in or has left. Build gathers the areas in the root and Split spreads
 * them over the leaves; Near walks down to the one leaf that IsPointIn has to check. What the
 * point was in is kept in mInside from one call to the next, apart from the nodes, so an area that
 * has been taken out of the tree still gets its Leave at the next IsPointIn.
 */
#include "world/collision/zoareastree.h"

#include "engine/core/finite.h"
#include "scene/data/zoscndataarea.h"
#include "script/hook.h"
#include "world/collision/zocollisionutil.h"

#include <algorithm>
#include <array>
#include <cmath>

using engine::vec3;

namespace
{

/// The box around an area. One without heights has none of its own, and holds points at any.
engine::Box BoxOf(const ZoScnDataArea& area)
{
    if (!area.CurEvent->Is2DRegion())
        return area.GetAABB();
    GroundShape column = *area.CurEvent;
    column.MinHeight(-1e6f);
    column.MaxHeight(1e6f);
    return column.GetAABB();
}

} // namespace

struct ZoAreasTree::Node
{
    engine::Box box;
    Areas areas;              // of a leaf
    std::size_t children = 0; // the first of four: bit 0 is the upper half in x, bit 1 in z; 0 for a leaf
    int depth = 0;
};

ZoAreasTree::ZoAreasTree(OnLeaveArea onLeaveArea, OnFootStep onFootStep)
    : mOnLeaveArea(std::move(onLeaveArea)), mOnFootStep(std::move(onFootStep))
{
}

ZoAreasTree::ZoAreasTree(const Areas& areas)
{
    Build(areas);
}

ZoAreasTree::~ZoAreasTree() = default;

void ZoAreasTree::Build(const Areas& areas, int minareasinnode, float minnodesize)
{
    HOOK_VOID(this, areas, minareasinnode, minnodesize);
    Release();
    mMinAreasInNode = minareasinnode;
    mMinNodeSize = minnodesize;
    Node& root = mNodes.emplace_back();
    // An area whose box is infinite or undefined is left out, since it would spoil the root box
    // for the others.
    for (const engine::Ref<ZoScnDataArea>& area : areas)
        if (const engine::Box box = BoxOf(*area); engine::IsFinite(box.centre + box.extents))
        {
            root.box.Enclose(box);
            root.areas.push_back(area);
        }
    Split(0);
}

void ZoAreasTree::Split(std::size_t pNode)
{
    HOOK_VOID(this, pNode);
    // These are copies, since adding the children may move the nodes in memory.
    const int depth = mNodes.at(pNode).depth;
    const engine::Box box = mNodes[pNode].box;
    const std::size_t count = mNodes[pNode].areas.size();
    // With a least size of 20, boxes 100, 50 and 25 wide may be split, but one of 12.5 stays a
    // leaf.
    if (static_cast<int>(count) < mMinAreasInNode || 2 * box.extents.x < mMinNodeSize + 0.1f || depth == MAX_DEPTH)
        return;

    std::array<Node, 4> children;
    std::size_t listed = 0;
    const vec3 half = box.extents * vec3(0.5f, 1, 0.5f);
    for (unsigned i = 0; i < 4; ++i)
    {
        Node& child = children[i];
        child.depth = depth + 1;
        // The numbering must match the sum in Near. For a box from 0 to 100 in x the centre is 50
        // and half is 25, so an odd i gets the centre 75.
        child.box = {box.centre + half * vec3(i & 1 ? 1 : -1, 0, i & 2 ? 1 : -1), half};
        // An area that reaches into several quarters is listed in each of them, so a lookup needs
        // one leaf only.
        std::ranges::copy_if(mNodes[pNode].areas, std::back_inserter(child.areas),
                             [&](const engine::Ref<ZoScnDataArea>& area)
                             { return ZoCollisionUtil::AABBAABBOverlap(BoxOf(*area), child.box); });
        listed += child.areas.size();
    }
    if (listed >= 3 * count) // most lie in several quarters: a split gains nothing
        return;

    const std::size_t first = mNodes.size();
    mNodes[pNode].areas.clear();
    mNodes[pNode].children = first;
    std::ranges::move(children, std::back_inserter(mNodes));
    for (std::size_t i = 0; i < 4; ++i)
        Split(first + i);
}

void ZoAreasTree::Release()
{
    HOOK_VOID(this);
    mNodes.clear();
}

void ZoAreasTree::RemoveCDBrush(const Areas& areas)
{
    HOOK_VOID(this, areas);
    for (Node& node : mNodes)
        std::erase_if(node.areas, [&](const auto& area) { return std::ranges::find(areas, area) != areas.end(); });
}

engine::Box ZoAreasTree::AABB() const
{
    HOOK(this);
    return mNodes.empty() ? engine::Box() : mNodes.front().box;
}

/// The areas that may hold a point.
const ZoAreasTree::Areas& ZoAreasTree::Near(const vec3& pos) const
{
    static const Areas none;
    if (mNodes.empty() || !mNodes.front().box.Contains(pos))
        return none;
    const Node* node = &mNodes.front();
    while (node->children)
        node = &mNodes[node->children + (pos.x >= node->box.centre.x) + 2 * (pos.z >= node->box.centre.z)];
    return node->areas;
}

void ZoAreasTree::IsPointIn(AreaTraceInfoSet& info, const vec3& pos)
{
    HOOK_VOID(this, info, pos);
    // Say the point was in A and B, and its leaf now holds B and C, of which it is in B. B is
    // struck from mWasInside and entered again, C gets a Leave though it was not entered, and A,
    // still in mWasInside, gets its Leave at the end. The leave callback has to bear such repeats.
    std::swap(mInside, mWasInside);
    mInside.clear();
    // A fix on an area may rebuild the tree, so the leaf is looked up at each step.
    for (std::size_t i = 0; i < Near(pos).size(); ++i)
    {
        const engine::Ref<ZoScnDataArea> area = Near(pos)[i];
        std::erase(mWasInside, area);
        if (area->IsPointIn(pos.x, pos.y, pos.z))
        {
            mInside.push_back(area);
            Enter(info, *area);
        }
        else
            Leave(*area);
    }
    for (std::size_t i = 0; i < mWasInside.size(); ++i)
        Leave(*engine::Ref(mWasInside[i]));
}

void ZoAreasTree::LeaveAll()
{
    // mInside is already empty when the first callback runs.
    for (const engine::Ref<ZoScnDataArea>& area : std::exchange(mInside, {}))
        Leave(*area);
}

void ZoAreasTree::Enter(AreaTraceInfoSet& found, const ZoScnDataArea& area)
{
    AreaTraceInfo info;
    info.IsIn = true;
    info.RegionTypes = ZoScnDataArea::RegionType2Mask(area.RegionType);
    info.CurEvent = area.CurEvent;
    if (area.RegionType == AREA_TYPE::TYPE_WATER)
        info.WaterHeight = area.CurEvent->Position().y;
    // Audio areas add up, but the others share one place, which the last of them in the leaf
    // takes.
    if (area.RegionType == AREA_TYPE::TYPE_AUDIO)
        found.Audios.push_back(info);
    else
        found.ShadowOrWater = info;

    if (area.CurEvent->ActSpecialSoundId != 0)
    {
        mSpecialSoundEvent = area.CurEvent;
        mOnFootStep(area.CurEvent->ActSpecialSoundId);
    }
}

void ZoAreasTree::Leave(ZoScnDataArea& area)
{
    mOnLeaveArea(&area);
    // IsPointIn leaves the areas of the previous call after it has entered the new ones. If a new
    // area has set its own sound by then, the events differ and that sound stays.
    if (mSpecialSoundEvent && area.CurEvent == mSpecialSoundEvent)
    {
        mOnFootStep(0);
        mSpecialSoundEvent = nullptr;
    }
}
