# Drawn over the model: a glow that covers all of it at the threshold -2 and has drawn back beyond the rim at 4.
name     Effect/Effect_FresnelGasfield
queue    3000
texture  _MainTex
color    _FresnelColor 0.5 0.5 0.5 1
float    _Threshold -2
keywords VERTEX_COLOR
[pass Base]
blend   sourceAlpha one
depth   read
[shared]
#include "../Model/Hidden/surface.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
uniform vec4 _FresnelColor;
uniform float _Threshold;
void main()
{
    float glow = clamp(3.0 * Rim() + 1.0 - _Threshold, 0.0, 3.0) / 3.0;
#ifdef VERTEX_COLOR
    glow *= paint.a;
#endif
    result = vec4(_FresnelColor.rgb * 1.6, _FresnelColor.a * glow);
}
