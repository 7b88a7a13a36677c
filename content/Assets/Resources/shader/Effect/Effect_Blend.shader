# What covers: flames, smoke, dust.
name     Effect/Effect_Blend
#include "effectproperties.glsl"
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
#include "effect.glsl"
