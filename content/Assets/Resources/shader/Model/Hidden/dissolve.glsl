// Burning away, for the fragment stage after look.glsl.
uniform sampler2D _ChannelTex;
uniform vec4 _DissolveColor, _DissolveBackColor, _BlendColor;
uniform float _DissolveRandFactor;   // 0 whole, 1 gone
uniform float _DissolveUpDownFactor; // more of it makes the front that runs up or down straighter
uniform float _StartFactor, _ParamFactor, _Illuminate;

// How far this spot is from burning; below 0 it is gone.
float Unburnt()
{
    float order = texture(_ChannelTex, OnBody()).r;
    float straight = clamp(0.85 + _DissolveUpDownFactor, 0.0, 1.0);
#if defined(TOP_2_BOTTOM)
    order = mix(order, 1.0 - Height(), straight);
#elif defined(BOTTOM_2_TOP)
    order = mix(order, Height(), straight);
#endif
    float bands = _StartFactor * (1.0 + _ParamFactor); // at 0 neither band has begun
    return order - mix(-bands, 1.001, _DissolveRandFactor);
}

// A glowing edge, and behind it a band in the back colour.
vec3 Dissolved(vec3 color)
{
    float left = Unburnt();
    if (left < 0.0)
        discard;
    float edge = max(_StartFactor, 1e-4);
    color = mix(color, _BlendColor.rgb, _BlendColor.a);
    color = mix(_DissolveBackColor.rgb, color, smoothstep(edge, edge * (1.001 + max(_ParamFactor, 0.0)), left));
    float heat = max(1.0 - left / edge, 0.0);
    return left < edge ? _DissolveColor.rgb * (1.0 + 0.15 * _Illuminate * heat * heat) : color;
}
