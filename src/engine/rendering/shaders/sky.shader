name    Sky
color   _TopColor 0.25 0.45 0.8 1
color   _HorizonColor 0.75 0.82 0.9 1
color   _GroundColor 0.35 0.34 0.33 1
[pass Base]
depth   read
cull    none
[vertex]
out vec3 direction;
void main()
{
    vec3 position = WorldPosition();
    direction = position - CameraPosition.xyz;
    gl_Position = ToClip(position);
}
[fragment]
uniform vec4 _TopColor, _HorizonColor, _GroundColor;
in vec3 direction;
out vec4 result;
void main()
{
    float height = normalize(direction).y;
    vec4 above = mix(_HorizonColor, _TopColor, sqrt(clamp(height, 0.0, 1.0)));
    result = mix(above, _GroundColor, smoothstep(0.0, 0.05, -height));
}
