// The mask's alpha, stretched over the widget, cuts the texture out.
uniform sampler2D _Mask;
vec4 Surface()
{
    return Tinted(texture(_MainTex, coordinates)) * vec4(1, 1, 1, texture(_Mask, MASK_AT).a);
}
