name    Mobile/Particles/Alpha Blended
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
[shared]
uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling;
[vertex]
out vec3 position;
out vec2 coordinates;
out vec4 color;
void main()
{
    position = WorldPosition();
    coordinates = Tiled(Coordinates, _MainTexTiling);
    color = VertexColor;
    gl_Position = ToClip(position);
}
[fragment]
in vec3 position;
in vec2 coordinates;
in vec4 color;
out vec4 result;
void main()
{
    result = texture(_MainTex, coordinates) * color;
    result.rgb = Fogged(result.rgb, position);
}
