#include "engine/rendering/assets/builtinshaders.h"

#include "engine/rendering/assets/material.h"

namespace engine
{

namespace
{

constexpr std::pair<std::string_view, std::string_view> SHADER_FILES[] = {
#include "shaderfiles.inc"
};

const std::vector<Ref<Shader>>& All()
{
    static const auto* all = []
    {
        auto* shaders = new std::vector<Ref<Shader>>;
        for (const auto& [name, text] : SHADER_FILES)
            if (name.ends_with(".shader"))
                shaders->push_back(Shader::Parse(Shader::Expand(text, [](const std::string& file)
                                                                { return std::string(BuiltInShaderFile(file)); })));
        return shaders;
    }();
    return *all;
}

} // namespace

std::string_view BuiltInShaderFile(std::string_view name)
{
    for (const auto& [file, text] : SHADER_FILES)
        if (file == name)
            return text;
    throw Shader::Mistake("there is no file " + std::string(name) + " to include");
}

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
