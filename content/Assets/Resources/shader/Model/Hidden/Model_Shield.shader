# A wide rim, and a narrow one on it.
name     Model/Hidden/Model_Shield
#include "lookproperties.glsl"
color    _RimColor 0.2 0.5 1 1
float    _RimPower 2
color    _RimColor1 1 1 1 1
float    _RimPower1 3
[pass Base]
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
#include "rims.glsl"
void main()
{
    result = vec4(FromAfar(Body() + Rims(), position), 1);
}
#include "../outlines.glsl"
