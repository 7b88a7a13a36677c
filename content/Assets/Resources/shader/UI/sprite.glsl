vec4 Surface()
{
    return Tinted(texture(_MainTex, coordinates));
}
