/*
 * Describes the stored fields of the camera events. Each Describe first lets the base class
 * describe the shared fields, then adds its own, and asks for the version or the form of the data
 * before those that not all data has. A field that is passed over keeps its value, so the defaults
 * in the header stand for what older data lacks.
 */
#include "scene/data/events/cameraevents.h"

#include "engine/core/fields.h"
#include "scene/data/zoscndata.h"

void ZoSRECameraLock::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    // The server's form shares only the base fields and the position with the client's, so it is
    // handled whole here and leaves before the rest.
    if (f.Form(ZoScnData::SERVER))
    {
        // These three calls name no member, so their values do not reach the event. With server
        // data of version 6 CameraPos is passed over too and stays as it was.
        f.Dropped<std::string>();
        f.Dropped<std::uint32_t>();
        f.Dropped(1.0f);
        if (f.Since(7))
            f("CameraPos", CameraPos);
        return;
    }
    f("IsLockCamera", IsLockCamera);
    f("CameraPos", CameraPos);
    f("CameraRotation", CameraRotation);
    f("IsLockMoveX", IsLockMoveX);
    f("IsLockMoveY", IsLockMoveY);
    if (f.Since(18))
    {
        f("CameraDist", CameraDist);
        f("MoveTime", MoveTime);
    }
}

void ZoSRECameraAnimation::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("LstAnimation", LstAnimation);
    // A server file goes from LstAnimation straight to RelateObjID, whatever its version.
    if (!f.Form(ZoScnData::SERVER) && f.Since(16))
    {
        f("StopAnim", StopAnim);
        f("TransSecond", TransSecond);
    }
    f("RelateObjID", RelateObjID);
    if (f.Since(6))
        f("ShowUI", ShowUI);
    if (f.Since(12))
        f("ShowShadow", ShowShadow);
}

void ZoSRECameraAndSkyControl::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("IsCameraControl", IsCameraControl);
    f("CameraPitchAngle", CameraPitchAngle);
    f("CameraYawAngle", CameraYawAngle);
    f("CameraNearDis", CameraNearDis);
    f("CameraFarDis", CameraFarDis);
    f("CameraMaxSpeed", CameraMaxSpeed);
    f("CameraAcc", CameraAcc);
    f("CameraZRotateMinAngle", CameraZRotateMinAngle);
    f("CameraZRotateMaxAngle", CameraZRotateMaxAngle);
    f("CameraZRotateMaxSpeed", CameraZRotateMaxSpeed);
    f("CameraZRotateAcc", CameraZRotateAcc);
    f("IsSkyRotate", IsSkyRotate);
    f("Axis", Axis);
    f("RotateSpeed", RotateSpeed);
    f("AxisForAxis", AxisForAxis);
    f("RotateSpeedForAxis", RotateSpeedForAxis);
    // Version 15 has these three speeds but not ViewPosYOffset, which needs 16.
    if (f.Since(14))
    {
        f("CameraPitchSpeed", CameraPitchSpeed);
        f("CameraYawSpeed", CameraYawSpeed);
        f("CameraDistSpeed", CameraDistSpeed);
    }
    if (f.Since(16))
        f("ViewPosYOffset", ViewPosYOffset);
}

void ZoSRECameraShake::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("Mode", Mode);
    f("MaxTime", MaxTime);
    f("Period", Period);
    f("Amplitude", Amplitude);
    f("WeakValue", WeakValue);
}

void ZoSRECameraFPS::Describe(engine::Fields& f)
{
    ZoScnRegionEvent::Describe(f);
    f("IsFPSCamera", IsFPSCamera);
    f("MoveSpeed", MoveSpeed);
    f("YawSpeed", YawSpeed);
    f("DestPitch", DestPitch);
    f("DistDes", DistDes);
    f("ViewPosYOffset", ViewPosYOffset);
    f("Time", Time);
    f("ForwardAngle", ForwardAngle);
    f("LimitAngle", LimitAngle);
}
