#pragma once

#include "engine/rendering/assets/shader.h"

namespace engine
{

/// A shader with values for its properties, such as "_Color". A property that the shader does not declare reads as zero
/// or null, and can't be written.
class Material : public Asset, public PropertyHolder
{
public:
    /// A material without a shader shows only the vertex colours.
    Material() : Material(nullptr) {}
    explicit Material(engine::Shader* shader) : mShader(shader) {}

    engine::Shader* Shader() const { return mShader; }
    void Shader(engine::Shader* shader);
    /// Copies the shader, the values and the switches of another material.
    void BecomeLike(const Material& other);

    const PropertyValue* Find(PropertyId id) const override;
    void Set(PropertyId id, PropertyValue value) override;
    using PropertyHolder::Color;
    using PropertyHolder::Texture;
    engine::Texture* MainTexture() const { return Texture("_MainTex"); }
    void MainTexture(engine::Texture* texture) { Texture("_MainTex", texture); }
    engine::Color MainColor() const { return Color("_Color"); }
    void MainColor(const engine::Color& color) { Color("_Color", color); }
    /// All values that were set, also for properties that the shader does not declare.
    const PropertyBlock& Values() const { return mValues; }

    void Keyword(PropertyId keyword, bool on) { mKeywords.Switch(keyword, on); }
    bool Keyword(PropertyId keyword) const { return mKeywords.IsOn(keyword); }
    const engine::Keywords& Keywords() const { return mKeywords; }

    /// The place in the order of drawing. It is the shader's own until it is set; -1 goes back to that.
    int Queue() const;
    void Queue(int queue) { mQueue = queue; }

    /// Whether the shader's passes with that light mode are drawn. They are until they are switched off.
    bool Pass(PropertyId lightMode) const { return !mPassesOff.IsOn(lightMode); }
    void Pass(PropertyId lightMode, bool on) { mPassesOff.Switch(lightMode, !on); }
    /// Whether things show where others hide them.
    bool ShowsBehind() const { return mShader && mShader->PassBehind() && Pass(*mShader->PassBehind()); }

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
