#pragma once

#include "effects/art/surfaceview.h"
#include "engine/rendering/assets/material.h"

namespace engine
{
class RenderContext;
} // namespace engine

/// A flat mirror: a camera of its own draws what the viewer would see in it, into "_ReflectionTex" of its renderer's
/// own material. Put the node on layer 4, so that it does not show in itself.
class ZoReflectionObj : public engine::Component
{
public:
    /// Whether mirrors that are enabled from now on work.
    static inline bool isActive = true;

    int m_TextureSize = 256;
    float m_ClipPlaneOffset = 0.07f;
    std::uint32_t m_ReflectLayers = ~0u;
    bool m_CustomCamera = false; // somebody else places the camera
    bool m_ReflectSkybox = true;

    void MyCameraRendering(engine::RenderContext& context, engine::Camera& camera);

    void Enabled();
    void Disabled();
    void Describe(engine::Fields& f) override;

private:
    engine::Camera* CreateWaterObjects(engine::Camera* viewer);
    bool FindHardwareWaterSupport();
    void UpdateCameraModes(engine::Camera* source, engine::Camera* target);
    static engine::mat4 CalculateReflectionMatrix(const engine::vec4& plane);

    SurfaceView mView{"__WaterReflection", "Refl"};
    engine::Ref<engine::Material> _new_mat;
    bool m_Invalide = false; // whether it listens to the pipeline

    static inline bool s_InsideWater = false;
};
