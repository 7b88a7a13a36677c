name     Scene/Pond
queue    2900
keywords SCENE_COLOR_ON
color    _Color 0.25 0.6 0.78 0.8

[pass Base]
blend    sourceAlpha oneMinusSourceAlpha
depth    read

[vertex]
out vec3 position;

void main()
{
    position = WorldPosition();
    gl_Position = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
uniform vec4 _Color;
in vec3 position;
out vec4 result;

void main()
{
    vec2 at = position.xz * 1.6;
    float ripple = sin(at.x + sin(at.y * 1.3 + GameTime.x)) * sin(at.y * 1.7 + sin(at.x - GameTime.x * 0.7));
    float grazing = pow(1.0 - abs(normalize(CameraPosition.xyz - position).y), 3.0);
    vec3 color = mix(_Color.rgb, vec3(0.8, 0.92, 1), 0.35 * grazing + 0.3 * smoothstep(0.8, 0.84, ripple));
    result = vec4(Fogged(Tinted(color * SceneLight(position, vec3(0, 1, 0))), position), _Color.a);
}
