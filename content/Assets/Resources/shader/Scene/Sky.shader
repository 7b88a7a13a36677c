name     Scene/Sky
keywords SCENE_COLOR_ON
color    _TopColor 0.27 0.53 0.9 1
float    _fogFactor 0              # how much of the fog lies over all of it; the horizon always has the fog's colour

[pass Base]
depth    read
cull     none

[vertex]
uniform mat4 _rotateMat; // all zero until the sky has turned
out vec3 direction;

void main()
{
    vec3 position = WorldPosition();
    direction = position - CameraPosition.xyz;
    if (_rotateMat[3][3] > 0.0)
        direction = direction * mat3(_rotateMat);
    gl_Position = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
uniform vec4 _TopColor;
uniform float _fogFactor;
in vec3 direction;
out vec4 result;

float Noise(vec2 at)
{
    vec2 cell = floor(at), share = smoothstep(0.0, 1.0, fract(at));
    return mix(mix(Scatter(cell), Scatter(cell + vec2(1, 0)), share.x),
               mix(Scatter(cell + vec2(0, 1)), Scatter(cell + 1.0), share.x), share.y);
}

void main()
{
    vec3 way = normalize(direction);
    float height = max(way.y, 0.0);
    vec3 color = mix(FogColor.rgb, _TopColor.rgb, smoothstep(0.0, 0.75, sqrt(height)));

    vec2 at = way.xz / (height + 0.25) * 1.8 + GameTime.y * 0.3;
    float cloud = Noise(at) * 0.7 + Noise(at * 2.7) * 0.3;
    vec3 white = SunColor() * mix(0.92, 1.0, smoothstep(0.68, 0.7, cloud));
    color = mix(color, white, smoothstep(0.62, 0.64, cloud) * smoothstep(0.04, 0.16, height) * 0.9);
    if (_DiffuseFactor > 0.0)
        color += SunColor() * smoothstep(0.9975, 0.998, dot(way, -normalize(G_SunDir.xyz)));
    result = vec4(Tinted(mix(color, FogColor.rgb, _fogFactor)), 1);
}
