#include "engine/rendering/shadow.h"

#include "engine/rendering/camera.h"
#include "engine/rendering/light.h"
#include "engine/rendering/pipeline.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace engine
{

namespace
{

/// How far behind the visible part things still throw shadows into it, in shadow distances.
constexpr float REACH = 2;

/// The ball around the visible part up to the shadow distance, with its radius in w.
vec4 SeenBall(const View& view, float distance)
{
    const mat4 toWorld = glm::inverse(view.worldToCamera);
    const Camera& camera = *view.camera;
    const float depth = std::min(distance, camera.farPlane);
    const vec2 side(1 / view.projection[0][0], 1 / view.projection[1][1]); // half the view, at distance 1
    if (camera.isOrthographic)
        return {TransformPoint(toWorld, {0, 0, depth / 2}), glm::length(vec3(side, depth / 2))};
    // The ball touches the eye and the far corners. A wide view only needs the ball around its far side.
    const vec3 corner(side * depth, depth);
    const float radius = glm::dot(corner, corner) / (2 * depth);
    return radius < depth ? vec4(TransformPoint(toWorld, {0, 0, radius}), radius)
                          : vec4(TransformPoint(toWorld, {0, 0, depth}), std::max(glm::length(side) * depth, depth));
}

} // namespace

View ShadowView(const View& camera, const Light& light, const Pipeline& settings)
{
    const vec4 ball = SeenBall(camera, settings.shadowDistance);
    const float radius = std::ceil(ball.w);
    const quat back = glm::conjugate(glm::normalize(light.GetTransform().Rotation()));

    // Moved by whole texels only, so that edges stand still while the camera moves.
    const float texel = 2 * radius / static_cast<float>(std::max(settings.shadowMapSize, 1));
    vec3 centre = back * vec3(ball);
    centre.x = std::floor(centre.x / texel) * texel;
    centre.y = std::floor(centre.y / texel) * texel;

    View view;
    view.camera = camera.camera;
    view.worldToCamera = glm::translate(mat4(1), -centre) * glm::mat4_cast(back);
    view.projection = glm::orthoLH_NO(-radius, radius, -radius, radius, -radius * (1 + REACH), radius);
    view.position = vec3(ball);
    const auto size = static_cast<float>(settings.shadowMapSize);
    view.pixels = {0, 0, size, size};
    return view;
}

} // namespace engine
