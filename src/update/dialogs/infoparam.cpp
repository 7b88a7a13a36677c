#include "update/dialogs/infoparam.h"

#include "engine/core/type.h"
#include "engine/services/text.h"
#include "script/hook.h"
#include "update/zoupdate.h"
#include "update/zoupdatebeforegame.h"

#include <algorithm>

namespace
{

const bool infoParamNames =
    engine::Enumeration::Enter<UpdateSession>(
        {{"Connecting", 0}, {"DownLoading", 1}, {"ToUpdate", 2}, {"ToLogin", 3}, {"ToInit", 4}}) &&
    engine::Enumeration::Enter<UPDATE_MESSAGE_TYPE>({{"UPDATE_NONE", 0}, {"UPDATE_HINT", 1}, {"UPDATE_ERROR", 2}}) &&
    engine::Enumeration::Enter<CUSTOM_LOAD_UI_STATE>(
        {{"CUSTOM_LOAD_DEP_BUNDLE", 0}, {"CUSTOM_LOAD_ASSET", 1}, {"CUSTOM_LOAD_LUA", 2}, {"CUSTOM_LOAD_COUNT", 3}}) &&
    engine::Enumeration::Enter<MsgBoxTypes::MB_BUTTON>({{"CANCLE", 0}, {"OK", 1}}) &&
    engine::Enumeration::Enter<MsgBoxTypes::MB_STYLE>({{"OK", 0}, {"OK_CANCEL", 1}});

} // namespace

bool VersionInfo::ExistVersionInfo() const
{
    HOOK(this);
    return mVersion > 0;
}

void VersionInfo::InitWithAssetVersion(const ZoVersionBase& version)
{
    HOOK_VOID(this, version);
    mVersion = version.ResourceVersion;
    mBranchVersion = version.BranchVersion;
    mSepVersion = version.GameVersion;
}

void VersionInfo::InitWithAssetVersionAndDefaultGameID(const ZoVersionBase& version, GAME_ID defaultGameID)
{
    HOOK_VOID(this, version, defaultGameID);
    InitWithAssetVersion(version);
    mGameID = static_cast<std::int32_t>(version.GameID == GAME_ID::NONE ? defaultGameID : version.GameID);
}

std::string VersionInfo::GetVersionString(const std::string& format) const
{
    HOOK(this, format);
    return engine::Format(format, {engine::Join(std::vector{mGameID, mSepVersion, mBranchVersion, mVersion}, ".")});
}

std::int64_t InfoParam::CurrentSize() const
{
    HOOK(this);
    return ZoUpdate::IsEndUpdate() ? 0 : ZoUpdate::Get()->GetUpdateAlreadyDownloadSize();
}

std::int64_t InfoParam::TotalSize() const
{
    HOOK(this);
    return ZoUpdate::IsEndUpdate() ? 0 : ZoUpdate::Get()->GetUpdateTotalSize();
}

float InfoParam::DoneShare() const
{
    const std::int64_t total = TotalSize();
    return total == 0 ? 1 : static_cast<float>(CurrentSize()) / static_cast<float>(total);
}

void InfoParam::SetProgressState(CUSTOM_LOAD_UI_STATE state)
{
    HOOK_VOID(this, state);
    uiProgressState = state;
    const float done = DoneShare();
    const auto stage = static_cast<std::size_t>(state);
    if (state == CUSTOM_LOAD_UI_STATE::CUSTOM_LOAD_COUNT)
        totalProgress = 100;
    else if (stage < lstProgress.size() && stage + 1 < lstProgress.size())
        totalProgress = std::min(std::lerp(lstProgress[stage], lstProgress[stage + 1], done), 100.0f);
}

float InfoParam::GetTotalProgress() const
{
    HOOK(this);
    return Session == UpdateSession::DownLoading ? std::min(100 * DoneShare(), 100.0f) : totalProgress;
}

std::int64_t BeforeGameInfoParam::CurrentSize() const
{
    HOOK_OVER(InfoParam::CurrentSize(), this);
    return ZoUpdateBeforeGame::IsEndUpdate() ? 0 : ZoUpdateBeforeGame::Get()->GetUpdateAlreadyDownloadSize();
}

std::int64_t BeforeGameInfoParam::TotalSize() const
{
    HOOK_OVER(InfoParam::TotalSize(), this);
    return ZoUpdateBeforeGame::IsEndUpdate() ? 0 : ZoUpdateBeforeGame::Get()->GetUpdateTotalSize();
}
