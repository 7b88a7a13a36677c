name     Scene/Scenery
keywords SCENE_COLOR_ON CULL_BLEND_ON RAIN_ON _ALPHABLEND_ON LIGHT_MAP_ON RELIEF_ON
texture  _MainTex
texture  _Normal bump                # dropped by the game where memory is short
color    _Color 1 1 1 1
float    _Patches 0                # for the ground: how much its cells differ
float    _Veil 0                   # how much of it dissolves where it hides the hero; 0 for the ground
float    _Leaves 0                 # 1 for trees, through which the camera flies
vector   _House 0 0 0 0            # half its width, its height, half its length, and the height of its eaves

# For buildings that fade and dissolve
float    _Mode 0
float    _SrcBlend 1
float    _DstBlend 0
float    _BlendFactor 1
float    _DissolveRandFactor 1      # 0: gone

[pass Base]
blend    _SrcBlend _DstBlend

[shared]
uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling, _NormalTiling, _Color;
uniform float _Patches, _Veil, _Leaves, _BlendFactor, _DissolveRandFactor;

[vertex]
uniform vec4 _House, _CenterPos;
out vec3 sight;
out float shown;
out vec2 coordinates, reliefAt, lightMapAt;
out vec4 color;

// How far a way leads through a box, in metres.
float Through(vec3 from, vec3 way, vec3 least, vec3 most)
{
    vec3 one = (least - from) / way, other = (most - from) / way, enters = min(one, other), leaves = max(one, other);
    float first = max(max(enters.x, enters.y), max(enters.z, 0.0));
    float last = min(min(leaves.x, leaves.y), min(leaves.z, 1.0));
    return (last - first) * length(way);
}

// How much of a house is left: nothing where its walls or its roof stand between the camera and the hero.
float Shown()
{
    if (_House.y <= 0.0 || CameraPosition.w < 1.0)
        return 1.0;
    mat3 turn = mat3(ObjectToWorld);
    vec3 camera = (CameraPosition.xyz - ObjectToWorld[3].xyz) * turn;
    vec3 ahead = vec3(WorldToCamera[0].z, WorldToCamera[1].z, WorldToCamera[2].z) * _CenterPos.z * turn + 1e-5;
    vec3 wall = vec3(_House.x, 0, _House.z) + vec3(0.25, 0, 0.25), roof = wall + vec3(0.7, 0, 0.7); // he is no line
    float walls = Through(camera, ahead, -wall, wall + vec3(0, _House.y, 0));
    float roofs = Through(camera, ahead, vec3(0, _House.w, 0) - roof, vec3(0, _House.y, 0) + roof);
    return 1.0 - 4.0 * max(walls, roofs); // a hand's breadth or two are enough
}

void main()
{
    vec3 position = WorldPosition();
    sight = position - CameraPosition.xyz;
    coordinates = Tiled(Coordinates, _MainTexTiling);
    reliefAt = Tiled(Coordinates, _NormalTiling);
    lightMapAt = LightMapCoordinates();
    color = VertexColor * _Color;
    shown = Shown();
    gl_Position = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
#include "veil.glsl"
#include "relief.glsl"
in vec3 sight;
in float shown;
in vec2 coordinates, reliefAt, lightMapAt;
in vec4 color;
out vec4 result;

void main()
{
    vec3 position = CameraPosition.xyz + sight, paint = texture(_MainTex, coordinates).rgb * color.rgb;
    vec3 up = Relief(FaceAt(sight), sight, reliefAt);
    if (_DissolveRandFactor < 1.0 && Scatter(floor(position.xz * 6.0) + floor(position.y * 6.0) * 7.0) >= _DissolveRandFactor)
        discard;
    if (Threshold() >= shown || MakesRoom(position, _Veil, _Leaves))
        discard;
    vec2 cell = position.xz / 2.0;
    paint *= 1.0 + _Patches * (Scatter(floor(cell) + step(1.0, fract(cell.x) + fract(cell.y)) * 0.37) - 0.5);
#ifdef RAIN_ON
    paint *= 1.0 - 0.07 * max(up.y, 0.0); // it comes at once, unlike the light
#endif
    vec3 light = Baked(SceneLight(position, up), SceneLight(up, 0.0), lightMapAt);
    result = vec4(FromAfar(Tinted(paint * light), position), _BlendFactor);
}
