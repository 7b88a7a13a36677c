// A bulge crosses the texture from left to right while _Process goes from 0 to 1.
uniform float _Process, _Width, _Bulge, _Flash;
vec4 Surface()
{
    float away = coordinates.x - mix(-_Width, 1.0 + _Width, _Process);
    float height = 1.0 - smoothstep(0.0, _Width, abs(away));
    vec4 surface = Tinted(texture(_MainTex, coordinates - vec2(away, coordinates.y - 0.5) * height * _Bulge));
    surface.rgb += height * _Flash;
    return surface;
}
