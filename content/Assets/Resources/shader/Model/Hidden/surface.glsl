// What the looks of material effects share. It stands in [shared]; the vertex stage only has to call PassOn.
#ifdef VERTEX
#define PASSED out
#else
#define PASSED in
#endif

uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling;

PASSED vec3 position, normal;
PASSED vec3 atRest; // in the model before its bones move it, so that patterns stick to the body
PASSED vec2 coordinates;
PASSED vec4 paint;

#ifdef VERTEX
void PassOn()
{
    position = WorldPosition();
    normal = WorldNormal();
    atRest = Vertex;
    coordinates = Tiled(Coordinates, _MainTexTiling);
    paint = VertexColor;
    gl_Position = ToClip(position);
}
#else
out vec4 result;

float Brightness(vec3 color)
{
    return dot(color, vec3(0.299, 0.587, 0.114));
}
// 0 where the surface faces the camera, 1 at the outline.
float Rim()
{
    return clamp(1.0 - abs(dot(normalize(normal), normalize(CameraPosition.xyz - position))), 1e-4, 1.0);
}
// 0 at the feet, 1 above the head.
float Height()
{
    return clamp(atRest.y / 2.0, 0.0, 1.0);
}
// For patterns. The model's own coordinates won't do: a flat-coloured one has a whole face on one texel.
vec2 OnBody()
{
    return vec2(atRest.x + 0.7 * atRest.z, atRest.y + 0.4 * atRest.z);
}
#endif
