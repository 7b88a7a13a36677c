# A glossy coat of another texture, such as ice or stone.
name     Model/Hidden/Model_BlendTex
#include "lookproperties.glsl"
#include "dissolveproperties.glsl"
texture  _BlendTex
texture  _toonramp black
float    _BlendTexValue 2      # how bright the coat is
float    _BlendTexAlpha 0.6    # how much it covers
float    _Process 0            # 0 to 1 and beyond: how far it has come
keywords DISSOLVE_ON
[pass Base]
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
#include "dissolve.glsl"
uniform sampler2D _BlendTex, _toonramp;
uniform float _BlendTexValue, _BlendTexAlpha, _Process;
void main()
{
    vec3 color = Body();
    vec3 coat = texture(_BlendTex, OnBody()).rgb * _BlendTexValue * (0.3 + 0.5 * Brightness(color));
    coat += texture(_toonramp, vec2(0.02 + 0.96 * Rim(), 0.5)).rgb;
    color = mix(color, coat, clamp(_Process, 0.0, 1.0) * _BlendTexAlpha);
#ifdef DISSOLVE_ON
    color = Dissolved(color);
#endif
    result = vec4(FromAfar(color, position), 1);
}
[pass Shadow]
cull    none
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
#include "dissolve.glsl"
void main()
{
#ifdef DISSOLVE_ON
    if (Unburnt() < 0.0)
        discard;
#endif
    result = vec4(0, 0, 0, 1);
}
#include "../outlines.glsl"
