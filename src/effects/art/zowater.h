#pragma once

#include "effects/art/surfaceview.h"

/// Moves the two layers of waves of its node's shared material. Its passes for reflection and refraction run only
/// when a script replaces FindHardwareWaterSupport; ZoReflectionObj is the usual way to a mirror.
class ZoWater : public engine::Component
{
public:
    enum class WaterMode
    {
        Simple = 0,
        Reflective = 1,
        Refractive = 2
    };

    WaterMode m_WaterMode = WaterMode::Simple;
    bool m_DisablePixelLights = true;
    int m_TextureSize = 256;
    float m_ClipPlaneOffset = 0.07f;
    std::uint32_t m_ReflectLayers = ~0u, m_RefractLayers = ~0u;

    void EachFrame();
    void AboutToBeDrawn();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    WaterMode FindHardwareWaterSupport() const;
    WaterMode GetWaterMode() const;
    void CreateWaterObjects(engine::Camera* viewer, engine::Ref<engine::Camera>& reflection,
                            engine::Ref<engine::Camera>& refraction);
    void UpdateCameraModes(engine::Camera* source, engine::Camera* target);
    static engine::mat4 CalculateReflectionMatrix(const engine::vec4& plane);
    void DrawReflection(const engine::Camera& viewer, engine::Camera& camera);
    void DrawRefraction(const engine::Camera& viewer, engine::Camera& camera);
    void Show(const char* name, const SurfaceView& view);

    SurfaceView mReflection{"__WaterReflection", "Refl"}, mRefraction{"__WaterRefraction", "Refr"};
    WaterMode m_HardwareWaterSupport = WaterMode::Refractive;

    static inline bool s_InsideWater = false;
};
