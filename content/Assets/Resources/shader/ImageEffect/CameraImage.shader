# Lays a texture over the picture, by its alpha.
name    ImageEffect/CameraImage
texture _MainTex
texture _CameraImageTex clear
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform sampler2D _CameraImageTex;
void main()
{
    vec2 rim = 0.5 / vec2(textureSize(_CameraImageTex, 0)); // no colour from the opposite edge
    vec4 over = texture(_CameraImageTex, clamp(at, rim, 1.0 - rim));
    result = texture(_MainTex, at);
    result.rgb = mix(result.rgb, over.rgb, over.a);
}
