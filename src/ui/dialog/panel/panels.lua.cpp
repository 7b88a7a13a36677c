/*
 * Offers dialogs and panels to scripts under fixed names. Each Describe lists the members of one
 * class, and the script::Class constant after it hands that list over when the program's static
 * objects are constructed. Methods are mostly passed on directly; small lambdas choose between
 * overloads or turn an absent list into nil. The strings are what scripts refer to, so renaming a
 * C++ method must leave them as they are.
 */
#include "script/class.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/dialog/panel/zodlgpanel.h"

namespace
{

void Describe(script::Members<ZoDlgChild>& c)
{
    c.Operation("InitDialog", &ZoDlgChild::InitDialog);
    c.Operation("InitDialogWithPanel", &ZoDlgChild::InitDialogWithPanel);
    c.Operation("IsPanel", &ZoDlgChild::IsPanel);
    c.Operation("Close", &ZoDlgChild::Close);
    c.Operation("IsClosed", &ZoDlgChild::IsClosed);
    // A pointer to a virtual method still dispatches on the object, so a panel called through this
    // entry runs its own override, which also tells its sub-dialogs.
    c.Operation("SetCameraLayer", &ZoDlgChild::SetCameraLayer);
    c.Operation("GetCameraLayer", &ZoDlgChild::GetCameraLayer);
    c.Operation("ResetCameraLayer", &ZoDlgChild::ResetCameraLayer);
    c.Operation("IsSameSetting", &ZoDlgChild::IsSameSetting);
    // The getter and the setter are overloads of one name; the property's parameter types pick the
    // right one of each.
    c.Property("AllowUIReject", &ZoDlgChild::AllowUIReject, &ZoDlgChild::AllowUIReject);
    // The callback is static, so there is one for all dialogs together and not one per object.
    c.Field("CallOnShow", &ZoDlgChild::CallOnShow);
}
const script::Class<ZoDlgChild> offeredChild("ZoDialog.ZoDlgChild", Describe);

const script::CallbackName offeredChildCall("ZoDialog.ZoDlgChild.ChildCall");

/// Nil for a dialog without sub-dialogs.
std::optional<ZoDlgPanel::Dialogs> DialogsOrNil(const ZoDlgPanel& panel, ZoDlgPanel::Dialogs dialogs)
{
    // The test looks at all sub-dialogs, not at the list handed in. A panel with three
    // sub-dialogs, all hidden, therefore gives GetShownDialogs an empty list, while a panel with
    // none gives nil.
    return panel.GetDialogs().empty() ? std::nullopt : std::optional(std::move(dialogs));
}

void Describe(script::Members<ZoDlgPanel>& c)
{
    // Three overloads share this name. The two with three arguments differ in the first one, a
    // name here and a type in the next; the third takes six.
    c.Operation("CreateInstance", [](const std::string& name, bool fromLua, bool is3D)
                { return ZoDlgPanel::CreateInstance(name, fromLua, is3D); });
    c.Operation("CreateInstance", [](const engine::Type* type, const std::string& name, bool fromLua)
                { return ZoDlgPanel::CreateInstance(type, name, fromLua); });
    c.Operation("CreateInstance", [](const engine::Type* type, const std::string& folder, const std::string& name,
                                     bool fromLua, bool fromBundle, bool showLog)
                { return ZoDlgPanel::CreateInstance(type, folder, name, fromLua, fromBundle, showLog); });
    c.Operation("SetFromLua", &ZoDlgPanel::SetFromLua);
    c.Operation("RealHide", &ZoDlgPanel::RealHide);
    c.Operation("CloseImmediately", &ZoDlgPanel::CloseImmediately);
    c.Operation("PanelShowTweenOnFinish", &ZoDlgPanel::PanelShowTweenOnFinish);
    c.Operation("PanelHideTweenOnFinish", &ZoDlgPanel::PanelHideTweenOnFinish);
    c.Operation("GetDefaultTweens", &ZoDlgPanel::GetDefaultTweens);
    c.Operation("IsOpenAnimDialogOnClose", &ZoDlgPanel::IsOpenAnimDialogOnClose);
    c.Operation("ChangeDepth", &ZoDlgPanel::ChangeDepth);
    // Applies just the custom depth entries that are not marked for the time of showing.
    c.Operation("ChangeCustomDepthPanelsDepth", &ZoDlgPanel::ChangeCustomDepthPanelsDepth);
    c.Operation("ContainsLayer", &ZoDlgPanel::ContainsLayer);
    c.Operation("GetDialogByLayer", &ZoDlgPanel::GetDialogByLayer);
    c.Operation("Focus", &ZoDlgPanel::Focus);
    c.Operation("OnFocus", &ZoDlgPanel::OnFocus);
    c.Operation("OnUnfocus", &ZoDlgPanel::OnUnfocus);
    c.Operation("ShowBackground", &ZoDlgPanel::ShowBackground);
    c.Operation("IsShowBackground", &ZoDlgPanel::IsShowBackground);
    c.Operation("EnableOuterAreaEvent", &ZoDlgPanel::EnableOuterAreaEvent);
    c.Operation("SetIsUpdate", &ZoDlgPanel::SetIsUpdate);
    c.Operation("FindDlgObjectByPath", &ZoDlgPanel::FindDlgObjectByPath);
    c.Operation("GetDlgDialog", &ZoDlgPanel::GetDlgDialog);
    c.Operation("GetDialogs", [](ZoDlgPanel& panel) { return DialogsOrNil(panel, panel.GetDialogs()); });
    c.Operation("GetShownDialogs", [](ZoDlgPanel& panel) { return DialogsOrNil(panel, panel.GetShownDialogs()); });
    // Takes the dialog out of the panel's list and does no more; it neither hides nor closes it.
    c.Operation("RemoveDialog", [](ZoDlgPanel& panel, ZoDlgChild* dlg) { panel.RemoveDialog(dlg); });
    // Scripts get a copy of the list, or nil while the panel has not made one. An empty list is
    // therefore not the same as nil.
    c.Operation("GetUIPanels", [](ZoDlgPanel& panel)
                { return panel.GetUIPanels() ? std::optional(*panel.GetUIPanels()) : std::nullopt; });

    c.Field("BackButton", &ZoDlgPanel::BackButton);
    c.Field("CloseButton", &ZoDlgPanel::CloseButton);
    c.Field("LastCacheTimeStamp", &ZoDlgPanel::LastCacheTimeStamp);
    c.Property("PanelName", &ZoDlgPanel::PanelName);
    c.Property("PrefabPath", &ZoDlgPanel::PrefabPath);
    c.Property("ShowState", &ZoDlgPanel::ShowState);
    c.Property("ExceptCollider", &ZoDlgPanel::ExceptCollider);
    c.Property("Panel", &ZoDlgPanel::Panel);
    c.Property("UIPanelDepth", &ZoDlgPanel::UIPanelDepth);
    c.Property("IsOnFocus", &ZoDlgPanel::IsOnFocus);
    c.Property("WithBackground", &ZoDlgPanel::WithBackground);
    c.Property("WithDefaultAnim", &ZoDlgPanel::WithDefaultAnim);
    // Offered with a getter alone. A script changes the depth through ChangeDepth, which also puts
    // the panel into its new layer.
    c.Property("PanelDepth", &ZoDlgPanel::PanelDepth);
    c.Property("IsPanelUseCache", &ZoDlgPanel::IsPanelUseCache);
    // The spelling is part of what scripts use; a corrected string would no longer match theirs.
    c.Property("IsPanelNerverDestroy", &ZoDlgPanel::IsPanelNerverDestroy);
    c.Property("IsEnableOuterAreaEvent", &ZoDlgPanel::IsEnableOuterAreaEvent);
}
const script::Class<ZoDlgPanel> offeredPanel("ZoDialog.ZoDlgPanel", Describe);

} // namespace
