# Multiplies the picture by a colour, as strongly as its alpha says.
name    ImageEffect/BlendColor
texture _MainTex
color   _TintColor 1 1 1 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform vec4 _TintColor;
void main()
{
    result = texture(_MainTex, at);
    result.rgb *= mix(vec3(1), _TintColor.rgb, _TintColor.a);
}
