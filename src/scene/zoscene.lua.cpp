/*
 * Makes the scene, its load requests, its pre-cache lists and its area answers usable from
 * scripts. Each class has a function that names its members, and a constant at namespace scope
 * hands that function to script::Class, so registration is set off when the program's static
 * objects are built and nobody has to call it. ZoScene is described in three parts: DescribeScene
 * passes its own member list on to DescribeQueries and DescribeScenery, so scripts see one class.
 * Where a native signature does not suit a script, a small lambda adapts it, as for path senders
 * and the list of pre-cache items.
 */
#include "scene/zoscene.h"
#include "effects/zoeffect.h"
#include "scene/data/zomaterialproperty.h"
#include "scene/data/zoscndataregion.h"
#include "scene/environment/zolightman.h"
#include "scene/environment/zosky.h"
#include "scene/objects/zoscngrassman.h"
#include "script/class.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoraytrace.h"
#include "world/navigation/idetoursender.h"

namespace
{

void DescribeRequest(script::Members<ScnLoadParam>& c)
{
    // The one constructor listed takes just a string, so a script sets everything else through the
    // fields.
    c.Constructor<std::string>();
    c.Field("Path", &ScnLoadParam::Path);
    c.Field("DataSet", &ScnLoadParam::DataSet);
    c.Field("LoadingState", &ScnLoadParam::LoadingState);
    c.Field("LstCache", &ScnLoadParam::LstCache);
    c.Field("SkipGC", &ScnLoadParam::SkipGC);
    c.Field("LoadAsync", &ScnLoadParam::LoadAsync);
    c.Field("BeginTime", &ScnLoadParam::BeginTime);
}
const script::Class<ScnLoadParam> request("ScnLoadParam", DescribeRequest);

const script::Enumeration<SCENE_LOAD_STATE> loadStates("SCENE_LOAD_STATE");

// Objects at namespace scope in one source file are built from top to bottom, so these names and
// numbers are in place before the two script::Enumeration constants below are made; keep this
// above them. Because of the &&, the second table is entered just when the first call returned
// true.
const bool enteredPreCache =
    engine::Enumeration::Enter<PRECACHETYPE>({{"BLOCK", 0}, {"UNBLOCK", 1}}) &&
    engine::Enumeration::Enter<PRE_CACHE_STATE>({{"INIT_DATA", 0}, {"LOADING", 1}, {"FAILED", 2}, {"LOADED", 3}});
const script::Enumeration<PRECACHETYPE> preCacheTypes("PRECACHETYPE");
const script::Enumeration<PRE_CACHE_STATE> preCacheStates("PRE_CACHE_STATE");

void DescribeCacheItem(script::Members<ZoPreCacheItem>& c)
{
    // The types pick the native constructor, so their order has to match its parameters.
    c.Constructor<std::string, PRECACHETYPE, ASSET_STAY_TYPE, LOADPRIORITY>();
    c.Field("PreCacheType", &ZoPreCacheItem::PreCacheType);
    c.Field("PathName", &ZoPreCacheItem::PathName);
    c.Field("StayType", &ZoPreCacheItem::StayType);
    c.Field("Priority", &ZoPreCacheItem::Priority);
    c.Field("NpcTid", &ZoPreCacheItem::NpcTid);
    c.Field("State", &ZoPreCacheItem::State);
    c.Field("Cached", &ZoPreCacheItem::Cached);
    // It has a getter and no setter, because the parent follows from membership of a list: the
    // LstCacheItem setter below is what assigns it.
    c.Property("ScnParent", [](const ZoPreCacheItem& item) { return item.ScnParent; });
    c.Operation("BeginCache", &ZoPreCacheItem::BeginCache);
    c.Operation("OnModelFinished", &ZoPreCacheItem::OnModelFinished);
    c.Operation("OnLeaveScene", &ZoPreCacheItem::OnLeaveScene);
    c.Operation("Reset", &ZoPreCacheItem::Reset);
    c.Operation("IsLoaded", &ZoPreCacheItem::IsLoaded);
    c.Operation("IsMonsterInLst", &ZoPreCacheItem::IsMonsterInLst);
}
const script::Class<ZoPreCacheItem> cacheItem("ZoPreCacheItem", DescribeCacheItem);

void DescribePreCache(script::Members<ZoScnPreCacheMan>& c)
{
    c.Constructor<engine::Callback<void()>>();
    c.Field("OnPreCached", &ZoScnPreCacheMan::OnPreCached);
    // The getter hands out a copy, so a script that edits the list has to assign it again. The
    // setter lets go of the old items before it claims the new ones, and that order matters for
    // items in both lists: going from A, B to B, C clears the parent of A and B, then sets it on B
    // and C. The other way round, B would end up in the list without a parent.
    c.Property(
        "LstCacheItem", [](const ZoScnPreCacheMan& man) { return man.LstCacheItem; },
        [](ZoScnPreCacheMan& man, std::vector<engine::Ref<ZoPreCacheItem>> items)
        {
            std::erase(items, nullptr); // a script's list may have holes
            for (const auto& item : std::exchange(man.LstCacheItem, items))
                item->ScnParent = nullptr;
            for (const auto& item : items)
                item->ScnParent = &man; // which counts it
        });
    c.Field("Count", &ZoScnPreCacheMan::Count);
    c.Operation("SetLstItem", &ZoScnPreCacheMan::SetLstItem);
    c.Operation("PreCache", &ZoScnPreCacheMan::PreCache);
    c.Operation("DecCount", &ZoScnPreCacheMan::DecCount);
    c.Operation("Reset", &ZoScnPreCacheMan::Reset);
}
const script::Class<ZoScnPreCacheMan> preCacheMan("ZoScnPreCacheMan", DescribePreCache);

void DescribeArea(script::Members<AreaTraceInfo>& c)
{
    c.Field("Point", &AreaTraceInfo::Point);
    c.Field("RegionTypes", &AreaTraceInfo::RegionTypes);
    c.Field("WaterHeight", &AreaTraceInfo::WaterHeight);
    c.Field("IsIn", &AreaTraceInfo::IsIn);
    c.Field("CurEvent", &AreaTraceInfo::CurEvent);
    c.Operation("IsInArea", &AreaTraceInfo::IsInArea);
    // These five are methods in C++; as properties, scripts read them like plain values.
    c.Property("EffectPath", &AreaTraceInfo::EffectPath);
    c.Property("PlayOnStand", &AreaTraceInfo::PlayOnStand);
    c.Property("CoolOnStand", &AreaTraceInfo::CoolOnStand);
    c.Property("CoolOnMove", &AreaTraceInfo::CoolOnMove);
    c.Property("UsePersonHeight", &AreaTraceInfo::UsePersonHeight);
}
const script::Class<AreaTraceInfo> areaInfo("AreaTraceInfo", DescribeArea);

/// Parameters that are filled, such as lists, come back as results.
void DescribeQueries(script::Members<ZoScene>& c)
{
    using engine::vec3;
    using Sender = const engine::Ref<engine::Counted>&;
    // Both overloads share one script name, and script::pick selects each by its parameter list.
    // The second also fills in the ground normal.
    c.Operation("GetGroundHeight", script::pick<const vec3&>(&ZoScene::GetGroundHeight));
    c.Operation("GetGroundHeight", script::pick<const vec3&, vec3&>(&ZoScene::GetGroundHeight));
    c.Operation("GetGroundHeightFloat3", &ZoScene::GetGroundHeightFloat3);
    c.Operation("RayTraceTerrain", &ZoScene::RayTraceTerrain);
    c.Operation("RayTraceSceneObj", &ZoScene::RayTraceSceneObj);
    c.Operation("IsPointInBrush", &ZoScene::IsPointInBrush);
    c.Operation("GetNavPoints", &ZoScene::GetNavPoints);
    // Scripts hand over the sender as a plain counted object. The dynamic_cast turns it into the
    // interface the path search wants, and yields null for null or for an object that is no
    // IDetourSender. Counting after the scene, sender, start and end are 1 to 3, so the 4 in Out
    // marks path as the filled parameter.
    c.Operation(
        "FindStraightPath",
        [](ZoScene& scene, Sender sender, const vec3& start, const vec3& end, std::vector<vec3>& path)
        { return scene.FindStraightPath(dynamic_cast<IDetourSender*>(sender.Get()), start, end, path); },
        script::Out<4>());
    c.Operation("CheckPass", [](ZoScene& scene, Sender sender, const vec3& start, const vec3& end)
                { return scene.CheckPass(dynamic_cast<IDetourSender*>(sender.Get()), start, end); });
    // The default lets a script leave the check out; BuildPosInRegions skips an empty check and
    // takes every region that passes its other tests.
    c.Operation("BuildPosInRegions", &ZoScene::BuildPosInRegions,
                script::Default(ZoScnDataRegion::RegionEventReqCheck()));
    c.Operation("SetDynRegionValid", &ZoScene::SetDynRegionValid);
    c.Operation("ResetValidDynRegion", &ZoScene::ResetValidDynRegion);
    c.Operation("GetAreaTraceInfo", &ZoScene::GetAreaTraceInfo);
    c.Operation("GetAreaTraceInfoByPos", &ZoScene::GetAreaTraceInfoByPos);
    c.Operation("SetEnvSoundID", &ZoScene::SetEnvSoundID);
}

void DescribeScenery(script::Members<ZoScene>& c)
{
    // The calls that name a building find it without regard to case. When there is none they log
    // an error, and those with a result return false or the zero position.
    c.Operation("DissolveDynamicBuilding", &ZoScene::DissolveDynamicBuilding);
    c.Operation("FadeDynamicBuilding", &ZoScene::FadeDynamicBuilding);
    c.Operation("ChangeDynamicBuildingMatProp", &ZoScene::ChangeDynamicBuildingMatProp);
    c.Operation("PlayDynamicBuildingAnim", &ZoScene::PlayDynamicBuildingAnim);
    c.Operation("StopDynamicBuildingAnim", &ZoScene::StopDynamicBuildingAnim);
    c.Operation("SetDynamicBuildingVisible", &ZoScene::SetDynamicBuildingVisible);
    c.Operation("SetDynamicBuildingPosition", &ZoScene::SetDynamicBuildingPosition);
    c.Operation("GetDynamicBuildingPosition", &ZoScene::GetDynamicBuildingPosition);
    c.Operation("SetLowQualityScene", &ZoScene::SetLowQualityScene);
    c.Operation("SetRainSplashVisible", &ZoScene::SetRainSplashVisible);
    c.Operation("ChangeSceneColorFadeInOut", &ZoScene::ChangeSceneColorFadeInOut);
    c.Operation("DebugTerrainColliderLine", &ZoScene::DebugTerrainColliderLine);
    c.Operation("UpdateDebugColliderLine", &ZoScene::UpdateDebugColliderLine);
    c.Operation("DebugConvexCollision", &ZoScene::DebugConvexCollision);
    c.Operation("DebugAreasCollision", &ZoScene::DebugAreasCollision);
}

void DescribeScene(script::Members<ZoScene>& c)
{
    // Scripts reach members through these strings, so changing one breaks the scripts that use it
    // although the C++ still builds.
    c.Operation("LoadScene", &ZoScene::LoadScene);
    c.Operation("LoadScnDataAndCache", &ZoScene::LoadScnDataAndCache);
    c.Operation("IsTheSameScenePath", &ZoScene::IsTheSameScenePath);
    c.Operation("UnLoadScene", &ZoScene::UnLoadScene);
    c.Operation("UnLoadSceneSimple", &ZoScene::UnLoadSceneSimple);
    c.Operation("UnLoadCache", &ZoScene::UnLoadCache);
    c.Operation("Destroy", &ZoScene::Destroy);
    c.Property("Terrain", &ZoScene::Terrain);
    c.Property("DetourMan", &ZoScene::DetourMan);
    c.Property("AreasMan", &ZoScene::AreasMan);
    c.Property("CollisioinMan", &ZoScene::CollisioinMan);
    c.Property("BezierEffectMan", &ZoScene::BezierEffectMan);
    c.Field("PreCacheMan", &ZoScene::PreCacheMan);
    c.Property("Sky", &ZoScene::Sky);
    c.Property("LightMan", &ZoScene::LightMan);
    c.Property("GrassMan", &ZoScene::GrassMan);
    c.Field("DebugRect", &ZoScene::DebugRect);
    c.Field("ScnDataMd5", &ZoScene::ScnDataMd5);
    c.Field("ScenePath", &ZoScene::ScenePath);
    // Writing this moves no records by itself: it is compared while records are loaded, and
    // ResetScnData is what fills the active tables anew.
    c.Field("DatSet", &ZoScene::DatSet);
    c.Field("OnEnterSceneCallBack", &ZoScene::OnEnterSceneCallBack);
    c.Field("OnLeaveSceneCallBack", &ZoScene::OnLeaveSceneCallBack);
    // DebugTerrainColliderLine overwrites this with the state it has just switched to, and
    // UpdateDebugColliderLine draws nothing while it is false.
    c.Field("IsDebug", &ZoScene::IsDebug);
    c.Operation("GetScnData", &ZoScene::GetScnData);
    c.Operation("GetCreatureDic", &ZoScene::GetCreatureDic);
    c.Operation("AddTerrData", &ZoScene::AddTerrData);
    c.Operation("RemoveTerrData", &ZoScene::RemoveTerrData);
    DescribeQueries(c);
    DescribeScenery(c);
    c.Operation("AddSceneEffect", &ZoScene::AddSceneEffect);
    c.Operation("AddSceneEffectReturnID", &ZoScene::AddSceneEffectReturnID);
    // An effect can be given back by its object, which returns nothing, or by its parameters,
    // which tells whether the pool took it.
    c.Operation("RemoveSceneEffect", script::pick<ZoEffect*>(&ZoScene::RemoveSceneEffect));
    c.Operation("RemoveSceneEffect", script::pick<const ZoEffectParam&>(&ZoScene::RemoveSceneEffect));
}
const script::Class<ZoScene> scene("ZoScene", DescribeScene);

} // namespace
