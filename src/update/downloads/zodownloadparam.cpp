#include "update/downloads/zodownloadparam.h"

#include "engine/core/type.h"
#include "script/hook.h"
#include "update/versions/zoversionbase.h"
#include "update/zoupdateutil.h"

static const bool enteredDownLoadStates =
    engine::Enumeration::Enter<DOWN_LOAD_STATE>({{"NONE", 0}, {"LOADING", 1}, {"ERROR", 2}, {"SUCCED", 3}});

engine::Ref<ZoDownloadParam> ZoDownloadParam::OfVersionFile(const std::string& name, const std::string& address,
                                                            const std::string& target)
{
    const auto param = engine::Make<ZoDownloadParam>();
    param->URL(address);
    param->FilePathName = target;
    param->MaxSize = ZoVersionBase::MAX_FILE_SIZE;
    param->SignedBy = ZoUpdateUtil::PublicKey;
    if (name != ZoUpdateUtil::VersionName) // a name before its bytes makes another list no valid "version.txt"
        param->SignedAs = name;
    return param;
}

void ZoDownloadParam::AddToURLLst(const std::string& address)
{
    HOOK_VOID(this, address);
    AddToURLLst(std::vector{address});
}

void ZoDownloadParam::AddToURLLst(const std::vector<std::string>& addresses)
{
    HOOK_VOID(this, addresses);
    mURLLst.insert(mURLLst.end(), addresses.begin(), addresses.end());
    MaxTry = 2 * static_cast<std::int32_t>(mURLLst.size());
}

std::string ZoDownloadParam::GetLoadURL(std::int32_t tryCount) const
{
    HOOK(this, tryCount);
    return HasURL() ? mURLLst[static_cast<std::size_t>(tryCount) % mURLLst.size()] : "";
}

std::string ZoDownloadParam::TryURL() const
{
    const std::lock_guard lock(mTryURLLock);
    return mTryURL;
}

void ZoDownloadParam::TryURL(std::string address)
{
    const std::lock_guard lock(mTryURLLock);
    mTryURL = std::move(address);
}

bool ZoDownloadParam::IsEndWithFileName(const std::string& filename) const
{
    HOOK(this, filename);
    return !filename.empty() && FilePathName.ends_with(filename);
}

bool ZoDownloadParam::CanCallBack() const
{
    HOOK(this);
    const DOWN_LOAD_STATE state = LoadState;
    return state == DOWN_LOAD_STATE::SUCCED || state == DOWN_LOAD_STATE::ERROR;
}

void ZoDownloadParam::CallBack()
{
    HOOK_VOID(this);
    std::exchange(ResultCallBack, nullptr)(LoadState == DOWN_LOAD_STATE::SUCCED);
}

void ZoDownloadParam::CallbackSuccess()
{
    HOOK_VOID(this);
    std::exchange(ResultCallBack, nullptr)(true);
}

void ZoDownloadParam::Release()
{
    HOOK_VOID(this);
    LoadState = DOWN_LOAD_STATE::NONE;
    FilePathName.clear();
    FileName.clear();
    TryURL("");
    MaxTry = 1;
    MD5.clear();
    ResultCallBack = nullptr;
    DownLoadCallBack = nullptr;
}
