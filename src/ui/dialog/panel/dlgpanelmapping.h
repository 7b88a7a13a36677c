#pragma once

#include "engine/core/type.h"

#include <map>

/// Which class serves a dialog that no script drives, by the dialog's name.
class DlgPanelMapping
{
public:
    using Type = engine::Type;
    using Names = std::vector<std::string>;

    template <class T>
    static void Register(const std::string& name)
    {
        if (AddNameDic(name, engine::TypeOf<T>()))
            AddTypeDic(engine::TypeOf<T>(), name);
    }
    /// Enters the class that serves a dialog. A name that has a class already is logged and refused with false.
    static bool AddNameDic(const std::string& key, const Type& value);
    static void AddTypeDic(const Type& key, const std::string& value);

    static const Type* GetTypeByName(const std::string& uiName, bool fromLua, bool isLua3DPanel);
    template <class T>
    static Names GetNamesByType()
    {
        return NamesOf(engine::TypeOf<T>());
    }
    /// The name of the dialog that a class serves; empty when it serves none or several.
    template <class T>
    static std::string GetNameByType()
    {
        return NameOf(engine::TypeOf<T>());
    }

private:
    static Names NamesOf(const Type& type);
    static std::string NameOf(const Type& type);

    static inline std::map<std::string, const Type*> mNameDic;
    static inline std::map<const Type*, Names> mTypeDic;
};
