// A band of light crosses the sprite while the process goes from 0 to 1.
uniform sampler2D _LightTex;
uniform vec4 _LightParam; // process, angle, width, 1 to light faint pixels like solid ones
uniform vec4 _tintColor;
vec4 Surface()
{
    vec2 direction = vec2(cos(_LightParam.y), -sin(_LightParam.y));
    float along = dot(inSprite - 0.5, direction) / (abs(direction.x) + abs(direction.y)) + 0.5;
    float width = max(_LightParam.z, 0.001);
    float inBand = (along - _LightParam.x * (1.0 + width)) / width + 1.0;
    vec4 light = texture(_LightTex, vec2(clamp(inBand, 0.0, 1.0), inSprite.y)) * _tintColor;
    light.a *= step(0.0, inBand) * step(inBand, 1.0);

    vec4 texel = texture(_MainTex, coordinates), surface = Tinted(texel);
#ifdef _ALPHAMOVE
    surface.a *= min(light.a, 1.0);
#else
    surface.rgb += light.rgb * light.a * mix(texel.a, step(0.01, texel.a), _LightParam.w);
#endif
    return surface;
}
