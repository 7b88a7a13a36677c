# Hot air: two layers of noise that drift against each other.
name    ImageEffect/HeatDistortion
texture _MainTex
texture _NoiseTex gray
float   _HeatTime 0.3           # how fast
float   _HeatForce 0.02         # how far, as a part of the picture
float   _HeatScale 1            # how fine
float   _RealTime 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform sampler2D _NoiseTex;
uniform float _HeatTime, _HeatForce, _HeatScale, _RealTime;
void main()
{
    float moved = _RealTime * _HeatTime;
    vec2 push = texture(_NoiseTex, at * _HeatScale - fract(vec2(0.3, 1) * moved)).rg +
                texture(_NoiseTex, at * _HeatScale * 1.7 - fract(vec2(-0.4, 0.6) * moved)).gr - 256.0 / 255.0;
    result = texture(_MainTex, at + push * _HeatForce);
}
