# From the colours at 0 to gray at 1.
name    ImageEffect/DeadGrayEffect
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
    result.rgb = mix(result.rgb, vec3(Brightness(result.rgb)), _GrayFactor);
}
