#pragma once

#include "engine/rendering/camera.h"

/// The picture of the world that a mirror or water shows: one square texture, and for each camera that looks at the
/// surface another camera that draws the texture.
class SurfaceView
{
public:
    /// The nodes of the cameras are named "Water <cameraName> Camera id...".
    SurfaceView(const char* textureName, const char* cameraName) : mTextureName(textureName), mCameraName(cameraName) {}

    /// The camera that draws the surface for `viewer`. If it is missing, it is made, and is disabled at first. The
    /// texture is made anew for another size.
    engine::Camera& CameraFor(const engine::Component& surface, engine::Camera& viewer, int size,
                              engine::TargetFormat format);
    engine::RenderTexture* Texture() const { return mTexture; }
    void EnableOnly(const engine::Camera& camera);
    /// Lets a camera draw these layers into the texture, except for those that no surface shows.
    void Aim(engine::Camera& camera, std::uint32_t layers) const;
    void Clear();

    /// The plane of a surface, as a normal and a distance. It is moved along the normal by `offset`.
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
