#pragma once

#include "world/geometry/convexdata.h"

#include <nlohmann/json_fwd.hpp>

/// One solid of a collision shape, as content writes it; each throws for what makes none.
///
///     {"position": [0, 1, 0], "size": [4, 2, 4], "euler": [0, 30, 0]}
///     {"position": [8, 1, 0], "radius": 0.5, "height": 2}
engine::Ref<ConvexData> Solid(const nlohmann::json& source);
/// The smallest convex one around its "points".
engine::Ref<ConvexData> SolidAround(const nlohmann::json& source);
