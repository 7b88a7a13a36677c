name    Unlit/Premultiplied Colored
queue   3000
texture _MainTex
[pass Base]
blend   one oneMinusSourceAlpha
depth   read
cull    none
[shared]
#define PREMULTIPLIED
#include "../widget.glsl"
#include "../sprite.glsl"
