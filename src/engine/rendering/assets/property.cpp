/*
 * Gives property names numbers, and reads and writes values under them. One table for the whole
 * program leads from name to number and back, and remembers which property holds a texture's
 * tiling. PropertyHolder builds its typed reads on Find and its writes on Set, which PropertyBlock
 * implements over a plain list. A texture's scale and offset share one vector, kept under the
 * texture's name with "Tiling" added.
 */
#include "engine/rendering/assets/property.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

namespace engine
{

namespace
{

// Number 0 is taken from the start, so the first name gets 1. A deque leaves its strings in place
// when it grows at the end, which keeps the views valid.
struct Names
{
    std::deque<std::string> names{""}; // by number; the views in `numbers` point into it
    std::unordered_map<std::string_view, std::int32_t> numbers;
    std::vector<PropertyId> tilings;
};

Names& AllNames()
{
    static Names* names = new Names; // properties are named before main and until the very end
    return *names;
}

// Matrices and textures have no vector form and read as zeros.
struct VectorOf
{
    vec4 operator()(float value) const { return vec4(value, 0, 0, 0); }
    vec4 operator()(const Color& value) const { return {value.r, value.g, value.b, value.a}; }
    vec4 operator()(const vec4& value) const { return value; }
    vec4 operator()(const mat4&) const { return vec4(0); }
    vec4 operator()(const Ref<Texture>&) const { return vec4(0); }
};

} // namespace

PropertyId::PropertyId(std::string_view name)
{
    Names& all = AllNames();
    if (const auto known = all.numbers.find(name); known != all.numbers.end())
    {
        mNumber = known->second;
        return;
    }
    mNumber = static_cast<std::int32_t>(all.names.size());
    // The key views the stored string, since the caller's text may be gone after this call.
    all.numbers.emplace(all.names.emplace_back(name), mNumber);
}

const std::string& PropertyId::Name() const
{
    const Names& all = AllNames();
    return all.names[mNumber > 0 && mNumber < static_cast<std::int32_t>(all.names.size()) ? mNumber : 0];
}

PropertyId PropertyId::Tiling() const
{
    std::vector<PropertyId>& tilings = AllNames().tilings;
    const std::size_t place = static_cast<std::size_t>(std::max(mNumber, 0));
    if (place >= tilings.size())
        tilings.resize(place + 1);
    // Number 0 marks a tiling that has not been looked up yet; its name is put together once.
    if (!tilings[place].mNumber)
    {
        const PropertyId tiling = Name() + "Tiling";
        AllNames().tilings[place] = tiling;
    }
    return AllNames().tilings[place];
}

vec4 PropertyHolder::AsVector(const PropertyValue& value)
{
    return std::visit(VectorOf(), value);
}

vec4 PropertyHolder::Vector(PropertyId id) const
{
    const PropertyValue* value = Find(id);
    return value ? AsVector(*value) : vec4(0);
}

float PropertyHolder::Float(PropertyId id) const
{
    return Vector(id).x;
}

engine::Color PropertyHolder::Color(PropertyId id) const
{
    const vec4 value = Vector(id);
    return {value.x, value.y, value.z, value.w};
}

// A missing value, or one of another type, gives a matrix of zeros, not the identity.
mat4 PropertyHolder::Matrix(PropertyId id) const
{
    const PropertyValue* value = Find(id);
    const mat4* matrix = value ? std::get_if<mat4>(value) : nullptr;
    return matrix ? *matrix : mat4(0);
}

engine::Texture* PropertyHolder::Texture(PropertyId id) const
{
    const PropertyValue* value = Find(id);
    const Ref<engine::Texture>* texture = value ? std::get_if<Ref<engine::Texture>>(value) : nullptr;
    return texture ? texture->Get() : nullptr;
}

vec4 PropertyHolder::Tiling(PropertyId id) const
{
    return Has(id.Tiling()) ? Vector(id.Tiling()) : vec4(1, 1, 0, 0);
}

vec2 PropertyHolder::TextureScale(PropertyId id) const
{
    return vec2(Tiling(id));
}

vec2 PropertyHolder::TextureOffset(PropertyId id) const
{
    const vec4 tiling = Tiling(id);
    return {tiling.z, tiling.w};
}

void PropertyHolder::TextureScale(PropertyId id, const vec2& value)
{
    Set(id.Tiling(), vec4(value, TextureOffset(id)));
}

void PropertyHolder::TextureOffset(PropertyId id, const vec2& value)
{
    // Set replaces the whole vector, so the other half is read first. Without a stored tiling, an
    // offset of (0.5, 0) becomes (1, 1, 0.5, 0).
    Set(id.Tiling(), vec4(TextureScale(id), value));
}

// The pointer leads into the list, so adding an entry or clearing the list may make it invalid.
const PropertyValue* PropertyBlock::Find(PropertyId id) const
{
    for (const Entry& entry : mEntries)
        if (entry.id == id)
            return &entry.value;
    return nullptr;
}

void PropertyBlock::Set(PropertyId id, PropertyValue value)
{
    for (Entry& entry : mEntries)
        if (entry.id == id)
        {
            entry.value = std::move(value);
            return;
        }
    mEntries.push_back({id, std::move(value)});
}

void PropertyBlock::Clear()
{
    mEntries.clear();
}

bool Keywords::IsOn(PropertyId keyword) const
{
    return std::find(mOn.begin(), mOn.end(), keyword) != mOn.end();
}

void Keywords::Switch(PropertyId keyword, bool on)
{
    // This keeps a keyword from being listed twice when it is switched on again.
    if (on == IsOn(keyword))
        return;
    if (on)
        mOn.push_back(keyword);
    else
        std::erase(mOn, keyword);
}

} // namespace engine
