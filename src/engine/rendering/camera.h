#pragma once

#include "engine/core/node.h"
#include "engine/rendering/assets/rendertexture.h"

namespace engine
{

class Camera;
class Shader;

enum class ClearKind
{
    Sky = 1,
    Color = 2,
    Depth = 3
};

enum class CameraKind
{
    Base,
    Overlay // drawn on top of the base cameras that list it
};

/// What the pipeline keeps of a camera.
struct CameraPipelineData
{
    CameraKind kind = CameraKind::Base;
    std::vector<Ref<Camera>> overlays; // drawn on top, in this order
    bool postProcessing = false;
    std::uint32_t volumeMask = 1; // the layers whose volumes count
    bool rendersShadows = true;
    int antialiasing = 0; // 0 none, 1 fast approximate, 2 subpixel morphological
    int antialiasingQuality = 0;

    void Describe(Fields& f);
};

/// Looks along its node's forward axis and draws what it sees.
class Camera : public Component
{
public:
    static constexpr int LAYERS = 32;

    float depth = 0; // low first
    float nearPlane = 0.1f, farPlane = 1000;
    float fieldOfView = 60; // vertical, degrees
    bool isOrthographic = false;
    float orthographicSize = 5; // half the height
    Rect viewport{0, 0, 1, 1};
    ClearKind clear = ClearKind::Sky;
    Color background{0.19f, 0.3f, 0.47f, 0};
    std::uint32_t cullingMask = ~0u;
    bool isHdr = true, isMultisampled = true;
    bool hasOcclusionCulling = false; // only kept

    /// Of the target, until one is set; 0 takes it back.
    float Aspect() const;
    void Aspect(float widthToHeight) { mAspect = widthToHeight; }

    /// One for each layer, copied; 0 means the far plane.
    const std::array<float, LAYERS>& CullDistances() const { return mCullDistances; }
    void CullDistances(std::span<const float> distances);

    /// None: the screen.
    RenderTexture* Target() const { return mTarget; }
    void Target(RenderTexture* target) { mTarget = target; }
    /// Draws nothing until its target is set again.
    bool HasLostTarget() const { return mTarget.Identity() && !mTarget; }

    /// Follows the transform until it is written, then stays as written until it is taken back.
    mat4 WorldToCamera() const;
    void WorldToCamera(const mat4& matrix) { mWorldToCamera = matrix; }
    void TakeBackWorldToCamera() { mWorldToCamera.reset(); }
    mat4 Projection() const;

    /// Of the target, whatever the render scale.
    int PixelWidth() const;
    int PixelHeight() const;
    Rect PixelRect() const;

    /// x and y 0 to 1 inside the view; z the distance along the forward axis, negative behind.
    vec3 WorldToViewport(const vec3& point) const;
    /// x and y in pixels.
    vec3 WorldToScreen(const vec3& point) const;
    vec3 ScreenToWorld(const vec3& point) const;
    vec3 ViewportToWorld(const vec3& point) const;
    /// From the near plane through a pixel.
    Ray ScreenToRay(const vec2& pixel) const;

    /// Draws now, enabled or not, with its enabled overlays; with one shader for everything if one is given.
    void Render(Shader* replacement = nullptr);
    /// One shader for everything, in every frame; none takes it back.
    void Replacement(Shader* shader);
    Shader* Replacement() const;

    /// Stretched in front of all that the camera draws; none takes it off.
    void Picture(Texture* picture, float alpha = 1);
    Texture* Picture() const { return mPicture; }
    float PictureAlpha() const { return mPictureAlpha; }

    /// Null only after tests took it away.
    CameraPipelineData* PipelineData() { return mHasPipelineData ? &mPipelineData : nullptr; }
    const CameraPipelineData* PipelineData() const { return mHasPipelineData ? &mPipelineData : nullptr; }
    void TakeAwayPipelineData() { mHasPipelineData = false; }

    /// The first enabled one on an active node tagged "MainCamera".
    static Camera* Main();
    /// All active ones, in order of creation.
    static const std::vector<Camera*>& All();
    /// The one being drawn.
    static Camera* Current() { return sCurrent; }

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    friend class CameraDrawing;

    vec2 TargetSize() const;

    Ref<RenderTexture> mTarget;
    std::optional<mat4> mWorldToCamera;
    std::array<float, LAYERS> mCullDistances{};
    float mAspect = 0;
    Ref<Asset> mReplacement; // a shader
    Ref<Texture> mPicture;
    float mPictureAlpha = 1;
    CameraPipelineData mPipelineData;
    bool mHasPipelineData = true;
    /// What its last frame was seen with, for motion blur.
    struct LastView
    {
        mat4 aroundToClip; // from points relative to the camera: far from the world's middle others are too coarse
        vec3 position;
    };
    std::optional<LastView> mLastView;

    static inline Camera* sCurrent = nullptr;
};

} // namespace engine
