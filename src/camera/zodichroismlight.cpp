/*
 * Turns a light direction after the camera and gives it to shaders. The level parts of the
 * camera's and the hero's directions make an angle, the angle picks a target yaw from a table, and
 * Update moves the current yaw there over time. The target is worked out again only when one of
 * the two directions has changed. Update fetches the camera's direction itself, while the hero's
 * has to come in through SetRoleDir.
 */
#include "camera/zodichroismlight.h"

#include "camera/zocamera.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/debuglines.h"
#include "engine/rendering/renderstate.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

ZoDichroismLight::ZoDichroismLight() = default;
ZoDichroismLight::~ZoDichroismLight() = default;

ZoDichroismLight& ZoDichroismLight::Get()
{
    HOOK_REF();
    static ZoDichroismLight* const mInstance = new ZoDichroismLight;
    return *mInstance;
}

void ZoDichroismLight::Update(float seconds)
{
    HOOK_VOID(this, seconds);
    static const engine::PropertyId DIRECTION = "G_DichroismLightDir";
    // Goes first: it can change the target yaw, and it sets the camera whose axes are used below.
    UpdateCameraDir();
    const float left = mDestLightYaw - mCurLightYaw;
    // Fast far off and slow near the end: with 30 degrees left it is 30 * 2.5 + 10 = 85 degrees a
    // second, and from 32 on the limit of 90 holds.
    const float step =
        std::min(std::abs(left) * SPEED_DEG_RATIO + DEG_CHANGE_SPEED_MIN, DEG_CHANGE_SPEED_MAX) * seconds;
    // The last step lands on the target itself, so the yaw can't swing past it.
    mCurLightYaw = step < std::abs(left) ? mCurLightYaw + std::copysign(step, left) : mDestLightYaw;
    mLightDir = CalculateLightDirection(mCurCamDirH, LIGHT_PITCH_DEG, mCurLightYaw, mCamera);
    engine::RenderState::values.Vector(DIRECTION, engine::vec4(mLightDir, 0));
}

void ZoDichroismLight::UpdateCameraDir()
{
    HOOK_VOID(this);
    mCamera = ZoEngineRoot::ZoCamera() ? ZoEngineRoot::ZoCamera()->GetCurActiveCamera() : nullptr;
    SetCamDir(mCamera ? mCamera->GetTransform().Forward() : vec3(0, 0, 1));
}

void ZoDichroismLight::SetCamDir(const vec3& direction)
{
    HOOK_VOID(this, direction);
    Turn(mCurCamDirH, direction);
}

void ZoDichroismLight::SetRoleDir(const vec3& direction)
{
    HOOK_VOID(this, direction);
    Turn(mCurRoleDirH, direction);
}

void ZoDichroismLight::Turn(vec3& level, const vec3& direction)
{
    const float length = std::hypot(direction.x, direction.z);
    // A direction almost straight up or down has no usable level part; it becomes zero instead of
    // being divided by next to nothing.
    const vec3 now = length > 1e-5f ? vec3(direction.x, 0, direction.z) / length : vec3(0);
    if (engine::Near(now, level))
        return;
    level = now;
    UpdateLightYawDest();
}

void ZoDichroismLight::UpdateLightYawDest()
{
    HOOK_VOID(this);
    const bool isAlike = engine::Near(mCurCamDirH, mCurRoleDirH);
    mDestLightYaw = GetYawDest(isAlike ? 0 : AngleSigned(mCurCamDirH, mCurRoleDirH, {0, 1, 0}));
}

float ZoDichroismLight::AngleSigned(const vec3& from, const vec3& to, const vec3& axis)
{
    HOOK(from, to, axis);
    // Adding 0 turns a negative zero, which would make half a turn, into a plain one.
    return glm::degrees(std::atan2(glm::dot(axis, glm::cross(from, to)) + 0.0f, glm::dot(from, to) + 0.0f));
}

float ZoDichroismLight::GetYawDest(float angle)
{
    HOOK(angle);
    constexpr float YAW_BY_SECTOR[] = {0, -30, -15, 15, 30, 0};
    // Six sectors of 60 degrees: -90 becomes 270, which is 270 * 6 / 360 = 4.5 and picks entry 4,
    // a yaw of 30. A tiny negative angle can round to 360 and so to sector 6, for which the check
    // below gives 0.
    const float sector = (angle < 0 ? angle + 360 : angle) * std::size(YAW_BY_SECTOR) / 360;
    return sector >= 0 && sector < std::size(YAW_BY_SECTOR) ? YAW_BY_SECTOR[static_cast<int>(sector)] : 0;
}

engine::vec3 ZoDichroismLight::CalculateLightDirection(const vec3& level, float pitch, float yaw,
                                                       const engine::Camera* camera)
{
    HOOK(level, pitch, yaw, camera);
    const engine::quat axes = camera ? camera->GetTransform().Rotation() : engine::IDENTITY;
    // Read from the right: first the pitch about the camera's right axis, then the yaw about its
    // up axis.
    return engine::AngleAxis(yaw, axes * vec3(0, 1, 0)) * engine::AngleAxis(pitch, axes * vec3(1, 0, 0)) * level;
}

void ZoDichroismLight::SetPitchDeg(float degrees)
{
    HOOK_VOID(this, degrees);
    LIGHT_PITCH_DEG = degrees;
}

void ZoDichroismLight::Destroy()
{
    HOOK_VOID(this);
    mCamera = nullptr; // the directions stay for the next one
}

void ZoDichroismLight::OnDrawGizmos() const
{
    HOOK_VOID(this);
    if (!mCamera)
        return;
    constexpr engine::Color BLUE{0, 0, 1, 1}, CYAN{0, 1, 1, 1}, YELLOW{1, 0.92156863f, 0.015686275f, 1};
    const vec3 from = mCamera->GetTransform().Position();
    engine::DebugLines::Ray(from, mLightDir, BLUE);
    engine::DebugLines::Ray(from, mCurCamDirH, CYAN);
    engine::DebugLines::Ray(from, -mCurCamDirH, CYAN);
    engine::DebugLines::Ray(from, mCurRoleDirH, YELLOW);
}
