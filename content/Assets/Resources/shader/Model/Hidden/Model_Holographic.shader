# A see-through picture of light, with lines that run upward.
name     Model/Hidden/Model_Holographic
#include "lookproperties.glsl"
queue    3000
color    _RimColor 0.4 0.9 1 1
color    _BlendColor 0.1 0.5 1 0.6
float    _BlendPra 0    # 0 the hologram, 1 the model itself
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
uniform vec4 _RimColor, _BlendColor;
uniform float _BlendPra;
void main()
{
    vec3 body = Body();
    float line = 0.5 + 0.5 * sin(position.y * 70.0 - GameTime.x * 8.0), rim = Rim() * Rim();
    vec3 light = _BlendColor.rgb * (0.6 + Brightness(body)) + _RimColor.rgb * (rim + 0.25 * line);
    vec4 hologram = vec4(light, min(_BlendColor.a * (0.6 + 0.4 * line) + rim, 1.0));
    result = mix(hologram, vec4(body, 1), _BlendPra);
    result.rgb = FromAfar(result.rgb, position);
}
#include "../outlines.glsl"
