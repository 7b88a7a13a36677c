# From dark at 0 to the picture at 1: cells open from their middles, the inner ones first.
name    ImageEffect/LoadingDungeon
texture _MainTex
texture _HoneyCombTex black     # 0 in the middle of a cell, 1 on its rim
float   _TimeX 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform sampler2D _HoneyCombTex;
uniform float _TimeX;
void main()
{
    const vec3 DARK = vec3(0.03, 0.04, 0.08), GLOW = vec3(0.95, 0.64, 0.24);
    const vec2 TILES = vec2(9, 9.0 / sqrt(3.0)); // in the height of the picture
    vec2 size = vec2(textureSize(_MainTex, 0));
    vec2 fromMiddle = (at - 0.5) * size / size.y;
    float cell = textureLod(_HoneyCombTex, fromMiddle * TILES, 0.0).r;
    float opened = _TimeX * 2.2 - length(at - 0.5) * 1.4 - cell;
    result = texture(_MainTex, at);
    result.rgb = mix(DARK, mix(GLOW, result.rgb, smoothstep(0.04, 0.2, opened)), smoothstep(0.0, 0.04, opened));
}
