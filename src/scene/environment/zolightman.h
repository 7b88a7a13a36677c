#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

namespace engine
{
class Light;
}

/// The light of a map: the shader globals "_DiffuseColor", "_DiffuseBackColor", "_DiffuseFactor" and "G_SunDir", and
/// the one light that casts the characters' shadows. Directions are those in which the sun shines.
class ZoLightMan : public engine::Counted
{
public:
    using Color = engine::Color;
    using vec3 = engine::vec3;

    ZoLightMan();
    ~ZoLightMan() override;

    // Writing them changes nothing that is seen, until an operation hands them on.
    Color diffuseColor = engine::WHITE, diffuseBackColor = engine::BLACK;
    float diffuseFactor = 1;

    /// A fade and a dialog's light go on.
    void Init(const Color& difColor, const Color& difBackColor, float difFactor, const vec3& sunDir,
              const vec3& sunDirScn, const Color& sceneShadowColor);
    void Update(float seconds);
    void UnLoad();

    /// Over so many seconds, or at once.
    void SetDiffuseColor(const Color& difColor, const Color& difBackColor, float time);
    /// Back to the colours of Init.
    void ResetDiffuseColor(float time);

    /// For a model in a dialog. The map's own values go on changing, unseen.
    void SetUIDiffuseParam(const Color& difColor, const Color& difBackColor, float difFactor, const vec3& sunDir);
    void RecoverDiffuseParamFromUI();

    /// As it is turned with the sky.
    vec3 SunDir() const;
    void SunDir(const vec3& direction);
    void SetCurSunDir(const vec3& sunDir);
    void RecoverCurSunDirToOrigin();
    /// Degrees a second; the last two are not used.
    void SetRotateSky(bool isRotate, const vec3& axis, float rotateSpeed, const vec3& axisForAxis,
                      float rotateSpeedForAxis);

    // The light is there from Init to UnLoad; without it these do nothing.
    engine::Light* ScnLight() const;
    void SetShadowLightDir(const vec3& dir);
    void SetShadowLightColor(const Color& lightColor);
    void SwitchShadow(bool isEnable);

private:
    struct Colors
    {
        Color front = engine::WHITE, back = engine::BLACK;
    };

    void CreateShadowLight();
    void ShowColors() const;
    void FadeColors(float seconds);
    void TurnSky(float seconds);

    vec3 mOriginSunDir{0, 1, 0}, mCurSunDir{0, 1, 0};
    bool UIDiffuseIsRunning = false;

    Colors mScene, mSrc, mDst;
    float _diffColorTimeScale = 0, _diffColorFadeTime = 0;
    bool _isDiffColorFade = false;

    bool mIsRotate = false;
    vec3 mAxis{0, 1, 0};
    float mRotateSpeed = 1, mCurAngle = 0;
    engine::quat mCurRotate = engine::IDENTITY;

    engine::Ref<engine::Light> mScnShadowLight;
};
