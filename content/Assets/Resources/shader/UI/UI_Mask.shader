name    Zo/UI/UI_mask
queue   3000
texture _MainTex
texture _Mask
#include "placed.glsl"
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
[shared]
#define MASK_AT inSprite
#include "widget.glsl"
#include "masked.glsl"
