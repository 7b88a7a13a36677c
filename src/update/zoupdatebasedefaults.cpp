// What an updater does unless its kind says otherwise.
#include "update/zoupdatebase.h"

#include "script/hook.h"
#include "update/zoupdateutil.h"

std::string ZoUpdateBase::GetLocalVersionFileName() const
{
    HOOK(this);
    return ZoUpdateUtil::VersionName;
}

bool ZoUpdateBase::UseDefaultDir() const
{
    HOOK(this);
    return false;
}

bool ZoUpdateBase::ExistDownloadFinishMark()
{
    HOOK(this);
    return false;
}

bool ZoUpdateBase::CheckSkipUpdate()
{
    HOOK(this);
    return false;
}

bool ZoUpdateBase::NeedPrepareVersionFile() const
{
    HOOK(this);
    return true;
}

bool ZoUpdateBase::IsNeedCheckUpdate()
{
    HOOK(this);
    return true;
}

bool ZoUpdateBase::IsWifiAutoDownload() const
{
    HOOK(this);
    return true;
}

bool ZoUpdateBase::NeedCheckWifiTo4G() const
{
    HOOK(this);
    return false;
}

bool ZoUpdateBase::IsDownloadLimit() const
{
    HOOK(this);
    return false;
}

// The body ends with the hook, so the phase stays as it is; ZoUpdateBeforeGame overrides this to
// enter STATE_CHECK_VERSION.
void ZoUpdateBase::OnStartUpdate()
{
    HOOK_VOID(this);
}

// Called when a slot finds that Wi-Fi has given way to a mobile network. That slot is not
// refilled, so an updater that should go on has to do it from here.
void ZoUpdateBase::RestartUpdate()
{
    HOOK_VOID(this);
}

void ZoUpdateBase::TryNextDownloadURLCallback()
{
    HOOK_VOID(this);
}

void ZoUpdateBase::SetDataBreakPoint(const std::string& key, const std::string& data)
{
    HOOK_VOID(this, key, data);
}

// Called before the file enters the progress record, so IsBundleAlreadyDownload may still be false
// for it.
void ZoUpdateBase::OnEachBundleLoaded(const std::string& filePathName, bool succeed)
{
    HOOK_VOID(this, filePathName, succeed);
}
