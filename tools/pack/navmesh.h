#pragma once

#include "engine/core/counted.h"

#include <span>
#include <string>

class ConvexData;
class ZoTerrain;

/// Makes a map's navigation mesh, as the game loads it: where the player's character can stand and walk on the ground
/// and on the hulls. Throws when there is no such place.
std::string BuildNavMesh(ZoTerrain& terrain, std::span<const engine::Ref<ConvexData>> hulls);
