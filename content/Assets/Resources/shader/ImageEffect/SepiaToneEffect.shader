# From the colours at 0 to the browns of an old photograph at 1.
name    ImageEffect/SepiaToneEffect
texture _MainTex
float   _Gloss 1
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform float _Gloss;
void main()
{
    result = texture(_MainTex, at);
    result.rgb = mix(result.rgb, Brightness(result.rgb) * vec3(1.12, 0.94, 0.7) + vec3(0.06, 0.03, 0), _Gloss);
}
