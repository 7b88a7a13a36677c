// What stands between the camera and the hero makes room for him. The camera looks at his head, 1.5 m above his feet.
uniform vec4 _CenterPos; // its place on the screen, and how far before the camera; near 0 while nobody is followed

// Neighbouring pixels get thresholds far apart, so that what is half gone looks like glass and not like sand.
float Threshold()
{
    return fract(52.9829189 * fract(dot(floor(gl_FragCoord.xy), vec2(0.06711056, 0.00583715))));
}

// Whether a pixel of something there is left out: of all that hides him, such a share. `leaves` is 1 for trees.
bool MakesRoom(vec3 position, float share, float leaves)
{
    if (share <= 0.0 || CameraPosition.w < 1.0 || _CenterPos.z < 1.0) // only the main camera follows him
        return false;
    vec3 ahead = vec3(WorldToCamera[0].z, WorldToCamera[1].z, WorldToCamera[2].z), head = ahead * _CenterPos.z;
    vec3 sight = position - CameraPosition.xyz;
    vec2 towards = normalize(ahead.xz);
    float way = dot(head.xz, towards), far = max(dot(sight.xz, towards), 0.01);
    float before = length(sight) * (way / far - 1.0); // along the sight: from above, a tree over him is before him

    // How far the sight through it passes him by. The hole is smaller close to him, where a wall may stand beside him.
    vec3 off = sight * way / far - head;
    float aside = length(vec2(dot(off.xz, vec2(towards.y, -towards.x)), max(max(off.y - 0.3, -1.5 - off.y), 0.0)));
    float hole = min(0.3 + 0.25 * before, 1.0);
    float closeness = _CenterPos.z / 8.0; // 8 is usual; where a wall keeps the camera at him, that wall is gone
    float shown = max(smoothstep(hole, hole + 0.3, aside * closeness * closeness),
                      smoothstep(-0.4, -0.1, -before / closeness));
    if (leaves < 0.5 && max(sight.y - head.y, off.y) < -1.05) // it lies at his feet; a tree below him would fill the picture
        return false;
    // What is close to the camera would fill the picture, leaves and roofs most of all: that goes whatever its share.
    float cover = max(leaves, smoothstep(0.3, 1.0, sight.y - head.y));
    float near = 8.0 * dot(sight, ahead) / _CenterPos.z - mix(1.0, 3.6, cover);
    return Threshold() >= min(mix(1.0, shown, share), near);
}
