/*
 * Maps component classes to wrapper classes and back, and builds wrappers from those maps. Static
 * WrapperClass objects first enter rows and factories; the first lookup of a kind then turns the
 * rows into hash maps. Lookups go through the setting table, the toolkit table and finally the
 * class names. CreateControlObject picks the wrapper class by these lookups or by asking the
 * setting, makes an empty wrapper through its factory and attaches it with Create. The tables are
 * shared by the whole program, and no lock guards them here.
 */
#include "ui/dialog/object/zodlginternaltools.h"

#include "foundation/config/commonutility.h"
#include "ui/dialog/object/zodlgobject.h"
#include "ui/dialog/object/zodlgstellet.h"
#include "ui/dialog/settings/dlgobjectsetting.h"
#include "ui/tools/zouitools.h"

namespace
{

using TypeMap = std::unordered_map<const engine::Type*, const engine::Type*>;

std::string FullNameOf(const engine::Type* type)
{
    return type ? type->FullName() : "";
}

// Finds exact keys only and does not try base classes. A null key is an ordinary miss, logged with
// an empty name.
const engine::Type* LookUp(const TypeMap& map, const engine::Type* key, bool showErrorLog, const char* miss)
{
    if (const auto found = map.find(key); found != map.end())
        return found->second;
    if (showErrorLog)
        ZoLogMan::LogError({miss, FullNameOf(key)});
    return nullptr;
}

void AddPair(TypeMap& map, const engine::Type& key, const engine::Type& value, const char* twice)
{
    if (!map.emplace(&key, &value).second)
        ZoLogMan::LogError(engine::Format(twice, {key.FullName(), value.FullName()}));
}

} // namespace

// The rows are the raw entries, and the maps below are derived from them on demand. Factories need
// no such step and are used directly.
struct ZoDlgInternalTools::Tables
{
    // Entered before the program starts.
    std::vector<Row> rows;
    std::unordered_map<const Type*, Factory> factories;

    // Each pair leads from component to wrapper and, in the reverse map, from wrapper to
    // component. A wrapper entered without addReverse is missing from msWivelTypeReverseDic.
    TypeMap msDlgObjectTypeDic, msDlgObjectReverseDic, msWivelTypeDic, msWivelTypeReverseDic;
    std::unordered_map<const Type*, std::string> msSpecialSettingNameDic;
};

// The tables are a local static, built on the first call. Static WrapperClass objects in other
// source files can therefore enter their rows in whatever order those files are initialised.
ZoDlgInternalTools::Tables& ZoDlgInternalTools::Known()
{
    static Tables tables;
    return tables;
}

// The tables

void ZoDlgInternalTools::EnterRow(const Row& row)
{
    Known().rows.push_back(row);
}

void ZoDlgInternalTools::EnterFactory(const Type& wrapper, Factory factory)
{
    // Unlike the type maps, a later factory for the same wrapper replaces the earlier one.
    Known().factories[&wrapper] = factory;
}

void ZoDlgInternalTools::TryInitAllDlgObjectTypeDic()
{
    HOOK_VOID();
    // An empty forward map is the sign that the rows have not been read yet. Whoever adds pairs by
    // hand must call this first, because a single pair makes the map count as filled.
    if (Known().msDlgObjectTypeDic.empty())
        InitAllDlgObjectTypeDic();
}

void ZoDlgInternalTools::TryInitAllWivelTypeDic()
{
    HOOK_VOID();
    // The same sign as for the settings, which is why AddCustomControlMap calls this before it
    // adds its own pair.
    if (Known().msWivelTypeDic.empty())
        InitAllWivelTypeDic();
}

void ZoDlgInternalTools::TryInitSpecialSettingNameDic()
{
    HOOK_VOID();
    if (Known().msSpecialSettingNameDic.empty())
        InitAllSpecialSettingName();
}

void ZoDlgInternalTools::InitAllDlgObjectTypeDic()
{
    HOOK_VOID();
    for (const Row& row : Known().rows)
        if (row.isSetting)
            AddDlgObjectControlMap(*row.component, *row.wrapper);
}

void ZoDlgInternalTools::InitAllWivelTypeDic()
{
    HOOK_VOID();
    for (const Row& row : Known().rows)
        if (!row.isSetting)
            AddWivelControlMap(*row.component, *row.wrapper, row.addReverse);
}

void ZoDlgInternalTools::InitAllSpecialSettingName()
{
    HOOK_VOID();
    // Rows from OfComponent carry no node name, so the names come from settings alone.
    for (const Row& row : Known().rows)
        if (row.nodeName)
            AddSpecialSettingNameMap(*row.component, row.nodeName);
}

// The two directions are checked separately. If settings A and B are entered for one wrapper W,
// both lead to W, but W leads back to A only, and the second reverse entry is logged.
void ZoDlgInternalTools::AddDlgObjectControlMap(const Type& setting, const Type& wrapper)
{
    HOOK_VOID(setting, wrapper);
    AddPair(Known().msDlgObjectTypeDic, setting, wrapper, "msDlgObjectTypeDic.Contains key'{0}' and value '{1}'");
    AddPair(Known().msDlgObjectReverseDic, wrapper, setting,
            "msDlgObjectReverseDic.Contains key '{0}' and value '{1}'");
}

void ZoDlgInternalTools::AddWivelControlMap(const Type& component, const Type& wrapper, bool addReverse)
{
    HOOK_VOID(component, wrapper, addReverse);
    AddPair(Known().msWivelTypeDic, component, wrapper, "msWivelTypeDic.Contains key {0} and value {1}");
    // Leaving out the reverse lets several components share one wrapper without a logged clash;
    // the wrapper then leads back only to the component entered with addReverse.
    if (addReverse)
        AddPair(Known().msWivelTypeReverseDic, wrapper, component,
                "msWivelTypeReverseDic.Contains key {0} and value {1}");
}

void ZoDlgInternalTools::AddSpecialSettingNameMap(const Type& setting, const std::string& name)
{
    HOOK_VOID(setting, name);
    if (!Known().msSpecialSettingNameDic.emplace(&setting, name).second)
        ZoLogMan::LogError({"msSettingNameDic.Contains key ", setting.FullName(), " and value ", name});
}

// Lookups

const engine::Type* ZoDlgInternalTools::GetControlTypeByDlgObject(const Type* dlgObjectType, bool showErrorLog)
{
    HOOK(dlgObjectType, showErrorLog);
    TryInitAllDlgObjectTypeDic();
    // Null is logged here even when showErrorLog is false.
    if (!dlgObjectType)
    {
        ZoLogMan::LogError("GetControlTypeByDlgObject Error, dlgObjectType == null");
        return nullptr;
    }
    return LookUp(Known().msDlgObjectTypeDic, dlgObjectType, showErrorLog,
                  "GetControlTypeByDlgObject Error, cannot find the control type : dlgObjectType == ");
}

const engine::Type* ZoDlgInternalTools::GetDlgObjectByControlType(const Type* dlgObjectControlType, bool showErrorLog)
{
    HOOK(dlgObjectControlType, showErrorLog);
    TryInitAllDlgObjectTypeDic();
    return LookUp(Known().msDlgObjectReverseDic, dlgObjectControlType, showErrorLog,
                  "GetDlgObjectByControlType Error, cannot find the control type : dlgObjectControlType == ");
}

bool ZoDlgInternalTools::IsDlgObjectHasSpecControlType(const Type* uiType)
{
    HOOK(uiType);
    // Asks the setting table alone, so a wrapper that is found only by its name gives false.
    return GetControlTypeByDlgObject(uiType, false);
}

// Returns an empty string for a setting without a name of its own, logged or not.
std::string ZoDlgInternalTools::GetSpecialSettingName(const Type* settingType, bool showErrorLog)
{
    HOOK(settingType, showErrorLog);
    TryInitSpecialSettingNameDic();
    const auto& names = Known().msSpecialSettingNameDic;
    if (const auto found = names.find(settingType); found != names.end())
        return found->second;
    if (showErrorLog)
        ZoLogMan::LogError({"GetSettingName Error, cannot find the control type : settingType == ",
                            settingType ? settingType->Name() : ""});
    return "";
}

const engine::Type* ZoDlgInternalTools::GetControlTypeByWivelObject(const Type* wivelType, bool showErrorLog)
{
    HOOK(wivelType, showErrorLog);
    TryInitAllWivelTypeDic();
    if (!wivelType)
    {
        ZoLogMan::LogError("GetControlTypeByWivelObject Error, wivelType == null");
        return nullptr;
    }
    return LookUp(Known().msWivelTypeDic, wivelType, showErrorLog,
                  "GetControlTypeByWivelObject Error, cannot find type : wivelType == ");
}

const engine::Type* ZoDlgInternalTools::GetWivelObjectByControlType(const Type* wivelControlType, bool showErrorLog)
{
    HOOK(wivelControlType, showErrorLog);
    TryInitAllWivelTypeDic();
    return LookUp(Known().msWivelTypeReverseDic, wivelControlType, showErrorLog,
                  "GetWivelObjectByControlType Error, cannot find type : wivelControlType == ");
}

// Cuts the ending off: "DlgLogoSetting" becomes "DlgLogo". A name without the ending, or a null
// type, gives an empty string, which GetType turns into null.
std::string ZoDlgInternalTools::GetDefaultControlTypeName(const Type* uiType)
{
    HOOK(uiType);
    const std::string_view name = uiType ? uiType->Name() : "", ending = ZoDlgInternalDef::SETTING;
    return std::string(name.ends_with(ending) ? name.substr(0, name.size() - ending.size()) : "");
}

// The way back: "DlgLogo" becomes "DlgLogoSetting". Whether such a class exists is left to
// GetType.
std::string ZoDlgInternalTools::GetDefaultUITypeName(const Type* controlType)
{
    HOOK(controlType);
    return controlType ? std::string(controlType->Name()) + ZoDlgInternalDef::SETTING : "";
}

const engine::Type* ZoDlgInternalTools::GetDefaultControlTypeByUIType(const Type* uiType, bool showErrorLog)
{
    HOOK(uiType, showErrorLog);
    const Type* const found = GetType(GetDefaultControlTypeName(uiType));
    // A null type ends in null without a log entry, since there is no name to report.
    if (!found && uiType && showErrorLog)
        ZoLogMan::LogError(
            {"GetDefaultControlTypeByWivelObject Error, cannot find type : uiType == ", uiType->FullName()});
    return found;
}

const engine::Type* ZoDlgInternalTools::GetDefaultUITypeByControlType(const Type* ctrlType, bool showErrorLog)
{
    HOOK(ctrlType, showErrorLog);
    const Type* const found = GetType(GetDefaultUITypeName(ctrlType));
    if (!found && ctrlType && showErrorLog)
        ZoLogMan::LogError(
            {"GetDefaultUITypeByControlType Error, cannot find type : ctrlType == ", ctrlType->FullName()});
    return found;
}

const engine::Type* ZoDlgInternalTools::GetControlTypeByUIType(const Type* uiType, bool showErrorLog)
{
    HOOK(uiType, showErrorLog);
    // The first hit wins. With showErrorLog each step logs its own miss, so a toolkit component
    // found in the second table has already logged one for the first.
    for (const auto find : {&GetControlTypeByDlgObject, &GetControlTypeByWivelObject, &GetDefaultControlTypeByUIType})
        if (const Type* const found = find(uiType, showErrorLog))
            return found;
    return nullptr;
}

const engine::Type* ZoDlgInternalTools::GetUITypeByControlType(const Type* ctrlType, bool showErrorLog)
{
    HOOK(ctrlType, showErrorLog);
    // Same order as in GetControlTypeByUIType, so that a class registered in a table goes before
    // one that merely fits by name.
    for (const auto find : {&GetDlgObjectByControlType, &GetWivelObjectByControlType, &GetDefaultUITypeByControlType})
        if (const Type* const found = find(ctrlType, showErrorLog))
            return found;
    return nullptr;
}

const engine::Type* ZoDlgInternalTools::GetType(const std::string& className)
{
    HOOK(className);
    if (className.empty())
        return nullptr;
    const Type* const found = CommonUtility::GetType(className); // the engine's classes have plain names
    // With "ZoDlgTabView" the plain name misses, and "ZoDialog.ZoDlgTabView" is tried next. A
    // class registered under its plain name, such as "DlgLogo", is found at the first try.
    return found ? found : CommonUtility::GetType("ZoDialog." + className);
}

// Making wrappers

engine::Ref<ZoDlgObjectBase> ZoDlgInternalTools::NewWrapper(const Type* controlType)
{
    // Only classes that can be constructed without arguments have a factory, as WrapperClass
    // enters none for the others. The new wrapper is unusable as a view of its component until
    // Create has been called.
    const auto found = Known().factories.find(controlType);
    return found == Known().factories.end() ? nullptr : found->second();
}

// Here the setting itself names its wrapper class, unlike the overload for nodes, which goes
// through the tables. The result is null without a setting, a control type or a factory.
engine::Ref<ZoDlgObject> ZoDlgInternalTools::CreateControlObject(ZoDlgObjectBase* parent, DlgObjectSetting* setting,
                                                                 bool fromLua)
{
    HOOK(parent, setting, fromLua);
    if (!setting)
        return nullptr;
    // An empty name means that there is nothing to compare, either because the setting does not
    // ask for it or because it gives no class name.
    const std::string expected = setting->RequireSameObjectName() ? setting->GetControlTypeName(true, false) : "";
    if (!expected.empty() && expected != setting->ObjName())
        ZoUITools::LogException("Child object name '" + setting->ObjName() +
                                "' must match the dialog control class name '" + expected +
                                "' , Full path : " + setting->FullName());

    const Type* const type = setting->GetControlType(fromLua, true);
    // The comma operator logs first and then yields the null that is returned.
    if (!type)
        return ZoLogMan::LogError(
                   {"CreateControlObject Error, setting.GetType().Name == ", Type::Of(*setting)->Name()}),
               nullptr;
    engine::Ref<ZoDlgObject> wrapper = engine::Cast<ZoDlgObject>(NewWrapper(type));
    if (wrapper)
        wrapper->Create(parent, setting);
    return wrapper;
}

// Goes from the wanted wrapper class to its component class, looks for that component on the node,
// and then picks the wrapper class anew from the component that was found.
engine::Ref<ZoDlgObjectBase> ZoDlgInternalTools::CreateControlObject(ZoDlgObjectBase* parent, engine::Node* node,
                                                                     const Type* controlType)
{
    HOOK(parent, node, controlType);
    if (!node || !controlType)
        return nullptr;
    // This wrapper is made from the node itself, so it needs no component and must be handled
    // before the component lookup, which could return null.
    if (controlType == &engine::TypeOf<ZoDlgStellet>())
        return ZoDlgStellet::Of(parent, node);
    // Misses are an expected answer here, so these lookups do not ask for logging.
    const Type* const uiType = GetUITypeByControlType(controlType, false);
    engine::Component* const component = uiType ? node->Get(*uiType) : nullptr;
    if (!component)
        return nullptr;
    // Say W was asked for and stands for component C, but the node holds a D derived from C.
    // Type::Of gives D, so D's own wrapper is made; if D has none, W is used.
    const Type* const exact = GetControlTypeByUIType(Type::Of(*component), false);
    engine::Ref<ZoDlgObjectBase> wrapper = NewWrapper(exact ? exact : controlType);
    if (wrapper)
        wrapper->Create(parent, component);
    return wrapper;
}
