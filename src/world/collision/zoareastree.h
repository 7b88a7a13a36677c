#pragma once

#include "engine/core/callback.h"
#include "world/collision/areatraceinfo.h"

#include <vector>

class ZoScnDataArea;

/// A quadtree over x and z that finds the areas that a point lies in.
class ZoAreasTree
{
public:
    using Areas = std::vector<engine::Ref<ZoScnDataArea>>;
    using OnLeaveArea = engine::Callback<void(ZoScnDataArea*)>;
    using OnFootStep = engine::Callback<void(std::int32_t)>;

    /// What hears of an area that a point is not in, and what takes the sound of footsteps, 0 for the usual one.
    explicit ZoAreasTree(OnLeaveArea onLeaveArea = nullptr, OnFootStep onFootStep = nullptr);
    explicit ZoAreasTree(const Areas& areas);
    ~ZoAreasTree();

    /// A node with fewer areas, or that narrow, is not split.
    void Build(const Areas& areas, int minareasinnode = 16, float minnodesize = 16);
    void Release();
    void RemoveCDBrush(const Areas& areas);
    /// Where that pays. Nodes go by their number; the root is 0.
    void Split(std::size_t pNode);

    /// Around all areas and the origin.
    engine::Box AABB() const;
    /// Adds the areas around the point. Those near it that it is not in are left, and those that the last point was in.
    void IsPointIn(AreaTraceInfoSet& info, const engine::vec3& pos);
    /// Leaves the areas that the last point was in.
    void LeaveAll();

private:
    struct Node;
    static constexpr int MAX_DEPTH = 12;

    const Areas& Near(const engine::vec3& pos) const;
    void Enter(AreaTraceInfoSet& found, const ZoScnDataArea& area);
    void Leave(ZoScnDataArea& area);

    OnLeaveArea mOnLeaveArea;
    OnFootStep mOnFootStep;
    Areas mInside, mWasInside; // at this query and the one before
    engine::Ref<ZoScnAreaEvent> mSpecialSoundEvent;
    int mMinAreasInNode = 16;
    float mMinNodeSize = 16;
    std::vector<Node> mNodes; // the root first
};
