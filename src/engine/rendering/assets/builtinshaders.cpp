#include "engine/rendering/assets/builtinshaders.h"

#include "engine/rendering/assets/material.h"

namespace engine
{

namespace
{

constexpr const char* TEXTS[] = {
    R"(
name    Diffuse
texture _MainTex
color   _Color 1 1 1 1
[pass Base]
[shared]
uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling, _Color;
[vertex]
out vec3 position, normal;
out vec2 coordinates;
out vec4 color;
void main()
{
    position = WorldPosition();
    normal = WorldNormal();
    coordinates = Tiled(Coordinates, _MainTexTiling);
    color = VertexColor * _Color;
    gl_Position = ToClip(position);
}
[fragment]
in vec3 position, normal;
in vec2 coordinates;
in vec4 color;
out vec4 result;
void main()
{
    vec4 surface = texture(_MainTex, coordinates) * color;
    vec3 up = normalize(normal);
    float facing = max(dot(up, -LightDirection.xyz), 0.0);
    vec3 light = vec3(0.32, 0.34, 0.38) + 0.08 * up.y + LightColor.rgb * facing * 0.7 * Lit(position, up);
    result = vec4(Fogged(surface.rgb * light, position), surface.a);
}
)",
    R"(
name    Plain
[pass Base]
cull    none
[vertex]
out vec4 color;
void main()
{
    color = VertexColor;
    gl_Position = ToClip(WorldPosition());
}
[fragment]
in vec4 color;
out vec4 result;
void main()
{
    result = color;
}
)",
    R"(
name    Mobile/Particles/Alpha Blended
queue   3000
texture _MainTex
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
depth   read
cull    none
[shared]
uniform sampler2D _MainTex;
uniform vec4 _MainTexTiling;
[vertex]
out vec3 position;
out vec2 coordinates;
out vec4 color;
void main()
{
    position = WorldPosition();
    coordinates = Tiled(Coordinates, _MainTexTiling);
    color = VertexColor;
    gl_Position = ToClip(position);
}
[fragment]
in vec3 position;
in vec2 coordinates;
in vec4 color;
out vec4 result;
void main()
{
    result = texture(_MainTex, coordinates) * color;
    result.rgb = Fogged(result.rgb, position);
}
)",
    R"(
name    Custom/shadowcaster
[pass Base]
cull    none
[vertex]
void main()
{
    gl_Position = ToClip(WorldPosition());
}
[fragment]
out vec4 result;
void main()
{
    result = vec4(0, 0, 0, 1);
}
)",
    R"(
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
)",
    R"(
name    Copy
texture _MainTex
[pass Base]
[vertex]
out vec2 coordinates;
void main()
{
    coordinates = Coordinates;
    gl_Position = ToClip(WorldPosition());
}
[fragment]
uniform sampler2D _MainTex;
in vec2 coordinates;
out vec4 result;
void main()
{
    result = texture(_MainTex, coordinates);
}
)",
    R"(
name    Near Picture
texture _MainTex
float   _Alpha 1
[pass Base]
blend   sourceAlpha oneMinusSourceAlpha
[vertex]
out vec2 coordinates;
void main()
{
    coordinates = Coordinates;
    gl_Position = ToClip(WorldPosition());
}
[fragment]
uniform sampler2D _MainTex;
uniform float _Alpha;
in vec2 coordinates;
out vec4 result;
void main()
{
    result = vec4(texture(_MainTex, coordinates).rgb, _Alpha);
}
)",
};

const std::vector<Ref<Shader>>& All()
{
    static const auto* all = []
    {
        auto* shaders = new std::vector<Ref<Shader>>;
        for (const char* text : TEXTS)
            shaders->push_back(Shader::Parse(text));
        return shaders;
    }();
    return *all;
}

} // namespace

Shader* BuiltInShader(std::string_view name)
{
    for (const Ref<Shader>& shader : All())
        if (shader->Name() == name)
            return shader;
    return nullptr;
}

const Shader* PlainShader()
{
    static const Shader* const plain = BuiltInShader("Plain");
    return plain;
}

const Shader* ShadowShader(const Material& material, int& pass)
{
    static const Shader* const common = BuiltInShader("Custom/shadowcaster");
    static const PropertyId name = "Shadow";
    if (const Shader* own = material.Shader())
        for (pass = 0; pass < static_cast<int>(own->Passes().size()); ++pass)
            if (own->Passes()[pass].lightMode == name)
                return own;
    pass = 0;
    return common;
}

Material& CopyMaterial()
{
    static const Ref<Material> material = Make<Material>(BuiltInShader("Copy"));
    return *material;
}

Material& NearPictureMaterial(float alpha)
{
    static const Ref<Material> material = Make<Material>(BuiltInShader("Near Picture"));
    material->Float("_Alpha", alpha);
    return *material;
}

} // namespace engine
