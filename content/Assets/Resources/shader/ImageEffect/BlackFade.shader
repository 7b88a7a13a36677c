# From the picture at 0 to black at 1.
name    ImageEffect/BlackFade
texture _MainTex
float   _GrayFactor 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform float _GrayFactor;
void main()
{
    result = texture(_MainTex, at);
    result.rgb *= 1.0 - _GrayFactor;
}
