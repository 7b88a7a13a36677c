uniform vec4 _tintColor1, _tintColor2;

// `channels` marks the first dye in red and the second in green; its blue is their shade, 0.5 as they are.
vec3 Dyed(vec3 color, vec3 channels)
{
    color = mix(color, _tintColor1.rgb * channels.b * 2.0, channels.r * _tintColor1.a);
    return mix(color, _tintColor2.rgb * channels.b * 2.0, channels.g * _tintColor2.a);
}
