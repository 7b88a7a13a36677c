#pragma once

#include "engine/core/callback.h"
#include "world/collision/areatraceinfo.h"
#include "world/collision/zoareastree.h"

#include <map>

class ZoScnData;

/// Which areas of the scene a point lies in.
class ZoAreasMan : public engine::Watched
{
public:
    using Records = std::map<std::uint32_t, engine::Ref<ZoScnData>>;
    using OnLeaveArea = engine::Callback<void(ZoScnDataArea*)>;
    using OnFootStep = engine::Callback<void(std::int32_t)>;

    /// The scene's table of active area records; what hears of an area that a point is not in; and what takes the sound
    /// of footsteps, 0 for the usual one.
    ZoAreasMan(const Records& areas, OnLeaveArea onLeaveArea, OnFootStep onFootStep = nullptr);
    ~ZoAreasMan() override;

    /// To be called when other records became active.
    void ResetAreaTree();
    /// Leaves all areas.
    void UnLoad();
    /// The same set each time. Areas near the point that it is not in are left, and those that the last point was in.
    AreaTraceInfoSet& IsPointInArea(const engine::vec3& pos);
    /// Draws the areas that are to be seen.
    void Update();

private:
    void Enter(const ZoScnDataArea& area);
    void Leave(ZoScnDataArea& area);

    const Records& mRecords;
    OnLeaveArea mOnLeaveArea;
    OnFootStep mOnFootStep;
    ZoAreasTree mAreaTree;
    AreaTraceInfoSet mInfoSet;
    ZoAreasTree::Areas mInside, mWasInside; // at this query and the one before
    engine::Ref<ZoScnAreaEvent> mSpecialSoundEvent;
};
