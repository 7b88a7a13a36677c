/*
 * Fetches the server's version file while the game runs, compares it with the installed one and
 * answers a callback with two flags. StartCheckUpdate only queues the download, and Update has to
 * be called regularly to tick the download manager. OnVersionFileLoaded then compares the versions
 * and answers. The stored callback links the two ends: it is set at the start, taken out at the
 * result and dropped by Release.
 */
#include "update/zoruntimecheckupdateman.h"

#include "diagnostics/zologman.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineutil.h"
#include "platform/platform.h"
#include "update/downloads/zohttpdownloadman.h"
#include "update/versions/zoupdateversionman.h"
#include "update/zoupdateaddressutil.h"
#include "update/zoupdateutil.h"

ZoRuntimeCheckUpdateMan::ZoRuntimeCheckUpdateMan() = default;
ZoRuntimeCheckUpdateMan::~ZoRuntimeCheckUpdateMan() = default;

void ZoRuntimeCheckUpdateMan::StartCheckUpdate(const Answer& action)
{
    HOOK_VOID(this, action);
    const bool isDravik = ZoEngineUtil::IsDravikChannel(), isInReview = ZoEngineUtil::IsInReview();
    // A skipped check answers at once, inside the caller's own call, and leaves the callback of a
    // check that is still running in place.
    if (Platform::SkipUpdate || isDravik || isInReview)
    {
        action(false, false);
        return ZoLogMan::LogMsg({"Skip Runtime Check Update, skipupdate = ", Platform::SkipUpdate,
                                 ", is dravik = ", isDravik, ", is in review = ", isInReview});
    }
    checkCallBack = action;
    if (!mHttpDownloadMan)
        mHttpDownloadMan = engine::Make<ZoHttpDownloadMan>(ZoEngineFileUtil::UPDATE_DIRECTORY());
    const engine::Ref<ZoDownloadParam> download = ZoDownloadParam::OfVersionFile(
        ZoUpdateUtil::VersionName, ZoUpdateAddressUtil::GetVersionFileURL(ZoUpdateUtil::VersionName, false, false),
        ZoUpdateUtil::UPDATE_TMP_FILE());
    download->SpareURLs(ZoUpdateAddressUtil::GetVersionFileAllURL(ZoUpdateUtil::VersionName));
    download->Timeout = 5;
    download->ResultCallBack = {this, &ZoRuntimeCheckUpdateMan::OnVersionFileLoaded};
    mHttpDownloadMan->DownloadAsynchronous(download);
}

void ZoRuntimeCheckUpdateMan::OnVersionFileLoaded(bool succeed)
{
    HOOK_VOID(this, succeed);
    const auto fail = [](const char* what) {
        ZoLogMan::LogError({"Runtime check update man error, ", what, " error~~~~~~~~~~~~~~~~"});
    };
    // Taken out first, so that failures drop it too and a new check started from inside the answer
    // keeps the callback it stores.
    const Answer answer = std::exchange(checkCallBack, nullptr);
    if (!succeed)
        return fail("download sync");
    const auto versions = engine::Make<ZoUpdateVersionMan>();
    if (!versions->LoadLocalVersionAccordingToFilePath(ZoUpdateUtil::UPDATE_LOCAL_VERSION_FILE()))
        return fail("load local version file");
    if (!versions->LoadServerVersionAccordingToFilePath(ZoUpdateUtil::UPDATE_TMP_FILE()))
        return fail("load server version file");
    // Content for a later application counts as an update without asking NeedUpdate. ForceUpdate
    // counts only together with a needed update: if nothing is needed, the answer is false, false
    // even when the server sets it.
    const bool isNeeded = !versions->IsTheRightPackage() || versions->NeedUpdate();
    answer(isNeeded, isNeeded && versions->ServerVersion().ForceUpdate);
}

void ZoRuntimeCheckUpdateMan::Update(float deltime)
{
    HOOK_VOID(this, deltime);
    if (mHttpDownloadMan)
        mHttpDownloadMan->Tick();
}

void ZoRuntimeCheckUpdateMan::Release()
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoHttpDownloadMan> manager = std::exchange(mHttpDownloadMan, nullptr))
        manager->Release();
    checkCallBack = nullptr;
}
