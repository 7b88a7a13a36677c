/*
 * Puts together the property list of a record. The record's own description supplies names, types
 * and places; the tables that Enter keeps per class supply display names, kinds and an order, and
 * List merges the two. A table therefore has to be entered before the first List that should see
 * it. The rest turns lists into text with bars between the parts and back, and passes text files
 * on to ZoEngineFileUtil.
 */
#include "foundation/editing/zopropertyutil.h"

#include "foundation/zoenginefileutil.h"
#include "script/hook.h"

#include <algorithm>
#include <typeindex>
#include <unordered_map>

namespace
{

using Tables = std::unordered_map<std::type_index, std::vector<ZoProperty>>;

// Made on first use, since Enter can run from initializers of namespace-scope constants in other
// source files, whose order against a global here would be unspecified.
Tables& AllTables()
{
    static Tables tables;
    return tables;
}

/// Takes down what a record describes, without going into lists and nested records.
class PropertyList : public engine::Fields
{
public:
    PropertyList() : Fields(false) {}

    std::vector<ZoProperty> properties;

    // clang-format off
    void operator()(const char* name, bool&) override { Add(name, &typeid(bool)); }
    void operator()(const char* name, std::uint8_t&) override { Add(name, &typeid(std::uint8_t)); }
    void operator()(const char* name, std::int16_t&) override { Add(name, &typeid(std::int16_t)); }
    void operator()(const char* name, std::int32_t&) override { Add(name, &typeid(std::int32_t)); }
    void operator()(const char* name, std::uint32_t&) override { Add(name, &typeid(std::uint32_t)); }
    void operator()(const char* name, std::int64_t&) override { Add(name, &typeid(std::int64_t)); }
    void operator()(const char* name, float&) override { Add(name, &typeid(float)); }
    void operator()(const char* name, std::string&) override { Add(name, &typeid(std::string)); }
    void operator()(const char* name, engine::vec2&) override { Add(name, &typeid(engine::vec2)); }
    void operator()(const char* name, engine::vec3&) override { Add(name, &typeid(engine::vec3)); }
    void operator()(const char* name, engine::vec4&) override { Add(name, &typeid(engine::vec4)); }
    void operator()(const char* name, engine::quat&) override { Add(name, &typeid(engine::quat)); }
    void operator()(const char* name, engine::Color&) override { Add(name, &typeid(engine::Color)); }
    void operator()(const char* name, engine::Rect&) override { Add(name, &typeid(engine::Rect)); }
    void operator()(const char* name, engine::Box&) override { Add(name, &typeid(engine::Box)); }
    // Recorded without a type, as lists and nested records are.
    void operator()(const char* name, engine::Curve&) override { Add(name, nullptr); }
    // clang-format on

protected:
    void Choice(const char* name, std::int32_t&, const std::type_info& enumeration) override
    {
        Add(name, &enumeration);
    }
    void Reference(const char* name, engine::Ref<engine::Object>&, const std::type_info& wanted) override
    {
        Add(name, &wanted);
    }
    bool BeginRecord(const char* name) override
    {
        Add(name, nullptr);
        return false;
    }
    void EndRecord() override {}
    bool BeginList(const char* name, std::size_t&) override
    {
        Add(name, nullptr);
        return false;
    }
    void EndList() override {}

private:
    // Skips a null name and a repeat of the same name and type, so describing an int32 `Id` twice
    // lists it once.
    void Add(const char* name, const std::type_info* type)
    {
        ZoProperty property;
        property.name = name ? name : "";
        property.type = type;
        if (name && !ZoPropertyUtil::IsInList(property, properties))
            properties.push_back(std::move(property));
    }
};

} // namespace

ZoEditorFieldTypes ZoEditorFieldAttribute::GetFieldFlag(const ZoProperty& property)
{
    HOOK(property);
    return property.field.FieldTypeName();
}

bool ZoPropertyUtil::Enter(const std::type_info& owner, std::vector<ZoProperty> properties)
{
    // Replaces an earlier table of the same class as a whole. The result gives a namespace-scope
    // constant something to be initialized with.
    AllTables()[owner] = std::move(properties);
    return true;
}

std::vector<ZoProperty> ZoPropertyUtil::List(const std::type_info& type,
                                             const std::function<void(engine::Fields&)>& describe)
{
    PropertyList described;
    describe(described);
    std::vector<ZoProperty>& all = described.properties;

    // Those with an entry leave their places empty, and fill them again in the order of the entries.
    std::vector<ZoProperty> entered;
    // An entry whose name is described is copied and gets its type from the description; one that
    // matches nothing is dropped. The cleared name marks the place as free, and keeps a later
    // entry of that name from finding it again.
    const auto take = [&](const std::type_info& owner)
    {
        for (const ZoProperty& entry : AllTables()[owner])
            if (const auto found =
                    std::find_if(all.begin(), all.end(), [&](const auto& p) { return p.name == entry.name; });
                found != all.end())
            {
                entered.push_back(entry);
                entered.back().type = found->type;
                found->name.clear();
            }
    };
    // From the class up to its root; bases are found only for a class that engine::Type knows. The
    // walk below goes backwards, so entries of base classes come first.
    std::vector<const std::type_info*> classes{&type};
    if (const engine::Type* known = engine::Type::Of(type))
        while ((known = known->Base()))
            classes.push_back(&known->Info());
    std::for_each(classes.rbegin(), classes.rend(), [&](const std::type_info* owner) { take(*owner); });

    // With A, B, C, D described and entries for D, then B, the places of B and D are free and take
    // D and B in turn: A, D, C, B.
    auto next = entered.begin();
    for (ZoProperty& place : all)
        if (place.name.empty() && next != entered.end())
            place = std::move(*next++);
    // `all` is a reference, so without the move the vector would be copied.
    return std::move(all);
}

bool ZoPropertyUtil::IsInList(const ZoProperty& property, const std::vector<ZoProperty>& list)
{
    HOOK(property, list);
    return std::any_of(list.begin(), list.end(),
                       [&](const ZoProperty& other)
                       { return other.name == property.name && other.type == property.type; });
}

std::vector<std::string> ZoPropertyUtil::StringToStringArray(const std::string& text, char separator)
{
    HOOK(text, separator);
    // Answered before splitting, so that empty text gives no element at all.
    if (text.empty())
        return {};
    const std::vector<std::string_view> parts = engine::Split(text, separator);
    // The parts are views; the result owns copies of them.
    return {parts.begin(), parts.end()};
}

std::string ZoPropertyUtil::StringArrayToString(const std::vector<std::string>& texts)
{
    // The bar is the default separator of StringToStringArray, so {"a", "b"} becomes "a|b" and
    // reads back as two texts.
    HOOK(texts);
    return engine::Join(texts, "|");
}

std::string ZoPropertyUtil::ArrayToString(const std::vector<std::int32_t>& numbers)
{
    HOOK(numbers);
    return engine::Join(numbers, "|");
}

std::string ZoPropertyUtil::ArrayToString(const std::vector<float>& numbers)
{
    HOOK(numbers);
    return engine::Join(numbers, "|");
}

void ZoPropertyUtil::SaveText(const std::string& text, const std::string& path)
{
    HOOK_VOID(text, path);
    ZoEngineFileUtil::SaveText(text, path);
}

std::string ZoPropertyUtil::ReadText(const std::string& path)
{
    HOOK(path);
    return ZoEngineFileUtil::ReadText(path);
}
