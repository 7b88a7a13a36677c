vec4 Surface()
{
    return Tinted(vec4(1, 1, 1, texture(_MainTex, coordinates).a));
}
