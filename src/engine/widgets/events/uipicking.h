#pragma once

#include "engine/physics/physics.h"

#include <optional>

namespace engine
{

class Camera;

/// The topmost box collider that a camera sees at a pixel. Colliders that a panel clips away there don't count.
std::optional<RayHit> PickWidget(const Camera& camera, std::uint32_t layers, const vec2& pixel);

} // namespace engine
