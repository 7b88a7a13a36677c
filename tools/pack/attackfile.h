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
///
/// These are the flights. After FlyMaxTime, 2 seconds, the hit comes even if nothing has arrived, and the usual
/// FlySpeed is only 1 m/s.
///
///     FlyType                   flies                              needs             may have
///     enumLinearMove            straight                           FlySpeed
///     enumAccMove               straight, from rest                FlyAcc
///     enumParabolicMove         in an upright arc                  FlySpeed          Gravity
///     enumCustomParabolicMove   in a tilted arc, and may miss      FlySpeed          Gravity, DistanceOffset, and
///                                                                                    AngleZAxisStart to AngleXAxisEnd
///     enumHelixMove             round the straight line            FlySpeed          FlyRadius, FlyAngelVel, FlyAcc
///     enumCurvedMove            away, then round to the target     FlySpeed, FlyAcc
///     enumCustomMeteoricMove    from 10 m above, up to 12 m aside  FlySpeed
///
/// With any other FlyType nothing flies, and the hit comes at once.
///
/// A chain runs from the caster to its target for MaxHitTime, or with 0 until one of them goes, and plays no sound. On
/// the root of its effect it needs a LineRenderer with a material, and beside that a component of its own:
///
///     LightningChainEffect      LightEffectName: ZoLightningChainByMidPoint
///     IronChainEffect           EffectName: ZoIronChain, LightEffectName: ZoLightningChain
std::vector<ContentFile> ConvertAttackFile(ContentFile file);
