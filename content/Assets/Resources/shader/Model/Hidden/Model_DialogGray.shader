# Without colours.
name     Model/Hidden/Model_DialogGray
#include "lookproperties.glsl"
[pass Base]
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
void main()
{
    result = vec4(FromAfar(vec3(Brightness(Body())), position), 1);
}
#include "../outlines.glsl"
