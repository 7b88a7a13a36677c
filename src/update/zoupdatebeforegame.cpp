#include "update/zoupdatebeforegame.h"

#include "diagnostics/zologman.h"
#include "engine/core/application.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineutil.h"
#include "frame/zomainframe.h"
#include "platform/platform.h"
#include "update/dialogs/dlgupdatebeforegame.h"
#include "update/zoupdateutil.h"

using engine::Ref;

Ref<ZoUpdateBeforeGame> ZoUpdateBeforeGame::mInstance;

ZoUpdateBeforeGame::ZoUpdateBeforeGame()
    : ZoUpdateWithDialog(UPDATE_PROCESS_TYPE::UPDATE_BEFORE_GAME, engine::Make<BeforeGameInfoParam>(),
                         UpdateSession::ToUpdate)
{
}

ZoUpdateBeforeGame::~ZoUpdateBeforeGame() = default;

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
    return mUpdateDialog;
}

void ZoUpdateBeforeGame::StartUpdate()
{
    HOOK_OVER_VOID(ZoUpdateBase::StartUpdate(), this);
    if (!mUpdateDialog && !HasEnded())
        mUpdateDialog = ZoDlgPanel::CreateFromResource<DlgUpdateBeforeGame>(DlgUpdateBeforeGame::LAYOUT);
    if (mUpdateDialog)
        StartBehind(Ref(mUpdateDialog));
}

void ZoUpdateBeforeGame::Tick(std::uint32_t milliseconds)
{
    HOOK_OVER_VOID(ZoUpdateBase::Tick(milliseconds), this, milliseconds);
    const Ref<ZoUpdateBeforeGame> keep = this;
    if (mUpdateDialog && mDlgInfoParam)
        Ref(mUpdateDialog)->SetInfoParam(Info());
    ZoUpdateBase::Tick(milliseconds);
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
    HOOK_OVER_VOID(ZoUpdateWithDialog::SetDownloadBundleEnd(), this);
    ZoUpdateWithDialog::SetDownloadBundleEnd();
    CreateDownloadFinishMarkFile();
}

void ZoUpdateBeforeGame::SetToUpdate()
{
    HOOK_VOID(this);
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
    ZoUpdateBase::OnEndUpdate();
    if (const Ref<DlgUpdateBeforeGame> dialog = std::exchange(mUpdateDialog, nullptr))
        dialog->Close();
    mDlgInfoParam = nullptr;
    if (mInstance == this)
        mInstance = nullptr;
}

// Its files

bool ZoUpdateBeforeGame::ExistDownloadFinishMark()
{
    HOOK_OVER(ZoUpdateBase::ExistDownloadFinishMark(), this);
    return IsFinishMarkOf(ContentLayout::NO_RES_VERSION_FILE_PATH);
}

bool ZoUpdateBeforeGame::UseDefaultDir() const
{
    HOOK_OVER(ZoUpdateBase::UseDefaultDir(), this);
    return true;
}

std::string ZoUpdateBeforeGame::GetUpdateDirectory() const
{
    HOOK(this);
    return ZoEngineFileUtil::UPDATE_BEFOREGAME_DIRECTORY();
}

std::string ZoUpdateBeforeGame::GetUpdateProgressFile() const
{
    HOOK(this);
    return ZoUpdateUtil::UPDATE_BEFOREGAME_PROGRESS_FILE();
}

std::string ZoUpdateBeforeGame::GetUpdateLocalVersionFile() const
{
    HOOK(this);
    return ZoUpdateUtil::UPDATE_BEFOREGAME_LOCAL_VERSION_FILE();
}

std::string ZoUpdateBeforeGame::GetUpdateTmpFile() const
{
    HOOK(this);
    return ZoUpdateUtil::UPDATE_BEFOREGAME_TMP_FILE();
}

std::string ZoUpdateBeforeGame::GetVersionFileName() const
{
    HOOK(this);
    return ZoUpdateUtil::SmallPackageVersionName;
}
