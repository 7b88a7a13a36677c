// What a panel is and holds. Its making, its life and its effect on the rest of the screen have files of their own.
#include "ui/dialog/panel/zodlgpanel.h"

#include "engine/core/enumname.h"
#include "engine/widgets/uianchor.h"
#include "foundation/config/commonutility.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/object/zodlgbackground.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto panelClass = WrapperClass<ZoDlgPanel, ZoDlgChild>("ZoDialog.ZoDlgPanel").OfSetting<DlgPanelSetting>();
const auto panel3DClass =
    WrapperClass<ZoDlg3DPanel, ZoDlgPanel>("ZoDialog.ZoDlg3DPanel").OfSetting<Dlg3DPanelSetting>();
const auto resourcePanelClass = WrapperClass<ZoDlgResourcePanel, ZoDlgPanel>("ZoDialog.ZoDlgResourcePanel");

} // namespace

ZoDlgPanel::ZoDlgPanel() = default;

ZoDlgPanel::~ZoDlgPanel() = default;

// A panel goes by the name it was made under, not by that of its node as other dialogs do.
std::string ZoDlgPanel::name() const
{
    HOOK_OVER(ZoDlgChild::name(), this);
    return mPanelName;
}

void ZoDlgPanel::SetFromLua(bool fromLua)
{
    HOOK_VOID(this, fromLua);
    mIsFromLua = fromLua;
}

bool ZoDlgPanel::WithBackground() const
{
    HOOK(this);
    return mSetting() && mSetting()->WithBackground;
}

bool ZoDlgPanel::WithDefaultAnim() const
{
    HOOK(this);
    // The panel needs tweens of its own, its setting must allow them, and UIManager can switch
    // them off for all panels.
    return mDefaultTweens && !mDefaultTweens->empty() && mSetting() && mSetting()->TweenSetting.EnableDefaultTween &&
           UIManager::Instance().IsPanelDefaultTweenEnable();
}

bool ZoDlgPanel::IsPanelUseCache() const
{
    HOOK(this);
    const DlgPanelSetting* const setting = mSetting();
    // Both the panel's setting and the general switch must allow the cache; a panel without a
    // setting is not cached.
    return setting && setting->UseCache && UIManager::Instance().IsPanelCacheEnable();
}

bool ZoDlgPanel::IsPanelNerverDestroy() const
{
    HOOK(this);
    return mSetting() && mSetting()->NerverDestroy;
}

bool ZoDlgPanel::IsOpenAnimDialogOnClose() const
{
    HOOK(this);
    return mSetting() && mSetting()->OpenAnimDialogOnClose;
}

UIShowState ZoDlgPanel::ShowState() const
{
    HOOK(this);
    return mShowState;
}

// Sub-dialogs

const ZoDlgPanel::Dialogs& ZoDlgPanel::GetDialogs() const
{
    HOOK_REF(this);
    return mDlgs;
}

ZoDlgPanel::Dialogs ZoDlgPanel::GetShownDialogs() const
{
    HOOK(this);
    // Filters a copy, so the panel's own list stays whole. The order is kept.
    Dialogs shown = mDlgs;
    std::erase_if(shown, [](const auto& dlg) { return !dlg->IsShowInHierarchy(); });
    return shown;
}

ZoDlgChild* ZoDlgPanel::GetDlgDialog(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    const auto found = std::ranges::find_if(mDlgs, [&](const auto& dlg) { return dlg->name() == dlgName; });
    // An empty name finds nothing, even if a sub-dialog has an empty name. Of several with the
    // same name, the first one counts.
    return found == mDlgs.end() || dlgName.empty() ? nullptr : found->Get();
}

ZoDlgChild* ZoDlgPanel::GetDlgChild(const Type& type, const DlgChildSetting* childSetting) const
{
    HOOK(this, type, childSetting);
    // Without a childSetting the first sub-dialog of the type is returned; with one, it must also
    // wrap that very setting.
    for (const engine::Ref<ZoDlgChild>& dlg : mDlgs)
        if (type.IsClassOf(dlg.Get()) && (!childSetting || dlg->IsSameSetting(childSetting)))
            return dlg;
    return nullptr;
}

void ZoDlgPanel::RemoveDialog(const ZoDlgChild* dlgBase)
{
    HOOK_VOID(this, dlgBase);
    // Only the panel's reference is dropped. A dialog that is not in the list changes nothing.
    std::erase_if(mDlgs, [dlgBase](const auto& dlg) { return dlg.Get() == dlgBase; });
}

ZoDlgChild* ZoDlgPanel::GetDialogByLayer(DlgCamLayer layer)
{
    HOOK(this, layer);
    // The panel itself goes before its sub-dialogs when both are on the layer.
    if (GetCameraLayer() == layer)
        return this;
    const auto found = std::ranges::find_if(mDlgs, [layer](const auto& dlg) { return dlg->GetCameraLayer() == layer; });
    return found == mDlgs.end() ? nullptr : found->Get();
}

bool ZoDlgPanel::ContainsLayer(DlgCamLayer layer)
{
    HOOK(this, layer);
    return GetDialogByLayer(layer);
}

// What stands on its layout

const ZoDlgPanel::UIPanels* ZoDlgPanel::GetUIPanels() const
{
    HOOK(this);
    // Null means that no list has been made, as opposed to a list without entries.
    return mUIPanels ? &*mUIPanels : nullptr;
}

void ZoDlgPanel::AddUIPanel(engine::UIPanel* panel)
{
    HOOK_VOID(this, panel);
    // Before the list is made, additions are dropped and not remembered.
    if (!mUIPanels || !panel)
        return;
    std::erase(*mUIPanels, nullptr); // those of destroyed clones
    // A panel is entered once, however often it is announced.
    if (std::ranges::find(*mUIPanels, panel, &engine::Ref<engine::UIPanel>::Get) == mUIPanels->end())
        mUIPanels->emplace_back(panel);
}

void ZoDlgPanel::RemoveUIPanel(engine::UIPanel* panel)
{
    HOOK_VOID(this, panel);
    if (mUIPanels)
        std::erase(*mUIPanels, panel);
}

void ZoDlgPanel::AddWivelObject(ZoWivelObject* wrapper)
{
    HOOK_VOID(this, wrapper);
    childWivelObjects.Add(wrapper);
}

void ZoDlgPanel::SetIsUpdate(bool isUpdate)
{
    HOOK_VOID(this, isUpdate);
    EnableUIAnchors(isUpdate);
    SetUpdateUIPanels(isUpdate);
    // The reference keeps the setting alive until its call returns.
    if (const engine::Ref<DlgPanelSetting> setting = mSetting())
        setting->SetUpdateSetting(isUpdate);
}

void ZoDlgPanel::EnableUIAnchors(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    // value_or yields a copy, so the loop is not disturbed if the list changes meanwhile, and a
    // list that was never made is simply empty. Entries may be null once their anchors are
    // destroyed.
    for (const engine::Ref<engine::UIAnchor>& anchor : mUIAnchors.value_or(Anchors()))
        if (anchor)
        {
            anchor->Enable(isEnable);
            anchor->SetUpdateAnchor(isEnable);
        }
}

void ZoDlgPanel::SetUpdateUIPanels(bool isUpdate)
{
    HOOK_VOID(this, isUpdate);
    for (const engine::Ref<engine::UIPanel>& panel : mUIPanels.value_or(UIPanels()))
        if (panel)
            panel->SetUpdatePanel(isUpdate);
}

void ZoDlgPanel::SetUIAnchorTarget(engine::UIAnchor* anchor)
{
    HOOK_VOID(this, anchor);
    DlgRoot::Instance().SetUIAnchorTarget(anchor);
}

void ZoDlgPanel::OnEachAnchorUpdated()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::OnEachAnchorUpdated);
}

void ZoDlgPanel::ScreenSizeChanged()
{
    HOOK_VOID(this);
    // The script hears of the change below and may let go of the panel, while the child objects
    // are still to be told.
    const engine::Ref<ZoDlgPanel> keep = this;
    // Anchors are switched on even if SetIsUpdate(false) had stopped them, so that they can follow
    // the new size. This comes before the script is told.
    for (const engine::Ref<engine::UIAnchor>& anchor : mUIAnchors.value_or(Anchors()))
        if (anchor)
            anchor->Enable(true);
    OnPanelScreenSizeChanged();
    ScreenSizeChangedChildObjects();
}

void ZoDlgPanel::OnPanelScreenSizeChanged()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::OnScreenSizeChanged);
}

ZoDlgObject* ZoDlgPanel::FindDlgObjectByPath(const std::string& path, const std::string& csTypeName,
                                             bool showFindErrorLog)
{
    HOOK(this, path, csTypeName, showFindErrorLog);
    const Type* const type = CommonUtility::GetType(csTypeName);
    // An unknown type name ends here with null and without a search. A component that is found but
    // is no DlgObjectSetting has no wrapper to return and gives null too.
    const auto* const setting =
        type ? dynamic_cast<DlgObjectSetting*>(Find(path, type, false, showFindErrorLog)) : nullptr;
    return setting ? setting->GetObject() : nullptr;
}

std::vector<engine::Ref<engine::UITweener>> ZoDlgPanel::GetDefaultTweens() const
{
    HOOK(this);
    // Collects all tweens below the panel, then keeps those whose group marks them as the panel's
    // own show and hide animation.
    auto tweens = GetComponentsInChildren<engine::UITweener>(true, true);
    std::erase_if(tweens,
                  [](const auto& tween) { return tween->tweenGroup != static_cast<int>(UIDefaultTweenID::PANEL); });
    return tweens;
}

bool ZoDlgPanel::CheckDefaultTween() const
{
    HOOK(this);
    // Stops at the first tween that repeats. Such a tween does not come to an end by itself, so
    // nothing could wait for its finish.
    for (const engine::Ref<engine::UITweener>& tween : GetDefaultTweens())
        if (tween->style != engine::UITweener::Style::Once)
        {
            ZoLogMan::LogError({"Check Default Tween Error: tweens style == ", engine::EnumName(tween->style),
                                ", obj == ", ZoUITools::GetHierarchy(tween->GetNode(), false)});
            return false;
        }
    return true;
}

void ZoDlgPanel::BackButtonOnClick()
{
    HOOK_VOID(this);
    // With a script table the click is left to the script; only a panel without one closes itself.
    if (!mDlgLuaTable)
        Close();
}

void ZoDlgPanel::CloseButtonOnClick()
{
    HOOK_VOID(this);
    // Unlike the back button, this closes every dialog through UIManager and not just this panel.
    if (!mDlgLuaTable)
        UIManager::Instance().CloseAll();
}

// Depth and cameras

UIDepthType ZoDlgPanel::PanelDepth() const
{
    HOOK(this);
    return mSetting() ? mSetting()->PanelDepth : UIDepthType::Default;
}

int ZoDlgPanel::UIPanelDepth() const
{
    HOOK(this);
    // Gives -1 while there is no UIPanel to ask.
    return mPanel ? mPanel->depth() : -1;
}

bool ZoDlgPanel::HoldsItsDepth() const
{
    // A shown panel holds its depth. A hidden one does so only if the rules hid it, and then only
    // before its first show is over or if showing does not assign a new layer. After an ordinary
    // Hide the answer is false.
    return IsShow() || (!IsActiveHide() && (mIsFirstShow || !mSetting()->ChangeLayerOnShow));
}

void ZoDlgPanel::KeepPartsTogether(bool isLeaving)
{
    // A part follows the main panel only while the dialog is leaving, lies in the depth range of
    // its type and still hangs below this node. With isLeaving false every part gets a null
    // partner, which undoes an earlier tie.
    const auto staysWithMain = [&](const engine::UIPanel& panel)
    {
        return isLeaving && DlgRoot::IsInCurrentDepth(panel.depth(), PanelDepth()) &&
               IsChild(&panel.GetTransform()); // else a script has moved it to another dialog
    };
    for (const engine::Ref<engine::UIPanel>& panel : mUIPanels.value_or(UIPanels()))
        if (panel)
            panel->StayWith(staysWithMain(*panel) ? mPanel.Get() : nullptr);
}

void ZoDlgPanel::ChangeDepth(UIDepthType depth)
{
    HOOK_VOID(this, depth);
    // The new type is written to the setting, so PanelDepth returns it from now on, also for later
    // shows.
    if (mSetting())
        mSetting()->PanelDepth = depth;
    ForceChangeLayer();
}

void ZoDlgPanel::ForceChangeLayer()
{
    HOOK_VOID(this);
    DlgRoot::Instance().ChangeLayerOnShowDlg(this);
    if (mShowState == UIShowState::PlayHide) // its own show event has hidden it
        KeepPartsTogether(true);
}

void ZoDlgPanel::SetCustomDepthPanelsDepth(bool isOnShow)
{
    HOOK_VOID(this, isOnShow);
    // The loop runs over a list inside the setting, so the reference must last as long as the
    // loop.
    if (const engine::Ref<DlgPanelSetting> setting = mSetting())
        for (const DlgPanelSetting::CustomDepthPanelSetting& entry : setting->CustomDepthNodes)
            if (entry.CustomDepthPanel && entry.SetDepthOnShow == isOnShow)
                ApplyCustomDepth(entry);
}

// Works in two directions. With ChangeSelfPanelDepth the entry's own panel is placed relative to a
// panel of another dialog; otherwise that other panel is placed relative to the own one. Each
// target that cannot be found is logged and leaves both depths alone.
void ZoDlgPanel::ApplyCustomDepth(const DlgPanelSetting::CustomDepthPanelSetting& entry)
{
    constexpr char FAILED[] = "ChangeCustomDepthPanelsDepth ";
    const bool movesOwn = entry.ChangeSelfPanelDepth;
    const char* const which = movesOwn ? "" : " new";
    engine::UIPanel& own = *entry.CustomDepthPanel;
    // Without a target dialog the own panel can still be placed, relative to its CustomDepthType.
    // The other direction has nothing to move and is logged.
    if (entry.TargetDlgPanelName.empty())
        return movesOwn ? own.depth(OffsetDepth(static_cast<int>(entry.CustomDepthType), entry.DepthOffset))
                        : ZoLogMan::LogError({FAILED, "customDepthNode.TargetDlgPanelName is empty:", mPanelName});

    const ZoDlgPanel* const dialog = UIManager::Instance().GetDlgPanel(entry.TargetDlgPanelName);
    if (!dialog)
        return ZoLogMan::LogError({FAILED, "SrcDialog == null", which, ":", entry.TargetDlgPanelName});
    std::string path = entry.TargetUIPanelPath;
    // Paths may be written with either slash: "Top\Bar" is searched as "Top/Bar".
    std::ranges::replace(path, '\\', '/');
    const Transform* const place = dialog->FindChild(path);
    if (!place)
        return ZoLogMan::LogError({FAILED, "targetDialogPanel == null", which, ":", entry.TargetUIPanelPath});
    engine::UIPanel* const other = place->Get<engine::UIPanel>();
    if (!other)
        return ZoLogMan::LogError({FAILED, "targetDialogUIPanel == null", which});
    // With the own panel at 30 and the other at 50, the first branch counts the offset from 50 and
    // moves the own panel; the second counts it from 30 and moves the other.
    if (movesOwn)
        own.depth(OffsetDepth(other->depth(), entry.DepthOffset));
    else
        other->depth(OffsetDepth(own.depth(), entry.DepthOffset));
}

void ZoDlgPanel::ChangeCustomDepthPanelsDepth()
{
    HOOK_VOID(this);
    SetCustomDepthPanelsDepth(false);
}

void ZoDlgPanel::SetCameraLayer(DlgCamLayer cameraLayer)
{
    HOOK_OVER_VOID(ZoDlgChild::SetCameraLayer(cameraLayer), this, cameraLayer);
    // The base makes the same test but returns silently. Without it here, the sub-dialogs would be
    // asked again for an unchanged layer.
    if (IsSameCameraLayer(cameraLayer))
        return;
    ZoDlgChild::SetCameraLayer(cameraLayer);
    // Runs over a copy, since each reset reaches a script that may add or remove sub-dialogs.
    // Entries that are panels themselves choose their own camera.
    for (const engine::Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        if (!dlg->IsPanel())
            dlg->ResetCameraLayer();
}

void ZoDlgPanel::ResetCameraLayer()
{
    HOOK_OVER_VOID(ZoDlgChild::ResetCameraLayer(), this);
    // A panel does not ask its script as a sub-dialog does, but returns to a fixed layer. Its
    // sub-dialogs are reset only if that changes something.
    SetCameraLayer(DlgCamLayer::UI_2D);
}

// Its two kinds

void ZoDlg3DPanel::ResetCameraLayer()
{
    HOOK_OVER_VOID(ZoDlgPanel::ResetCameraLayer(), this);
    SetCameraLayer(DlgCamLayer::UI_3D);
}

// The anchor keeps the target it has; DlgRoot is not asked to set one as it is for other panels.
void ZoDlg3DPanel::SetUIAnchorTarget(engine::UIAnchor* anchor)
{
    HOOK_OVER_VOID(ZoDlgPanel::SetUIAnchorTarget(anchor), this, anchor);
}

bool ZoDlgResourcePanel::Show()
{
    HOOK_OVER(ZoDlgPanel::Show(), this);
    // Only the node is switched on. ActiveShow is passed by, and with it the exclusion rules, the
    // show events and CallOnShow. A closed panel stays off, and the result says so.
    if (!mIsClosed)
        ActiveObj(true);
    return !mIsClosed;
}

void ZoDlgResourcePanel::Hide()
{
    HOOK_OVER_VOID(ZoDlgPanel::Hide(), this);
    // Just as in Show, no hide event is raised here and no rejected dialog is recovered.
    ActiveObj(false);
}

void ZoDlgResourcePanel::HandleOnShowInCreate()
{
    HOOK_OVER_VOID(ZoDlgPanel::HandleOnShowInCreate(), this);
    // Reaches past ZoDlgChild, which leaves this step out, to the version of ZoDlgInitBase.
    ZoDlgInitBase::HandleOnShowInCreate();
}
