#pragma once

#include "engine/core/counted.h"

namespace engine
{
class Camera;
class RenderTexture;
} // namespace engine

/// Gives shaders what they need to fade things into the sky before the far plane cuts them off: a picture of the sky
/// alone ("_skyTex"), the range ("_cullBlendRange") and the keyword "CULL_BLEND_ON". There is one for the whole run of
/// the program.
class ZoCameraCullBlend : public engine::Watched
{
public:
    enum class CullBlendType
    {
        None = 0,
        Sky = 1,
        Noise = 2 // does the same as None
    };

    ZoCameraCullBlend();
    ~ZoCameraCullBlend() override;
    static ZoCameraCullBlend& GetInstance();

    CullBlendType BlendType() const { return mCullBlendType; }
    /// Switches the fading on (Sky) or off. Without a main camera Sky is only noted.
    void SetCullType(CullBlendType type);
    void SetCullBlendRange(float near, float far);
    float GetFarClipPlane() const;
    void Update();
    void OnSkyChange();
    void Destroy();

    float Near = 0, Far = 0;

private:
    void SetUp();
    void TearDown();
    void createSkyRenderTexture(const engine::Camera& camera);

    CullBlendType mCullBlendType = CullBlendType::None;
    engine::Ref<engine::RenderTexture> skyTexture;
    engine::Ref<engine::Camera> skyBoxCam, mainCam;
};
