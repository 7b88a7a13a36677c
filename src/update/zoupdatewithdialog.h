#pragma once

#include "update/dialogs/infoparam.h"
#include "update/zoupdatebase.h"

class DlgUpdateBase;

/// An updater that the player waits for. It writes what there is to see into a record, which its dialog reads once a
/// frame; the dialog hands over to the next step when the record reaches the last stage.
class ZoUpdateWithDialog : public ZoUpdateBase
{
public:
    using MB_BUTTON = MsgBoxTypes::MB_BUTTON;

    engine::Ref<InfoParam> mDlgInfoParam; // none once it has ended

    ~ZoUpdateWithDialog() override;

    void Tick(std::uint32_t milliseconds) override;
    void OnClickNoneWifiUpdate(MB_BUTTON button);

protected:
    ZoUpdateWithDialog(UPDATE_PROCESS_TYPE type, const UpdaterFiles& files, engine::Ref<InfoParam> info,
                       UpdateSession lastSession);

    /// The record; one that nobody reads when there is none any more.
    engine::Ref<InfoParam> Info() const;
    /// An update text; empty for a missing one.
    static std::string TextOf(const std::string& key);
    /// Shows the dialog and starts, once the dialog has its picture.
    void StartBehindDialog();

    void ShowError(const std::string& titleKey, const std::string& textKey);
    /// The player has read an error, or refused the download.
    virtual void GiveUp() = 0;

    void SetUpdateInfo() override;
    void ShowMemeryErr() override;
    void ShowNetworkErr() override;
    void SetDataBreakPoint(const std::string& key, const std::string& data) override;
    void SetLoadVersionState() override;
    void OnCheckedDonotNeedUpdate() override;
    void SetNoWifiAskState() override;
    void OnSetNoWifiAskState() override;
    void SetLoadBundleState() override;
    void OnSetLoadBundleState() override;
    void TryNextDownloadURLCallback() override;
    void SetDownloadBundleEnd() override;
    void OnEndUpdate() override;

    engine::Ref<DlgUpdateBase> mUpdateDialog;

private:
    void StartOrLog();
    void SetMessageBoxInfo(const std::string& titleKey, const std::string& message, UPDATE_MESSAGE_TYPE type,
                           MsgBoxTypes::MB_STYLE style, const std::string& emotionKey,
                           void (ZoUpdateWithDialog::*answer)(MB_BUTTON));
    void OnClickErrMessage(MB_BUTTON button);

    const UpdateSession mLastSession;
};
