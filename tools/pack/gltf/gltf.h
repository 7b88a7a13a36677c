#pragma once

#include "tools/pack/convert.h"

/// "Hero.glb" or "Hero.gltf", glTF 2 from an artist's tool, becomes "Hero.prefab" with the scene's nodes below a root
/// of its own, and a folder "Hero" with each mesh, material, packed picture and animation under its name: "Body.mesh",
/// "Coat.mat", "run.anim". All is mirrored in x into the engine's space, so a figure still faces +z. A tree with skins
/// gets the names of their bones, by which the game puts them on a skeleton.
///
/// What the format can't say stands beside the file, in "Hero.glb.json":
///
///     {
///         // Fields for all materials, in place of a Diffuse one with colour, picture and relief; then those for one,
///         // where null takes a field out.
///         "material": {"shader": {"asset": "..."}},
///         "materials": {"Coat": {"_flash": 0}},
///         "clips": {"run": {"isLooping": true}},
///         // "Hero/Skeleton.prefab" and so on, in place of the whole tree. "meshes" names the nodes that keep theirs;
///         // without it all do.
///         "prefabs": {
///             "Skeleton": {"meshes": [], "components": {"": [{"type": "Animator"}]}},
///             "Ragdoll": {"like": "Skeleton", "components": {
///                 "Arm": [{"type": "Joint", "connected": {"node": "Chest"}}]}},
///             "Body": {"meshes": ["Body"]}
///         }
///     }
///
/// Nodes are named without a path there; "" is the root. Cameras and lights are left out. Morph targets, points, lines
/// and compressed data are refused. Pictures lie on the first coordinates, where "_MainTexTiling" and "_NormalTiling"
/// repeat them, and light maps on the second ones.
std::vector<ContentFile> ConvertGltf(ContentFile file);
