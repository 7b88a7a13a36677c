/*
 * Makes the dialog manager, the localised label texts, single effects and four enumerations
 * reachable from scripts. Each Describe overload lists the members of one class, and the constants
 * at file scope hand that list over together with the class's script name, so the work is done
 * during static initialisation and no function here has to be called. Names that scripts pass to
 * CloseAllDialogBut go through NameValues, which takes its values from tables that need not be
 * plain lists.
 */
#include "ui/dialog/uimanager.h"
#include "engine/animation/armature.h"
#include "script/class.h"
#include "ui/dialog/effects/uieffectmanager.h"
#include "ui/dialog/labels/dlglocalizeman.h"

/// The values of a script's table, whatever their keys; one that is no text counts as an empty name.
struct NameValues
{
    // In the order in which lua_next walks the table, which Lua leaves open, so nothing may depend
    // on it.
    UIManager::Names names;
};

// The binding picks this adapter by the parameter type. Only an operation that takes a NameValues
// reads tables so leniently; SetEffectList, which takes plain Names, does not.
template <>
struct script::Stack<NameValues> : Stack<Table>
{
    // Goes out as an ordinary list, so the keys that the table once had are not restored.
    static void Push(lua_State* L, const NameValues& values) { Stack<UIManager::Names>::Push(L, values.names); }
    static NameValues Read(lua_State* L, int index)
    {
        // Anything but a table is left to the reader for plain lists, which decides what becomes
        // of it.
        if (!lua_istable(L, index))
            return {Stack<UIManager::Names>::Read(L, index)};
        NameValues values;
        // Each round pops the value and leaves the key, which lua_next needs to find the next
        // entry; the last call takes the key away too, so the stack ends as it began. The index
        // must be absolute, since the pushed key shifts what a negative one means. Testing the
        // type instead of converting keeps numbers out: {a = "Bag", [7] = 5} gives "Bag" and an
        // empty name.
        for (lua_pushnil(L); lua_next(L, index); lua_pop(L, 1))
            values.names.emplace_back(lua_type(L, -1) == LUA_TSTRING ? TextAt(L, lua_gettop(L)) : "");
        return values;
    }
};

namespace
{

void Describe(script::Members<UIManager>& c)
{
    // As this is a property, a script that merely reads it may create the manager.
    c.Property("Instance", &UIManager::Instance);
    c.Constant("UIVersion", UIManager::UIVersion);
    // Handed over by address, while the constant above goes over by value.
    c.Field("CheckUIPreabMode", &UIManager::CheckUIPreabMode);
    c.Operation("ReleaseInstance", &UIManager::ReleaseInstance);
    c.Operation("Init", &UIManager::Init);
    c.Operation("SetLuaTable", &UIManager::SetLuaTable);
    c.Operation("LateUpdate", &UIManager::LateUpdate);

    // The manager also has templates named OpenDialog, CloseDialog and HideDialog, so the bare
    // address of such a member would be ambiguous. The lambdas settle on the versions that take a
    // name.
    c.Operation("OpenDialog", [](UIManager& manager, const std::string& name, bool allowMulti, bool fromLua, bool is3D)
                { return manager.OpenDialog(name, allowMulti, fromLua, is3D); });
    c.Operation("CloseDialog",
                [](UIManager& manager, const std::string& name, bool atOnce) { manager.CloseDialog(name, atOnce); });
    c.Operation("HideDialog", [](UIManager& manager, const std::string& name) { manager.HideDialog(name); });
    // The lambda is there for its parameter type: NameValues lets a script pass a table with any
    // keys.
    c.Operation("CloseAllDialogBut",
                [](UIManager& manager, const NameValues& but) { manager.CloseAllDialogBut(but.names); });
    c.Operation("CloseAll", &UIManager::CloseAll);
    c.Operation("GetDlgPanel", &UIManager::GetDlgPanel);
    c.Operation("GetClosedDialog", &UIManager::GetClosedDialog);
    c.Operation("GetAllExistDialogNames", &UIManager::GetAllExistDialogNames);

    c.Operation("IsPanelCacheEnable", &UIManager::IsPanelCacheEnable);
    c.Operation("EnablePanelCache", &UIManager::EnablePanelCache);
    c.Operation("SetCachePanelLifeTime", &UIManager::SetCachePanelLifeTime);
    c.Operation("ReleaseAllCachePanel", &UIManager::ReleaseAllCachePanel);

    c.Operation("ContainsLayerBut", &UIManager::ContainsLayerBut);
    c.Operation("Exist3DDialog", &UIManager::Exist3DDialog);
    c.Operation("ResetAllLayer", &UIManager::ResetAllLayer);
    c.Operation("FocusPanel", &UIManager::FocusPanel);
    c.Operation("GetFocusPanelName", &UIManager::GetFocusPanelName);
    c.Operation("FindPanelByTransform", &UIManager::FindPanelByTransform);
    c.Operation("ExistDlgBackground", &UIManager::ExistDlgBackground);

    c.Operation("CanShow", &UIManager::CanShow);
    c.Operation("CanShowBackgroundUI", &UIManager::CanShowBackgroundUI);
    c.Operation("CanDisableGameCam", &UIManager::CanDisableGameCam);
    c.Operation("RecoverReject", &UIManager::RecoverReject);
    c.Operation("Reject", &UIManager::Reject);

    // Both versions share one script name. They differ in the second parameter, a node or a dialog
    // object, and in taking three or five arguments; pick selects each by its parameter list.
    c.Operation("AddEffect",
                script::pick<const std::string&, engine::Node*, const DelegateAddEffect&>(&UIManager::AddEffect));
    c.Operation(
        "AddEffect",
        script::pick<const std::string&, ZoDlgObjectBase*, const DelegateAddEffect&, const script::Value&, bool>(
            &UIManager::AddEffect));
    c.Operation("SetEffectList", &UIManager::SetEffectList);
    c.Operation("SetIsLoadEffects", &UIManager::SetIsLoadEffects);
    c.Operation("CanLoadEffect", &UIManager::CanLoadEffect);
    c.Operation("UseEffectPool", &UIManager::UseEffectPool);
    c.Operation("SetEffectTimeoutTime", &UIManager::SetEffectTimeoutTime);
    c.Operation("SetClearEffectTimeoutMaxNum", &UIManager::SetClearEffectTimeoutMaxNum);
    c.Operation("ClearTimeoutEffect", &UIManager::ClearTimeoutEffect);
    c.Operation("ClearEffectPool", &UIManager::ClearEffectPool);

    c.Operation("PlaySound", &UIManager::PlaySound);
    c.Operation("IsPhone", &UIManager::IsPhone);
    c.Operation("GetLastUIEventPosition", &UIManager::GetLastUIEventPosition);
    c.Operation("GetLocalizeMan", &UIManager::GetLocalizeMan);
    c.Operation("EnablePanelDefaultTween", &UIManager::EnablePanelDefaultTween);
    c.Operation("IsPanelDefaultTweenEnable", &UIManager::IsPanelDefaultTweenEnable);
    c.Operation("OpenRichLabelWordNewLine", &UIManager::OpenRichLabelWordNewLine);
    c.Operation("OpenNotSplitWordNewLine", &UIManager::OpenNotSplitWordNewLine);
}
const script::Class<UIManager> offeredUIManager("ZoDialog.UIManager", Describe);

void Describe(script::Members<DlgLocalizeMan>& c)
{
    // A script can make one of its own, apart from the one that the manager gives out through
    // GetLocalizeMan.
    c.Constructor<>();
    c.Operation("Init", &DlgLocalizeMan::Init);
    c.Operation("GetString", &DlgLocalizeMan::GetString);
    c.Operation("GetLMRString", &DlgLocalizeMan::GetLMRString);
}
// Describe is overloaded by now; the class in the template argument decides which one is meant.
const script::Class<DlgLocalizeMan> offeredDlgLocalizeMan("ZoDialog.DlgLocalizeMan", Describe);

void Describe(script::Members<UIEffect>& c)
{
    c.Constructor<std::string, ZoDlgObjectBase*, DelegateAddEffect, script::Value, bool>();
    // The short form does without the callback and the flag at the end.
    c.Constructor<std::string, ZoDlgObjectBase*, script::Value>();
    c.Operation("Create", &UIEffect::Create);
    // Scripts find members by these strings, so a spelling can only change together with the
    // scripts that use it.
    c.Operation("Destory", &UIEffect::Destory);
    c.Operation("SetVisible", &UIEffect::SetVisible);
    c.Operation("IsLoadSuccess", &UIEffect::IsLoadSuccess);
    c.Operation("GetSkelvorAimation", &UIEffect::GetSkelvorAimation);
    c.Operation("GetEffectStellet", &UIEffect::GetEffectStellet);
    c.Property("AutoDestory", &UIEffect::AutoDestory);
    c.Field("Name", &UIEffect::Name);
    c.Field("Bind", &UIEffect::Bind);
    c.Field("Param", &UIEffect::Param);
}
const script::Class<UIEffect> offeredUIEffect("ZoDialog.UIEffect", Describe);

const script::Enumeration<UIDepthType> offeredUIDepthType("ZoDialog.UIDepthType");
const script::Enumeration<DlgCamLayer> offeredDlgCamLayer("ZoDialog.DlgCamLayer");
const script::Enumeration<UIShowState> offeredUIShowState("ZoDialog.UIShowState");
const script::Enumeration<UIDefaultTweenID> offeredUIDefaultTweenID("ZoDialog.UIDefaultTweenID");

} // namespace
