// Four pictures without colour in the four channels; _Channel picks one.
uniform vec4 _Channel;
vec4 Surface()
{
    return Tinted(vec4(1, 1, 1, dot(texture(_MainTex, coordinates), _Channel)));
}
