#pragma once

#include "world/collision/zoareastree.h"

#include <map>

class ZoScnData;

/// Finds the areas of the scene that a point lies in.
class ZoAreasMan : public engine::Watched
{
public:
    using Records = std::map<std::uint32_t, engine::Ref<ZoScnData>>;
    using OnLeaveArea = ZoAreasTree::OnLeaveArea;
    using OnFootStep = ZoAreasTree::OnFootStep;

    /// Takes the scene's table of active areas, and the callbacks of ZoAreasTree.
    ZoAreasMan(const Records& areas, OnLeaveArea onLeaveArea, OnFootStep onFootStep = nullptr);
    ~ZoAreasMan() override;

    /// Only stored; nothing reads it.
    bool DebugRender = false;

    /// Builds the search tree anew. To be called when areas have become active or inactive.
    void ResetAreaTree();
    /// Empties the tree and leaves all areas.
    void UnLoad();
    /// The areas that the point lies in. The next call changes the same set.
    AreaTraceInfoSet& IsPointInArea(const engine::vec3& pos);
    /// Updates the drawings of areas that are shown for developers.
    void Update();

private:
    const Records& mRecords;
    ZoAreasTree mAreaTree;
    AreaTraceInfoSet mInfoSet;
};
