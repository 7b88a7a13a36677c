// The marks of a character, which go with it when it dissolves.
[pass CustomOutline]
cull    front
[shared]
#include "surface.glsl"
#include "../outlines.glsl"
[vertex]
void main()
{
    PassOn();
    gl_Position = AroundIt(position);
}
[fragment]
#ifdef DISSOLVE_ON
#include "dissolve.glsl"
#endif
void main()
{
#ifdef DISSOLVE_ON
    if (Unburnt() < 0.0)
        discard;
#endif
    result = AMBER;
}
[pass CustomBlockOutline]
blend   sourceAlpha oneMinusSourceAlpha
depth   read greater
[shared]
#include "surface.glsl"
#include "../outlines.glsl"
[vertex]
void main()
{
    PassOn();
    gl_Position = BeforeIt(position);
}
[fragment]
#ifdef DISSOLVE_ON
#include "dissolve.glsl"
#endif
void main()
{
#ifdef DISSOLVE_ON
    if (Unburnt() < 0.0)
        discard;
#endif
    result = Ghost(normal, position);
}
