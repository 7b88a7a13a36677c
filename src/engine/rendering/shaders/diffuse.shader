name    Diffuse
texture _MainTex
color   _Color 1 1 1 1
[pass Base]
[shared]
uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling, _Color;
[vertex]
out vec3 position, normal;
out vec2 coordinates;
out vec4 color;
void main()
{
    position = WorldPosition();
    normal = WorldNormal();
    coordinates = Tiled(Coordinates, _MainTexTiling);
    color = VertexColor * _Color;
    gl_Position = ToClip(position);
}
[fragment]
in vec3 position, normal;
in vec2 coordinates;
in vec4 color;
out vec4 result;
void main()
{
    vec4 surface = texture(_MainTex, coordinates) * color;
    vec3 up = normalize(normal);
    float facing = max(dot(up, -LightDirection.xyz), 0.0);
    vec3 light = vec3(0.32, 0.34, 0.38) + 0.08 * up.y + LightColor.rgb * facing * 0.7 * Lit(position, up);
    result = vec4(Fogged(surface.rgb * light, position), surface.a);
}
