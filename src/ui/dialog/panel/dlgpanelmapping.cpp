/*
 * Keeps two tables that mirror each other: from a dialog's name to its class, and from a class to
 * the names it serves. Register enters the second only when the first has accepted the name, so a
 * refused name appears in neither lookup under the new class.
 */
#include "ui/dialog/panel/dlgpanelmapping.h"

#include "foundation/config/commonutility.h"
#include "ui/dialog/panel/zodlgpanel.h"

bool DlgPanelMapping::AddNameDic(const std::string& key, const Type& value)
{
    HOOK(key, value);
    // An existing entry is left as it is, so the first registration of a name wins.
    const bool isNew = mNameDic.emplace(key, &value).second;
    if (!isNew)
        ZoLogMan::LogError({"the dialog ", key, " has a class already"});
    return isNew;
}

void DlgPanelMapping::AddTypeDic(const Type& key, const std::string& value)
{
    HOOK_VOID(key, value);
    mTypeDic[&key].push_back(value);
}

const engine::Type* DlgPanelMapping::GetTypeByName(const std::string& uiName, bool fromLua, bool isLua3DPanel)
{
    HOOK(uiName, fromLua, isLua3DPanel);
    // A dialog driven by a script gets a general panel class; its name is not looked up or
    // checked, even when empty.
    if (fromLua)
        return isLua3DPanel ? &engine::TypeOf<ZoDlg3DPanel>() : &engine::TypeOf<ZoDlgPanel>();
    if (engine::Trim(uiName).empty())
    {
        ZoLogMan::LogError("uiName is null or empty !");
        return nullptr;
    }
    // Trimming serves the test above only: a name of blanks is refused, but " A" is looked up with
    // its blank.
    const auto found = mNameDic.find(uiName);
    return found == mNameDic.end() ? nullptr : found->second;
}

DlgPanelMapping::Names DlgPanelMapping::NamesOf(const Type& type)
{
    const auto found = mTypeDic.find(&type);
    return found == mTypeDic.end() ? Names() : found->second;
}

std::string DlgPanelMapping::NameOf(const Type& type)
{
    const Names names = NamesOf(type);
    if (names.size() > 1)
        ZoLogMan::LogError({"Multi UI use Type ", type.Name(), " : ", CommonUtility::ConvertListToString(names)});
    // No name gives an empty string silently, two or more give it with the log entry above.
    return names.size() == 1 ? names.front() : "";
}
