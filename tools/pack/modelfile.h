#pragma once

#include "tools/pack/convert.h"

/// "x.mod.json" becomes the model file "x.mod.bytes". All but the skeleton may be left out; paths are asset paths.
///
///     {"Scale": 1, "CullingMode": 1,
///      "Skeleton": {"Name": "...&Skeleton.prefab", "RagdollPath": "...&Ragdoll.prefab"},
///      "Skins": [{"SkinType": "Body", "SkinPath": "...&Body.prefab"}],
///      "Attachments": [{"Name": "...&Sword.prefab", "HangerName": "RightHand",
///                       "ParentHangPoint": "HH_RightHandWeapon", "ChildHangPoint": "CC_Weapon", "IsRemovable": true}],
///      "Animations": [{"AnimName": "...&run.anim", "Clips": [{"Layer": "RunLayer", "FadeTime": 0.2}]}],
///      "Node": {"NodeName": "Halo"}, "Collider": {"Solids": [{"position": [0, 1, 0], "size": [4, 2, 0.3]}]},
///      "Bounds": {"Radio": 0.4, "Height": 0.9}, "Look": {"enableParam": true, "mainWeight": 0.8},
///      "Actions": []}
///
/// The solids of a collider, as in tools/pack/solid.h, become the file "x.cov.bytes"; "DynCovName" names another one.
///
/// An animation is played by its file's name, "run". For the actions see ZoActionManData::Describe.
std::vector<ContentFile> ConvertModelFile(ContentFile file);
