// How the open dialogs stand to each other.
#include "ui/dialog/uimanager.h"

#include "ui/dialog/rules/uirejectman.h"

using engine::Ref;

namespace
{

// Being registered proves neither: a hidden dialog keeps its place in the registry.
bool IsOpenAndShown(const ZoDlgPanel& panel)
{
    return !panel.IsClosed() && panel.IsShow();
}

} // namespace

// Layers, depths and the focus

bool UIManager::ContainsLayerBut(DlgCamLayer layer, const ZoDlgPanel* dlgBut) const
{
    HOOK(this, layer, dlgBut);
    // Those has already dropped null entries and dialogs without a node. With a null dlgBut no
    // dialog is left out.
    return !mDialogs
                .Those([&](ZoDlgPanel& panel)
                       { return &panel != dlgBut && IsOpenAndShown(panel) && panel.ContainsLayer(layer); })
                .empty();
}

bool UIManager::Exist3DDialog(const ZoDlgPanel* butPanel) const
{
    HOOK(this, butPanel);
    return ContainsLayerBut(DlgCamLayer::UI_3D, butPanel);
}

void UIManager::ResetAllLayer()
{
    HOOK_VOID(this);
    // All returns a list of its own, so the loop does not walk the registry itself while the
    // dialogs are at work.
    for (const Ref<ZoDlgPanel>& panel : mDialogs.All())
        panel->ResetCameraLayer();
}

UIManager::Panels UIManager::GetHigherShowPanelsByDepth(UIDepthType depth) const
{
    HOOK(this, depth);
    // The band asked for counts as well: Top (1000) finds dialogs in Top and Top1, but none in
    // Default.
    return mDialogs.Those([depth](const ZoDlgPanel& panel)
                          { return IsOpenAndShown(panel) && panel.PanelDepth() >= depth; });
}

UIManager::Panels UIManager::GetShowPanelsByDepth(UIDepthType depth) const
{
    HOOK(this, depth);
    return mDialogs.Those([depth](const ZoDlgPanel& panel)
                          { return IsOpenAndShown(panel) && panel.PanelDepth() == depth; });
}

void UIManager::FocusPanel(ZoDlgPanel* panel)
{
    HOOK_VOID(this, panel);
    // A dialog without a background takes no part in the focus, so its coming or going changes
    // nothing.
    if (!panel || !panel->WithBackground())
        return;
    // Hidden dialogs are listed too, because they must lose the focus below even though they
    // cannot win it.
    const Panels candidates = mDialogs.Those([](const ZoDlgPanel& other) { return other.WithBackground(); });
    ZoDlgPanel* top = nullptr;
    // Only a greater depth replaces the leader, so among equals the one entered first wins: depths
    // 5, 9, 9 give the first 9. The start value means that a dialog must lie above -1 to be
    // chosen. If none qualifies, top stays null and all candidates lose the focus.
    for (const Ref<ZoDlgPanel>& other : candidates)
        if (IsOpenAndShown(*other) && other->IsShowInHierarchy() &&
            other->UIPanelDepth() > (top ? top->UIPanelDepth() : -1))
            top = other;
    // The others give up the focus before the top one gets it, so that two do not hold it at once.
    for (const Ref<ZoDlgPanel>& other : candidates)
        if (other.Get() != top)
            other->Focus(false);
    if (panel != top)
        panel->Focus(false); // one that closes is registered no more
    if (top && top->IsOnFocus())
        top->HideOtherBackgrounds(); // one below it may have come back with its own
    else if (top)
        top->Focus(true);
}

std::string UIManager::GetFocusPanelName() const
{
    HOOK(this);
    std::string names;
    // The names are joined without a separator, and the text is empty when no dialog has the
    // focus.
    for (const Ref<ZoDlgPanel>& panel : mDialogs.All())
        if (panel->IsOnFocus())
            names += panel->PanelName();
    return names;
}

ZoDlgPanel* UIManager::FindPanelByTransform(const engine::Transform* trans) const
{
    HOOK(this, trans);
    for (const Ref<ZoDlgPanel>& panel : GetAllShownPanels())
        if (panel->IsChild(trans))
            return panel;
    return nullptr;
}

bool UIManager::ExistDlgBackground() const
{
    HOOK(this);
    return std::ranges::any_of(GetAllShownPanels(), [](const auto& panel) { return panel->WithBackground(); });
}

// The exclusion rules

bool UIManager::CanShow(ZoDlgChild* dlgBase, bool isRecover)
{
    HOOK(this, dlgBase, isRecover);
    if (!dlgBase)
        return false;
    // Without a parent panel the rules cannot be asked, so the answer is no, and unlike for a null
    // dialog it is logged.
    if (!dlgBase->ParentPanel())
    {
        ZoLogMan::LogError({"CanShow Error, dlgBase.ParentPanel == null, dlgBase == ", dlgBase->name()});
        return false;
    }
    std::optional<UIRejectInfo> blocking;
    // A child whose parent panel is hidden passes without a look at the rules. Otherwise the rules
    // decide, and when they refuse they can leave in blocking what stood in the way.
    if ((!dlgBase->IsPanel() && !dlgBase->IsParentPanelShow()) || mRejectMan->CanShow(isRecover, dlgBase, blocking))
        return true;
    // This makes the question more than a query: each refusal is handed on to be noted, so ask
    // only when the dialog is really meant to show.
    mRejectMan->AddRejectInfo(blocking);
    return false;
}

void UIManager::Reject(ZoDlgChild* dlgBase)
{
    HOOK_VOID(this, dlgBase);
    mRejectMan->Reject(dlgBase);
}

void UIManager::RecoverReject(ZoDlgChild* dlgBase)
{
    HOOK_VOID(this, dlgBase);
    mRejectMan->Recover(dlgBase);
}

bool UIManager::CanShowBackgroundUI(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    return mRejectMan->CanShowBackgroundUI(dlgName);
}

bool UIManager::CanDisableGameCam(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    return mRejectMan->CanDisableGameCam(dlgName);
}
