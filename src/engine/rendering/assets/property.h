#pragma once

#include "engine/core/math.h"
#include "engine/rendering/assets/texture.h"

#include <string_view>
#include <variant>

namespace engine
{

/// The name of a shader property as a number. A name has the same number throughout a run, but it must not be stored.
/// Functions that take a PropertyId also take the name.
class PropertyId
{
public:
    PropertyId() = default;
    PropertyId(std::string_view name);
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
    explicit PropertyId(std::int32_t number) : mNumber(number) {}

    std::int32_t Number() const { return mNumber; }
    const std::string& Name() const;
    /// The property that holds a texture's scale and offset.
    PropertyId Tiling() const;

    bool operator==(const PropertyId&) const = default;

private:
    std::int32_t mNumber = 0;
};

using PropertyValue = std::variant<float, Color, vec4, mat4, Ref<Texture>>;

/// The common way to read and write properties, whoever holds them. A property that isn't there reads as zero or null.
class PropertyHolder
{
public:
    virtual ~PropertyHolder() = default;

    /// The value of a property; null when there is none.
    virtual const PropertyValue* Find(PropertyId id) const = 0;
    virtual void Set(PropertyId id, PropertyValue value) = 0;

    bool Has(PropertyId id) const { return Find(id) != nullptr; }

    float Float(PropertyId id) const;
    int Int(PropertyId id) const { return static_cast<int>(Float(id)); }
    engine::Color Color(PropertyId id) const;
    vec4 Vector(PropertyId id) const;
    /// The value as a vector. A float is its x.
    static vec4 AsVector(const PropertyValue& value);
    mat4 Matrix(PropertyId id) const;
    engine::Texture* Texture(PropertyId id) const;
    vec2 TextureScale(PropertyId id) const;
    vec2 TextureOffset(PropertyId id) const;

    void Float(PropertyId id, float value) { Set(id, value); }
    void Int(PropertyId id, int value) { Set(id, static_cast<float>(value)); }
    void Color(PropertyId id, const engine::Color& value) { Set(id, value); }
    void Vector(PropertyId id, const vec4& value) { Set(id, value); }
    void Matrix(PropertyId id, const mat4& value) { Set(id, value); }
    void Texture(PropertyId id, engine::Texture* value) { Set(id, Ref<engine::Texture>(value)); }
    void TextureScale(PropertyId id, const vec2& value);
    void TextureOffset(PropertyId id, const vec2& value);

private:
    /// The scale of a texture in x and y, and its offset in z and w.
    vec4 Tiling(PropertyId id) const;
};

/// Values by the names of their properties: those of one renderer, of a material, or the global ones.
class PropertyBlock : public PropertyHolder
{
public:
    struct Entry
    {
        PropertyId id;
        PropertyValue value;
    };

    const PropertyValue* Find(PropertyId id) const override;
    void Set(PropertyId id, PropertyValue value) override;
    void Clear();

    bool IsEmpty() const { return mEntries.empty(); }
    const std::vector<Entry>& Entries() const { return mEntries; }

private:
    std::vector<Entry> mEntries; // there are few, so a loop is faster than a map
};

/// The shader keywords that are switched on.
class Keywords
{
public:
    bool IsOn(PropertyId keyword) const;
    void Switch(PropertyId keyword, bool on);
    const std::vector<PropertyId>& All() const { return mOn; }

private:
    std::vector<PropertyId> mOn;
};

} // namespace engine
