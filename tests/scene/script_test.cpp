#include "script/fixture.h"

namespace
{

using SceneScripts = ScriptTest;

TEST_F(SceneScripts, WorkWithRegionsEventsAndPaths)
{
    state.Run(R"(
        local region = ZoScnDataRegion()
        region.RegionShape = REGION_SHAPE.SHAPE_RECT
        region.Length, region.Width, region.ID = 4, 2, 7
        region.EventRequire.PlayerLevel = 30
        assert(region:IsPointIn(vec3(-2, 9, -1)) and not region:IsPointIn(vec3(2, 9, 0)))
        assert(region.ID == 7 and region.EventRequire.PlayerLevel == 30 and region:Is2DRegion())

        local event = ZoScnRegionEvent.CreateEvent(REGION_EVENT_TYPE.EVENT_CAMERA_LOCK)
        event.CameraPos, event.EventID = vec3(1, 2, 3), 5
        local copy = ZoSRECameraLock()
        copy:CloneData(event)
        assert(copy.CameraPos.y == 2 and copy.EventID == 0 and copy.EventType == 2)

        local path = ZoScnDataBezier()
        path:AddPoint(vec3(0, 0, 0)).Speed = 3
        path:AddPoint(vec3(50, 0, 0))
        path:GeneratePathMoveSamples()
        assert(#path.LstPathMoveSamples == 4 and path:GetSegment(0):GetRuntimePos(1).x == 3)
    )");
}

} // namespace
