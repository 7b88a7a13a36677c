// What stands between the camera and the hero makes room for him. The camera looks at his head.
uniform vec4 _CenterPos; // its place on the screen, and how far before the camera; near 0 while nobody is followed

// Whether a pixel of something there is left out: of all that hides him, such a share. The camera also flies through
// leaves, which are gone near it.
bool MakesRoom(vec3 position, float share, float leaves)
{
    if (share <= 0.0 || _CenterPos.z < 1.0)
        return false;
    vec3 ahead = vec3(WorldToCamera[0].z, WorldToCamera[1].z, WorldToCamera[2].z), head = ahead * _CenterPos.z;
    vec3 sight = position - CameraPosition.xyz;
    // The closer he is, the larger is the hole: where a wall keeps the camera at him, that wall is gone.
    float aside = length(cross(normalize(sight), head)) * _CenterPos.z / 8.0;
    float behind = dot(sight.xz - head.xz, normalize(ahead.xz));
    float shown = sight.y < head.y - 1.05 ? 1.0 : max(smoothstep(1.1, 2.2, aside), smoothstep(-0.3, 0.0, behind));
    if (leaves > 0.0)
        shown = min(shown, 2.5 * dot(sight, ahead) / _CenterPos.z - 1.0);
    return Scatter(floor(gl_FragCoord.xy)) >= mix(1.0, shown, share);
}
