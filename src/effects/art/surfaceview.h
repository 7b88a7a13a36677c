#pragma once

#include "engine/rendering/camera.h"

/// What a surface shows of the world, mirrored or not: one square texture, and a camera for each viewing camera.
class SurfaceView
{
public:
    /// The nodes of the cameras are named "Water <cameraName> Camera id...".
    SurfaceView(const char* textureName, const char* cameraName) : mTextureName(textureName), mCameraName(cameraName) {}

    /// Makes what is missing, and the texture anew for another size. A new camera is disabled.
    engine::Camera& CameraFor(const engine::Component& surface, engine::Camera& viewer, int size,
                              engine::TargetFormat format);
    engine::RenderTexture* Texture() const { return mTexture; }
    void EnableOnly(const engine::Camera& camera);
    /// Without the layers that no surface shows.
    void Aim(engine::Camera& camera, std::uint32_t layers) const;
    void Clear();

    /// A normal and a distance: the node's ground plane, moved along its normal.
    static engine::vec4 PlaneOf(const engine::Transform& surface, float offset);
    static engine::mat4 Reflection(const engine::vec4& plane);
    static void CopyLens(const engine::Camera& from, engine::Camera& to);
    static void Mirror(const engine::Camera& viewer, const engine::mat4& reflection, engine::Camera& camera);

private:
    struct Pair
    {
        engine::Ref<engine::Camera> viewer, camera;
    };

    void DropTexture();

    const char *mTextureName, *mCameraName;
    std::vector<Pair> mCameras;
    engine::Ref<engine::RenderTexture> mTexture;
};
