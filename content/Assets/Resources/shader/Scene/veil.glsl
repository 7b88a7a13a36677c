// What stands between the camera and the hero goes as a whole. The camera looks at his head, 1.5 m above his feet.
#ifdef VERTEX
uniform float _Veil;
uniform vec4 _CenterPos; // his place on the screen, and how far before the camera; near 0 while nobody is followed
flat out float shown;

// How much is left of a thing, which fills the box around its mesh. `place` leads from there to the world.
float Shown(mat4 place)
{
    if (_Veil <= 0.0 || CameraPosition.w < 1.0 || _CenterPos.z < 1.0) // only the main camera follows him
        return 1.0;
    vec3 ahead = vec3(WorldToCamera[0].z, WorldToCamera[1].z, WorldToCamera[2].z);
    vec3 chest = ahead * _CenterPos.z - vec3(0, 0.45, 0), reach = MeshBox[1] + 0.01;
    mat3 turn = mat3(place) / dot(place[0], place[0]);
    vec3 camera = ((CameraPosition.xyz - place[3].xyz) * turn - MeshBox[0]) / reach, sight = chest * turn / reach;
    vec3 him = camera + sight;
    bool isHouse = min(reach.x, reach.z) > 2.9, isOnIt = him.y > 0.0 && max(abs(him.x), abs(him.z)) < 1.0;
    if (isHouse && (isOnIt || all(lessThan(abs(him), vec3(0.8))))) // or he is in it, as in a room
        return 1.0;

    // Its corners are empty, and one sees below its roof, but not from above. A house's eaves are at half its height.
    float thickness = min(min(reach.x, reach.y), reach.z), corner = 0.2 * thickness;
    float inside = corner + 0.15 * thickness * (1.0 - ahead.y * ahead.y);

    // How far the sight passes it by, on its way from one side to the other. With longer steps it would blink.
    float middle = -dot(camera, sight) / dot(sight, sight), free = 1e3;
    float depth = 1.0 / max(max(abs(sight.x), abs(sight.y)), abs(sight.z));
    vec2 way = clamp(middle + vec2(-depth, depth), 0.0, 1.0 - 0.8 / _CenterPos.z); // he may stand before it
    for (float i = 0.0; i <= 1.0; i += 0.0625)
    {
        float share = mix(way.x, way.y, i);
        vec3 at = camera + sight * share;
        vec3 off = max((abs(at) - 1.0) * reach + (isHouse && at.y > 0.0 ? corner : inside), 0.0);
        float near = 1.2 * pow(1.0 - share, 4.0); // what is close to the camera would fill the picture
        free = min(free, (length(off) - corner) * length(place[0]) - near);
    }
    return mix(1.0, smoothstep(0.0, 0.3, free), _Veil);
}
#else
flat in float shown;

// Neighbouring pixels get thresholds far apart, so that what is half gone looks like glass and not like sand.
bool MakesRoom()
{
    return fract(52.9829189 * fract(dot(floor(gl_FragCoord.xy), vec2(0.06711056, 0.00583715)))) >= shown;
}
#endif
