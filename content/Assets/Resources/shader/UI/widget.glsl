[shared]
// What all widget shaders share: soft clipping, the colour modes, and a pixel's place inside its sprite. The shader
// that includes this goes on with its own Surface().
uniform float ClipCount;
uniform mat4 ClipRegion0, ClipRegion1, ClipRegion2; // to where the region is -1 to 1
uniform vec2 ClipSharpness0, ClipSharpness1, ClipSharpness2;
const int HIGHLIGHT = 1, GRAY = 2, LOWLIGHT = 3; // a vertex colour with this, of 255, in red, green and blue

[vertex]
uniform vec4 _VertTrans, PanelToLocalMatrixRow0, PanelToLocalMatrixRow1;
out vec2 coordinates, inSprite, inClip0, inClip1, inClip2;
out vec4 color;
flat out int mode;
void main()
{
    vec4 vertex = vec4(Vertex, 1);
    coordinates = Coordinates;
    inSprite = (vec2(dot(PanelToLocalMatrixRow0, vertex), dot(PanelToLocalMatrixRow1, vertex)) - _VertTrans.xy) * _VertTrans.zw;
    inClip0 = (ClipRegion0 * vertex).xy;
    inClip1 = (ClipRegion1 * vertex).xy;
    inClip2 = (ClipRegion2 * vertex).xy;

    float marker = round(VertexColor.r * 255.0);
    bool isMarker = marker >= 1.0 && marker <= 3.0 && distance(VertexColor.rgb * 255.0, vec3(marker)) < 0.01;
    mode = isMarker ? int(marker) : 0;
    color = VertexColor;
    if (isMarker)
#ifdef PREMULTIPLIED
        color.rgb = vec3(color.a);
#else
        color.rgb = vec3(1);
#endif
    gl_Position = ToClip(WorldPosition());
}

[fragment]
uniform sampler2D _MainTex;
in vec2 coordinates, inSprite, inClip0, inClip1, inClip2;
in vec4 color;
flat in int mode;
out vec4 result;

/// A texel in the widget's colour or mode.
vec4 Tinted(vec4 texel)
{
    if (mode == HIGHLIGHT)
        texel.rgb = texel.rgb * 1.25 + 0.1 * texel.a;
    else if (mode == GRAY)
        texel.rgb = vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))) * 0.6; // or what is white would light up
    else if (mode == LOWLIGHT)
        texel.rgb *= 0.5;
    return texel * color;
}

float Unclipped(vec2 place, vec2 sharpness)
{
    vec2 inside = (1.0 - abs(place)) * sharpness;
    return clamp(min(inside.x, inside.y), 0.0, 1.0);
}

vec4 Surface();

void main()
{
    float shown = ClipCount > 0.5 ? Unclipped(inClip0, ClipSharpness0) : 1.0;
    shown = ClipCount > 1.5 ? min(shown, Unclipped(inClip1, ClipSharpness1)) : shown;
    shown = ClipCount > 2.5 ? min(shown, Unclipped(inClip2, ClipSharpness2)) : shown;
#ifdef PREMULTIPLIED
    result = Surface() * shown;
#else
    result = Surface() * vec4(1, 1, 1, shown);
#endif
#ifdef WRITES_DEPTH
    if (result.a < 0.02)
        discard;
#endif
}
