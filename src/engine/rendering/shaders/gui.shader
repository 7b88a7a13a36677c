name    Gui  # vertices in pixels of the screen, covered by the texture's alpha
queue   4000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   off
cull    none
[vertex]
out vec2 coordinates;
out vec4 color;
void main()
{
    coordinates = Coordinates;
    color = VertexColor;
    gl_Position = vec4(Vertex.xy * ScreenSize.zw * 2.0 - 1.0, 0, 1);
}
[fragment]
uniform sampler2D _MainTex;
in vec2 coordinates;
in vec4 color;
out vec4 result;
void main()
{
    result = vec4(color.rgb, color.a * texture(_MainTex, coordinates).a);
}
