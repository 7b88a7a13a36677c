#pragma once

#include "foundation/config/zoxmlconfigbase.h"

#include <unordered_map>
#include <vector>

/// "UIRejectConf.xml": which dialogs may be on the screen together. It names a dialog "Panel" or "Panel/Child".
class UIRejectConf : public ZoXmlConfigBase
{
public:
    using Names = std::vector<std::string>;
    template <class T>
    using ByName = std::unordered_map<std::string, T>;

    struct Rejected
    {
        std::string rejectedDlgName;
        bool needRecover = true; // else it is closed when the other one goes
    };

    // Traces of the rules' work, and their formats.
    bool ShowDebug = false;
    std::string DebugMsgAddReject, DebugMsgCannotRecover, DebugMsgForceRecover, DebugMsgSucceedToRecover,
        DebugRemoveRecoverMsg, DebugRejectBeginMsg, DebugRecoverBeginMsg, DebugRecoverHideDlgMsg,
        DebugRecoverCloseDlgMsg;

    /// The full-screen dialogs, each with those that may stay beside it.
    ByName<Names> ExceptRejectDic;
    ByName<bool> ExceptRecoverDic, DisableGameCamDic, ShowBackgroundUIDic;
    /// Dialogs that come back even if the full-screen dialog that hid them says otherwise.
    Names MustRecoverDlgs;
    // By a dialog's name: the dialogs that it hides, and those that hide it.
    ByName<std::vector<Rejected>> RejectDic;
    ByName<Names> RejectReverseDic;

    /// Whether that full-screen dialog stays away while another one shows, instead of pushing it aside.
    bool NotShowIfOccupied(const std::string& dlgPanelName) const;
    bool CanShowBackgroundUI(const std::string& dlgName) const;
    bool CanDisableGameCam(const std::string& dlgName) const;

    void ParseData(const engine::XmlDocument& document) override;
    static std::string ParseDlgName(const engine::XmlElement& element);
    static void CheckDlgName(const std::string& dlgName);

private:
    static Names NamesOf(const std::vector<engine::XmlElement>& elements);
    void ParseDebug(const engine::XmlElement& debug);
    void ParseFullScreenDialog(const engine::XmlElement& item, const Names& constDlgs, const ByName<Names>& groups);
    void ParseRejectList(const engine::XmlElement& item);

    Names mFullScreenPanelNotShowIfOccupiedList;
};
