# Tinted and see-through.
name     Model/Hidden/Model_BlendRGB
#include "lookproperties.glsl"
queue    3000
color    _tintColor 1 1 1 0.5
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
uniform vec4 _tintColor;
void main()
{
    result = vec4(FromAfar(Body() * _tintColor.rgb, position), _tintColor.a);
}
#include "../outlines.glsl"
