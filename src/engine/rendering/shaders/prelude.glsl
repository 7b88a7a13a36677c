// What stands before the code of every shader. VERTEX or FRAGMENT is defined, and each keyword that is on.
precision highp float;
precision highp int;
precision mediump sampler2D; // by default a device may cut what it reads from a half-float picture
precision highp sampler2DShadow;

layout(std140) uniform ViewData
{
    mat4 WorldToCamera, CameraToClip, WorldToClip, WorldToShadow;
    vec4 CameraPosition; // and 1 for the main camera, 0 for all others
    vec4 ScreenSize;   // width, height in pixels and their reciprocals
    vec4 GameTime;     // scaled seconds, from 0 again every two hours, and 1/20, 2 and 3 times that
    vec4 FogColor;
    vec4 FogRange;     // end, 1 / (end - start), 1 when on
    vec4 LightDirection; // in which the main light shines
    vec4 LightColor;
    vec4 ShadowInfo;   // strength, 1 when soft, size of a texel, normal bias
};
uniform highp sampler2D SceneDepth; // of the opaque things, 0 to 1
uniform sampler2DShadow ShadowMap;
uniform sampler2D LightMap;
uniform vec4 LightMapArea;    // scale and offset of the second coordinates
uniform float ReceivesShadows;

vec2 Tiled(vec2 coordinates, vec4 tiling)
{
    return coordinates * tiling.xy + tiling.zw;
}

#ifdef VERTEX
layout(location = 0) in vec3 Vertex;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec4 VertexColor;
layout(location = 3) in vec2 Coordinates;
layout(location = 4) in vec2 Coordinates2;
layout(location = 5) in vec2 Coordinates3;
layout(location = 6) in vec2 Coordinates4;
uniform mat4 Placements[16]; // of as many copies at most
uniform vec3 MeshBox[2];     // its middle, and how far it reaches from there

#ifdef SKINNED
layout(location = 7) in ivec4 Bones;
layout(location = 8) in vec4 BoneWeights;
uniform highp sampler2D BoneMatrices; // four texels each, 256 in a row
uniform ivec2 OwnBones; // the first matrix, and how far from it the last is, which serves for all bones that lack one

mat4 BoneMatrix(int bone)
{
    int place = OwnBones.x + (bone >= 0 && bone < OwnBones.y ? bone : OwnBones.y);
    ivec2 at = ivec2(place % 256 * 4, place / 256);
    return mat4(texelFetch(BoneMatrices, at, 0), texelFetch(BoneMatrices, at + ivec2(1, 0), 0),
                texelFetch(BoneMatrices, at + ivec2(2, 0), 0), texelFetch(BoneMatrices, at + ivec2(3, 0), 0));
}
mat4 Placement()
{
    return BoneMatrix(Bones.x) * BoneWeights.x + BoneMatrix(Bones.y) * BoneWeights.y +
           BoneMatrix(Bones.z) * BoneWeights.z + BoneMatrix(Bones.w) * BoneWeights.w;
}
#else
mat4 Placement()
{
    return Placements[gl_InstanceID];
}
#endif
#define ObjectToWorld Placement()

vec3 WorldPosition()
{
    return (Placement() * vec4(Vertex, 1)).xyz;
}
vec3 WorldNormal() // upright on unevenly scaled surfaces too
{
    mat3 turn = mat3(Placement());
    mat3 across = mat3(cross(turn[1], turn[2]), cross(turn[2], turn[0]), cross(turn[0], turn[1]));
    return normalize(across * Normal * sign(dot(turn[0], across[0])) + vec3(0, 1e-12, 0));
}
vec4 ToClip(vec3 worldPosition)
{
    return WorldToClip * vec4(worldPosition, 1);
}
vec2 LightMapCoordinates()
{
#ifdef LIGHT_MAP_ON
    return Tiled(Coordinates2, LightMapArea);
#else
    return vec2(0);
#endif
}
#endif

#ifdef FRAGMENT
/// 1 in the light, less in the shadow of something.
float Lit(vec3 worldPosition, vec3 worldNormal)
{
    if (ShadowInfo.x <= 0.0 || ReceivesShadows <= 0.0)
        return 1.0;
    float slope = length(cross(worldNormal, LightDirection.xyz)); // the flatter the light, the further out
    vec3 lifted = worldPosition + worldNormal * ShadowInfo.w * slope;
    vec3 at = (WorldToShadow * vec4(lifted, 1)).xyz * 0.5 + 0.5;
    vec3 inside = 0.5 - abs(at - 0.5);
    if (any(lessThan(inside, vec3(0))))
        return 1.0;
    // Each look-up blends two texels a side. A single one would show them as teeth along the edges.
    vec4 off = vec4(0.5, 0.5, -0.5, 0) * ShadowInfo.z;
    float light = 0.0;
    int count = 0; // of groups of four, in a square
    do
    {
        vec3 middle = at + vec3(count % 2 * 2 - 1, count / 2 * 2 - 1, 0) * ShadowInfo.y * ShadowInfo.z;
        light += texture(ShadowMap, middle + off.xyw) + texture(ShadowMap, middle + off.xzw) +
                 texture(ShadowMap, middle - off.xyw) + texture(ShadowMap, middle - off.xzw);
    } while (++count < 4 && ShadowInfo.y > 0.0);
    light /= 4.0 * float(count);
    return mix(1.0, light, ShadowInfo.x * min(20.0 * min(inside.x, inside.y), 1.0)); // no sudden end far away
}
/// The light on a surface with its light map over it. `full` is the light without shadows: what these have taken away,
/// the light map does not take again.
vec3 Baked(vec3 light, vec3 full, vec2 lightMapCoordinates)
{
#ifdef LIGHT_MAP_ON
    light = min(light, max(light, full) * texture(LightMap, lightMapCoordinates).rgb);
#endif
    return light;
}
vec3 Fogged(vec3 color, vec3 worldPosition)
{
    float clear = clamp((FogRange.x - distance(worldPosition, CameraPosition.xyz)) * FogRange.y, 0.0, 1.0);
    return mix(color, mix(FogColor.rgb, color, clear), FogRange.z);
}
#endif
