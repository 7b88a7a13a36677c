#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"

namespace engine
{
class Light;
}

/// The light of a map: the shader globals "_DiffuseColor", "_DiffuseBackColor", "_DiffuseFactor" and "G_SunDir", and
/// the one light that casts the characters' shadows. A direction of the sun is the one in which it shines.
class ZoLightMan : public engine::Counted
{
public:
    using Color = engine::Color;
    using vec3 = engine::vec3;

    ZoLightMan();
    ~ZoLightMan() override;

    // The colours of the light now. Writing them here shows nothing until one of the operations below passes them on.
    Color diffuseColor = engine::WHITE, diffuseBackColor = engine::BLACK;
    float diffuseFactor = 1;

    /// Sets the light of a map and makes the light that casts shadows. A fade that runs goes on, and so does the light
    /// of a dialog (SetUIDiffuseParam).
    void Init(const Color& difColor, const Color& difBackColor, float difFactor, const vec3& sunDir,
              const vec3& sunDirScn, const Color& sceneShadowColor);
    void Update(float seconds);
    void UnLoad();

    /// Changes the colours within `time` seconds, or at once for 0.
    void SetDiffuseColor(const Color& difColor, const Color& difBackColor, float time);
    /// Goes back to the colours that Init was given.
    void ResetDiffuseColor(float time);

    /// Lights a model in a dialog. Until RecoverDiffuseParamFromUI the map's own light may change, but is not shown.
    void SetUIDiffuseParam(const Color& difColor, const Color& difBackColor, float difFactor, const vec3& sunDir);
    void RecoverDiffuseParamFromUI();

    /// The direction of the sun, turned with the sky. The light of a dialog stands still.
    vec3 SunDir() const;
    void SunDir(const vec3& direction);
    /// Turns the sun until RecoverCurSunDirToOrigin.
    void SetCurSunDir(const vec3& sunDir);
    void RecoverCurSunDirToOrigin();
    /// Turns the sky about an axis, in degrees a second, or stops it. The last two parameters are not used.
    void SetRotateSky(bool isRotate, const vec3& axis, float rotateSpeed, const vec3& axisForAxis,
                      float rotateSpeedForAxis);

    // The light that casts shadows. It is there from Init to UnLoad; otherwise these do nothing.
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

    engine::Ref<engine::Light> mScnShadowLight;
};
