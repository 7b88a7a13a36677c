#pragma once

#include "ui/dialog/panel/zodlgpanel.h"
#include "ui/dialog/rules/uirejectconf.h"

class UIManager;

/// A dialog that the rules keep off the screen.
struct UIRejectInfo
{
    std::string rejectedDlgName;
    bool needRecover = true; // else it is closed when it could come back
    engine::Ref<ZoDlgChild> rejectedDlg, fromDlg;
    bool toDelete = false;

    /// Whether the other may take its place. A further instance of an open dialog has the same name, and waits too.
    bool IsFor(const UIRejectInfo& other) const
    {
        return rejectedDlgName == other.rejectedDlgName &&
               (rejectedDlg == other.rejectedDlg || rejectedDlg->IsClosed());
    }
};

/// Applies the exclusion rules. What they hide or refuse waits, and comes back in the late step of the frame in which
/// its way is free.
class UIRejectMan
{
public:
    using Blocking = std::optional<UIRejectInfo>;

    static constexpr char DLG_SEPARATOR = '/';

    struct ParseDlgResult
    {
        std::string dlgName, panelName, baseDlgName;
        bool isPanel = true;
    };

    explicit UIRejectMan(UIManager& manager) : mManager(manager) {}

    /// Takes the exclusion rules. Without them every dialog may show.
    void InitData(UIRejectConf* rejectConf);
    /// Whether the rules let a dialog show. If not, `rejectInfo` tells what is in the way, where a rule can be named.
    bool CanShow(bool isRecover, ZoDlgChild* dlgBase, Blocking& rejectInfo);
    void AddRejectInfo(const Blocking& rejectInfo);
    /// To be called when a dialog has been shown: hides what it excludes.
    void Reject(ZoDlgChild* dlgBase);
    /// To be called when a dialog has been hidden: what it kept off the screen may come back in the late step.
    void Recover(ZoDlgChild* dlgBase);
    void LateUpdate();
    bool CanShowBackgroundUI(const std::string& dlgName) const;
    bool CanDisableGameCam(const std::string& dlgName) const;

    /// "Panel" or "Panel/Child"; empty for a dialog without a panel.
    static std::string GetRejectDlgName(const ZoDlgChild* dlgBase);
    static ParseDlgResult ParseDlgName(const std::string& dlgName);
    /// The dialog of that name, if it shows. A sub-dialog that asks finds the others of its own panel, also a hidden
    /// one.
    ZoDlgChild* GetShowDlg(const std::string& dlgName, const ZoDlgChild& asker) const;
    bool IsShow(const std::string& dlgName, const ZoDlgChild& asker) const;

private:
    using Entry = std::shared_ptr<UIRejectInfo>;
    using Names = UIRejectConf::Names;

    bool IsActivedOpenCanShow(const ZoDlgChild& dlg, const std::string& name);
    /// The first other full-screen dialog that shows.
    engine::Ref<ZoDlgPanel> CheckShownExceptRejectPanels(const ZoDlgChild& dlg, const std::string& name) const;
    bool HandleRejectCanShow(ZoDlgChild& dlg, const std::string& name, Blocking& rejectInfo) const;
    void IsRecoverOpenChildCanShow(const ZoDlgPanel& panel);
    UIRejectInfo GetExceptRejectInfo(ZoDlgChild& fromDlg, ZoDlgChild& dlg) const;
    Blocking GetRejectInfo(const std::string& fromName, ZoDlgChild& dlg) const;
    Entry RemoveFromToRecoverDlgs(const ZoDlgChild& dlg);

    void HandleExceptRejectDic(ZoDlgChild& dlg, const Names& exceptions);
    void HideOthers(ZoDlgChild& dlg, const Names& exceptions);
    void HandleRejectDic(ZoDlgChild& dlg, const std::vector<UIRejectConf::Rejected>& list);

    void RecoverDialogs();
    void RealRecover(ZoDlgChild& gone);
    void LetGo(ZoDlgChild& gone, UIRejectInfo& entry);
    bool CanRecover(const ZoDlgChild& gone, UIRejectInfo& entry);
    void RecoverDlg(const ZoDlgChild& gone, const UIRejectInfo& entry);

    static inline bool msDebug = true;

    UIManager& mManager;
    engine::Ref<UIRejectConf> mRejectConf;
    std::vector<Entry> mToRecoverDlgInfos; // newest first, one for a dialog
    ZoDlgPanel::Dialogs mToRecoverDialogs; // hidden since the last late step
    ZoDlgPanel::Dialogs mRecovered;        // brought back in this late step
    bool mIsRecovering = false;
};
