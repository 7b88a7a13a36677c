name    Near Picture
texture _MainTex
float   _Alpha 1
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
[vertex]
out vec2 coordinates;
void main()
{
    coordinates = Coordinates;
    gl_Position = ToClip(WorldPosition());
}
[fragment]
uniform sampler2D _MainTex;
uniform float _Alpha;
in vec2 coordinates;
out vec4 result;
void main()
{
    result = vec4(texture(_MainTex, coordinates).rgb, _Alpha);
}
