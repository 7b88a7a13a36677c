# The start values leave the colours as they are.
name    ImageEffect/ColorGradingBasic
texture _MainTex
float   _Hue 0.5                # 0 to 1 is once round the colour wheel
float   _Saturation 0           # -1 gray, 1 twice as strong
float   _Value 0                # -1 black, 1 twice as bright
float   _Contrast 1
float   _temperature 0          # -1 cold, 1 warm
keywords INVERT_ON TEMPERATURE_ON
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform float _Hue, _Saturation, _Value, _Contrast, _temperature;
void main()
{
    const vec3 GRAY_AXIS = vec3(0.57735);
    result = texture(_MainTex, at);
    float angle = (_Hue - 0.5) * 6.28319;
    vec3 color = mix(GRAY_AXIS * dot(GRAY_AXIS, result.rgb), result.rgb, cos(angle)) +
                 cross(GRAY_AXIS, result.rgb) * sin(angle);
    color = mix(vec3(Brightness(color)), color, 1.0 + _Saturation) * (1.0 + _Value);
    color = (color - 0.5) * _Contrast + 0.5;
#ifdef TEMPERATURE_ON
    color *= 1.0 + vec3(0.3, 0.05, -0.3) * _temperature;
#endif
#ifdef INVERT_ON
    color = 1.0 - color;
#endif
    result.rgb = max(color, 0.0);
}
