#pragma once

#include "world/collision/brushtraceinfo.h"
#include "world/collision/zocollisiontree.h"
#include "world/collision/zoterrdata.h"
#include "world/debug/zodebugrender.h"

class ZoRayTrace;

/// The scene's collision map: what rays and moving boxes hit of its objects.
class ZoCollisioinMan : public engine::Watched
{
public:
    /// The scene's tables, from which the map is made.
    explicit ZoCollisioinMan(const ZoTerrDataDicts& data) : mData(data) {}

    /// Set when records that join the map are to be drawn.
    bool DebugRender = false;
    /// One more drawing for whoever needs it.
    engine::Ref<ZoDebugRender> mDebug;
    void Update();

    /// To be called after every change of a record that belongs to the map.
    void ResetCollisionMap();
    void UnLoad();
    /// Gives back its memory too.
    void Destroy();

    /// True for any hit; the result takes it only when it is nearer than what it has.
    bool RayTrace(const engine::vec3& start, const engine::vec3& delta, ZoRayTrace& trace);
    /// The caller has begun the sweep with Init.
    bool BrushTrace(BrushTraceInfo& info);
    bool PointInBrush(const engine::vec3& p, float offset);

private:
    const ZoTerrDataDicts& mData;
    ZoCollisionTree mTree;
    BrushTraceInfo mBrushTrace;
};
