// What has burnt away casts none.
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
