#pragma once

#include <cstddef>
#include <span>

/// Checks the bytes of a tile before the navigation library gets them, since that trusts every number in them. Gives
/// the reason why the tile is damaged, or null for a sound one. The bytes must be aligned as new memory is.
const char* FaultOfNavTile(std::span<const unsigned char> bytes, int mostPolygons);
