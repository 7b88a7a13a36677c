name    Unlit/Transparent Colored ZWrite
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   write
cull    none
[shared]
#define WRITES_DEPTH
#include "widget.glsl"
#include "sprite.glsl"
