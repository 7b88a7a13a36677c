/*
 * Runs the update that comes before the start-up updater, as a single shared instance behind a
 * dialog. Get creates the instance and OnEndUpdate drops it, so IsEndUpdate only has to look
 * whether it is there. A start is skipped when CheckSkipUpdate finds a reason; otherwise
 * OnStartUpdate leads to the version check. A completed download leaves a finish mark, by which
 * later starts are skipped, and SetToUpdate hands over to the main frame.
 */
#include "update/zoupdatebeforegame.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "platform/platform.h"
#include "update/dialogs/dlgupdatebeforegame.h"
#include "update/updatefolders.h"
#include "update/zoupdateutil.h"

using engine::Ref;

namespace
{

constexpr UpdaterFiles BEFORE_GAME_FILES{.directory = &ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY,
                                         .progress = &ZoUpdateUtil::UPDATE_BEFOREGAME_PROGRESS_FILE,
                                         .localVersion = &ZoUpdateUtil::UPDATE_BEFOREGAME_LOCAL_VERSION_FILE,
                                         .serverVersion = &ZoUpdateUtil::UPDATE_BEFOREGAME_TMP_FILE,
                                         .nameOnServer = ZoUpdateUtil::SmallPackageVersionName};

} // namespace

Ref<ZoUpdateBeforeGame> ZoUpdateBeforeGame::mInstance;

ZoUpdateBeforeGame::ZoUpdateBeforeGame()
    : ZoUpdateWithDialog(UPDATE_PROCESS_TYPE::UPDATE_BEFORE_GAME, BEFORE_GAME_FILES,
                         engine::Make<BeforeGameInfoParam>(), UpdateSession::ToUpdate)
{
}

// After the end this creates a new updater, so ask IsEndUpdate first when only an existing one is
// wanted.
Ref<ZoUpdateBeforeGame> ZoUpdateBeforeGame::Get()
{
    HOOK();
    if (!mInstance)
    {
        mInstance = engine::Make<ZoUpdateBeforeGame>();
        mInstance->CreateUpdateDirectory();
    }
    return mInstance;
}

bool ZoUpdateBeforeGame::IsEndUpdate()
{
    HOOK();
    return !mInstance;
}

DlgUpdateBeforeGame* ZoUpdateBeforeGame::UpdateDialog() const
{
    // The cast holds because StartUpdate puts only this kind of dialog there.
    return static_cast<DlgUpdateBeforeGame*>(mUpdateDialog.Get());
}

void ZoUpdateBeforeGame::StartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::StartUpdate(), this);
    UpdateFolders::DropFilesOfEarlierPackages();
    // A repeated start keeps the open dialog, and an ended updater opens none.
    if (!mUpdateDialog && !HasEnded())
        mUpdateDialog = ZoDlgPanel::CreateFromResource<DlgUpdateBeforeGame>(DlgUpdateBeforeGame::LAYOUT);
    if (mUpdateDialog)
        StartBehindDialog();
}

bool ZoUpdateBeforeGame::CheckSkipUpdate()
{
    HOOK_OVER(ZoUpdateBase::CheckSkipUpdate(), this);
    const bool isMarked = ExistDownloadFinishMark();
    if (!isMarked && !Platform::SkipUpdate && !ZoEngineUtil::IsDravikChannel())
        return false;
    ZoLogMan::LogMsg({"ZoUpdateBeforeGame--CheckSkipUpdate true Platform.SkipUpdate: ", Platform::SkipUpdate,
                      " ExistDownloadFinishMark: ", isMarked});
    Info()->Session = UpdateSession::ToUpdate;
    return true;
}

bool ZoUpdateBeforeGame::NeedPrepareVersionFile() const
{
    HOOK_OVER(ZoUpdateBase::NeedPrepareVersionFile(), this);
    return false;
}

void ZoUpdateBeforeGame::OnStartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::OnStartUpdate(), this);
    SetDataBreakPoint("START_BEFORE_GAME_UPDATE", "");
    Info()->Session = UpdateSession::Connecting;
    SetUpdateState(UPDATE_STATE::STATE_CHECK_VERSION);
}

void ZoUpdateBeforeGame::SetDownloadBundleEnd()
{
    HOOK_OVER_VOID(ZoUpdateBase::SetDownloadBundleEnd(), this);
    ZoUpdateWithDialog::SetDownloadBundleEnd();
    // Written last: if the run stops before this, there is no new mark to skip the next start.
    CreateDownloadFinishMarkFile();
}

void ZoUpdateBeforeGame::SetToUpdate()
{
    HOOK_VOID(this);
    // The next updater is started first, because EndUpdate may drop the last reference to this
    // one.
    if (ZoMainFrame* const frame = ZoMainFrame::Get())
        frame->StartUpdate();
    EndUpdate();
}

void ZoUpdateBeforeGame::GiveUp()
{
    engine::Application::Quit();
}

void ZoUpdateBeforeGame::OnEndUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::OnEndUpdate(), this);
    ZoUpdateWithDialog::OnEndUpdate();
    // Clearing mInstance may destroy this object, so it has to stay the last step. The constructor
    // is public, so the test keeps another instance from clearing the shared one.
    if (mInstance == this)
        mInstance = nullptr;
}

// Its files

bool ZoUpdateBeforeGame::ExistDownloadFinishMark()
{
    HOOK_OVER(ZoUpdateBase::ExistDownloadFinishMark(), this);
    // A package with a different built-in version doesn't accept the old mark, and so fetches its
    // content again.
    return IsFinishMarkOf(ContentLayout::NO_RES_VERSION_FILE_PATH);
}

bool ZoUpdateBeforeGame::UseDefaultDir() const
{
    HOOK_OVER(ZoUpdateBase::UseDefaultDir(), this);
    return true;
}
