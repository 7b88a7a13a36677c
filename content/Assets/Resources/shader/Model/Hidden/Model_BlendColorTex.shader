# Drawn over the model: the first colour rises from the feet until the progress is 1, and the second follows
# it and leaves the model bare at 2.
name     Model/Hidden/Model_BlendColorTex
queue    3000
texture  _MainTex
texture  _BlendTex
color    _ColorBlend 0.3 0.6 1 1
color    _ColorBlendB 1 1 1 1
float    _Progress 0
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
uniform sampler2D _BlendTex;
uniform vec4 _BlendTexTiling, _ColorBlend, _ColorBlendB;
uniform float _Progress;
void main()
{
    float cell = texture(_BlendTex, Tiled(OnBody() * 0.25, _BlendTexTiling)).r;
    float since = _Progress - mix(Height(), cell, 0.25); // the front has passed here
    vec4 color = mix(_ColorBlend, _ColorBlendB, smoothstep(0.3, 0.8, since));
    float covers = smoothstep(0.0, 0.05, since) * (1.0 - smoothstep(0.85, 1.0, since));
    result = vec4(color.rgb * (0.7 + 0.5 * cell), color.a * covers);
}
