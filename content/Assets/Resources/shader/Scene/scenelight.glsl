// The light and the tint of the map, as ZoLightMan and ZoSky set them. Until a script has, it is plain daylight.
uniform vec4 _DiffuseColor, _DiffuseBackColor, G_SunDir, G_SceneShadowColor, _SceneColor;
uniform float _DiffuseFactor, _XPSceneColor;

vec3 SunColor()
{
    return _DiffuseFactor > 0.0 ? _DiffuseColor.rgb * _DiffuseFactor : vec3(1);
}

// The light on a surface of which such a share lies in the shadow of something.
vec3 SceneLight(vec3 up, float shaded)
{
    if (_DiffuseFactor <= 0.0)
        return vec3(0.8 + 0.2 * up.y);
    float sun = clamp(dot(up, -normalize(G_SunDir.xyz)) * 1.25, 0.0, 1.0);
    vec3 shade = _DiffuseBackColor.rgb * (1.0 + 0.1 * up.y + 0.06 * up.z);
    return mix(shade, SunColor(), sun * (1.0 - shaded * G_SceneShadowColor.a)) *
           mix(vec3(1), G_SceneShadowColor.rgb, shaded * sun);
}

vec3 SceneLight(vec3 position, vec3 up)
{
    return SceneLight(up, (1.0 - Lit(position, up)) / max(ShadowInfo.x, 0.01));
}

vec3 Tinted(vec3 color)
{
#ifdef SCENE_COLOR_ON
    color *= _SceneColor.rgb * _XPSceneColor;
#endif
    return color;
}

#ifdef CULL_BLEND_ON
uniform sampler2D _skyTex;
uniform vec4 _cullBlendRange;
#endif

// Through the fog. While the camera culls by distance, what nears its far plane also turns into the sky behind it.
vec3 FromAfar(vec3 color, vec3 position)
{
    vec3 lost = FogColor.rgb - Tinted(FogColor.rgb); // the tint lies over the fog, too, as it does over the sky
    color = Fogged(color + lost, position) - lost;
#ifdef CULL_BLEND_ON
    float gone = clamp(((WorldToClip * vec4(position, 1)).w - _cullBlendRange.x) * _cullBlendRange.z, 0.0, 1.0);
    color = mix(color, texture(_skyTex, gl_FragCoord.xy * ScreenSize.zw).rgb, gone);
#endif
    return color;
}

// Each triangle is lit as the flat face that it is. `sight` leads from the camera there: far from the middle of the
// world, positions are too coarse to tell neighbouring pixels apart.
vec3 FaceAt(vec3 sight)
{
    vec3 face = normalize(cross(dFdx(sight), dFdy(sight)));
    return faceforward(face, sight, face);
}

float Scatter(vec2 cell)
{
    return fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.547);
}
