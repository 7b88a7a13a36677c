name    Unlit/Text ZWrite
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   write
cull    none
[shared]
#define WRITES_DEPTH
#include "widget.glsl"
#include "text.glsl"
