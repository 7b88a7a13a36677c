# A bright line rises through a grid of light, and leaves the solid model below it.
name     Model/Hidden/Model_Scan
#include "lookproperties.glsl"
texture  _Normal bump
texture  _BlendTex black
float    _Grow 0
[pass Base]
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
uniform sampler2D _Normal, _BlendTex;
uniform float _Grow;
void main()
{
    const vec3 LIGHT = vec3(0.3, 0.9, 1.0);
    float ahead = Height() - mix(-0.03, 1.03, _Grow);
    float grid = texture(_BlendTex, OnBody() * 2.0).r;
    if (ahead > 0.02 && grid < 0.3)
        discard;
    float flatness = texture(_Normal, coordinates).b; // the grooves of a normal map are darker
    vec3 color = ahead > 0.0 ? LIGHT * (0.6 + 0.4 * Rim()) : Body() * flatness;
    color += LIGHT * 1.5 * (1.0 - smoothstep(0.0, 0.03, abs(ahead)));
    result = vec4(FromAfar(color, position), 1);
}
