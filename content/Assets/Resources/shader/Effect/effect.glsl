# What follows the blend line of an effect's shader: a tinted picture in the colours of its particle or ribbon.
depth   read
cull    none
[shared]
uniform sampler2D _MainTex, _dissoveTex;
uniform vec4 _MainTexTiling, _dissoveTexTiling, _TintColor, _ClipArea;
uniform float _Process, _dissoveFactor, _NearFade, _Closer;
[vertex]
out vec3 position;
out vec2 coordinates;
out vec4 color;
void main()
{
    position = WorldPosition();
    coordinates = (Coordinates - 0.5) / max(_Process, 1e-4) + 0.5;
    color = VertexColor * _TintColor;
    if (_NearFade > 0.0)
        color.a *= smoothstep(0.4, 1.0, length(position - CameraPosition.xyz) / _NearFade);
    vec3 toCamera = CameraPosition.xyz - position;
    gl_Position = ToClip(position + toCamera * (_Closer / max(length(toCamera), _Closer + 1.0)));
}
[fragment]
in vec3 position;
in vec2 coordinates;
in vec4 color;
out vec4 result;
void main()
{
#ifdef CLIP_AREA
    if (any(lessThan(position.xy, _ClipArea.xy)) || any(greaterThan(position.xy, _ClipArea.zw)))
        discard;
#endif
    result = texture(_MainTex, Tiled(coordinates, _MainTexTiling)) * color;
    result.a *= step(_dissoveFactor * 1.001, texture(_dissoveTex, Tiled(coordinates, _dissoveTexTiling)).r);
}
