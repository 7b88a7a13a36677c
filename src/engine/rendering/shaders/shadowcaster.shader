name    Custom/shadowcaster
[pass Base]
cull    none
[vertex]
void main()
{
    gl_Position = ToClip(WorldPosition());
}
[fragment]
out vec4 result;
void main()
{
    result = vec4(0, 0, 0, 1);
}
