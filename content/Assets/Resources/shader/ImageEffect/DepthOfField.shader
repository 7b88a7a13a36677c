# One direction of a Gaussian blur.
name    ImageEffect/DepthOfField
texture _MainTex
vector  _offsets 0 1 0 0        # the direction, in pixels
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform vec4 _offsets;
void main()
{
    // Nine pixels in five look-ups, each between two of them.
    vec2 pixel = _offsets.xy / vec2(textureSize(_MainTex, 0));
    vec2 near = pixel * 1.3846, far = pixel * 3.2308;
    result = 0.2270 * texture(_MainTex, at) + 0.3162 * (texture(_MainTex, at + near) + texture(_MainTex, at - near)) +
             0.0703 * (texture(_MainTex, at + far) + texture(_MainTex, at - far));
}
