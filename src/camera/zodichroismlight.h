#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

namespace engine
{
class Camera;
}

/// A light for shaders ("G_DichroismLightDir") that comes from behind the active camera, and leans a little to the side
/// by the way the hero faces. There is one for the whole run of the program.
class ZoDichroismLight : public engine::Watched
{
public:
    using vec3 = engine::vec3;

    // How fast the light turns, in degrees a second. It gets SPEED_DEG_RATIO faster with each degree that is left.
    static constexpr float DEG_CHANGE_SPEED_MAX = 90, DEG_CHANGE_SPEED_MIN = 10, SPEED_DEG_RATIO = 2.5f;
    static inline float LIGHT_PITCH_DEG = 30;

    ZoDichroismLight();
    ~ZoDichroismLight() override;
    static ZoDichroismLight& Get();

    void SetRoleDir(const vec3& direction);
    void SetPitchDeg(float degrees);
    void Update(float seconds);
    void Destroy();
    void OnDrawGizmos() const;

private:
    void UpdateCameraDir();
    void SetCamDir(const vec3& direction);
    /// Replaces `level` by the level part of a direction.
    void Turn(vec3& level, const vec3& direction);
    void UpdateLightYawDest();
    static float AngleSigned(const vec3& from, const vec3& to, const vec3& axis);
    static float GetYawDest(float angle);
    static vec3 CalculateLightDirection(const vec3& level, float pitch, float yaw, const engine::Camera* camera);

    float mCurLightYaw = 0, mDestLightYaw = 0;
    vec3 mCurCamDirH{0, 0, 1}, mCurRoleDirH{0, 0, -1};
    vec3 mLightDir{0, 0, 1};
    engine::Ref<engine::Camera> mCamera;
};
