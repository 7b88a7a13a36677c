# The light around a lamp or a fire: a halo, and a pool of light on the ground. Lamps are lit while daylight is weak.
name     Scene/Shine
queue    3000
texture  _MainTex
color    _Color 1 0.52 0.2 1
float    _Daylight 0               # how much of it is left in the sun

[pass Base]
blend    sourceAlpha one
depth    read
cull     none

[vertex]
uniform vec4 _DiffuseColor;        // the light of the map
uniform float _DiffuseFactor, _Daylight;
out vec2 coordinates;
out float strength;

// A vertex's alpha is the size of the halo, in metres by 4. All its corners are in the middle, and turn to the camera.
void main()
{
    vec3 position = WorldPosition();
    vec2 corner = (Coordinates - 0.5) * VertexColor.a * 4.0;
    vec3 right = vec3(WorldToCamera[0].x, WorldToCamera[1].x, WorldToCamera[2].x);
    vec3 up = vec3(WorldToCamera[0].y, WorldToCamera[1].y, WorldToCamera[2].y);
    if (VertexColor.a > 0.0)
        position += right * corner.x + up * corner.y + normalize(CameraPosition.xyz - position) * 0.4;
    coordinates = Coordinates;
    float sun = _DiffuseFactor > 0.0 ? _DiffuseColor.g * _DiffuseFactor : 1.0;
    float clear = mix(1.0, clamp((FogRange.x - distance(position, CameraPosition.xyz)) * FogRange.y, 0.0, 1.0), FogRange.z);
    strength = VertexColor.r * clear * smoothstep(1.0, 6.0, distance(position, CameraPosition.xyz)) * mix(1.0, _Daylight, smoothstep(0.85, 0.95, sun));
    gl_Position = strength > 0.0 ? ToClip(position) : vec4(0, 0, 2, 1); // nothing to draw
}

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Color;
in vec2 coordinates;
in float strength;
out vec4 result;

void main()
{
    result = texture(_MainTex, coordinates) * _Color;
    result.a *= strength;
}
