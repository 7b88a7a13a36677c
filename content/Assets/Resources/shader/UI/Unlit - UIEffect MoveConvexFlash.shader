name    Unlit/UIEffect MoveConvexFlash
queue   3000
texture _MainTex
float   _Process 0
float   _Width 0.25
float   _Bulge 0.25
float   _Flash 0.4
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "widget.glsl"
#include "convex.glsl"
