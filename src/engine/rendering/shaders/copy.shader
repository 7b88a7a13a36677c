name    Copy
texture _MainTex
[pass Base]
[vertex]
out vec2 coordinates;
void main()
{
    coordinates = Coordinates;
    gl_Position = ToClip(WorldPosition());
}
[fragment]
uniform sampler2D _MainTex;
in vec2 coordinates;
out vec4 result;
void main()
{
    result = texture(_MainTex, coordinates);
}
