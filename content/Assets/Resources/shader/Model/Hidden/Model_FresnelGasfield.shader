# A coloured rim; the higher the threshold, the thinner it is.
name     Model/Hidden/Model_FresnelGasfield
#include "lookproperties.glsl"
#include "dissolveproperties.glsl"
color    _Color 0.5 0.5 0.5 1
float    _Threshold 3
color    _FromColor 0 0 0 1
color    _ToColor 1 1 1 1
float    _TimeScale 1
keywords DISSOLVE_ON VERTEX_COLOR FLICKER_ON
[pass Base]
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
#include "dissolve.glsl"
uniform vec4 _Color, _FromColor, _ToColor;
uniform float _Threshold, _TimeScale;
void main()
{
    vec3 glow = _Color.rgb * _Color.a * 2.0;
#ifdef FLICKER_ON
    glow *= mix(_FromColor.rgb, _ToColor.rgb, 0.5 + 0.5 * sin(GameTime.x * _TimeScale * 6.2832));
#endif
#ifdef VERTEX_COLOR
    glow *= paint.rgb;
#endif
    vec3 color = Body() + glow * pow(Rim(), max(_Threshold, 0.0) * 0.5);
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
