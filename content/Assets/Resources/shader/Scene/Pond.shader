# Still water: ZoWater moves its two layers of waves, ZoReflectionObj gives it what it mirrors.
name     Scene/Pond
queue    2900
keywords SCENE_COLOR_ON CULL_BLEND_ON
color    _Color 0.25 0.6 0.78 0.8
vector   WaveSpeed 9 4.5 -16 -7
float    _WaveScale 0.4             # waves a metre
vector   _WaveOffset 0 0 0 0
vector   _WaveScale4 0.4 0.4 0.16 0.18
texture  _ReflectionTex clear

[pass Base]
blend    sourceAlpha oneMinusSourceAlpha
depth    read

[vertex]
out vec3 position;
out vec4 clip;

void main()
{
    position = WorldPosition();
    gl_Position = clip = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
uniform vec4 _Color, _WaveOffset, _WaveScale4;
uniform sampler2D _ReflectionTex;
in vec3 position;
in vec4 clip;
out vec4 result;

void main()
{
    vec4 at = (position.xzxz * _WaveScale4 + _WaveOffset) * 6.2831853; // the offsets wrap after a whole wave
    vec2 slope = vec2(sin(at.x + 2.0 * sin(at.w)), sin(at.y + 2.0 * sin(at.z)));
    float grazing = pow(1.0 - abs(normalize(CameraPosition.xyz - position).y), 3.0);
    vec3 color = mix(_Color.rgb, vec3(0.8, 0.92, 1), 0.2 * grazing + 0.25 * smoothstep(0.88, 0.92, slope.x * slope.y));
    color = Tinted(color * SceneLight(position, vec3(0, 1, 0)));
    vec4 mirrored = texture(_ReflectionTex, clip.xy / clip.w * 0.5 + 0.5 + slope * 0.003);
    float share = mirrored == vec4(0) ? 0.0 : 0.35 + 0.4 * grazing;
    result = vec4(FromAfar(mix(color, mirrored.rgb, share), position), mix(_Color.a, 1.0, share));
}
