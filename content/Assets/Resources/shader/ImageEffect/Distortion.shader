# The picture wavers with a noise that rises through it.
name    ImageEffect/Distortion
texture _MainTex
texture _NoiseTex gray
float   _DistortTimeFactor 0.5
float   _DistortStrength 0.2
float   _XDensity 0             # 0 gives the widest waves
float   _YDensity 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform sampler2D _NoiseTex;
uniform float _DistortTimeFactor, _DistortStrength, _XDensity, _YDensity;
void main()
{
    vec2 place = at * (1.0 + 3.0 * vec2(_XDensity, _YDensity)) - fract(vec2(0.2, 0.5) * GameTime.x * _DistortTimeFactor);
    vec2 push = texture(_NoiseTex, place).rg - 128.0 / 255.0;
    result = texture(_MainTex, at + push * _DistortStrength * 0.1);
}
