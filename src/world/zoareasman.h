#pragma once

#include "world/collision/zoareastree.h"

#include <map>

class ZoScnData;

/// Which areas of the scene a point lies in.
class ZoAreasMan : public engine::Watched
{
public:
    using Records = std::map<std::uint32_t, engine::Ref<ZoScnData>>;
    using OnLeaveArea = ZoAreasTree::OnLeaveArea;
    using OnFootStep = ZoAreasTree::OnFootStep;

    /// The scene's table of active area records, and whom the tree tells.
    ZoAreasMan(const Records& areas, OnLeaveArea onLeaveArea, OnFootStep onFootStep = nullptr);
    ~ZoAreasMan() override;

    /// Only kept.
    bool DebugRender = false;

    /// To be called when other records became active.
    void ResetAreaTree();
    /// Leaves all areas.
    void UnLoad();
    /// The same set each time.
    AreaTraceInfoSet& IsPointInArea(const engine::vec3& pos);
    /// Draws the areas that are to be seen.
    void Update();

private:
    const Records& mRecords;
    ZoAreasTree mAreaTree;
    AreaTraceInfoSet mInfoSet;
};
