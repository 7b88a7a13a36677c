/*
 * Keeps a shader together with the values that were set for its properties. Reading and writing
 * both ask the shader first whether it declares the property, and a value that was never set is
 * read from the shader's declaration. Describe therefore has to settle the shader before it can go
 * through the properties.
 */
#include "engine/rendering/assets/material.h"

#include "engine/assets/assetkind.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"

namespace engine
{

namespace
{

const auto registeredMaterial = Register<Material>("Material").Base<Asset>();
const bool enteredMaterial = AssetKind::Enter<Material>("material", {".mat"});

void DescribeKeywords(Fields& f, const char* name, Keywords& keywords)
{
    std::vector<std::string> names;
    for (const PropertyId keyword : keywords.All())
        names.push_back(keyword.Name());
    f(name, names);
    if (!f.IsReading())
        return;
    // The set is emptied first, so that a keyword missing from the stored list goes off.
    keywords = {};
    for (const std::string& keyword : names)
        keywords.Switch(keyword, true);
}

} // namespace

void Material::Shader(engine::Shader* shader)
{
    // The values stay. Those that the new shader does not declare can't be read until a shader
    // that declares them is set.
    mShader = shader;
}

void Material::BecomeLike(const Material& other)
{
    // The assignment would replace this material's path with the other's, so it is put back
    // afterwards.
    const std::string path = Path();
    *this = other;
    Path(path);
}

const PropertyValue* Material::Find(PropertyId id) const
{
    const ShaderProperty* declared = mShader ? mShader->Property(id) : nullptr;
    if (!declared)
        return nullptr;
    // The result points into this material or its shader, so don't keep it across a change of
    // either.
    const PropertyValue* value = mValues.Find(id);
    return value ? value : &declared->initial;
}

void Material::Set(PropertyId id, PropertyValue value)
{
    if (mShader && mShader->Property(id))
        mValues.Set(id, std::move(value));
}

int Material::Queue() const
{
    if (mQueue >= 0)
        return mQueue;
    return mShader ? mShader->Queue() : engine::Shader::OPAQUE_QUEUE;
}

void Material::Describe(Fields& f)
{
    f("shader", mShader);
    std::string shaderName = mShader ? mShader->Name() : "";
    f("shaderName", shaderName); // for the engine's own shaders, which have no file
    // The reference wins; the name is only tried when reading gave no shader.
    if (f.IsReading() && !mShader && !shaderName.empty())
    {
        mShader = engine::Shader::Find(shaderName);
        if (!mShader)
            f.Refuse("shaderName", "there is no shader " + shaderName);
    }
    f("queue", mQueue);
    DescribeKeywords(f, "keywords", mKeywords);
    DescribeKeywords(f, "passesOff", mPassesOff);
    // Without a shader the names and types of the properties are unknown.
    if (!mShader)
        return;

    for (const ShaderProperty& property : mShader->Properties())
    {
        // Find can't give null here, since the property comes from this very shader. Matrices are
        // skipped below and are not stored.
        PropertyValue value = *Find(property.id);
        const char* name = property.id.Name().c_str();
        std::visit(
            [&]<class T>(T& stored)
            {
                if constexpr (!std::is_same_v<T, mat4>)
                    f(name, stored);
            },
            value);
        if (f.IsReading() && value != property.initial)
            mValues.Set(property.id, std::move(value));
    }
}

Ref<Object> Material::Copied() const
{
    const Ref<Material> copy = Make<Material>(*this);
    copy->Path("");
    return copy;
}

void Material::Dead()
{
    // Without a shader, Find gives null for every property from here on.
    mValues.Clear();
    mShader = nullptr;
    Asset::Dead();
}

} // namespace engine
