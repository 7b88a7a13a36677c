#pragma once

#include <string_view>

/// Refuses a packed scene in which something has a light map that the scene lacks, or a mesh on which none can lie.
void CheckLightMaps(std::string_view scene);
