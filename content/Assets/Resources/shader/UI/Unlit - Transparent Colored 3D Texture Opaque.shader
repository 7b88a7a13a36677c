name    Unlit/Transparent Colored 3D Texture Opaque
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "widget.glsl"
vec4 Surface()
{
    return Tinted(vec4(texture(_MainTex, coordinates).rgb, 1));
}
