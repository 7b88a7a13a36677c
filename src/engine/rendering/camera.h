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

/// The settings that the pipeline has for each camera.
struct CameraPipelineData
{
    CameraKind kind = CameraKind::Base;
    std::vector<Ref<Camera>> overlays; // drawn on top, in this order
    bool postProcessing = false;
    std::uint32_t volumeMask = 1; // the layers whose volumes count
    bool rendersShadows = true;
    int antialiasing = 0; // 0 none, 1 fast approximate, 2 subpixel morphological
    int antialiasingQuality = 0; // 0 to 2: how far mode 2 follows an edge

    void Describe(Fields& f);
};

/// Looks along its node's forward axis and draws what it sees.
class Camera : public Component
{
public:
    static constexpr int LAYERS = 32;

    float depth = 0; // cameras with a lower depth are drawn first
    float nearPlane = 0.1f, farPlane = 1000;
    float fieldOfView = 60; // vertical, degrees
    bool isOrthographic = false;
    float orthographicSize = 5; // half the height of the view, in metres
    Rect viewport{0, 0, 1, 1};
    ClearKind clear = ClearKind::Sky;
    Color background{0.19f, 0.3f, 0.47f, 0};
    std::uint32_t cullingMask = ~0u;
    bool isHdr = true, isMultisampled = true;
    bool hasOcclusionCulling = false; // only kept

    /// The width of the picture divided by its height. It is the target's until it is set; 0 goes back to that.
    float Aspect() const;
    void Aspect(float widthToHeight) { mAspect = widthToHeight; }

    /// The distance from which things on a layer are no longer drawn, for each layer. 0 means the far plane.
    const std::array<float, LAYERS>& CullDistances() const { return mCullDistances; }
    void CullDistances(std::span<const float> distances);

    /// The texture into which the camera draws; null for the screen.
    RenderTexture* Target() const { return mTarget; }
    void Target(RenderTexture* target) { mTarget = target; }
    /// Whether the target was destroyed. The camera then draws nothing until its target is set again.
    bool HasLostTarget() const { return mTarget.Identity() && !mTarget; }

    /// The matrix to the camera's space. It follows the node until it is set, and again after TakeBackWorldToCamera.
    mat4 WorldToCamera() const;
    void WorldToCamera(const mat4& matrix) { mWorldToCamera = matrix; }
    void TakeBackWorldToCamera() { mWorldToCamera.reset(); }
    mat4 Projection() const;

    /// The size of the camera's part of the target, whatever the render scale is.
    int PixelWidth() const;
    int PixelHeight() const;
    Rect PixelRect() const;

    /// The place of a point in the view: x and y are 0 to 1 inside it, z is the distance along the camera's forward
    /// axis, negative behind it.
    vec3 WorldToViewport(const vec3& point) const;
    /// The place of a point on the screen: x and y are pixels, z is the distance along the camera's forward axis.
    vec3 WorldToScreen(const vec3& point) const;
    /// The point in the world that WorldToScreen puts there.
    vec3 ScreenToWorld(const vec3& point) const;
    vec3 ViewportToWorld(const vec3& point) const;
    /// The ray that starts on the near plane and goes through a pixel.
    Ray ScreenToRay(const vec2& pixel) const;

    /// Draws the camera and its enabled overlays at once, even when it is disabled. With a shader, that draws
    /// everything.
    void Render(Shader* replacement = nullptr);
    /// Lets one shader draw everything in every frame. Null ends that.
    void Replacement(Shader* shader);
    Shader* Replacement() const;

    /// Shows a picture over everything that the camera draws. Null removes it.
    void Picture(Texture* picture, float alpha = 1);
    /// Or it keeps its shape, with black beside it.
    bool stretchesPicture = true;
    Texture* Picture() const { return mPicture; }
    float PictureAlpha() const { return mPictureAlpha; }

    /// The pipeline's settings for this camera. Null only when a test has taken them away.
    CameraPipelineData* PipelineData() { return mHasPipelineData ? &mPipelineData : nullptr; }
    const CameraPipelineData* PipelineData() const { return mHasPipelineData ? &mPipelineData : nullptr; }
    void TakeAwayPipelineData() { mHasPipelineData = false; }

    /// The first enabled camera whose node is active and has the tag "MainCamera".
    static Camera* Main();
    /// All enabled cameras on active nodes, in the order in which they were created.
    static const std::vector<Camera*>& All();
    /// The camera that is being drawn.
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
    /// The view of the camera's last frame, for motion blur.
    struct LastView
    {
        mat4 aroundToClip; // from points relative to the camera: far from the world's middle others are too coarse
        vec3 position;
    };
    std::optional<LastView> mLastView;

    static inline Camera* sCurrent = nullptr;
};

} // namespace engine
