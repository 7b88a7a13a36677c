/*
 * Keeps one registry of classes and enumerations for the whole run and answers lookups in it.
 * Constructing a Type, which TypeOf does on its first use for a class, makes that class known by
 * its type_info; entering a full name then makes it findable by text as well. The searches for a
 * base or an operation follow the base pointers that registration sets. Enumerations stand in the
 * same registry and turn text into numbers and back.
 */
#include "engine/core/type.h"

#include "engine/services/text.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <typeindex>
#include <unordered_map>

namespace engine
{

namespace
{

struct Registry
{
    std::unordered_map<std::type_index, Type*> byClass;
    // The transparent comparison lets Find search with a string_view without building a string,
    // and the map's order makes All return the types sorted by name.
    std::map<std::string, Type*, std::less<>> byName;
    std::unordered_map<std::type_index, Enumeration*> enumerations;
};

Registry& Known()
{
    // Built on the first call, because classes register while namespace-scope constants are
    // initialised, and the order of that across source files isn't fixed. It is never deleted, so
    // lookups still work while the program shuts down.
    static Registry* registry = new Registry;
    return *registry;
}

} // namespace

Type::Type(const std::type_info& info) : mInfo(&info)
{
    Known().byClass[info] = this;
}

void Type::Enter(std::string fullName)
{
    mFullName = std::move(fullName);
    Known().byName[mFullName] = this;
}

const Type* Type::Find(std::string_view fullName)
{
    const auto found = Known().byName.find(fullName);
    return found == Known().byName.end() ? nullptr : found->second;
}

const Type* Type::Of(const std::type_info& info)
{
    const auto found = Known().byClass.find(info);
    return found == Known().byClass.end() ? nullptr : found->second;
}

const Type* Type::Of(const Counted& object)
{
    // For a polymorphic object typeid gives the dynamic class, so a plain Counted reference finds
    // the Type of the derived class.
    return Of(typeid(object));
}

std::vector<const Type*> Type::All()
{
    std::vector<const Type*> types;
    for (const auto& [name, type] : Known().byName)
        types.push_back(type);
    return types;
}

std::string_view Type::Name() const
{
    const std::string_view name = mFullName;
    // Without a dot rfind gives npos, and npos + 1 wraps to 0, so the whole name remains.
    return name.substr(name.rfind('.') + 1);
}

// True for the class itself too. It knows only the bases given through Register::Base, whereas
// IsClassOf asks C++ by dynamic_cast.
bool Type::Is(const Type& other) const
{
    for (const Type* type = this; type; type = type->mBase)
        if (type == &other)
            return true;
    return false;
}

const Type::Operation* Type::FindOperation(std::string_view name) const
{
    for (const Type* type = this; type; type = type->mBase)
        for (const Operation& operation : type->mOperations)
            if (operation.name == name)
                return &operation;
    return nullptr;
}

bool Enumeration::Enter(const std::type_info& info, Members members)
{
    auto* enumeration = new Enumeration;
    enumeration->mMembers = std::move(members);
    Known().enumerations[info] = enumeration;
    return true;
}

const Enumeration* Enumeration::Of(const std::type_info& info)
{
    const auto found = Known().enumerations.find(info);
    return found == Known().enumerations.end() ? nullptr : found->second;
}

bool Enumeration::Parse(std::string_view text, std::int32_t& value) const
{
    std::int32_t combined = 0;
    // With a member A = 1, "A, 4" gives 1 | 4 = 5. Empty text still passes through once, as an
    // empty word.
    do
    {
        const std::size_t comma = std::min(text.find(','), text.size());
        const std::string_view word = Trim(text.substr(0, comma));
        text.remove_prefix(std::min(comma + 1, text.size()));

        const auto member =
            std::find_if(mMembers.begin(), mMembers.end(), [&](const auto& m) { return m.first == word; });
        std::int32_t number = 0;
        // The number must fill the whole word and fit 32 bits, so "3x" fails.
        if (member != mMembers.end())
            number = member->second;
        else if (const auto end = std::from_chars(word.data(), word.data() + word.size(), number);
                 end.ec != std::errc() || end.ptr != word.data() + word.size())
            return false;
        combined |= number;
    } while (!text.empty());
    value = combined;
    return true;
}

std::string Enumeration::Text(std::int32_t value) const
{
    // Of several members with the same number the first wins. Combined bits that no member has
    // come out as a decimal number, which Parse reads back.
    for (const auto& [name, number] : mMembers)
        if (number == value)
            return name;
    return std::to_string(value);
}

} // namespace engine
