#pragma once

#include "world/collision/brushtraceinfo.h"
#include "world/collision/zocollisiontree.h"
#include "world/collision/zoterrdata.h"
#include "world/debug/zodebugrender.h"

class ZoRayTrace;

/// The scene's collision map: it finds what rays and moving boxes hit of the objects, but not of the ground.
class ZoCollisioinMan : public engine::Watched
{
public:
    /// Takes the tables of the scene, from which ResetCollisionMap builds the map.
    explicit ZoCollisioinMan(const ZoTerrDataDicts& data) : mData(data) {}

    /// Set while the shapes of the scene are drawn for developers.
    bool DebugRender = false;
    /// One more drawing for developers. It is updated with the map and destroyed at its end.
    engine::Ref<ZoDebugRender> mDebug;
    void Update();

    /// Builds the map anew. To be called after every change of a shape that belongs to it.
    void ResetCollisionMap();
    /// Empties the map and keeps its memory for the next one.
    void UnLoad();
    /// Empties the map and gives its memory back.
    void Destroy();

    /// Sends a ray. True for any hit; `trace` takes the hit only when it is nearer than the one that it holds.
    bool RayTrace(const engine::vec3& start, const engine::vec3& delta, ZoRayTrace& trace);
    /// Finds the nearest hit of a moving box or point. The caller has called BrushTraceInfo::Init for the sweep.
    bool BrushTrace(BrushTraceInfo& info);
    /// Whether a point lies inside an object, or less than the offset away.
    bool PointInBrush(const engine::vec3& p, float offset);

private:
    const ZoTerrDataDicts& mData;
    ZoCollisionTree mTree;
    BrushTraceInfo mBrushTrace;
};
