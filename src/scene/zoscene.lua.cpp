#include "scene/zoscene.h"
#include "effects/zoeffect.h"
#include "script/class.h"
#include "world/collision/zocollide.h"

namespace
{

void DescribeRequest(script::Members<ScnLoadParam>& c)
{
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

void DescribeScene(script::Members<ZoScene>& c)
{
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
    c.Field("ScnDataMd5", &ZoScene::ScnDataMd5);
    c.Field("ScenePath", &ZoScene::ScenePath);
    c.Field("DatSet", &ZoScene::DatSet);
    c.Field("OnEnterSceneCallBack", &ZoScene::OnEnterSceneCallBack);
    c.Field("OnLeaveSceneCallBack", &ZoScene::OnLeaveSceneCallBack);
    c.Field("IsDebug", &ZoScene::IsDebug);
    c.Operation("GetScnData", &ZoScene::GetScnData);
    c.Operation("GetCreatureDic", &ZoScene::GetCreatureDic);
    c.Operation("AddTerrData", &ZoScene::AddTerrData);
    c.Operation("RemoveTerrData", &ZoScene::RemoveTerrData);
    c.Operation("GetGroundHeight", &ZoScene::GetGroundHeight);
    c.Operation("AddSceneEffect", &ZoScene::AddSceneEffect);
    c.Operation("AddSceneEffectReturnID", &ZoScene::AddSceneEffectReturnID);
    c.Operation("RemoveSceneEffect", script::pick<ZoEffect*>(&ZoScene::RemoveSceneEffect));
    c.Operation("RemoveSceneEffect", script::pick<const ZoEffectParam&>(&ZoScene::RemoveSceneEffect));
}
const script::Class<ZoScene> scene("ZoScene", DescribeScene);

void DescribeEffects(script::Members<ZoScnBezierEffectMan>& c)
{
    c.Operation("Tick", &ZoScnBezierEffectMan::Tick);
    c.Operation("ShowByID", &ZoScnBezierEffectMan::ShowByID);
    c.Operation("ShowAll", &ZoScnBezierEffectMan::ShowAll);
}
const script::Class<ZoScnBezierEffectMan> effects("ZoScnBezierEffectMan", DescribeEffects);

} // namespace
