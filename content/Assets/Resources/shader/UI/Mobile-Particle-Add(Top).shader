name    Mobile/Particles/Additive(Top)
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha one
depth   off
cull    none
#include "widget.glsl"
#include "sprite.glsl"
