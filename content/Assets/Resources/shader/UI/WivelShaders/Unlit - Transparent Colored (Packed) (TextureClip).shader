name    Unlit/Transparent Colored (Packed) (TextureClip)
queue   3000
texture _MainTex
vector  _Channel 0 0 0 1
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "../widget.glsl"
#include "../packed.glsl"
