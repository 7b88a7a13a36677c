# The model burns away.
name     Model/Hidden/Model_Dissolve
#include "lookproperties.glsl"
#include "dissolveproperties.glsl"
[pass Base]
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
#include "dissolve.glsl"
void main()
{
    result = vec4(FromAfar(Dissolved(Body()), position), 1);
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
    if (Unburnt() < 0.0)
        discard;
    result = vec4(0, 0, 0, 1);
}
