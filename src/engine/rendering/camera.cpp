/*
 * Turns a camera's fields into matrices and converts points between the world, the viewport and
 * the screen. Each result is worked out anew: the pixel rectangle from the target's size, the
 * aspect from that rectangle, the projection from the aspect, and the point conversions from all
 * of these. Enabled cameras stand in one list, which Main and All read. Drawing is handed to the
 * pipeline.
 */
#include "engine/rendering/camera.h"

#include "engine/core/fields.h"
#include "engine/input/screen.h"
#include "engine/rendering/creationorder.h"
#include "engine/rendering/pipeline.h"

#include <glm/gtc/matrix_transform.hpp>

#include <cmath>

namespace engine
{

namespace
{

const auto registeredCamera = Register<Camera>("Camera").Base<Component>();
// The numbers are the values of the enumerators in the header, so both must change together.
const auto clearKinds = Enumeration::Enter<ClearKind>({{"Sky", 1}, {"Color", 2}, {"Depth", 3}});
const auto cameraKinds = Enumeration::Enter<CameraKind>({{"Base", 0}, {"Overlay", 1}});

std::vector<Camera*> cameras;

/// The value, but never 0, so that dividing by it gives a finite number.
float AwayFromZero(float value)
{
    // The sign is kept: -1e-9 becomes -1e-6, and 0 becomes 1e-6.
    constexpr float LEAST = 1e-6f;
    return std::abs(value) < LEAST ? std::copysign(LEAST, value) : value;
}

} // namespace

void CameraPipelineData::Describe(Fields& f)
{
    f("kind", kind);
    f("overlays", overlays);
    f("postProcessing", postProcessing);
    f("volumeMask", volumeMask);
    f("rendersShadows", rendersShadows);
    f("antialiasing", antialiasing);
    f("antialiasingQuality", antialiasingQuality);
}

void Camera::CullDistances(std::span<const float> distances)
{
    // Layers beyond a shorter span go back to 0, and entries past the 32nd are ignored. The span
    // must not point into mCullDistances, which is emptied before the copy.
    mCullDistances.fill(0);
    std::copy_n(distances.begin(), std::min<std::size_t>(distances.size(), LAYERS), mCullDistances.begin());
}

vec2 Camera::TargetSize() const
{
    // A destroyed target reads as null here, so the screen's size is taken.
    if (const RenderTexture* target = mTarget)
        return {target->Width(), target->Height()};
    return Screen::Size();
}

Rect Camera::PixelRect() const
{
    const vec2 size = TargetSize();
    return {std::round(viewport.x * size.x), std::round(viewport.y * size.y), std::round(viewport.width * size.x),
            std::round(viewport.height * size.y)};
}

int Camera::PixelWidth() const
{
    return static_cast<int>(PixelRect().width);
}

int Camera::PixelHeight() const
{
    return static_cast<int>(PixelRect().height);
}

float Camera::Aspect() const
{
    if (mAspect > 0)
        return mAspect;
    // A viewport of half the width on 1920 by 1080 gives 960 / 1080, about 0.89. An empty
    // rectangle gives 1 instead of a division by zero.
    const Rect pixels = PixelRect();
    return pixels.width > 0 && pixels.height > 0 ? pixels.width / pixels.height : 1;
}

mat4 Camera::WorldToCamera() const
{
    if (mWorldToCamera)
        return *mWorldToCamera;
    if (!GetNode())
        return mat4(1);
    // The conjugate is the inverse only for a unit quaternion, hence the normalizing. The node's
    // scale is left out.
    const quat back = glm::conjugate(glm::normalize(GetTransform().Rotation()));
    mat4 matrix = glm::mat4_cast(back);
    matrix[3] = vec4(-(back * GetTransform().Position()), 1);
    return matrix;
}

mat4 Camera::Projection() const
{
    // Stays positive even when the far plane is not beyond the near one, so the projection never
    // divides by zero.
    const float depthRange = std::max(farPlane - nearPlane, 1e-4f);
    if (isOrthographic)
    {
        const float height = AwayFromZero(orthographicSize), width = height * Aspect();
        return glm::orthoLH_NO(-width, width, -height, height, nearPlane, nearPlane + depthRange);
    }
    const float angle = glm::radians(std::clamp(fieldOfView, 0.01f, 179.0f));
    // Perspective needs a near plane in front of the eye; the orthographic branch takes 0 or less
    // as it is.
    const float near = std::max(nearPlane, 1e-4f);
    // std::max returns its first argument when the comparison fails, so an aspect that is not a
    // number becomes 1e-4.
    const float aspect = std::max(1e-4f, Aspect()); // in this order, a wild viewport gives a number too
    return glm::perspectiveLH_NO(angle, aspect, near, near + depthRange);
}

vec3 Camera::WorldToViewport(const vec3& point) const
{
    const vec4 view = WorldToCamera() * vec4(point, 1);
    const vec4 clip = Projection() * view;
    // In perspective w is the distance along the forward axis, in an orthographic view it is 1, so
    // one division serves both.
    const float depth = AwayFromZero(clip.w);
    return {0.5f + 0.5f * clip.x / depth, 0.5f + 0.5f * clip.y / depth, view.z};
}

vec3 Camera::WorldToScreen(const vec3& point) const
{
    const vec3 at = WorldToViewport(point);
    const Rect pixels = PixelRect();
    return {pixels.x + at.x * pixels.width, pixels.y + at.y * pixels.height, at.z};
}

vec3 Camera::ViewportToWorld(const vec3& point) const
{
    const mat4 projection = Projection();
    // Undoes WorldToViewport: with projection[0][0] = 1, x = 0.75 at a depth of 10 gives 0.5 * 10
    // / 1 = 5 in camera space.
    const float depth = isOrthographic ? 1 : point.z;
    const vec4 view((point.x * 2 - 1) * depth / projection[0][0], (point.y * 2 - 1) * depth / projection[1][1], point.z,
                    1);
    return vec3(glm::inverse(WorldToCamera()) * view);
}

vec3 Camera::ScreenToWorld(const vec3& point) const
{
    const Rect pixels = PixelRect();
    return ViewportToWorld({(point.x - pixels.x) / AwayFromZero(pixels.width),
                            (point.y - pixels.y) / AwayFromZero(pixels.height), point.z});
}

Ray Camera::ScreenToRay(const vec2& pixel) const
{
    // The second point lies one unit further along the forward axis, so in perspective the
    // difference is longer than 1 away from the centre.
    const vec3 start = ScreenToWorld({pixel, nearPlane});
    return {start, ScreenToWorld({pixel, nearPlane + 1}) - start};
}

void Camera::Render(Shader* replacement)
{
    Pipeline::Draw(*this, replacement);
}

void Camera::Replacement(Shader* shader)
{
    mReplacement = shader;
}

Shader* Camera::Replacement() const
{
    return static_cast<Shader*>(mReplacement.Get());
}

void Camera::Picture(Texture* picture, float alpha)
{
    mPicture = picture;
    mPictureAlpha = alpha;
}

Camera* Camera::Main()
{
    // The list is in order of creation, so the oldest of several tagged cameras wins.
    for (Camera* camera : cameras)
        if (camera->GetNode()->Tag() == "MainCamera")
            return camera;
    return nullptr;
}

const std::vector<Camera*>& Camera::All()
{
    // This is the live list: enabling or disabling a camera during a loop over it changes it.
    return cameras;
}

void Camera::Enabled()
{
    EnterByCreation(cameras, this);
}

void Camera::Disabled()
{
    std::erase(cameras, this);
}

void Camera::Describe(Fields& f)
{
    f("depth", depth);
    f("near", nearPlane);
    f("far", farPlane);
    f("fieldOfView", fieldOfView);
    f("orthographic", isOrthographic);
    f("orthographicSize", orthographicSize);
    f("aspect", mAspect);
    f("viewport", viewport);
    f("clear", clear);
    f("background", background);
    f("cullingMask", cullingMask);
    // The fields work on a copy that they may change. Handing it back through CullDistances fits a
    // list of any length to the 32 layers.
    std::vector<float> distances(mCullDistances.begin(), mCullDistances.end());
    f("cullDistances", distances);
    CullDistances(distances);
    f("target", mTarget);
    f("hdr", isHdr);
    f("multisampled", isMultisampled);
    f("occlusionCulling", hasOcclusionCulling);
    f("pipeline", mPipelineData);
}

} // namespace engine
