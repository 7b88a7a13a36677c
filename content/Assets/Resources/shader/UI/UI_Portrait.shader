name    Zo/UI/UI_Portrait
queue   3000
texture _MainTex
color   _RimColor 1 1 1 1
float   _RimWidth 0
float   widgetWidth 100
float   widgetHeight 100
float   widgetRatio 1
float   widgetWidthReciprocal 0.01
float   widgetHeightReciprocal 0.01
#include "placed.glsl"
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
#include "widget.glsl"
// The texture in a circle with a rim.
uniform vec4 _RimColor;
uniform float _RimWidth, widgetWidth, widgetHeight;
vec4 Surface()
{
    vec2 size = vec2(widgetWidth, widgetHeight);
    float inside = min(size.x, size.y) / 2.0 - length((inSprite - 0.5) * size), edge = fwidth(inside);
    vec4 texel = mix(_RimColor, texture(_MainTex, coordinates), smoothstep(-edge, 0.0, inside - _RimWidth));
    return Tinted(texel) * vec4(1, 1, 1, smoothstep(0.0, edge, inside));
}
