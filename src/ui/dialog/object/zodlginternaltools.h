#pragma once

#include "engine/core/node.h"

class DlgObjectSetting;
class ZoDlgObject;
class ZoDlgObjectBase;

struct ZoDlgInternalDef
{
    static constexpr char SETTING[] = "Setting";
    static constexpr char SELF_PATH[] = "#SELF";
};

/// Knows which class of wrapper stands for which class of component, and makes wrappers. Only exact classes are found.
/// Each wrapper enters its own row: see WrapperClass.
class ZoDlgInternalTools
{
public:
    using Type = engine::Type;

    // Settings and their wrappers
    static const Type* GetControlTypeByDlgObject(const Type* dlgObjectType, bool showErrorLog);
    static const Type* GetDlgObjectByControlType(const Type* dlgObjectControlType, bool showErrorLog);
    static bool IsDlgObjectHasSpecControlType(const Type* uiType);
    /// The name that the layout editor gives a new node with that setting.
    static std::string GetSpecialSettingName(const Type* settingType, bool showErrorLog);
    // Toolkit and engine components and their wrappers
    static const Type* GetControlTypeByWivelObject(const Type* wivelType, bool showErrorLog);
    static const Type* GetWivelObjectByControlType(const Type* wivelControlType, bool showErrorLog);
    // By the classes' names alone: DlgFooSetting is the setting of the wrapper DlgFoo
    static std::string GetDefaultControlTypeName(const Type* uiType);
    static std::string GetDefaultUITypeName(const Type* controlType);
    static const Type* GetDefaultControlTypeByUIType(const Type* uiType, bool showErrorLog);
    static const Type* GetDefaultUITypeByControlType(const Type* ctrlType, bool showErrorLog);
    // These two ask the setting table, then the toolkit table, and then go by the names
    static const Type* GetControlTypeByUIType(const Type* uiType, bool showErrorLog);
    static const Type* GetUITypeByControlType(const Type* ctrlType, bool showErrorLog);
    /// The class of that full name, or of that plain name among the dialog classes.
    static const Type* GetType(const std::string& className);

    static engine::Ref<ZoDlgObject> CreateControlObject(ZoDlgObjectBase* parent, DlgObjectSetting* setting,
                                                        bool fromLua);
    /// Makes a wrapper for the node's component of that wrapper's kind; null when the node has none. A component of a
    /// derived class gets the wrapper of that class, where there is one.
    static engine::Ref<ZoDlgObjectBase> CreateControlObject(ZoDlgObjectBase* parent, engine::Node* node,
                                                            const Type* controlType);
    /// A new wrapper without a component yet; null for a class that is no wrapper.
    static engine::Ref<ZoDlgObjectBase> NewWrapper(const Type* controlType);

    // The tables are filled on first use. A second entry for a class is logged, and the first one stays.
    static void TryInitAllDlgObjectTypeDic();
    static void TryInitAllWivelTypeDic();
    static void TryInitSpecialSettingNameDic();
    static void AddDlgObjectControlMap(const Type& setting, const Type& wrapper);
    static void AddWivelControlMap(const Type& component, const Type& wrapper, bool addReverse);
    static void AddSpecialSettingNameMap(const Type& setting, const std::string& name);
    template <class Component, class Wrapper>
    static void AddCustomControlMap()
    {
        TryInitAllWivelTypeDic();
        AddWivelControlMap(engine::TypeOf<Component>(), engine::TypeOf<Wrapper>(), true);
    }

private:
    template <class T, class Base>
    friend class WrapperClass;

    struct Row
    {
        const Type* component;
        const Type* wrapper;
        bool isSetting;
        bool addReverse;
        const char* nodeName;
    };
    using Factory = engine::Ref<ZoDlgObjectBase> (*)();

    static void EnterRow(const Row& row);
    static void EnterFactory(const Type& wrapper, Factory factory);
    static void InitAllDlgObjectTypeDic();
    static void InitAllWivelTypeDic();
    static void InitAllSpecialSettingName();

    struct Tables;
    static Tables& Known();
};

/// Registers a wrapper or a dialog class, in the place of engine::Register. Each class has one at namespace scope in
/// its `.cpp`:
///
///     const auto tabs = WrapperClass<ZoDlgTabView, ZoDlgGridView>("ZoDialog.ZoDlgTabView").OfSetting<DlgTabView>();
///     const auto labels = WrapperClass<ZoDlgLabel, ZoDlgWidget>("ZoDialog.ZoDlgLabel").OfComponent<UILabel>();
///     const auto logo = WrapperClass<DlgLogo, ZoDlgResourcePanel>("DlgLogo"); // found by its name
template <class T, class Base>
class WrapperClass
{
public:
    explicit WrapperClass(const char* fullName)
    {
        engine::Register<T>(fullName).template Base<Base>();
        if constexpr (std::is_default_constructible_v<T>)
            ZoDlgInternalTools::EnterFactory(engine::TypeOf<T>(),
                                             []() -> engine::Ref<ZoDlgObjectBase> { return engine::Make<T>(); });
    }

    /// Makes T the wrapper of a setting. `nodeName` is what the layout editor calls a new node of that kind.
    template <class Setting>
    WrapperClass& OfSetting(const char* nodeName = nullptr)
    {
        ZoDlgInternalTools::EnterRow({&engine::TypeOf<Setting>(), &engine::TypeOf<T>(), true, true, nodeName});
        return *this;
    }
    /// Makes T the wrapper of a toolkit or engine component. Without `addReverse` the component leads to T, but T does
    /// not lead to the component.
    template <class Component>
    WrapperClass& OfComponent(bool addReverse = true)
    {
        ZoDlgInternalTools::EnterRow({&engine::TypeOf<Component>(), &engine::TypeOf<T>(), false, addReverse, nullptr});
        return *this;
    }
};
