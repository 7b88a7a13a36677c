name    Unlit/Transparent Colored Alpha
queue   3000
texture _MainTex
texture _AlphaTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "../widget.glsl"
// For a picture that keeps its alpha in the red of a second texture.
uniform sampler2D _AlphaTex;
vec4 Surface()
{
    return Tinted(vec4(texture(_MainTex, coordinates).rgb, texture(_AlphaTex, coordinates).r));
}
