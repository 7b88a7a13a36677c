#pragma once

#include "tools/pack/convert.h"

/// "data/ground.json", the ground of a map and what stands on it for good, becomes the map's height map, collision
/// shapes and navigation mesh, "ground.asset" for the GroundCollider below the map's "RigidbodyCollider", and two
/// meshes to look at, of which the ground's has the colours of grass and earth:
///
///     {
///         "cellSize": 2, "blockSize": 16,     // metres
///         "heightStep": 0.5,                  // of the digits below, where a follows 9
///         "heights": ["0012", "0123", ...],   // one digit a vertex, north to south and west to east
///         "solids": [
///             {"position": [0, 1, 0], "size": [4, 2, 4], "euler": [0, 30, 0]},
///             {"position": [8, 1, 0], "radius": 0.5, "height": 2}
///         ]
///     }
///
/// The ground lies around the middle of the world and is up to 8,192 m long. The result is kept until the file changes.
///
/// Solids with an "id" of 2 or more become a collision shape of their own, which a script can remove, such as a gate.
/// Paths and ragdolls go through them, and no mesh shows them.
///
/// Paths lead through doors and over bridges from a width of 1.6 m on, or of 2.2 m where these stand slantwise.
std::vector<ContentFile> ConvertGround(ContentFile file);
