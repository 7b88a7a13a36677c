# The two rims of a shield, on both sides of every face.
name     Model/Hidden/Model_InvincibleCulloff
#include "lookproperties.glsl"
color    _RimColor 0.2 0.5 1 1
float    _RimPower 2
color    _RimColor1 1 1 1 1
float    _RimPower1 3
[pass Base]
cull    none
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
