name    Near Picture
texture _MainTex
float   _Alpha 1
float   _IsStretched 1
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
uniform float _Alpha, _IsStretched;
in vec2 coordinates;
out vec4 result;
void main()
{
    vec2 size = vec2(textureSize(_MainTex, 0)) * ScreenSize.zw;
    vec2 reach = _IsStretched > 0.0 ? vec2(1) : max(size.x, size.y) / size;
    vec2 fromMiddle = (coordinates - 0.5) * reach;
    bool isBeside = max(abs(fromMiddle.x), abs(fromMiddle.y)) > 0.5;
    result = vec4(isBeside ? vec3(0) : texture(_MainTex, fromMiddle + 0.5).rgb, _Alpha);
}
