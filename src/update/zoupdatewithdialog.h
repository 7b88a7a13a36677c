#pragma once

#include "update/dialogs/infoparam.h"
#include "update/zoupdatebase.h"

class DlgUpdateBase;

/// An updater for which the player waits. It writes everything that is to be shown into a record, and its dialog reads
/// that once a frame. When the record reaches the last stage, the dialog leads on to the next step.
class ZoUpdateWithDialog : public ZoUpdateBase
{
public:
    using MB_BUTTON = MsgBoxTypes::MB_BUTTON;

    engine::Ref<InfoParam> mDlgInfoParam; // null once it has ended

    ~ZoUpdateWithDialog() override;

    void Tick(std::uint32_t milliseconds) override;
    /// Takes the player's answer to the question whether a mobile network may be used.
    void OnClickNoneWifiUpdate(MB_BUTTON button);

protected:
    ZoUpdateWithDialog(UPDATE_PROCESS_TYPE type, const UpdaterFiles& files, engine::Ref<InfoParam> info,
                       UpdateSession lastSession);

    /// The record. When there is none any more, it gives a new one that nobody reads.
    engine::Ref<InfoParam> Info() const;
    /// A text of the update screens; empty for a missing key.
    static std::string TextOf(const std::string& key);
    /// Shows the dialog, and starts the update once the dialog has its picture.
    void StartBehindDialog();

    void ShowError(const std::string& titleKey, const std::string& textKey);
    /// Called when the player has read an error, or has refused the download.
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
