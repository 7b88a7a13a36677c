name    Unlit/Transparent Colored (Top)
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   off
cull    none
#include "../widget.glsl"
#include "../sprite.glsl"
