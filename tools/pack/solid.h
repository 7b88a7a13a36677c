#pragma once

#include "world/geometry/convexdata.h"

#include <nlohmann/json_fwd.hpp>

#include <string>

// Both throw for a wrong description, with `place`, the field and what is wrong with it.

/// One solid of a collision shape, as content describes it:
///
///     {"position": [0, 1, 0], "size": [4, 2, 4], "euler": [0, 30, 0]}
///     {"position": [8, 1, 0], "radius": 0.5, "height": 2}
engine::Ref<ConvexData> Solid(const nlohmann::json& source, const std::string& place);
/// The smallest convex solid around the given "points".
engine::Ref<ConvexData> SolidAround(const nlohmann::json& source, const std::string& place);
