name    Plain
[pass Base]
cull    none
[vertex]
out vec4 color;
void main()
{
    color = VertexColor;
    gl_Position = ToClip(WorldPosition());
}
[fragment]
in vec4 color;
out vec4 result;
void main()
{
    result = color;
}
