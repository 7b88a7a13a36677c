#pragma once

#include "engine/physics/physics.h"

#include <optional>

namespace engine
{

class Camera;

/// Of the box colliders that a camera sees at a pixel, and that no panel clips away there, the one drawn on top.
std::optional<RayHit> PickWidget(const Camera& camera, std::uint32_t layers, const vec2& pixel);

} // namespace engine
