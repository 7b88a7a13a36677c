name    Unlit/Transparent Colored 3D Texture
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "widget.glsl"
// What a camera drew on a clear background has its colours multiplied by alpha already.
vec4 Surface()
{
    vec4 texel = texture(_MainTex, coordinates);
    return Tinted(vec4(texel.rgb / max(texel.a, 0.004), texel.a));
}
