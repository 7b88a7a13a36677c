// What marks a character, for its own shader and those that stand in for it.
#ifdef VERTEX
// A line around the figure, equally wide at every distance.
vec4 AroundIt(vec3 position)
{
    vec3 away = position - CameraPosition.xyz;
    float width = ToClip(position).w / CameraToClip[1][1] * 0.008;
    return ToClip(position + WorldNormal() * width + normalize(away) * 0.2); // behind its own inner edges
}
// Its shape where a wall hides it.
vec4 BeforeIt(vec3 position)
{
    vec3 toEye = CameraPosition.xyz - position;
    return ToClip(position + toEye * min(1.5 / length(toEye), 0.7)); // so that it doesn't hide itself
}
#else
const vec4 AMBER = vec4(0.95, 0.64, 0.24, 1);

vec4 Ghost(vec3 normal, vec3 position)
{
    float edge = 1.0 - abs(dot(normalize(normal), normalize(CameraPosition.xyz - position)));
    return vec4(0.55, 0.8, 1, 0.15 + 0.45 * edge);
}
#endif
