name     Scene/Grass
keywords SCENE_COLOR_ON CULL_BLEND_ON
float    _power 0                  # of a skill that has hit near it, 0 to 10

[pass Base]
cull     none

[vertex]
uniform float _power;
out vec3 position, color;

// A vertex's alpha is how far it gives way.
void main()
{
    position = WorldPosition();
    float phase = position.x * 0.9 + position.z * 0.6, hit = min(_power / 5.0, 1.4);
    vec2 wind = vec2(0.18, 0.1) * sin(GameTime.x * 1.7 + phase);
    vec2 blast = vec2(sin(phase * 5.0), cos(phase * 5.0)) * (0.8 + 0.25 * sin(GameTime.x * 14.0 + phase));
    position += vec3(wind + blast * hit, -0.5 * hit).xzy * VertexColor.a;
    color = VertexColor.rgb;
    gl_Position = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
in vec3 position, color;
out vec4 result;

void main()
{
    result = vec4(FromAfar(Tinted(color * SceneLight(position, vec3(0, 1, 0))), position), 1);
}
