// What marks a figure: for its own shader and those that stand in for it.
[pass CustomOutline]
# An amber line around it, equally wide at every distance.
cull     front
[vertex]
void main()
{
    vec3 position = WorldPosition(), away = position - CameraPosition.xyz;
    float width = ToClip(position).w / CameraToClip[1][1] * 0.008;
    gl_Position = ToClip(position + WorldNormal() * width + normalize(away) * 0.2); // behind its own inner edges
}
[fragment]
out vec4 result;
void main()
{
#ifdef DISSOLVE_ON
    discard; // its far side would show through the holes
#endif
    result = vec4(0.95, 0.64, 0.24, 1);
}

[pass CustomBlockOutline]
# Its shape where a wall hides it.
blend    sourceAlpha oneMinusSourceAlpha
depth    read greater
[vertex]
out float edge;
void main()
{
    vec3 position = WorldPosition(), toEye = CameraPosition.xyz - position;
    edge = 1.0 - abs(dot(WorldNormal(), normalize(toEye)));
    gl_Position = ToClip(position + toEye * min(1.5 / length(toEye), 0.7)); // so that it doesn't hide itself
}
[fragment]
in float edge;
out vec4 result;
void main()
{
#ifdef DISSOLVE_ON
    discard; // its far side would show through the holes
#endif
    result = vec4(0.55, 0.8, 1, 0.15 + 0.45 * edge);
}
