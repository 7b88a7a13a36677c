#pragma once

#include "tools/pack/convert.h"

/// "x.att.json" becomes the attack's file "x.att.bytes". Each component has its kind, maybe a sound, and those values
/// of its record (src/attack/data/) that differ from the usual ones; paths are asset paths.
///
///     {"Components": [
///         {"AttackType": "FlyEffect", "EffectName": "...&Fireball.prefab", "FlyType": "enumParabolicMove",
///          "FlySpeed": 12, "Sound": {"SoundPath": "...&Fireball.ogg"}},
///         {"AttackType": "HitEffect", "EffectName": "...&FireBurst.prefab", "ActionName": "hit"}]}
///
/// The other kinds are FlyBackEffect, LightningChainEffect and IronChainEffect.
std::vector<ContentFile> ConvertAttackFile(ContentFile file);
