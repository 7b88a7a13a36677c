# From the frozen picture at 0 to black at 1: it rushes outward and loses its colours.
name    ImageEffect/TimeWalk
texture _MainTex
texture _FreezeTex black
float   _TimeFactor 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform sampler2D _FreezeTex;
uniform float _TimeFactor;
void main()
{
    float gone = clamp(_TimeFactor, 0.0, 1.0);
    vec2 inward = (0.5 - at) * gone;
    vec3 color = Streaked(_FreezeTex, at + inward * 0.3, inward * 0.2).rgb;
    color = mix(color, Brightness(color) * vec3(0.7, 0.9, 1.3), gone);
    result = vec4(color * (1.0 - gone * gone), 1);
}
