#pragma once

#include "camera/zoshakeparam.h"
#include "engine/core/math.h"
#include "scene/data/events/zoscnregionevent.h"

#include <string>
#include <vector>

/// Locks the camera. The server's files hold only its position.
class ZoSRECameraLock : public RegionEventKind<ZoSRECameraLock, REGION_EVENT_TYPE::EVENT_CAMERA_LOCK>
{
public:
    bool IsLockCamera = false;
    engine::vec3 CameraPos{0}, CameraRotation{0};
    bool IsLockMoveX = false, IsLockMoveY = false;
    float CameraDist = 0, MoveTime = 0;

    /// A place where scripts can keep one for tests. The client does not use it.
    static inline engine::Ref<ZoSRECameraLock> TestCameraLock;

    void Describe(engine::Fields& f) override;
};

class ZoSRECameraAnimation : public RegionEventKind<ZoSRECameraAnimation, REGION_EVENT_TYPE::EVENT_CAMERA_ANIMATION>
{
public:
    std::vector<std::string> LstAnimation;
    bool StopAnim = false;
    float TransSecond = 0;
    std::int32_t RelateObjID = 0;
    bool ShowUI = false, ShowShadow = false; // whether dialogs and shadows show meanwhile

    void Describe(engine::Fields& f) override;
};

class ZoSRECameraAndSkyControl
    : public RegionEventKind<ZoSRECameraAndSkyControl, REGION_EVENT_TYPE::EVENT_CAMERA_SKY_CONTROL>
{
public:
    bool IsCameraControl = false;
    float CameraPitchAngle = 0, CameraYawAngle = 0;
    float CameraNearDis = 0, CameraFarDis = 0;
    float CameraMaxSpeed = 0, CameraAcc = 0;
    float CameraZRotateMinAngle = 0, CameraZRotateMaxAngle = 0, CameraZRotateMaxSpeed = 0, CameraZRotateAcc = 0;
    bool IsSkyRotate = false;
    engine::vec3 Axis{0};
    float RotateSpeed = 0;
    engine::vec3 AxisForAxis{0}; // the axis about which `Axis` itself turns
    float RotateSpeedForAxis = 0;
    float CameraPitchSpeed = 0, CameraYawSpeed = 0, CameraDistSpeed = 0;
    float ViewPosYOffset = 0;

    void Describe(engine::Fields& f) override;
};

class ZoSRECameraShake : public RegionEventKind<ZoSRECameraShake, REGION_EVENT_TYPE::EVENT_CAMERA_SHAKE>
{
public:
    std::int32_t MaxTime = 400, Period = 20;
    float Amplitude = 1, WeakValue = 0.1f;
    CameraShakeType Mode = CameraShakeType::Random;

    void Describe(engine::Fields& f) override;
};

/// Lets the player look through the eyes of the character.
class ZoSRECameraFPS : public RegionEventKind<ZoSRECameraFPS, REGION_EVENT_TYPE::EVENT_CAMERA_FPS>
{
public:
    bool IsFPSCamera = false;
    float MoveSpeed = 0, YawSpeed = 0, DestPitch = 0, DistDes = 0;
    float ViewPosYOffset = 0, Time = 0, ForwardAngle = 0, LimitAngle = 0;

    void Describe(engine::Fields& f) override;
};
