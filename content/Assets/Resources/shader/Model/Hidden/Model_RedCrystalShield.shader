# Drawn over the model: streaks of light that flow and shimmer.
name     Model/Hidden/Model_RedCrystalShield
queue    3000
texture  _MainTex
texture  _MoveTex black
texture  _NoiseTex gray
color    _TintColor 1 0.15 0.1 1
float    _HeatTime 0.3     # how fast it flows, across and up
float    _HeatTimeY 0.3
float    _ForceX 0.1       # how much it shimmers
float    _ForceY 0.1
[pass Base]
blend   sourceAlpha one
depth   read
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
uniform sampler2D _MoveTex, _NoiseTex;
uniform vec4 _TintColor;
uniform float _HeatTime, _HeatTimeY, _ForceX, _ForceY;
void main()
{
    vec2 flow = vec2(_HeatTime, _HeatTimeY) * GameTime.x;
    vec2 shimmer = (texture(_NoiseTex, OnBody() + flow).rg - 0.5) * vec2(_ForceX, _ForceY) * 2.0;
    float streak = texture(_MoveTex, OnBody() - flow + shimmer).r;
    result = vec4(_TintColor.rgb * (0.2 + 1.3 * streak + Rim()), _TintColor.a);
}
