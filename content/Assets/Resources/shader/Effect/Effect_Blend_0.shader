# An afterimage: one colour that lets what is behind it through.
name     Effect/Effect_Blend_0
queue    3000
color    _tintColor 1 1 1 0.5

[pass Base]
blend    sourceAlpha oneMinusSourceAlpha
depth    read

[vertex]
void main()
{
    gl_Position = ToClip(WorldPosition());
}

[fragment]
uniform vec4 _tintColor;
out vec4 result;

void main()
{
    result = _tintColor;
}
