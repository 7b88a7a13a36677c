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
    result = vec4(Fogged(Dissolved(Body()), position), 1);
}
#include "dissolvingshadow.glsl"
#include "outlinepasses.glsl"
