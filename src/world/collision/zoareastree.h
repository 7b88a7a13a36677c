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

    /// The first callback hears of every area that a point has left or lies near but not in. The second gets the id of
    /// the footstep sound of the area that was entered, and 0 for the usual sound.
    explicit ZoAreasTree(OnLeaveArea onLeaveArea = nullptr, OnFootStep onFootStep = nullptr);
    explicit ZoAreasTree(const Areas& areas);
    ~ZoAreasTree();

    /// Builds the tree. A node with fewer areas than the minimum, or narrower than the least size in metres, is not
    /// split.
    void Build(const Areas& areas, int minareasinnode = 16, float minnodesize = 16);
    void Release();
    /// Takes areas out of the tree.
    void RemoveCDBrush(const Areas& areas);
    /// Splits a node into four if that makes searches faster. A node is named by its number; the root is 0.
    void Split(std::size_t pNode);

    /// A box around all areas and the origin.
    engine::Box AABB() const;
    /// Adds the areas that the point lies in to the set. The OnLeaveArea callback hears of areas close by that the
    /// point is not in, and of those that held the point of the last call but not this one.
    void IsPointIn(AreaTraceInfoSet& info, const engine::vec3& pos);
    /// Tells the callback that all areas which held the last point are left.
    void LeaveAll();

private:
    struct Node;
    static constexpr int MAX_DEPTH = 12;

    const Areas& Near(const engine::vec3& pos) const;
    void Enter(AreaTraceInfoSet& found, const ZoScnDataArea& area);
    void Leave(ZoScnDataArea& area);

    OnLeaveArea mOnLeaveArea;
    OnFootStep mOnFootStep;
    Areas mInside, mWasInside; // the areas that held the point of the last call, and of the one before
    engine::Ref<ZoScnAreaEvent> mSpecialSoundEvent;
    int mMinAreasInNode = 16;
    float mMinNodeSize = 16;
    std::vector<Node> mNodes; // the root first
};
