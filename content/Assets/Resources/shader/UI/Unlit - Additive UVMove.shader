name    Unlit/Additive UVMove
queue   3000
texture _MainTex
texture _LightTex clear
vector  _LightParam 0 0.3 0.5 0
vector  _tintColor 1 1 1 1
keywords _ALPHAMOVE
#include "placed.glsl"
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "widget.glsl"
#include "movinglight.glsl"
