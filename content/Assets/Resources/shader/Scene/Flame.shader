name     Scene/Flame
keywords SCENE_COLOR_ON CULL_BLEND_ON

[pass Base]
cull     none

[vertex]
out vec3 position, color;

// A vertex's alpha is how far it licks. Each tongue has its own time.
void main()
{
    position = WorldPosition();
    vec2 phase = Vertex.xz * 17.0 + GameTime.x * vec2(9.0, 7.0);
    float leap = sin(phase.x * 1.3 + phase.y) * 0.6 + sin(GameTime.x * 13.0 + phase.y) * 0.4;
    position += vec3(0.09 * sin(phase.x), 0.16 * leap, 0.09 * sin(phase.y)) * VertexColor.a;
    color = VertexColor.rgb;
    gl_Position = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
in vec3 position, color;
out vec4 result;

void main()
{
    result = vec4(FromAfar(Tinted(color), position), 1);
}
