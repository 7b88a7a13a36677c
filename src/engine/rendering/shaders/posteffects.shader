name    Post Effects
texture _MainTex
texture _LookupTex
texture _EdgeTex
vector  _Depth
vector  _Focus
vector  _Motion
vector  _Motion0
vector  _Motion1
vector  _Motion2
vector  _Motion3
vector  _Bloom
color   _BloomTint 1 1 1 1
vector  _Mixer 1 1 1 1
vector  _Adjust
color   _Filter 1 1 1 1
color   _VignetteColor 0 0 0 1
vector  _Vignette
float   _EdgeReach 8

[pass DepthOfField]
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Depth; // distance = y / (depth in clip space - x)
uniform vec4 _Focus; // distance in metres, strength, largest radius as a part of the height
in vec2 at;
out vec4 result;
float Radius(vec2 place)
{
    float distance = _Depth.y / (texture(SceneDepth, place).r * 2.0 - 1.0 - _Depth.x);
    return min(abs(distance - _Focus.x) / max(distance, 0.01) * _Focus.y, _Focus.z);
}
void main()
{
    float radius = Radius(at);
    vec2 size = vec2(ScreenSize.y / ScreenSize.x, 1);
    vec3 sum = texture(_MainTex, at).rgb;
    float weight = 1.0;
    for (int i = 1; i <= 24; ++i) // a spiral that fills the disc
    {
        float turn = float(i) * 2.39996;
        vec2 place = at + vec2(cos(turn), sin(turn)) * sqrt(float(i) / 24.0) * radius * size;
        float share = clamp(Radius(place) / max(radius, 1e-5), 0.0, 1.0); // what is sharp stays where it is
        sum += texture(_MainTex, place).rgb * share;
        weight += share;
    }
    result = vec4(sum / weight, texture(_MainTex, at).a);
}

[pass MotionBlur]
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Motion; // intensity, largest length, samples
uniform vec4 _Motion0, _Motion1, _Motion2, _Motion3;
in vec2 at;
out vec4 result;
void main()
{
    vec4 here = vec4(at, texture(SceneDepth, at).r, 1) * 2.0 - vec4(1, 1, 1, 1);
    vec4 before = mat4(_Motion0, _Motion1, _Motion2, _Motion3) * vec4(here.xyz, 1);
    vec2 way = (here.xy - before.xy / before.w) * 0.5 * _Motion.x;
    way *= min(1.0, _Motion.y / max(length(way), 1e-5));
    vec3 sum = vec3(0);
    for (float i = 0.0; i < _Motion.z; ++i)
        sum += texture(_MainTex, at - way * (i / _Motion.z)).rgb;
    result = vec4(sum / _Motion.z, texture(_MainTex, at).a);
}

[pass BloomFirst]
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Bloom; // threshold, scatter, intensity
in vec2 at;
out vec4 result;
void main()
{
    vec3 color = min(texture(_MainTex, at).rgb, vec3(64));
    float brightness = max(color.r, max(color.g, color.b));
    float knee = _Bloom.x * 0.5 + 1e-4;
    float soft = clamp(brightness - _Bloom.x + knee, 0.0, 2.0 * knee);
    result = vec4(color * max(soft * soft / (4.0 * knee), brightness - _Bloom.x) / max(brightness, 1e-4), 1);
}

[pass BloomDown]
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
in vec2 at;
out vec4 result;
void main()
{
    vec2 step = 1.0 / vec2(textureSize(_MainTex, 0));
    result = 0.25 * (texture(_MainTex, at + step) + texture(_MainTex, at - step) +
                     texture(_MainTex, at + vec2(step.x, -step.y)) + texture(_MainTex, at + vec2(-step.x, step.y)));
}

[pass BloomUp]
blend   one one
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Bloom;
in vec2 at;
out vec4 result;
void main()
{
    vec2 step = 0.5 / vec2(textureSize(_MainTex, 0));
    result = 0.25 * _Bloom.y *
             (texture(_MainTex, at + step) + texture(_MainTex, at - step) +
              texture(_MainTex, at + vec2(step.x, -step.y)) + texture(_MainTex, at + vec2(-step.x, step.y)));
}

[pass BloomAdd]
blend   one one
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
uniform vec4 _Bloom, _BloomTint;
in vec2 at;
out vec4 result;
void main()
{
    result = vec4(texture(_MainTex, at).rgb * _BloomTint.rgb * _Bloom.z, 0);
}

[pass Colors]
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex, _LookupTex;
uniform vec4 _Mixer;    // w: share of the lookup
uniform vec4 _Adjust;   // exposure, contrast, saturation as factors, hue in radians
uniform vec4 _Filter, _VignetteColor;
uniform vec4 _Vignette; // centre, intensity, smoothness; a round one has the intensity negative
in vec2 at;
out vec4 result;
vec3 Looked(vec3 color)
{
    vec2 size = vec2(textureSize(_LookupTex, 0));
    float squares = size.y, blue = clamp(color.b, 0.0, 1.0) * (squares - 1.0);
    vec2 place = (clamp(color.rg, 0.0, 1.0) * (squares - 1.0) + 0.5) / size;
    vec3 low = textureLod(_LookupTex, place + vec2(floor(blue) / squares, 0), 0.0).rgb;
    vec3 high = textureLod(_LookupTex, place + vec2(ceil(blue) / squares, 0), 0.0).rgb;
    return mix(low, high, fract(blue));
}
void main()
{
    vec3 color = texture(_MainTex, at).rgb * _Adjust.x;
    color = max((color - 0.5) * _Adjust.y + 0.5, 0.0);
    color *= _Mixer.rgb * _Filter.rgb;
    if (_Adjust.w != 0.0) // turned about the gray axis
    {
        vec3 gray = vec3(0.57735);
        color = color * cos(_Adjust.w) + cross(gray, color) * sin(_Adjust.w) +
                gray * dot(gray, color) * (1.0 - cos(_Adjust.w));
    }
    color = max(mix(vec3(dot(color, vec3(0.2126, 0.7152, 0.0722))), color, _Adjust.z), 0.0);
    if (_Mixer.w > 0.0)
        color = mix(color, Looked(color), _Mixer.w);
    vec2 away = abs(at - _Vignette.xy) * abs(_Vignette.z) * 3.0;
    if (_Vignette.z < 0.0)
        away.x *= ScreenSize.x / ScreenSize.y;
    float light = pow(clamp(1.0 - dot(away, away), 0.0, 1.0), max(_Vignette.w, 0.01) * 5.0);
    result = vec4(color * mix(_VignetteColor.rgb, vec3(1), light), texture(_MainTex, at).a);
}

[pass SmoothEdges]
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
in vec2 at;
out vec4 result;
float Light(vec2 offset)
{
    return dot(texture(_MainTex, at + offset * ScreenSize.zw).rgb, vec3(0.299, 0.587, 0.114));
}
void main()
{
    float a = Light(vec2(-1, -1)), b = Light(vec2(1, -1)), c = Light(vec2(-1, 1)), d = Light(vec2(1, 1));
    float low = min(min(a, b), min(c, d)), high = max(max(a, b), max(c, d));
    vec4 here = texture(_MainTex, at);
    if (high - low < max(0.05, high * 0.125))
    {
        result = here;
        return;
    }
    vec2 along = vec2(c + d - a - b, a + c - b - d); // the edge's own direction
    along /= min(abs(along.x), abs(along.y)) + max((a + b + c + d) * 0.03, 0.008);
    along = clamp(along, -8.0, 8.0) * ScreenSize.zw;
    vec4 near = 0.5 * (texture(_MainTex, at - along / 6.0) + texture(_MainTex, at + along / 6.0));
    vec4 wide = 0.5 * near + 0.25 * (texture(_MainTex, at - along * 0.5) + texture(_MainTex, at + along * 0.5));
    float light = dot(wide.rgb, vec3(0.299, 0.587, 0.114));
    result = light < low || light > high ? near : wide;
}

[pass FindEdges]
# Marks in red the pixels that differ from their left neighbour, and in green those that differ from the lower one.
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex;
out vec4 result;
vec3 Color(ivec2 pixel)
{
    return min(texelFetch(_MainTex, max(pixel, 0), 0).rgb, 1.0);
}
float Differs(vec3 a, vec3 b)
{
    vec3 change = abs(a - b);
    return step(0.06, max(change.r, max(change.g, change.b)));
}
void main()
{
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec3 color = Color(here);
    result = vec4(Differs(color, Color(here - ivec2(1, 0))), Differs(color, Color(here - ivec2(0, 1))), 0, 1);
}

[pass BlendEdges]
# A slanted edge shows as a stair. Each step is a border between two rows, which goes on a row higher or lower behind
# its end. The true edge crosses the middle of the step and, at its ends, the middle of the pixels between two steps.
# What it cuts off a pixel gets the colour from across the border. Upright stairs are the same, turned.
#include "fullscreen.glsl"
[fragment]
uniform sampler2D _MainTex, _EdgeTex;
uniform float _EdgeReach; // how far a step is followed to each side, in pixels
out vec4 result;

// Whether a pixel has a border on its lower side or, for `along` upwards, on its left one.
bool HasBorder(ivec2 pixel, ivec2 along)
{
    vec2 edges = texelFetch(_EdgeTex, clamp(pixel, ivec2(0), textureSize(_EdgeTex, 0) - 1), 0).rg;
    return (along.x != 0 ? edges.g : edges.r) > 0.5;
}
// How many pixels the border goes on.
int Length(ivec2 pixel, ivec2 along, ivec2 direction)
{
    int length = 0;
    while (length < int(_EdgeReach) && HasBorder(pixel + direction * (length + 1), along))
        ++length;
    return length;
}
// Where the border goes on behind an end: 1 a row higher, -1 a row lower. 0 at a true corner, which is higher than a
// row, and where it is lost. The end is on the side of `pixel`, over the border, where its own border along `up` is.
float Turn(ivec2 pixel, ivec2 up)
{
    bool rises = HasBorder(pixel, up) && !HasBorder(pixel + up, up);
    bool falls = HasBorder(pixel - up, up) && !HasBorder(pixel - 2 * up, up);
    return float(rises) - float(falls);
}
// The part of a pixel below the line that falls from 1/2 at the end of the step to 0 in its middle.
float Below(int fromEnd, float middle)
{
    vec2 sides = min(vec2(fromEnd, fromEnd + 1), middle);
    vec2 areas = 0.5 * sides - sides * sides / (4.0 * middle);
    return areas.y - areas.x;
}
// How much the true edge cuts off a pixel at its border: off the one over it for `side` 1, the one under it for -1.
float CutOff(ivec2 over, ivec2 along, ivec2 up, float side)
{
    if (!HasBorder(over, along))
        return 0.0;
    int back = Length(over, along, -along), ahead = Length(over, along, along);
    vec2 turns = vec2(Turn(over - along * back, up), Turn(over + along * (ahead + 1), up)) * side;
    if (back + ahead == 0 && turns.x == turns.y)
        return 0.0; // a dot
    float middle = 0.5 * float(back + ahead + 1);
    return dot(max(turns, 0.0), vec2(Below(back, middle), Below(ahead, middle)));
}
void main()
{
    const ivec2 RIGHT = ivec2(1, 0), UP = ivec2(0, 1);
    ivec2 here = ivec2(gl_FragCoord.xy);
    vec2 level = vec2(CutOff(here, RIGHT, UP, 1.0), CutOff(here + UP, RIGHT, UP, -1.0));
    vec2 upright = vec2(CutOff(here, UP, RIGHT, 1.0), CutOff(here + RIGHT, UP, RIGHT, -1.0));
    bool isLevel = level.x + level.y >= upright.x + upright.y; // where a stair is steep, both see the same cut
    vec2 cut = isLevel ? level : upright;
    ivec2 across = isLevel ? UP : RIGHT;
    result = texelFetch(_MainTex, here, 0);
    if (cut != vec2(0))
        result = result * (1.0 - cut.x - cut.y) + texelFetch(_MainTex, here - across, 0) * cut.x +
                 texelFetch(_MainTex, here + across, 0) * cut.y;
}
