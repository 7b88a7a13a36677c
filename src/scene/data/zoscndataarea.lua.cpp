/*
 * Makes the area record, its event classes and the AREA_TYPE enumeration known to scripts. Each
 * Describe function lists the members of one class, and the constants register the classes when
 * the program starts. The quoted names are the ones scripts use, so changing one breaks the
 * scripts that use it.
 */
#include "scene/data/zoscndataarea.h"
#include "foundation/files/zobinaryfile.h"
#include "scene/data/groundshape.lua.h"

namespace
{

void DescribeArea(script::Members<ZoScnDataArea>& c)
{
    using T = ZoScnDataArea;
    c.Constructor<>();
    c.Field("RegionType", &T::RegionType);
    // The setter shares the event of the script instead of copying it, and leaves RegionType
    // alone. A script that sets an event of another kind must set RegionType too, because reading
    // a saved record creates the event from that field.
    c.Property(
        "CurEvent", [](T& area) { return area.CurEvent; },
        [](T& area, ZoScnAreaEvent& event) { area.CurEvent = &event; }); // an area is never without one
    c.Operation("GetAABB", &T::GetAABB);
    c.Operation("IsPointIn", &T::IsPointIn);
    c.Operation("RegionType2Mask", &T::RegionType2Mask);
    c.Operation("DebugRender", &T::DebugRender);
    c.Operation("ClearDebugRender", &T::ClearDebugRender);
}
const script::Class<ZoScnDataArea> areaRecord("ZoScnDataArea", DescribeArea);
const script::Enumeration<AREA_TYPE> areaTypes("AREA_TYPE");

void DescribeAreaEvent(script::Members<ZoScnAreaEvent>& c)
{
    using T = ZoScnAreaEvent;
    // Adds the members that come with a ground shape; the lines below add those of the area event.
    DescribeGroundShape(c);
    c.Field("ActSpecialSoundId", &T::ActSpecialSoundId);
    c.Property("AABB", &T::GetAABB);
    // Scripts pass three plain numbers, which are packed into one vector here.
    c.Operation("SetScaleValue", [](T& area, float x, float y, float z) { area.SetScaleValue({x, y, z}); });
    c.Operation("CreateEvent", &T::CreateEvent);
    c.Operation("BuildBound", &T::BuildBound);
    c.Operation("IsCrossLine", &T::IsCrossLine);
    c.Operation("Reset", &T::Reset);
    c.Operation("CloneData", &T::CloneData);
    c.Operation("Load", &T::Load);
    c.Operation("Save", &T::Save);
}
const script::Class<ZoScnAreaEvent> areaEvent("ZoScnAreaEvent", DescribeAreaEvent);

const script::Class<ZoSAEShadow> shadowArea("ZoSAEShadow", [](script::Members<ZoSAEShadow>& c) { c.Constructor<>(); });

void DescribeWaterArea(script::Members<ZoSAEWater>& c)
{
    c.Constructor<>();
    c.Field("EffectPath", &ZoSAEWater::EffectPath);
    c.Field("PlayOnStand", &ZoSAEWater::PlayOnStand);
    c.Field("CoolOnStand", &ZoSAEWater::CoolOnStand);
    c.Field("CoolOnMove", &ZoSAEWater::CoolOnMove);
    c.Field("UsePersonHeight", &ZoSAEWater::UsePersonHeight);
}
const script::Class<ZoSAEWater> waterArea("ZoSAEWater", DescribeWaterArea);

void DescribeAudioArea(script::Members<ZoSAEAudio>& c)
{
    using T = ZoSAEAudio;
    c.Constructor<>();
    c.Field("AudioPath", &T::AudioPath);
    c.Field("Volume", &T::Volume);
    c.Field("Loop", &T::Loop);
    c.Field("LoopInterval", &T::LoopInterval);
    c.Field("Is3DLevel", &T::Is3DLevel);
    // DataSet is overloaded: the pick without arguments takes the getter, the one with a string
    // takes the setter.
    c.Property("DataSet", script::pick<>(&T::DataSet), script::pick<const std::string&>(&T::DataSet));
    c.Operation("GetDataIDs", &T::GetDataIDs);
    c.Operation("ContainsDataID", &T::ContainsDataID);
}
const script::Class<ZoSAEAudio> audioArea("ZoSAEAudio", DescribeAudioArea);

} // namespace
