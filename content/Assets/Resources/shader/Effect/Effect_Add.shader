# Light: sparks, glows, lightning.
name     Effect/Effect_Add
#include "effectproperties.glsl"
[pass Base]
blend   sourceAlpha one
#include "effect.glsl"
