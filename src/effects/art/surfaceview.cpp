/*
 * Manages the texture of a reflecting surface and a drawing camera for each viewer. CameraFor
 * comes first, since it makes the texture and finds or makes the camera; Aim then gives that
 * camera its layers and the present texture. The static functions work out the mirrored view and
 * keep no state. Clear destroys the texture and the cameras.
 */
#include "effects/art/surfaceview.h"

#include "foundation/nodes/zostelletutil.h"

#include <algorithm>

engine::Camera& SurfaceView::CameraFor(const engine::Component& surface, engine::Camera& viewer, int size,
                                       engine::TargetFormat format)
{
    size = std::clamp(size, 1, 4096);
    // A different format alone does not renew the texture. After a renewal, cameras made earlier
    // need Aim to get the new one.
    if (!mTexture || mTexture->Width() != size)
    {
        DropTexture();
        mTexture = engine::Make<engine::RenderTexture>(engine::TargetInfo{size, size, 16, format});
        mTexture->Name(mTextureName + std::to_string(surface.InstanceId()));
        mTexture->isPowerOfTwo = true;
        mTexture->Wrap(engine::Wrap::Clamp);
    }
    // An empty viewer means that it is gone, and its camera goes too. A match returns at once, so
    // the full sweep happens only when a new viewer comes.
    for (const Pair& pair : mCameras)
    {
        if (pair.camera && pair.viewer.Get() == &viewer)
            return *pair.camera;
        if (pair.camera && !pair.viewer)
            ZoStelletUtil::Destroy(pair.camera->GetNode());
    }
    std::erase_if(mCameras, [](const Pair& pair) { return !pair.camera; });

    const auto node =
        ZoStelletUtil::NewStellet(std::string("Water ") + mCameraName + " Camera id" +
                                  std::to_string(surface.InstanceId()) + " for " + std::to_string(viewer.InstanceId()));
    node->GetTransform().Position(surface.GetTransform().Position());
    node->GetTransform().Rotation(surface.GetTransform().Rotation());
    auto* const camera = node->Add<engine::Camera>();
    camera->Enable(false);
    camera->hasOcclusionCulling = true;
    camera->Target(mTexture); // never the screen, not even for a frame
    mCameras.push_back({&viewer, camera});
    return *camera;
}

void SurfaceView::EnableOnly(const engine::Camera& camera)
{
    for (const Pair& pair : mCameras)
        if (pair.camera)
            pair.camera->Enable(pair.camera.Get() == &camera);
}

void SurfaceView::Aim(engine::Camera& camera, std::uint32_t layers) const
{
    constexpr std::uint32_t NEVER_SHOWN = 1u << 4 | 1u << 8 | 1u << 11;
    camera.cullingMask = layers & ~NEVER_SHOWN;
    camera.Target(mTexture);
}

void SurfaceView::DropTexture()
{
    if (!mTexture)
        return;
    mTexture->Release();
    ZoStelletUtil::Destroy(std::exchange(mTexture, nullptr));
}

void SurfaceView::Clear()
{
    DropTexture();
    for (const Pair& pair : std::exchange(mCameras, {}))
        if (pair.camera)
        {
            // Switched off before the target is taken away, because a camera without a target
            // draws to the screen.
            pair.camera->Enable(false);
            pair.camera->Target(nullptr);
            ZoStelletUtil::Destroy(pair.camera->GetNode());
        }
}

engine::vec4 SurfaceView::PlaneOf(const engine::Transform& surface, float offset)
{
    // Points on the plane give 0 when multiplied with it. A surface at height 3 that faces up,
    // with an offset of 0.1, gives (0, 1, 0, -3.1), a plane at height 3.1.
    return {surface.Up(), -glm::dot(surface.Up(), surface.Position()) - offset};
}

engine::mat4 SurfaceView::Reflection(const engine::vec4& plane)
{
    // Moves a point back along the normal by twice its distance from the plane, so the normal must
    // have length 1. With the plane (0, 1, 0, -3), height 5 becomes 5 - 2 * 2 = 1.
    return engine::mat4(1) - 2.0f * glm::outerProduct(engine::vec4(engine::vec3(plane), 0), plane);
}

void SurfaceView::CopyLens(const engine::Camera& from, engine::Camera& to)
{
    to.clear = from.clear;
    to.background = from.background;
    to.farPlane = from.farPlane;
    to.nearPlane = from.nearPlane;
    to.isOrthographic = from.isOrthographic;
    to.fieldOfView = from.fieldOfView;
    to.Aspect(from.Aspect());
    to.orthographicSize = from.orthographicSize;
}

void SurfaceView::Mirror(const engine::Camera& viewer, const engine::mat4& reflection, engine::Camera& camera)
{
    // The world is reflected first and then seen through the viewer. A reflection reverses the
    // winding of triangles.
    camera.WorldToCamera(viewer.WorldToCamera() * reflection);
    camera.GetTransform().Position(engine::TransformPoint(reflection, viewer.GetTransform().Position()));
    camera.GetTransform().Euler(viewer.GetTransform().Euler() * engine::vec3(-1, 1, 1));
}
