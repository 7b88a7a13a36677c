name    Diffuse
keywords LIGHT_MAP_ON RELIEF_ON
texture _MainTex
texture _Normal bump
color   _Color 1 1 1 1
[pass Base]
[shared]
uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling, _NormalTiling, _Color;
[vertex]
out vec3 sight, normal;
out vec2 coordinates, reliefAt, lightMapAt;
out vec4 color;
void main()
{
    vec3 position = WorldPosition();
    sight = position - CameraPosition.xyz;
    normal = WorldNormal();
    coordinates = Tiled(Coordinates, _MainTexTiling);
    reliefAt = Tiled(Coordinates, _NormalTiling);
    lightMapAt = LightMapCoordinates();
    color = VertexColor * _Color;
    gl_Position = ToClip(position);
}
[fragment]
#include "relief.glsl"
in vec3 sight, normal;
in vec2 coordinates, reliefAt, lightMapAt;
in vec4 color;
out vec4 result;
void main()
{
    vec4 surface = texture(_MainTex, coordinates) * color;
    vec3 position = CameraPosition.xyz + sight, up = Relief(normalize(normal), sight, reliefAt);
    vec3 sky = vec3(0.32, 0.34, 0.38) + 0.08 * up.y, sun = LightColor.rgb * max(dot(up, -LightDirection.xyz), 0.0) * 0.7;
    vec3 light = Baked(sky + sun * Lit(position, up), sky + sun, lightMapAt);
    result = vec4(Fogged(surface.rgb * light, position), surface.a);
}
