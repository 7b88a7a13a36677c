// The look of figures: the properties and the first pass of their shaders.
keywords _ALPHABLEND_ON _ALPHATEST_ON FLASH SCENE_COLOR_ON CULL_BLEND_ON RELIEF_ON
texture  _MainTex
color    _Color 1 1 1 1
texture  _Normal bump              # dropped by the game where memory is short
float    _Faceted 0                # 1: each triangle is lit as a flat face, whatever the normals say
float    _Veil 0                   # how much of it goes while it hides the hero

# Dyes; dyes.glsl tells what is in the picture.
texture  _ChannelTex black
color    _tintColor1 1 1 1 0       # the alpha is how much it covers
color    _tintColor2 1 1 1 0

# Light
vector   _CustomLightDir 0 0 0 0   # in place of the sun's direction while w is 1
float    _shadowFactor 1           # how much shadows darken it
float    _GlobalDark 1
float    _EmissionStrength 0

# The glow of an enchanted weapon
float    _WRimWidth 0
float    _WExcessiveType 0         # 0: the rim is added, else it covers
color    _WRimColor 0 0 0 0
float    _WIlluminate 0
float    _Specularlluminate 0
float    _SpecularlluminateFactor 0

# Material effects
float    _Mode 0
float    _SrcBlend 1
float    _DstBlend 0
float    _BlendFactor 1
float    _alpha 1
texture  _FlashMap
float    _flash 0
float    _BlendPra 1               # 0: a hologram
float    _FadeProgress -0.1        # up to 1: it fades away from the feet

[pass Base]
blend    _SrcBlend _DstBlend
[shared]
uniform sampler2D _MainTex, _ChannelTex, _FlashMap;
uniform vec4 _MainTexTiling, _NormalTiling, _Color, _WRimColor;
uniform float _Faceted, _shadowFactor, _GlobalDark, _EmissionStrength, _BlendFactor, _alpha, _flash;
uniform float _BlendPra, _FadeProgress;
uniform float _WRimWidth, _WExcessiveType, _WIlluminate, _Specularlluminate, _SpecularlluminateFactor;
[vertex]
#include "../Scene/veil.glsl"
out vec3 sight, normal;
out vec2 coordinates, reliefAt;
out float height; // 0 at the feet, near 1 above the head
void main()
{
    vec3 position = WorldPosition();
    sight = position - CameraPosition.xyz;
    normal = WorldNormal();
    coordinates = Tiled(Coordinates, _MainTexTiling);
    reliefAt = Tiled(Coordinates, _NormalTiling);
    height = clamp(Vertex.y / 2.0, 0.0, 1.0);
#ifdef SKINNED
    shown = Shown(BoneMatrix(0));
#else
    shown = Shown(ObjectToWorld);
#endif
    gl_Position = ToClip(position);
}
[fragment]
#include "../Scene/scenelight.glsl"
#include "../Scene/veil.glsl"
#include "relief.glsl"
in vec3 sight, normal;
in vec2 coordinates, reliefAt;
in float height;
out vec4 result;

vec3 Facing(vec3 rounded)
{
    return _Faceted > 0.5 ? FaceAt(sight) : rounded;
}

#include "daylight.glsl"
#include "dyes.glsl"

vec3 Enchanted(vec3 color, vec3 up, vec3 toSun, vec3 toEye, float edge)
{
    float rim = _WRimWidth > 0.0 ? smoothstep(1.0 - _WRimWidth, 1.0, edge) : 0.0;
    float gleam = pow(max(dot(up, normalize(toSun + toEye)), 1e-4), 1.0 + 31.0 * _SpecularlluminateFactor);
    vec3 glow = _WRimColor.rgb * (1.0 + _WIlluminate);
    return (_WExcessiveType > 0.5 ? mix(color, glow, rim) : color + glow * rim) + gleam * _Specularlluminate;
}

vec3 Hologram(vec3 color, float edge)
{
    float line = 0.5 + 0.5 * sin((CameraPosition.y + sight.y) * 70.0 - GameTime.x * 8.0);
    return vec3(0.2, 0.65, 1.0) * (0.45 + 0.25 * line + 0.5 * dot(color, vec3(0.33)) + edge * edge);
}

// Thins out what is not blended, in a pattern.
bool IsThinnedOut(float alpha)
{
    return alpha <= fract(dot(floor(gl_FragCoord.xy), vec2(0.7548777, 0.5698403)));
}

void main()
{
    vec4 surface = texture(_MainTex, coordinates) * _Color;
    vec3 rounded = normalize(normal), up = Relief(Facing(rounded), sight, reliefAt);
    vec3 paint = Dyed(surface.rgb, texture(_ChannelTex, coordinates).rgb);
    vec3 position = CameraPosition.xyz + sight, toEye = -normalize(sight);
    vec3 toSun = ToSun();
    float edge = 1.0 - abs(dot(rounded, toEye));

    float lit = mix(1.0, Lit(position, up), _shadowFactor);
    vec3 color = paint * (Daylight(up, toSun, toEye, lit) + _EmissionStrength);
    color = Tinted(Enchanted(color, up, toSun, toEye, edge)) * _GlobalDark;
    color = mix(Hologram(color, edge), color, _BlendPra);
    if (IsThinnedOut((height - _FadeProgress) * 10.0))
        discard;
    if (MakesRoom())
        discard;
#ifdef FLASH
    color += texture(_FlashMap, vec2(0.04 + 0.92 * edge, 0.5)).rgb * _flash * (0.35 + 0.65 * edge);
#endif
#ifdef _ALPHATEST_ON
    if (surface.a < 0.5)
        discard;
#endif
#ifdef _ALPHABLEND_ON
    result = vec4(FromAfar(color, position), surface.a * _BlendFactor * _alpha);
#else
    if (IsThinnedOut(_alpha))
        discard;
    result = vec4(FromAfar(color, position), 1);
#endif
}
