/*
 * Turns the phases of an update into what the player sees. The overridden steps write notices,
 * versions, the stage and the message box into one shared record, which Tick hands to the dialog
 * before the base updater runs. An answer in the message box comes back through a delegate in the
 * record and either lets the update go on or calls GiveUp. OnEndUpdate closes the dialog and drops
 * the record, and later writes go to a throwaway one.
 */
#include "update/zoupdatewithdialog.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/services/text.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "script/hotfix.h"
#include "update/dialogs/dlgupdatebase.h"
#include "update/zoupdateutil.h"

using engine::Ref;

namespace
{

constexpr std::int32_t DOWNLOADS_SIDE_BY_SIDE = 5;

// The value is not read; the constant exists so that the call runs during static initialisation.
const bool enteredUpdateWithDialog = script::HotFix::EnterSharedOverrides(typeid(ZoUpdateWithDialog));

} // namespace

ZoUpdateWithDialog::ZoUpdateWithDialog(UPDATE_PROCESS_TYPE type, const UpdaterFiles& files, Ref<InfoParam> info,
                                       UpdateSession lastSession)
    : ZoUpdateBase(type, files, DOWNLOADS_SIDE_BY_SIDE), mDlgInfoParam(std::move(info)), mLastSession(lastSession)
{
    // The info argument has been moved from by now, so the member must be used, and it must not be
    // null. The labels are looked up only here and do not follow a later change of language.
    mDlgInfoParam->ButtonOK = TextOf("ButtonOK");
    mDlgInfoParam->ButtonYes = TextOf("ButtonYes");
    mDlgInfoParam->ButtonNO = TextOf("ButtonNO");
    mDlgInfoParam->ButtonCancel = TextOf("ButtonCancel");
    mDlgInfoParam->ButtonOKCenter = TextOf("ButtonOKCenter");
}

// Defined here because the header only declares DlgUpdateBase, while in this file the type is
// complete.
ZoUpdateWithDialog::~ZoUpdateWithDialog() = default;

Ref<InfoParam> ZoUpdateWithDialog::Info() const
{
    // Callers can write without a null check even after the end. Each call then makes another
    // record, so a method that writes several fields that belong together should keep one Ref.
    return mDlgInfoParam ? mDlgInfoParam : engine::Make<InfoParam>();
}

std::string ZoUpdateWithDialog::TextOf(const std::string& key)
{
    return ZoUpdateUtil::GetText(key).value_or("");
}

void ZoUpdateWithDialog::StartBehindDialog()
{
    const Ref<DlgUpdateBase> dialog = mUpdateDialog;
    // Without a picture to wait for, the dialog shows and the update starts at once. Otherwise the
    // dialog stays hidden, and the callback first starts the update and then shows it.
    const bool waitsForPicture = ZoEngineUtil::IsShowReviewBackground();
    dialog->Show(!waitsForPicture);
    if (!waitsForPicture)
        return StartOrLog();
    dialog->SetTextureForMultiPackageInReview(
        [self = Ref(this)]
        {
            self->StartOrLog();
            // Starting can already have ended the update, and OnEndUpdate empties this member, so
            // it is checked again.
            if (self->mUpdateDialog)
                self->mUpdateDialog->Show(true);
        });
}

void ZoUpdateWithDialog::StartOrLog()
{
    if (!RealStartUpdate())
        ZoLogMan::LogError("Update Start Error!");
}

void ZoUpdateWithDialog::Tick(std::uint32_t milliseconds)
{
    HOOK_OVER_VOID(ZoUpdateBase::Tick(milliseconds), this, milliseconds);
    // A tick may end the update and with it drop the last outside reference; this one keeps the
    // object alive until the method returns.
    const Ref<ZoUpdateWithDialog> keep = this;
    if (mUpdateDialog && mDlgInfoParam)
        Ref(mUpdateDialog)->SetInfoParam(Info());
    ZoUpdateBase::Tick(milliseconds);
}

void ZoUpdateWithDialog::OnEndUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::OnEndUpdate(), this);
    ZoUpdateBase::OnEndUpdate();
    // The member is emptied before Close runs, so a call that comes back from Close finds no
    // dialog and cannot close it twice.
    if (const Ref<DlgUpdateBase> dialog = std::exchange(mUpdateDialog, nullptr))
        dialog->Close();
    mDlgInfoParam = nullptr;
}

// What each phase shows

void ZoUpdateWithDialog::SetLoadVersionState()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetLoadVersionState(), this);
    Info()->CenterNotice = TextOf("LINK_SERVER");
    ZoUpdateBase::SetLoadVersionState();
}

void ZoUpdateWithDialog::OnCheckedDonotNeedUpdate()
{
    HOOK_VOID(this);
    // With nothing to download the record jumps straight to the last stage, which makes the dialog
    // lead on.
    Info()->Session = mLastSession;
}

void ZoUpdateWithDialog::SetNoWifiAskState()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetNoWifiAskState(), this);
    const Ref<InfoParam> info = Info();
    info->CenterNotice.clear();
    info->Session = UpdateSession::DownLoading;
    info->LocalVersionInfo.InitWithAssetVersionAndDefaultGameID(*GetLocalAssetVersion(), Platform::GameID);
    info->ServerVersionInfo.InitWithAssetVersionAndDefaultGameID(*GetServerAssetVersion(), Platform::GameID);
    ZoUpdateBase::SetNoWifiAskState();
}

void ZoUpdateWithDialog::SetLoadBundleState()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetLoadBundleState(), this);
    // The base class goes first and the record is cleared after it, so no earlier question or
    // notice stays on the screen during the download.
    ZoUpdateBase::SetLoadBundleState();
    const Ref<InfoParam> info = Info();
    info->MessageType = UPDATE_MESSAGE_TYPE::UPDATE_NONE;
    info->ShowMessage = false;
    info->CenterNotice.clear();
}

void ZoUpdateWithDialog::OnSetLoadBundleState()
{
    HOOK_VOID(this);
    // Takes away the poor network notice that TryNextDownloadURLCallback may have left.
    Info()->BottomNotice.clear();
}

void ZoUpdateWithDialog::TryNextDownloadURLCallback()
{
    HOOK_OVER_VOID(ZoUpdateBase::TryNextDownloadURLCallback(), this);
    Info()->BottomNotice = TextOf("UPDATE_POOR_NETWORK");
}

void ZoUpdateWithDialog::SetDownloadBundleEnd()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetDownloadBundleEnd(), this);
    // From here on the screen shows the server's version as the installed one.
    Info()->LocalVersionInfo.InitWithAssetVersion(*GetServerAssetVersion());
    ZoUpdateBase::SetDownloadBundleEnd();
}

void ZoUpdateWithDialog::SetUpdateInfo()
{
    HOOK_VOID(this);
    // There are three outcomes. ERR_OK only moves on to the last stage, ERR_SERVER_INVALID moves
    // on and also shows an error, and any other error shows the message without moving on.
    if (mUpdateError == UPDATE_ERR::ERR_OK || mUpdateError == UPDATE_ERR::ERR_SERVER_INVALID)
    {
        Info()->Session = mLastSession;
        Info()->CenterNotice = TextOf("INIT_RESOURCES");
        SetUpdateTotalSize(0);
    }
    if (mUpdateError != UPDATE_ERR::ERR_OK)
        ShowError("ERR_UPDATE_HINT", engine::EnumName(mUpdateError));
}

void ZoUpdateWithDialog::SetDataBreakPoint(const std::string& key, const std::string& data)
{
    HOOK_OVER_VOID(ZoUpdateBase::SetDataBreakPoint(key, data), this, key, data);
    if (!ZoEngineUtil::IsInReview())
        return;
    Info()->BreakPointKey = key;
    Info()->BreakPointData = data;
}

// The message box

void ZoUpdateWithDialog::ShowMemeryErr()
{
    HOOK_VOID(this);
    ShowError("ERR_MEMERY_TITLE", "ERR_MEMERY");
}

void ZoUpdateWithDialog::ShowNetworkErr()
{
    HOOK_VOID(this);
    ShowError("ERR_MEMERY_TITLE", "ERR_NET_NOT_REACHABLE");
}

void ZoUpdateWithDialog::ShowError(const std::string& titleKey, const std::string& textKey)
{
    SetMessageBoxInfo(titleKey, TextOf(textKey), UPDATE_MESSAGE_TYPE::UPDATE_ERROR, MsgBoxTypes::MB_STYLE::OK,
                      "ERR_EMOTION", &ZoUpdateWithDialog::OnClickErrMessage);
}

void ZoUpdateWithDialog::OnSetNoWifiAskState()
{
    HOOK_VOID(this);
    // For 20,971,520 bytes the size reads "20.0MB" and is put into the text of the question.
    const std::string size = ZoUpdateUtil::GetSizeString(GetToUpdateSize(), true);
    SetMessageBoxInfo("UPDATE_TITLE", engine::Format(TextOf("UPDATE_MESSAGE"), {size}),
                      UPDATE_MESSAGE_TYPE::UPDATE_HINT, MsgBoxTypes::MB_STYLE::OK_CANCEL, "UPDATE_EMOTION",
                      &ZoUpdateWithDialog::OnClickNoneWifiUpdate);
}

void ZoUpdateWithDialog::SetMessageBoxInfo(const std::string& titleKey, const std::string& message,
                                           UPDATE_MESSAGE_TYPE type, MsgBoxTypes::MB_STYLE style,
                                           const std::string& emotionKey, void (ZoUpdateWithDialog::*answer)(MB_BUTTON))
{
    // The title and the emotion come as keys, but the message comes as finished text, because the
    // Wi-Fi question has a size filled in.
    const Ref<InfoParam> info = Info();
    info->ShowMessage = true;
    info->MessageTitle = TextOf(titleKey);
    info->MessageTest = message;
    info->MStyle = static_cast<std::int32_t>(style);
    info->MessageType = type;
    if (const std::optional<std::string> emotion = ZoUpdateUtil::GetText(emotionKey))
    {
        // The pieces are views into the emotion text, which ends with this block, so they are
        // copied into strings. A missing key leaves the frames as they were.
        const std::vector<std::string_view> frames = engine::Split(*emotion, ';', true);
        info->Info1 = std::vector<std::string>(frames.begin(), frames.end());
    }
    // The updater holds the record, the record holds this delegate, and the delegate holds the
    // updater. OnEndUpdate breaks that circle by dropping the record, so an updater that never
    // ends is never freed.
    info->Delegate = [self = Ref(this), answer](MB_BUTTON button, const std::any&, const std::any&, const std::any&)
    {
        // The answer may end the update and destroy this delegate while it runs, so a second
        // reference is held outside the captures. A click that arrives after the end is ignored.
        if (const Ref<ZoUpdateWithDialog> keep = self; !keep->HasEnded())
            (*keep.*answer)(button);
    };
}

void ZoUpdateWithDialog::OnClickErrMessage(MB_BUTTON button)
{
    HOOK_VOID(this, button);
    GiveUp();
}

void ZoUpdateWithDialog::OnClickNoneWifiUpdate(MB_BUTTON button)
{
    HOOK_VOID(this, button);
    SetIsUpdateOnNoneWifi(button == MB_BUTTON::OK);
    // This method is public and can be called without the delegate's check, and passing on the
    // answer may itself end the update. Hence the test before giving up.
    if (button == MB_BUTTON::CANCLE && !HasEnded())
        GiveUp();
}
