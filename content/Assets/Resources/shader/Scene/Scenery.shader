name     Scene/Scenery
keywords SCENE_COLOR_ON CULL_BLEND_ON RAIN_ON _ALPHABLEND_ON LIGHT_MAP_ON RELIEF_ON
texture  _MainTex
texture  _Normal bump                # dropped by the game where memory is short
color    _Color 1 1 1 1
float    _Patches 0                # for the ground: how much its cells differ
float    _Veil 1                   # how much of it goes while it hides the hero; 0 for what he walks on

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
uniform float _Patches, _BlendFactor, _DissolveRandFactor;

[vertex]
#include "veil.glsl"
out vec3 sight;
out vec2 coordinates, reliefAt, lightMapAt;
out vec4 color;

void main()
{
    vec3 position = WorldPosition();
    sight = position - CameraPosition.xyz;
    coordinates = Tiled(Coordinates, _MainTexTiling);
    reliefAt = Tiled(Coordinates, _NormalTiling);
    lightMapAt = LightMapCoordinates();
    color = VertexColor * _Color;
    shown = Shown(ObjectToWorld);
    gl_Position = ToClip(position);
}

[fragment]
#include "scenelight.glsl"
#include "veil.glsl"
#include "relief.glsl"
in vec3 sight;
in vec2 coordinates, reliefAt, lightMapAt;
in vec4 color;
out vec4 result;

void main()
{
    vec3 position = CameraPosition.xyz + sight, paint = texture(_MainTex, coordinates).rgb * color.rgb;
    vec3 up = Relief(FaceAt(sight), sight, reliefAt);
    if (_DissolveRandFactor < 1.0 && Scatter(floor(position.xz * 6.0) + floor(position.y * 6.0) * 7.0) >= _DissolveRandFactor)
        discard;
    if (MakesRoom())
        discard;
    vec2 cell = position.xz / 2.0;
    paint *= 1.0 + _Patches * (Scatter(floor(cell) + step(1.0, fract(cell.x) + fract(cell.y)) * 0.37) - 0.5);
#ifdef RAIN_ON
    paint *= 1.0 - 0.07 * max(up.y, 0.0); // it comes at once, unlike the light
#endif
    vec3 light = Baked(SceneLight(position, up), SceneLight(up, 0.0), lightMapAt);
    result = vec4(FromAfar(Tinted(paint * light), position), _BlendFactor);
}
