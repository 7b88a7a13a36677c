#pragma once

#include "engine/core/fields.h"
#include "foundation/config/commonutility.h"
#include "foundation/editing/zoeditorattributes.h"

#include <functional>
#include <optional>

/// What editors know of a property.
struct ZoProperty
{
    std::string name;
    std::string displayName{}; // what editors show; if it is empty, they show `name`
    ZoEditorFieldAttribute field{};
    ZoPropertyShowAttribute show{};
    const std::type_info* type = nullptr; // from the record's description; null for lists and nested records
};

/// What property panels need: a record's properties, taken from its own description, and values as text.
class ZoPropertyUtil
{
public:
    /// Names and kinds for the properties of a class, in the order in which editors list them. Only those that need
    /// one, at namespace scope beside the class:
    ///
    ///     const bool entered = ZoPropertyUtil::Enter<ZoFoo>(
    ///         {{"Speed", "速度"}, {"Path", "路径", ZoEditorFieldTypes::NameOfObject}});
    template <class T>
    static bool Enter(std::vector<ZoProperty> properties)
    {
        return Enter(typeid(T), std::move(properties));
    }

    /// The properties that a record describes, base classes first, each name once.
    template <class T>
    static std::vector<ZoProperty> GetProperties(T& object)
    {
        return List(typeid(object), [&object](engine::Fields& f) { object.Describe(f); });
    }
    static bool IsInList(const ZoProperty& property, const std::vector<ZoProperty>& list);
    template <class T>
    static std::optional<ZoProperty> GetPropertyInfo(T& object, const std::string& name)
    {
        for (const ZoProperty& property : GetProperties(object))
            if (property.name == name)
                return property;
        return std::nullopt;
    }
    template <class T>
    static const std::type_info* GetPropertyType(T& object, const std::string& name)
    {
        const std::optional<ZoProperty> property = GetPropertyInfo(object, name);
        return property ? property->type : nullptr;
    }
    /// The display name of a property, or its own name without one; empty when there is no such property.
    template <class T>
    static std::string GetZoArributeNameOnProperty(T& object, const std::string& name)
    {
        const std::optional<ZoProperty> property = GetPropertyInfo(object, name);
        return !property ? "" : property->displayName.empty() ? name : property->displayName;
    }
    template <class T>
    static ZoEditorFieldTypes GetFieldFlag(T& object, const std::string& name)
    {
        const std::optional<ZoProperty> property = GetPropertyInfo(object, name);
        return property ? ZoEditorFieldAttribute::GetFieldFlag(*property) : ZoEditorFieldTypes::Null;
    }

    /// Reads a value. It throws for a text that does not parse.
    template <class T>
    static T ConvertData(const std::string& text)
    {
        return CommonUtility::ChangeType<T>(text);
    }
    // Lists as "a|b|c"; the empty text is the empty list.
    static std::vector<std::string> StringToStringArray(const std::string& text, char separator = '|');
    template <class T>
    static std::vector<T> StringToArray(const std::string& text)
    {
        std::vector<T> values;
        for (const std::string& part : StringToStringArray(text))
            values.push_back(ConvertData<T>(part));
        return values;
    }
    static std::string StringArrayToString(const std::vector<std::string>& texts);
    static std::string ArrayToString(const std::vector<std::int32_t>& numbers);
    static std::string ArrayToString(const std::vector<float>& numbers);

    static void SaveText(const std::string& text, const std::string& path);
    /// The text of a file; empty for a missing one.
    static std::string ReadText(const std::string& path);

private:
    static bool Enter(const std::type_info& owner, std::vector<ZoProperty> properties);
    static std::vector<ZoProperty> List(const std::type_info& type,
                                        const std::function<void(engine::Fields&)>& describe);
};
