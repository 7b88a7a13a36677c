# See-through by as much as the client says in each frame.
name     Model/Hidden/Model_TransparentBlink
#include "lookproperties.glsl"
queue    3000
float    _BlinkA_Alpha 1
# Depth first, so that only the nearest surface is seen.
[pass Depth]
colors  off
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
void main() { result = vec4(0); }
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
[shared]
#include "look.glsl"
[vertex]
void main() { PassOn(); }
[fragment]
uniform float _BlinkA_Alpha;
void main()
{
    result = vec4(FromAfar(Body(), position), _BlinkA_Alpha);
}
#include "../outlines.glsl"
