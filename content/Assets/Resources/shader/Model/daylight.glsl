uniform vec4 G_DichroismLightDir; // from behind the camera, leaning with the hero
uniform vec4 _CustomLightDir;

vec3 ToSun()
{
    return _CustomLightDir.w > 0.5 ? -normalize(_CustomLightDir.xyz + 1e-6) : -LightDirection.xyz;
}

// The light on a character; `lit` is 1 in the sun. A little comes from the viewer, so that a face can be read from
// every side.
vec3 Daylight(vec3 up, vec3 toSun, vec3 toEye, float lit)
{
    float sun = max(dot(up, toSun), 0.0) * lit;
    vec3 toLamp = normalize(toEye - G_DichroismLightDir.xyz + 1e-6);
    vec3 light = vec3(0.52, 0.50, 0.53) + 0.07 * up.y + 0.22 * max(dot(up, toLamp), 0.0) + LightColor.rgb * sun * 0.36;
    return light * mix(vec3(1), SunColor(), 0.6);
}
