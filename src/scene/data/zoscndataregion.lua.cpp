/*
 * Makes regions, their requirements and their events known to the scripts. Each Describe function
 * lists the members of one class under the names that scripts use, and a constant below it ties
 * that function to the class name. Nothing reads these constants; they exist for what their
 * constructors do at startup. The compiler checks the member pointers but not the strings, so a
 * misspelt name still builds and is only missed by a script.
 */
#include "scene/data/zoscndataregion.h"
#include "foundation/files/zobinaryfile.h"
#include "scene/data/events/cameraevents.h"
#include "scene/data/events/environmentevents.h"
#include "scene/data/groundshape.lua.h"

namespace
{

// Joins the region's own members with those of its shape. The private steps of loading are left
// out; scripts take part in them through CallLuaLoadRegionEvent.
void DescribeRegion(script::Members<ZoScnDataRegion>& c)
{
    using T = ZoScnDataRegion;
    c.Constructor<>();
    // The shape is a base class of the region, and its members are listed in a shared function. A
    // new member of GroundShape belongs there and not here.
    DescribeGroundShape(c);
    c.Field("RegionPKType", &T::RegionPKType);
    // This is a reference that may be empty. Reset and CloneData check for that, and describing
    // the region makes a new object when there is none.
    c.Field("EventRequire", &T::EventRequire);
    // In the running game LoadClient does not fill these three lists: the script reads the events
    // itself, or they go into a region that is dropped. LoadForm fills them, for the server form
    // and in the editor.
    c.Field("LstEnterRegionEvent", &T::LstEnterRegionEvent);
    c.Field("LstLeaveRegionEvent", &T::LstLeaveRegionEvent);
    c.Field("LstStayRegionEvent", &T::LstStayRegionEvent);
    c.Field("MaxHoldPlayerNum", &T::MaxHoldPlayerNum);
    c.Field("ControllerID", &T::ControllerID);
    c.Field("InitValid", &T::InitValid);
    // Reset keeps this flag, so a script that wants it cleared must set it itself. Files hold it
    // in the client form alone, from version 17 on.
    c.Field("IsControlledBySequencer", &T::IsControlledBySequencer);
    // Inherited: the region declares no GetAABB of its own.
    c.Operation("GetAABB", &T::GetAABB);
    // LoadForScripts calls the same method. It gives false as long as luaLoadRegionEvent is not
    // set.
    c.Operation("CallLuaLoadRegionEvent", &T::CallLuaLoadRegionEvent);
}
const script::Class<ZoScnDataRegion> region("ZoScnDataRegion", DescribeRegion);
const script::Enumeration<REGION_SHAPE> shapes("REGION_SHAPE");
// The names of these values are entered in zoscndataregion.cpp. A new value of REGION_PKTYPE needs
// an entry there as well.
const script::Enumeration<REGION_PKTYPE> pkTypes("REGION_PKTYPE");
// Named like the nested type RegionEventReqCheck, which takes a region and returns a bool.
const script::CallbackName requirementCheck("ZoScnDataRegion.RegionEventReqCheck");

// Besides the conditions, this offers the operations that a region uses on its requirement, so a
// script can also fill, copy or empty one that stands alone.
void DescribeRequirement(script::Members<ZoScnRegionEventReq>& c)
{
    using T = ZoScnRegionEventReq;
    c.Constructor<>();
    c.Field("PlayerLevel", &T::PlayerLevel);
    c.Field("BuffIDReq", &T::BuffIDReq);
    c.Field("BuffLvlReq", &T::BuffLvlReq);
    c.Field("TaskIDReq", &T::TaskIDReq);
    c.Field("TaskStatusReq", &T::TaskStatusReq);
    c.Field("NoRepeatReq", &T::NoRepeatReq);
    c.Field("RelLogicReq", &T::RelLogicReq);
    c.Operation("CloneData", &T::CloneData);
    c.Operation("Load", &T::Load);
    c.Operation("Save", &T::Save);
    // ZoScnDataRegion::Reset calls this too and keeps the object, so a script that holds the
    // requirement sees it emptied.
    c.Operation("Reset", &T::Reset);
}
const script::Class<ZoScnRegionEventReq> requirement("ZoScnRegionEventReq", DescribeRequirement);

// Events. What the base offers reaches every kind.

void DescribeEvent(script::Members<ZoScnRegionEvent>& c)
{
    using T = ZoScnRegionEvent;
    // ListedEvent writes this value as the kind and then the data of the object itself. The two
    // must match, or the event cannot be read back.
    c.Field("EventType", &T::EventType);
    c.Field("EventID", &T::EventID);
    c.Field("EventTriggerType", &T::EventTriggerType);
    // There is no constructor here: a script gets an event from its kind through this function, or
    // constructs one of the classes below. The result is empty for a kind that cannot be made.
    c.Operation("CreateEvent", &T::CreateEvent);
    c.Operation("CloneData", &T::CloneData);
    c.Operation("LoadForServer", &T::LoadForServer);
    // The form that a script needs when LoadForScripts hands it the file, as that file is read in
    // the client form.
    c.Operation("LoadForClient", &T::LoadForClient);
    c.Operation("SaveForServer", &T::SaveForServer);
    c.Operation("SaveForClient", &T::SaveForClient);
    c.Operation("Update", &T::Update);
}
// Constants in one source file are initialized from top to bottom, so the base comes before the
// kinds of events below.
const script::Class<ZoScnRegionEvent> event("ZoScnRegionEvent", DescribeEvent);
const script::Enumeration<REGION_EVENT_TYPE> eventTypes("REGION_EVENT_TYPE");
const script::Enumeration<REGION_EVENT_TRIGGER_TYPE> triggerTypes("REGION_EVENT_TRIGGER_TYPE");

// Lists what this kind adds; EventType, EventID and EventTriggerType come from DescribeEvent.
void DescribeEnvironment(script::Members<ZoSREChangeEnvironment>& c)
{
    using T = ZoSREChangeEnvironment;
    c.Constructor<>();
    c.Field("TransSecond", &T::TransSecond);
    c.Field("ChangeToDefault", &T::ChangeToDefault);
    c.Field("IsRaining", &T::IsRaining);
    c.Field("IsThundering", &T::IsThundering);
    c.Field("RainEffectPath", &T::RainEffectPath);
    c.Field("IsRainGround", &T::IsRainGround);
    c.Field("IsChangeDiffuseColor", &T::IsChangeDiffuseColor);
    c.Field("DiffuseColor", &T::DiffuseColor);
    c.Field("DiffuseBackColor", &T::DiffuseBackColor);
    c.Field("IsUseSceneColor", &T::IsUseSceneColor);
    c.Field("SceneColor", &T::SceneColor);
    c.Field("IsUseCameraEffect", &T::IsUseCameraEffect);
    c.Field("TextureEffectType", &T::TextureEffectType);
    c.Field("CameraEffectPath", &T::CameraEffectPath);
    c.Field("BiggestSize", &T::BiggestSize);
    c.Field("SmallestSize", &T::SmallestSize);
    c.Field("TimeOfChange", &T::TimeOfChange);
    c.Field("TextureColor", &T::TextureColor);
    c.Field("BiggestAlpha", &T::BiggestAlpha);
    c.Field("SmallestAlpha", &T::SmallestAlpha);
    c.Field("IsOverrideSkyMat", &T::IsOverrideSkyMat);
    c.Field("SkyMatPath", &T::SkyMatPath);
}
const script::Class<ZoSREChangeEnvironment> environment("ZoSREChangeEnvironment", DescribeEnvironment);

// TransSecond and ChangeToDefault are listed here again because DescribeEvent has neither. A
// script must know the kind of an event before it uses them.
void DescribeMusic(script::Members<ZoSREPlayBackMusic>& c)
{
    c.Constructor<>();
    c.Field("TransSecond", &ZoSREPlayBackMusic::TransSecond);
    c.Field("ChangeToDefault", &ZoSREPlayBackMusic::ChangeToDefault);
    c.Field("BackMusicName", &ZoSREPlayBackMusic::BackMusicName);
}
const script::Class<ZoSREPlayBackMusic> music("ZoSREPlayBackMusic", DescribeMusic);

void DescribeLock(script::Members<ZoSRECameraLock>& c)
{
    using T = ZoSRECameraLock;
    c.Constructor<>();
    c.Field("TestCameraLock", &T::TestCameraLock);
    c.Field("IsLockCamera", &T::IsLockCamera);
    c.Field("CameraPos", &T::CameraPos);
    c.Field("CameraRotation", &T::CameraRotation);
    c.Field("IsLockMoveX", &T::IsLockMoveX);
    c.Field("IsLockMoveY", &T::IsLockMoveY);
    c.Field("CameraDist", &T::CameraDist);
    c.Field("MoveTime", &T::MoveTime);
}
const script::Class<ZoSRECameraLock> lock("ZoSRECameraLock", DescribeLock);

// Shares TransSecond with the environment and the music, but has no ChangeToDefault.
void DescribeAnimation(script::Members<ZoSRECameraAnimation>& c)
{
    using T = ZoSRECameraAnimation;
    c.Constructor<>();
    c.Field("LstAnimation", &T::LstAnimation);
    c.Field("StopAnim", &T::StopAnim);
    c.Field("TransSecond", &T::TransSecond);
    c.Field("RelateObjID", &T::RelateObjID);
    c.Field("ShowUI", &T::ShowUI);
    c.Field("ShowShadow", &T::ShowShadow);
}
const script::Class<ZoSRECameraAnimation> animation("ZoSRECameraAnimation", DescribeAnimation);

void DescribeSkyControl(script::Members<ZoSRECameraAndSkyControl>& c)
{
    using T = ZoSRECameraAndSkyControl;
    c.Constructor<>();
    c.Field("IsCameraControl", &T::IsCameraControl);
    c.Field("CameraPitchAngle", &T::CameraPitchAngle);
    c.Field("CameraYawAngle", &T::CameraYawAngle);
    c.Field("CameraNearDis", &T::CameraNearDis);
    c.Field("CameraFarDis", &T::CameraFarDis);
    c.Field("CameraMaxSpeed", &T::CameraMaxSpeed);
    c.Field("CameraAcc", &T::CameraAcc);
    c.Field("CameraZRotateMinAngle", &T::CameraZRotateMinAngle);
    c.Field("CameraZRotateMaxAngle", &T::CameraZRotateMaxAngle);
    c.Field("CameraZRotateMaxSpeed", &T::CameraZRotateMaxSpeed);
    c.Field("CameraZRotateAcc", &T::CameraZRotateAcc);
    c.Field("IsSkyRotate", &T::IsSkyRotate);
    c.Field("Axis", &T::Axis);
    c.Field("RotateSpeed", &T::RotateSpeed);
    c.Field("AxisForAxis", &T::AxisForAxis);
    c.Field("RotateSpeedForAxis", &T::RotateSpeedForAxis);
    c.Field("CameraPitchSpeed", &T::CameraPitchSpeed);
    c.Field("CameraYawSpeed", &T::CameraYawSpeed);
    c.Field("CameraDistSpeed", &T::CameraDistSpeed);
    c.Field("ViewPosYOffset", &T::ViewPosYOffset);
}
const script::Class<ZoSRECameraAndSkyControl> skyControl("ZoSRECameraAndSkyControl", DescribeSkyControl);

void DescribeShake(script::Members<ZoSRECameraShake>& c)
{
    using T = ZoSRECameraShake;
    c.Constructor<>();
    c.Field("MaxTime", &T::MaxTime);
    c.Field("Period", &T::Period);
    c.Field("Amplitude", &T::Amplitude);
    c.Field("WeakValue", &T::WeakValue);
    c.Field("Mode", &T::Mode);
}
const script::Class<ZoSRECameraShake> shake("ZoSRECameraShake", DescribeShake);

} // namespace
