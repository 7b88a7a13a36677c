# Streaks that run out from a point.
name    ImageEffect/MotionBlurEffect
texture _MainTex
vector  _Offset 0.1 0.1 0 0     # their length, as a part of the way to the point
vector  _Center 0.5 0.5 0 0
[pass Base]
#include "fullscreen.glsl"
[fragment]
#include "picture.glsl"
uniform vec4 _Offset, _Center;
void main()
{
    result = Streaked(_MainTex, at, (_Center.xy - at) * _Offset.xy);
}
