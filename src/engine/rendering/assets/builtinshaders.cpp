/*
 * Serves the shaders and picture materials that are compiled into the program. The first call that
 * needs one builds them all: each .shader text gets its includes filled in and is parsed, then the
 * materials look up their shaders by name. Later calls hand out the same objects, so a value set
 * on one of the materials is seen by all who use it.
 */
#include "engine/rendering/assets/builtinshaders.h"

#include "engine/rendering/assets/material.h"

namespace engine
{

namespace
{

constexpr std::pair<std::string_view, std::string_view> SHADER_FILES[] = {
#include "shaderfiles.inc"
};

/// The engine's own shaders. They belong to the program and not to a run of the game: they are made once, together, and
/// never freed.
struct BuiltIns
{
    BuiltIns()
    {
        for (const auto& [name, text] : SHADER_FILES)
            if (name.ends_with(".shader"))
                shaders.push_back(Shader::Parse(Shader::Expand(text, [](const std::string& file)
                                                               { return std::string(BuiltInShaderFile(file)); })));
        // Find only sees what the loop above has parsed, so the materials come last.
        copy = Make<Material>(Find("Copy"));
        nearPicture = Make<Material>(Find("Near Picture"));
        postEffects = Make<Material>(Find("Post Effects"));
    }
    static const BuiltIns& Get()
    {
        // The object is on the heap and never deleted, so no destructor runs at exit, when other
        // statics may be gone already.
        static const auto& all = *new BuiltIns;
        return all;
    }
    Shader* Find(std::string_view name) const
    {
        for (const Ref<Shader>& shader : shaders)
            if (shader->Name() == name)
                return shader;
        return nullptr;
    }

    std::vector<Ref<Shader>> shaders;
    Ref<Material> copy, nearPicture, postEffects;
};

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
    return BuiltIns::Get().Find(name);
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
    // The loop counts in the caller's variable, so a hit leaves the right index there: 1 if the
    // second pass is the shadow pass. After a miss it holds the number of passes and has to go
    // back to 0 for the common shader.
    if (const Shader* own = material.Shader())
        for (pass = 0; pass < static_cast<int>(own->Passes().size()); ++pass)
            if (own->Passes()[pass].lightMode == name)
                return own;
    pass = 0;
    return common;
}

Material& CopyMaterial()
{
    return *BuiltIns::Get().copy;
}

Material& NearPictureMaterial(float alpha, bool isStretched)
{
    Material& material = *BuiltIns::Get().nearPicture;
    // Both values are set on every call, because the shared material still has those of the call
    // before.
    material.Float("_Alpha", alpha);
    material.Float("_IsStretched", isStretched);
    return material;
}

Material& PostMaterial()
{
    return *BuiltIns::Get().postEffects;
}

} // namespace engine
