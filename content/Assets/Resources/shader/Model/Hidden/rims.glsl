// Two rims, one on the other, for the fragment stage after look.glsl.
uniform vec4 _RimColor, _RimColor1;
uniform float _RimPower, _RimPower1;

vec3 Rims()
{
    return _RimColor.rgb * pow(Rim(), max(_RimPower, 0.0) * 0.5) + _RimColor1.rgb * pow(Rim(), max(_RimPower1, 0.0));
}
