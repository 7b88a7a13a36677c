name    Unlit/Transparent Masked
queue   3000
texture _MainTex
texture _Mask
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
[shared]
#define MASK_AT coordinates
#include "../widget.glsl"
#include "../masked.glsl"
