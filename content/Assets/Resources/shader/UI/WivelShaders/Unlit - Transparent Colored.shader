name    Unlit/Transparent Colored
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "../widget.glsl"
#include "../sprite.glsl"
