#pragma once

#include <cstddef>
#include <span>

/// Why the navigation library must not get a tile with these bytes, whose every number it trusts; null for a sound one.
/// The bytes are aligned as new memory is.
const char* FaultOfNavTile(std::span<const unsigned char> bytes, int mostPolygons);
