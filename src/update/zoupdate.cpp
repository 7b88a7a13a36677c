/*
 * Runs the update at the start of the game with one shared updater, then uses it to show the
 * progress of loading bundles, assets and scripts. Get makes the updater on demand and OnEndUpdate
 * drops it, so the same static reference also tells whether the update has ended. The overrides
 * add session states, reports and a second version comparison to the phases that ZoUpdateBase
 * drives. The loading callbacks hand percentages, texts and stages to ShowLoadPercent and Info.
 */
#include "update/zoupdate.h"

#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "engine/core/type.h"
#include "foundation/zoenginefileutil.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "platform/platform.h"
#include "platform/zoplumetengine.h"
#include "update/dialogs/dlgupdate.h"
#include "update/versions/zoupdateversionman.h"
#include "update/zoupdateingame.h"
#include "update/zoupdateregion.h"
#include "update/zoupdateutil.h"

using engine::Ref;

namespace
{

// The paths are given as functions, which ZoUpdateBase calls each time it needs one. Only the name
// on the server is a fixed value.
constexpr UpdaterFiles UPDATE_FILES{.directory = &ZoEngineFileUtil::UPDATE_DIRECTORY,
                                    .progress = &ZoUpdateUtil::UPDATE_PROGRESS_FILE,
                                    .localVersion = &ZoUpdateUtil::UPDATE_LOCAL_VERSION_FILE,
                                    .serverVersion = &ZoUpdateUtil::UPDATE_TMP_FILE,
                                    .nameOnServer = ZoUpdateUtil::VersionName};

} // namespace

Ref<ZoUpdate> ZoUpdate::mInstance;

ZoUpdate::ZoUpdate()
    : ZoUpdateWithDialog(UPDATE_PROCESS_TYPE::UPDATE, UPDATE_FILES, engine::Make<InfoParam>(), UpdateSession::ToLogin)
{
}

Ref<ZoUpdate> ZoUpdate::Get()
{
    HOOK();
    if (!mInstance)
    {
        // A failure to create the folder isn't lost here: RealStartUpdate creates it again and
        // turns a failure into ERR_CANNOT_ACCESS.
        mInstance = engine::Make<ZoUpdate>();
        mInstance->CreateUpdateDirectory();
    }
    return mInstance;
}

bool ZoUpdate::IsEndUpdate()
{
    HOOK();
    return !mInstance;
}

void ZoUpdate::EndIfHandedOver()
{
    if (mInstance && mInstance->mUpdateDialog.Identity() && mInstance->mUpdateDialog->HasHandedOver())
        mInstance->EndUpdate();
}

DlgUpdate* ZoUpdate::UpdateDialog() const
{
    return static_cast<DlgUpdate*>(mUpdateDialog.Get());
}

ZoUpdateVersionMan& ZoUpdate::UpdateVersionMan() const
{
    // The cast holds because the constructor passes UPDATE_PROCESS_TYPE::UPDATE, for which
    // CreateCheckVersionMan makes a ZoUpdateVersionMan. The two must change together.
    return static_cast<ZoUpdateVersionMan&>(*mCheckVersionMan);
}

// The update

void ZoUpdate::PrepareResourceOnStartLogo()
{
    HOOK_VOID(this);
    // The region is null once the update has ended, since OnEndUpdate takes it out.
    if (const Ref<ZoUpdateRegionBase> region = GetRegion())
        region->PrepareResourceOnStartLogo();
}

Ref<DlgUpdate> ZoUpdate::OpenDialog()
{
    // An open dialog is used again, and an updater that has ended makes no new one. Callers must
    // therefore expect null.
    if (!mUpdateDialog && !HasEnded())
        mUpdateDialog = ZoDlgPanel::CreateFromResource<DlgUpdate>(DlgUpdate::LAYOUT);
    return UpdateDialog();
}

void ZoUpdate::StartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::StartUpdate(), this);
    if (!OpenDialog())
        return;
    ZoEngineUtil::KalmireBISubmitData("rv_mainpage", "ACTIVATION");
    ZoPlumetEngine::instance().TrackEvent("rv_loadingpage_init");
    if (mUpdateDialog) // a script may have ended it meanwhile
        StartBehindDialog();
}

bool ZoUpdate::CheckSkipUpdate()
{
    HOOK_OVER(ZoUpdateBase::CheckSkipUpdate(), this);
    // On true, RealStartUpdate stops before the state becomes STATE_INITED, so Tick does nothing
    // in this run. The session and the progress are therefore moved on to the loading stage here.
    if (!Platform::SkipUpdate && !ZoEngineUtil::IsDravikChannel())
        return false;
    ZoLogMan::LogMsg({"ZoUpdate--CheckSkipUpdate true Platform.SkipUpdate: ", Platform::SkipUpdate,
                      " gameid: ", engine::EnumName(Platform::GameID)});
    Info()->Session = UpdateSession::ToLogin;
    SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS::CUSTOM_LOAD_BEGIN);
    return true;
}

void ZoUpdate::OnStartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::OnStartUpdate(), this);
    Info()->Session = UpdateSession::Connecting;
    SetDataBreakPoint("START_UPDATE", "");
}

bool ZoUpdate::IsNeedCheckUpdate()
{
    HOOK_OVER(ZoUpdateBase::IsNeedCheckUpdate(), this);
    // On false, Tick leaves the state at STATE_INITED, and IsCheckLeftOut then reports that no
    // check was made.
    if (!ZoEngineUtil::IsInReview())
        return true;
    Info()->Session = UpdateSession::ToLogin;
    SetDataBreakPoint("GAME_NOT_UPDATE_INREVIEW", "");
    return false;
}

/// A device that is ahead of the server stays so. What it has lost still stands on the server, under its own version.
bool ZoUpdate::CheckVersionAccordingToServerVersion()
{
    HOOK_OVER(ZoUpdateBase::CheckVersionAccordingToServerVersion(), this);
    if (ZoUpdateBase::CheckVersionAccordingToServerVersion())
        return true;
    // The base gives false both for an error and for nothing to fetch, and only the second goes on
    // here. The installed list is then loaded in the server's place and compared again, to find
    // files that the device should have. Afterwards ServerVersion() holds the installed list, not
    // the server's.
    return mUpdateError == UPDATE_ERR::ERR_OK &&
           mCheckVersionMan->LoadServerVersionAccordingToFilePath(GetUpdateLocalVersionFile()) &&
           mCheckVersionMan->CalcVersionDiff(mUpdateProcessType);
}

void ZoUpdate::SetUpdateFinishedState()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetUpdateFinishedState(), this);
    ZoUpdateBase::SetUpdateFinishedState();
    // The dictionary is handed over here, before OnEndUpdate resets the version manager it comes
    // from.
    ZoLanguage::MultiLanguageDict = UpdateVersionMan().MultiLanguageDict;
}

void ZoUpdate::GiveUp()
{
    if (ZoMainFrame* const frame = ZoMainFrame::Get())
        frame->StartUpdateBeforeGame();
    EndUpdate();
}

void ZoUpdate::OnEndUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::OnEndUpdate(), this);
    // The items for the in-game update must be handed over before the base classes end, because
    // ZoUpdateBase resets the version manager that holds them.
    ZoUpdateInGame::Get()->AddToUpdateInGame(UpdateVersionMan().CanUpdateInGameAssetItems);
    ZoUpdateWithDialog::OnEndUpdate();
    // The constructor is public, so an updater that isn't the shared one must leave the shared one
    // alone. If this drops the last reference, the one held by EndUpdate still keeps the object
    // alive until it returns.
    if (mInstance == this)
        mInstance = nullptr;
}

// The start of the game

void ZoUpdate::LoadDepBundleCallback(std::int32_t current, std::int32_t all)
{
    HOOK_VOID(this, current, all);
    ShowLoadPercent(current, all);
    Info()->SetProgressState(CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_DEP_BUNDLE);
    Info()->ShowText = TextOf("LOAD_DEP_BUNDLE");
}

void ZoUpdate::LoadNoDepBundleCallback(std::int32_t current, std::int32_t all)
{
    HOOK_VOID(this, current, all);
    // No stage is set here, so the percentage counts within the stage that was set last.
    ShowLoadPercent(current, all);
    Info()->ShowText = TextOf("LOAD_NO_DEP_BUNDLE");
}

/// Shows how many assets are loaded. The percentage is set before the stage: with the last percentage of the stage
/// before, the total bar would jump to this stage's end and back.
void ZoUpdate::LoadDependAssetCallback(std::int32_t current, std::int32_t all)
{
    HOOK_VOID(this, current, all);
    Info()->ShowText = TextOf("LOAD_ASSET1");
    ShowLoadPercent(current, all);
    Info()->SetProgressState(CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_ASSET);
    // The last asset moves the display on to the scripts: 39 of 40 stays in this stage, 40 of 40
    // leaves it, and so does 0 of 0. The text set above is then replaced.
    if (current == all)
        SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS::CUSTOM_LOAD_BEGIN);
}

void ZoUpdate::SetLoadGameProgerss(CUSTOM_LOAD_PROGERSS progress)
{
    HOOK_VOID(progress);
    // The local reference keeps the updater alive through the calls below, even if one of them
    // ends it.
    const Ref<ZoUpdate> updater = mInstance;
    if (!updater)
        return;
    // The enumerator's number is the percentage and its name is the key of the text, so changing
    // either changes what is shown. A value of 100 selects CUSTOM_LOAD_COUNT, any other value
    // CUSTOM_LOAD_LUA.
    const auto percent = static_cast<std::int32_t>(progress);
    updater->ShowLoadPercent(percent, 100);
    updater->Info()->ShowText = TextOf(engine::EnumName(progress));
    updater->Info()->SetProgressState(percent == 100 ? CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_COUNT
                                                     : CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_LUA);
}

void ZoUpdate::RefreshDlgUpdateChannelText()
{
    HOOK_VOID(this);
    if (const Ref<DlgUpdate> dialog = UpdateDialog())
        dialog->RefreshDlgUpdateChannelText();
}

void ZoUpdate::ShowInitResErr()
{
    HOOK_VOID(this);
    ShowInitError("ERR_INIT_RES");
}

void ZoUpdate::ShowInitGameErr()
{
    HOOK_VOID(this);
    ShowInitError("ERR_INIT_GAME");
}

/// Shows an error of the game's start. Before that, the scripts may have ended the updater that had the dialog.
void ZoUpdate::ShowInitError(const std::string& textKey)
{
    // After the update has ended there is no dialog to bring up, but the error still goes to
    // ShowError.
    if (const Ref<DlgUpdate> dialog = OpenDialog())
        dialog->Show(true);
    ShowError("ERR_HINT", textKey);
}
