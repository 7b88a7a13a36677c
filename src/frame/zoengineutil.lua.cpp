/*
 * Offers ZoEngineUtil and its nested ThrowingIterator to the scripts. Two namespace-scope objects
 * at the end are built during static initialisation; each takes a script-side name and a Describe
 * overload, which lists the members under the names scripts use. Nearly all entries hand over the
 * address of a C++ member directly, while FindStraightPath and MoveNext go through lambdas because
 * something has to happen between the script and the C++ call. No state is kept here: a script's
 * call ends in ZoEngineUtil or in the steps that the iterator carries.
 */
#include "frame/zoengineutil.h"
#include "attack/aim/zoaim.h"
#include "effects/zoeffect.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/post/volume.h"
#include "entity/zoactorentity.h"
#include "scene/data/zomaterialproperty.h"
#include "scene/data/zoscndataregion.h"
#include "script/class.h"
#include "world/collision/zocollide.h"
#include "world/navigation/idetoursender.h"

namespace
{

// The two functions named Describe differ in their Members type, and that type decides which one a
// Class object below picks. The strings are the contract with the scripts, and the pointers bind
// to C++: renaming a member changes just its pointer, whereas changing a string takes the old name
// away from the scripts that use it. The compiler checks that the member exists, but nothing here
// compares the string with it.
void Describe(script::Members<ZoEngineUtil>& c)
{
    // A bare address names one function only while the member has no second overload. Once an
    // overload is added, the compiler cannot deduce which one is meant, and the entry needs a
    // static_cast or a lambda.
    c.Operation("GetStringHashCode", &ZoEngineUtil::GetStringHashCode);
    c.Operation("LoadScene", &ZoEngineUtil::LoadScene);
    c.Operation("ResetCollisionMap", &ZoEngineUtil::ResetCollisionMap);
    c.Operation("GetCollideDataByID", &ZoEngineUtil::GetCollideDataByID);
    c.Operation("LoadCollideFromConvexObj", &ZoEngineUtil::LoadCollideFromConvexObj);
    c.Operation("SetBuildPosInRegionsReqCheck", &ZoEngineUtil::SetBuildPosInRegionsReqCheck);
    c.Operation("BuildPosInRegions", &ZoEngineUtil::BuildPosInRegions);
    // FindStraightPath wants an IDetourSender pointer, but the script passes a reference to the
    // general base Counted, so the lambda narrows it. The dynamic_cast checks the real type at run
    // time: an object that is no IDetourSender, or an empty reference, arrives in FindStraightPath
    // as a null sender instead of as a wrongly typed pointer. The raw pointer takes no ownership;
    // the sender reference keeps the object alive while the call runs.
    c.Operation("FindStraightPath",
                [](const engine::Ref<engine::Counted>& sender, const engine::vec3& start, const engine::vec3& end)
                { return ZoEngineUtil::FindStraightPath(dynamic_cast<IDetourSender*>(sender.Get()), start, end); });
    c.Operation("GetCreatureDic", &ZoEngineUtil::GetCreatureDic);
    // Default arguments in a C++ declaration are not part of a function pointer's type, so the
    // values for arguments a script leaves out have to be given here. The five values belong to
    // the last parameters in their order: 0, three times false, then 0. When a parameter is added,
    // removed or moved at the end of LoadActorEntity, this list has to follow, because a shifted
    // value may still convert silently between bool and int.
    c.Operation("LoadActorEntity", &ZoEngineUtil::LoadActorEntity, script::Default(0, false, false, false, 0));
    c.Operation("ReleaseActorEntity", &ZoEngineUtil::ReleaseActorEntity);
    c.Operation("FashionDyeing", &ZoEngineUtil::FashionDyeing);
    c.Operation("GetSkinInstanceMaterials", &ZoEngineUtil::GetSkinInstanceMaterials);
    c.Operation("CleanUpUnusedEntity", &ZoEngineUtil::CleanUpUnusedEntity);
    c.Operation("SetEntityMaxRagdollNum", &ZoEngineUtil::SetEntityMaxRagdollNum);
    c.Operation("SaveEntity", &ZoEngineUtil::SaveEntity);
    c.Operation("AddEntityEffect", &ZoEngineUtil::AddEntityEffect);
    c.Operation("AddSceneEffect", &ZoEngineUtil::AddSceneEffect);
    c.Operation("AddCameraEffect", &ZoEngineUtil::AddCameraEffect);
    c.Operation("LoadEffect", &ZoEngineUtil::LoadEffect);
    c.Operation("CacheEffect", &ZoEngineUtil::CacheEffect);
    c.Operation("ReleaseEffectPool", &ZoEngineUtil::ReleaseEffectPool);
    c.Operation("SetEffectLvBySetting", &ZoEngineUtil::SetEffectLvBySetting);
    c.Operation("EnableMaterial", &ZoEngineUtil::EnableMaterial);
    c.Operation("CloseEffect", &ZoEngineUtil::CloseEffect);
    c.Operation("SetReflectObjActive", &ZoEngineUtil::SetReflectObjActive);
    c.Operation("SetDebugEffectType", &ZoEngineUtil::SetDebugEffectType);
    c.Operation("SaveEffect", &ZoEngineUtil::SaveEffect);
    // Offered as a Field, so scripts use it as a value under this name and do not call it. Turning
    // it into a function would break the scripts that use it that way.
    c.Field("IS_CLOSE_EFFECT", &ZoEngineUtil::IS_CLOSE_EFFECT);

    c.Operation("PlayOrQueueAction", &ZoEngineUtil::PlayOrQueueAction);
    c.Operation("GetActionLiftTime", &ZoEngineUtil::GetActionLiftTime);
    c.Operation("ChangeDebugNoAction", &ZoEngineUtil::ChangeDebugNoAction);
    c.Operation("PlayAttackActionByName", &ZoEngineUtil::PlayAttackActionByName);
    c.Operation("RemoveAttackAction", &ZoEngineUtil::RemoveAttackAction);
    c.Operation("GetAim", &ZoEngineUtil::GetAim);
    c.Operation("PlayAnimByPathName", &ZoEngineUtil::PlayAnimByPathName);
    c.Operation("StopAnimByPathName", &ZoEngineUtil::StopAnimByPathName);
    c.Operation("IsAnimationPlay", &ZoEngineUtil::IsAnimationPlay);
    // The render scale is offered as a setter and a getter instead of a Field, so a script that
    // changes it runs C++ code and does not merely store a value. The MSAA count, the antialiasing
    // settings and the time scale below follow the same pattern.
    c.Operation("SetPipelineRenderScale", &ZoEngineUtil::SetPipelineRenderScale);
    c.Operation("GetPipelineRenderScale", &ZoEngineUtil::GetPipelineRenderScale);
    c.Operation("SetMsaaSampleCount", &ZoEngineUtil::SetMsaaSampleCount);
    c.Operation("GetMsaaSampleCount", &ZoEngineUtil::GetMsaaSampleCount);
    c.Operation("SetSupportsCameraDepthTexture", &ZoEngineUtil::SetSupportsCameraDepthTexture);
    c.Operation("SetCameraMsaa", &ZoEngineUtil::SetCameraMsaa);
    c.Operation("SetRendererFeatureActive", &ZoEngineUtil::SetRendererFeatureActive);
    c.Operation("RegisterVolumeByPath", &ZoEngineUtil::RegisterVolumeByPath);
    c.Operation("ReleaseVolume", &ZoEngineUtil::ReleaseVolume);
    c.Operation("SetCameraCullAndDistance", &ZoEngineUtil::SetCameraCullAndDistance);
    c.Operation("SetScnEffectCull", &ZoEngineUtil::SetScnEffectCull);
    c.Operation("SetCullLayer", &ZoEngineUtil::SetCullLayer);
    c.Operation("SetBloomBySetting", &ZoEngineUtil::SetBloomBySetting);
    c.Operation("SetAntialiasingMode", &ZoEngineUtil::SetAntialiasingMode);
    c.Operation("GetAntialiasingMode", &ZoEngineUtil::GetAntialiasingMode);
    c.Operation("SetAntialiasingQuality", &ZoEngineUtil::SetAntialiasingQuality);
    c.Operation("GetAntialiasingQuality", &ZoEngineUtil::GetAntialiasingQuality);
    c.Operation("AllowMSAA", &ZoEngineUtil::AllowMSAA);
    c.Operation("IsAllowMSAA", &ZoEngineUtil::IsAllowMSAA);
    c.Operation("SetCullBySetting", &ZoEngineUtil::SetCullBySetting);
    c.Operation("SetSupportImageEffect", &ZoEngineUtil::SetSupportImageEffect);
    c.Operation("SetZoCameraAllowHDR", &ZoEngineUtil::SetZoCameraAllowHDR);
    c.Operation("GetZoCameraAllowHDR", &ZoEngineUtil::GetZoCameraAllowHDR);
    c.Operation("ChangeDynamicBuildingMatProp", &ZoEngineUtil::ChangeDynamicBuildingMatProp);
    c.Operation("GetMatChangePropertyLst", &ZoEngineUtil::GetMatChangePropertyLst);
    c.Operation("SetShadowLvBySetting", &ZoEngineUtil::SetShadowLvBySetting);
    c.Operation("SetLowQualityScene", &ZoEngineUtil::SetLowQualityScene);
    c.Operation("SetShadowLightColor", &ZoEngineUtil::SetShadowLightColor);
    c.Operation("SetSceneColorFadeInOut", &ZoEngineUtil::SetSceneColorFadeInOut);
    c.Operation("SetSunDirection", &ZoEngineUtil::SetSunDirection);
    c.Operation("SetSunDirectionScene", &ZoEngineUtil::SetSunDirectionScene);
    c.Operation("SetSceneShadowColor", &ZoEngineUtil::SetSceneShadowColor);
    c.Operation("SetEnvironmentColor", &ZoEngineUtil::SetEnvironmentColor);
    c.Operation("ResetEnvironmentColor", &ZoEngineUtil::ResetEnvironmentColor);
    c.Operation("OpenMatch3Game", &ZoEngineUtil::OpenMatch3Game);
    c.Operation("CloseMatch3Game", &ZoEngineUtil::CloseMatch3Game);
    // The second of the two Fields among the operations; scripts see the path itself, without a
    // getter between.
    c.Field("lastMatch3PrefabPath", &ZoEngineUtil::lastMatch3PrefabPath);
    c.Operation("PlayMovie", &ZoEngineUtil::PlayMovie);
    c.Operation("StopMovie", &ZoEngineUtil::StopMovie);
    c.Operation("PlayTextureMovie", &ZoEngineUtil::PlayTextureMovie);
    c.Operation("VisibleSceneNode", &ZoEngineUtil::VisibleSceneNode);
    c.Operation("GetTimeScale", &ZoEngineUtil::GetTimeScale);
    c.Operation("SetTimeScale", &ZoEngineUtil::SetTimeScale);
    c.Operation("SetGravity", &ZoEngineUtil::SetGravity);
    c.Operation("SetDynamicBoneEnable", &ZoEngineUtil::SetDynamicBoneEnable);
    c.Operation("SetEngineTargetFrameRate", &ZoEngineUtil::SetEngineTargetFrameRate);
    c.Operation("SetTargetFrameRateMode", &ZoEngineUtil::SetTargetFrameRateMode);
    // Despite its prefix this is open to scripts, next to SetEngineTargetFrameRate and
    // SetTargetFrameRateMode, so a change of its signature touches scripts as well as C++ callers.
    c.Operation("Internal_SetTargetFrameRate", &ZoEngineUtil::Internal_SetTargetFrameRate);
    c.Operation("Is64BitMachine", &ZoEngineUtil::Is64BitMachine);
    c.Operation("GetPPI", &ZoEngineUtil::GetPPI);
    c.Operation("GetMaxCpuFreq", &ZoEngineUtil::GetMaxCpuFreq);
    c.Operation("GetIphoneDeviceGeneration", &ZoEngineUtil::GetIphoneDeviceGeneration);
    c.Operation("GetMemoryLv", &ZoEngineUtil::GetMemoryLv);
    c.Operation("GetGpuType", &ZoEngineUtil::GetGpuType);
    c.Operation("GetDeviceModel", &ZoEngineUtil::GetDeviceModel);
    c.Operation("GetHasDeviceSimulator", &ZoEngineUtil::GetHasDeviceSimulator);
    c.Operation("SetLowBrightness", &ZoEngineUtil::SetLowBrightness);
    c.Operation("RecoverBrightness", &ZoEngineUtil::RecoverBrightness);
    c.Operation("StopOrResumeJPush", &ZoEngineUtil::StopOrResumeJPush);
    c.Operation("CopyTextToSystemClipboard", &ZoEngineUtil::CopyTextToSystemClipboard);
    c.Operation("GetBatterLevel", &ZoEngineUtil::GetBatterLevel);
    c.Operation("IsUseMobileDevice", &ZoEngineUtil::IsUseMobileDevice);
    c.Operation("GetCurGameID", &ZoEngineUtil::GetCurGameID);
    c.Operation("IsUseChannelSDK", &ZoEngineUtil::IsUseChannelSDK);
    c.Operation("IsOstrevanEditorOrPC", &ZoEngineUtil::IsOstrevanEditorOrPC);
    c.Operation("IsOstrevanChannel", &ZoEngineUtil::IsOstrevanChannel);
    c.Operation("IsZMChannel", &ZoEngineUtil::IsZMChannel);
    c.Operation("IsDravikChannel", &ZoEngineUtil::IsDravikChannel);
    c.Operation("IsInReview", &ZoEngineUtil::IsInReview);
    c.Operation("IsMultiPackage", &ZoEngineUtil::IsMultiPackage);
    c.Operation("IsIOSMultiPackageInReview", &ZoEngineUtil::IsIOSMultiPackageInReview);
    c.Operation("IsShowReviewBackground", &ZoEngineUtil::IsShowReviewBackground);
    c.Operation("IsLoadDBFromBundle", &ZoEngineUtil::IsLoadDBFromBundle);
    c.Operation("SkipNotice", &ZoEngineUtil::SkipNotice);
    c.Operation("IsForceVarneLog", &ZoEngineUtil::IsForceVarneLog);
    // KalmireBISubmitData and SubmitKalmireBIData are two separate members with nearly the same
    // name, and SubmitBIData further down is a third. Keep each string with its own pointer:
    // swapping two with equal signatures would still compile and send scripts to the other
    // function.
    c.Operation("KalmireBISubmitData", &ZoEngineUtil::KalmireBISubmitData);
    c.Operation("SubmitKalmireBIData", &ZoEngineUtil::SubmitKalmireBIData);
    c.Operation("OstrevanBALogEventActivation", &ZoEngineUtil::OstrevanBALogEventActivation);
    c.Operation("OstrevanBALogEventFPS", &ZoEngineUtil::OstrevanBALogEventFPS);
    c.Operation("OstrevanBALogEventDelay", &ZoEngineUtil::OstrevanBALogEventDelay);
    c.Operation("OstrevanBALogEventActive", &ZoEngineUtil::OstrevanBALogEventActive);
    c.Operation("OstrevanBALogEventLogin", &ZoEngineUtil::OstrevanBALogEventLogin);
    c.Operation("OstrevanBALogEventLevelUp", &ZoEngineUtil::OstrevanBALogEventLevelUp);
    c.Operation("GetStreamingAssetsPath", &ZoEngineUtil::GetStreamingAssetsPath);
    c.Operation("LoadFileFromStreamingAssets", &ZoEngineUtil::LoadFileFromStreamingAssets);
    c.Operation("SignatureVerifyFile", &ZoEngineUtil::SignatureVerifyFile);
    c.Operation("DeleteTargetDirContent", &ZoEngineUtil::DeleteTargetDirContent);
    c.Operation("GetVersionFromLocal", &ZoEngineUtil::GetVersionFromLocal);
    c.Operation("CheckUpdate", &ZoEngineUtil::CheckUpdate);
    c.Operation("DownloadBundleInRunningSynchronous", &ZoEngineUtil::DownloadBundleInRunningSynchronous);
    c.Operation("StartRecordBundle", &ZoEngineUtil::StartRecordBundle);
    c.Operation("StopRecordBundle", &ZoEngineUtil::StopRecordBundle);
    c.Operation("GetRecordBundleStr", &ZoEngineUtil::GetRecordBundleStr);
    c.Operation("ReloadDebugConf", &ZoEngineUtil::ReloadDebugConf);
    c.Operation("ChangeRecordEffectState", &ZoEngineUtil::ChangeRecordEffectState);
    c.Operation("DrawPosByCube", &ZoEngineUtil::DrawPosByCube);
    c.Operation("DestroyPosCube", &ZoEngineUtil::DestroyPosCube);
    c.Operation("VarneDebugLog", &ZoEngineUtil::VarneDebugLog);
    c.Operation("SetHelpIntPoint", &ZoEngineUtil::SetHelpIntPoint);
    c.Operation("SubmitBIData", &ZoEngineUtil::SubmitBIData);
    c.Operation("RunThrowingIterator", &ZoEngineUtil::RunThrowingIterator);
    c.Operation("StartThrowingCoroutine", &ZoEngineUtil::StartThrowingCoroutine);
}

/// Scripts run it in a routine: `while iterator:MoveNext() do Routine.Wait() end`
void Describe(script::Members<ZoEngineUtil::ThrowingIterator>& c)
{
    // Works on the iterator's steps in a fixed order: take them out, advance them, put them back.
    // The iterator comes in by reference, so the progress stays in the script's object from one
    // call to the next.
    c.Operation("MoveNext",
                [](ZoEngineUtil::ThrowingIterator& iterator)
                {
                    // While Advance runs, the iterator holds only a moved-from value, and that is
                    // what a nested MoveNext on the same iterator would meet. If Advance throws,
                    // the line that puts the steps back is skipped, so they are destroyed with
                    // this local as the exception leaves.
                    engine::Steps steps = std::move(iterator.steps); // so that they cannot be moved on from inside
                    // The order of the two tests matters: with IsDone true, the && stops there,
                    // Advance is not called and the script's loop gets false. Otherwise the answer
                    // is whatever Advance returns.
                    const bool goesOn = !steps.IsDone() && steps.Advance();
                    // Has to come before the return, since the next MoveNext carries on from the
                    // steps stored here.
                    iterator.steps = std::move(steps);
                    return goesOn;
                });
}
// Building the object is what offers the class; nothing in this code refers to it afterwards.
// Objects of one source file are initialised from top to bottom, so ThrowingIterator comes before
// ZoEngineUtil. The order against objects in other source files is not fixed, so Describe should
// not rely on those.
const script::Class<ZoEngineUtil::ThrowingIterator> offeredIterator("ZoEngine.ThrowingIterator", Describe);
// The "ZoEngine." prefix belongs to the script-side name only; the C++ class is used here without
// it.
const script::Class<ZoEngineUtil> offeredEngineUtil("ZoEngine.ZoEngineUtil", Describe);

} // namespace
