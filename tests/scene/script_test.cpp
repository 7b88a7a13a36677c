/*
 * Shows that scripts can use the scene's records, and that functions set through `HotFix` are
 * reached when C++ code calls the methods they are set on. The first tests work from Lua on
 * regions, events, paths and areas. The last one saves and loads records in C++ with
 * `records::Written` while a script counts the calls or changes what was loaded. Hot fixes are
 * kept under the name of the method and hold for every object of its class, so they are cleared
 * between the counted cases.
 */
#include "script/fixture.h"

#include "records.h"
#include "scene/data/events/gameplayevents.h"
#include "scene/data/zoscndataarea.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/data/zoscndatanpc.h"
#include "scene/data/zoscndataregion.h"
#include "script/hotfix.h"

namespace
{

using SceneScripts = ScriptTest;

TEST_F(SceneScripts, WorkWithRegionsEventsAndPaths)
{
    // The rectangle runs 4 along x and 2 along z around the origin, with its lower edges inside
    // and its upper ones outside: x = -2 belongs to it, x = 2 doesn't. A clone takes the camera
    // position but not the event id, which stays 0. On the path, a speed of 3 gives x = 3 at time
    // 1.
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

TEST_F(SceneScripts, WorkWithAreasAndFixTheirShapes)
{
    // Setting the shape of a region builds its bound, so this is called without the script asking
    // for it.
    script::HotFix::Set("ZoScnDataRegion.BuildBound", 1, Give<script::Function>("function(self) built = self.ID end"));
    script::HotFix::Set("ZoSAEWater.Is2DRegion", 3, Give<script::Function>("function() return false end"));
    // The id is set before the radius, because the fix notes the id at the moment the radius is
    // set. The fix on the water's `Is2DRegion` leaves the region's method of that name alone. An
    // area can't be left without an event: setting nil raises an error.
    state.Run(R"(
        local region = ZoScnDataRegion()
        region.ID = 4
        region.Radius = 3
        assert(built == 4 and region:Is2DRegion())

        local area = ZoScnData.CreateScnDataByType(ScnDataType.SDT_AREA)
        assert(area.RegionType == AREA_TYPE.TYPE_SHADOW and area:IsPointIn(1, 0, 0))
        area.CurEvent = ZoSAEWater()
        assert(area.CurEvent.CoolOnMove > 0 and not area.CurEvent:Is2DRegion())
        assert(not pcall(function() area.CurEvent = nil end))

        local sound = ZoScnAreaEvent.CreateEvent(AREA_TYPE.TYPE_AUDIO)
        sound.DataSet = "3|5"
        assert(sound:ContainsDataID(5) and #sound:GetDataIDs() == 2)
        assert(ZoDebugScnDataMd5():GetMd5("a"):find("0cc175b9"))
    )");
}

TEST_F(SceneScripts, FixThePartsOfRecords)
{
    using engine::Make;
    const auto pond = Make<ZoScnDataArea>();
    pond->RegionType = AREA_TYPE::TYPE_WATER;
    pond->CurEvent = Make<ZoSAEWater>();
    const auto region = Make<ZoScnDataRegion>();
    region->LstEnterRegionEvent = {Make<ZoSRETask>()};
    const auto wolves = Make<ZoScnDataMonster>();
    // Each row names a record, the version to load it as, and one method that saving and loading
    // it has to go through once. The names ending in `ForServer` belong here because `Save` and
    // `Load` use the server's form of the events.
    const std::tuple<ZoScnData*, std::uint32_t, const char*> cases[] = {{pond, 15, "ZoScnAreaEvent.Load"},
                                                                        {pond, 15, "ZoSAEWater.Save"},
                                                                        {region, 16, "ZoScnRegionEventReq.Load"},
                                                                        {region, 16, "ZoSRETask.LoadForServer"},
                                                                        {region, 16, "ZoScnRegionEvent.SaveForServer"},
                                                                        {wolves, 5, "ZoScnNpcAIGen.Load"},
                                                                        {wolves, 5, "ZoScnNpcArea.LoadStringIDs"},
                                                                        {wolves, 5, "ZoScnNpcArea.SaveStringIDs"}};
    const auto file = Make<ZoBinaryFile>(engine::Encoding::UTF16LE);
    for (const auto& [record, version, operation] : cases)
    {
        state.Run("calls = 0");
        // Set before the save, so that one round serves for methods that write as well as for
        // those that read.
        script::HotFix::Set(operation, 1, Give<script::Function>("function() calls = calls + 1 end"));
        const auto bytes = records::Written([saved = record](ZoBinaryFile* out) { saved->Save(out); });
        file->OpenRead(bytes);
        // Loads into a new record of the same type, so nothing is left over from the one that was
        // saved.
        EXPECT_TRUE(ZoScnData::CreateScnDataByType(record->DatType)->Load(file, version));
        // Exactly one: with none the fix was passed by, with more the method ran on both ways or
        // twice.
        EXPECT_EQ(Give<int>("calls"), 1) << operation;
        // Otherwise this fix would count again in a later case with the same record.
        script::HotFix::Clear();
    }

    const auto fade = Make<ZoSREDynamicBuildingEvent>();
    fade->Propertys = {Make<ZoMaterialProperty>()};
    const auto written = records::Written([&](ZoBinaryFile* out) { fade->SaveForClient(out); });
    script::HotFix::Set("ZoMaterialProperty.Load", 1, Give<script::Function>("function(self) self.type = 9 end"));
    file->OpenRead(written);
    EXPECT_TRUE(fade->LoadForClient(file, 23));
    // The event loads what it saved itself, and loading adds to its list: the property set above
    // is at 0, the loaded one at 1.
    EXPECT_EQ(fade->Propertys.at(1)->type, 9);

    // After the base's load the script reads on behind the header.
    script::HotFix::Set(
        "ZoScnDataDynamicObj.Load", 8,
        Give<script::Function>("function(self, file) self.ControlKey = file:ReadInt32() return true end"));
    // Four numbers, lowest byte first. The base's load takes the first three, among them the id 7,
    // and leaves the file at the fourth, where the script reads 2a, which is 42.
    const auto bytes = records::FromHex("07000000 00000000 01000000 2a000000");
    file->OpenRead(bytes);
    const auto gate = Make<ZoScnDataDynamicObj>();
    EXPECT_TRUE(gate->Load(file, 2));
    EXPECT_EQ(gate->ID, 7u);
    EXPECT_EQ(gate->ControlKey, 42);
}

} // namespace
