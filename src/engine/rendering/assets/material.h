#pragma once

#include "engine/rendering/assets/shader.h"

namespace engine
{

/// A shader with values for its properties. A property that the shader does not declare reads as zero or none, and
/// writing it does nothing.
class Material : public Asset, public PropertyHolder
{
public:
    /// Without a shader it draws plainly in the vertex colours.
    Material() : Material(nullptr) {}
    explicit Material(engine::Shader* shader) : mShader(shader) {}

    engine::Shader* Shader() const { return mShader; }
    void Shader(engine::Shader* shader);
    /// Takes the other one's shader with all values and switches.
    void BecomeLike(const Material& other);

    const PropertyValue* Find(PropertyId id) const override;
    void Set(PropertyId id, PropertyValue value) override;
    using PropertyHolder::Color;
    using PropertyHolder::Texture;
    engine::Texture* MainTexture() const { return Texture("_MainTex"); }
    void MainTexture(engine::Texture* texture) { Texture("_MainTex", texture); }
    engine::Color MainColor() const { return Color("_Color"); }
    void MainColor(const engine::Color& color) { Color("_Color", color); }
    /// The values that were set, whatever the shader declares.
    const PropertyBlock& Values() const { return mValues; }

    void Keyword(PropertyId keyword, bool on) { mKeywords.Switch(keyword, on); }
    bool Keyword(PropertyId keyword) const { return mKeywords.IsOn(keyword); }
    const engine::Keywords& Keywords() const { return mKeywords; }

    /// The shader's until it is set; -1 takes it back.
    int Queue() const;
    void Queue(int queue) { mQueue = queue; }

    /// By light-mode name; on by default.
    bool Pass(PropertyId lightMode) const { return !mPassesOff.IsOn(lightMode); }
    void Pass(PropertyId lightMode, bool on) { mPassesOff.Switch(lightMode, !on); }

    void Describe(Fields& f) override;
    Ref<Object> Copied() const override;

protected:
    void Dead() override;

private:
    Ref<engine::Shader> mShader;
    PropertyBlock mValues;
    engine::Keywords mKeywords;
    engine::Keywords mPassesOff;
    int mQueue = -1;
};

} // namespace engine
