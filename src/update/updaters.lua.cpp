/*
 * Offers the updaters, their running downloads and the loading stages to scripts. Each Describe
 * overload lists the members of one class, and the constant after it registers that class under
 * its script name. These constants are set up during static initialisation, so nothing has to call
 * into this file. The strings are the names that scripts use: a C++ member can be renamed freely
 * as long as its string stays.
 */
#include "script/class.h"
#include "update/dialogs/dlgupdate.h"
#include "update/downloads/zoupdatedownload.h"
#include "update/zoupdate.h"
#include "update/zoupdateingame.h"

namespace
{

void Describe(script::Members<ZoUpdateBase>& c)
{
    using Updater = ZoUpdateBase;
    // The method's address is taken without a cast, so it must have a single meaning. A second
    // overload of a listed method would need a cast here to choose one.
    c.Operation("StartUpdate", &Updater::StartUpdate);
    c.Operation("Tick", &Updater::Tick);
    c.Operation("EndUpdate", &Updater::EndUpdate);
    c.Operation("IsUpdateInited", &Updater::IsUpdateInited);
    c.Operation("IsUpdateStarted", &Updater::IsUpdateStarted);
    c.Operation("IsDownloadFinished", &Updater::IsDownloadFinished);
    c.Operation("CheckVersionAccordingToServerVersion", &Updater::CheckVersionAccordingToServerVersion);
    c.Operation("SetIsUpdateOnNoneWifi", &Updater::SetIsUpdateOnNoneWifi);
    c.Operation("CheckIsWifiTo4G", &Updater::CheckIsWifiTo4G);
    c.Operation("GetUpdateAlreadyDownloadSize", &Updater::GetUpdateAlreadyDownloadSize);
    c.Operation("GetUpdateTotalSize", &Updater::GetUpdateTotalSize);
    c.Operation("GetToUpdateSize", &Updater::GetToUpdateSize);
    c.Operation("IsAsynDownloading", &Updater::IsAsynDownloading);
    c.Operation("IsBundleAlreadyDownload", &Updater::IsBundleAlreadyDownload);
    c.Operation("SetAsynDownloadPause", &Updater::SetAsynDownloadPause);
    c.Operation("CancelDownloadInAsynchronous", &Updater::CancelDownloadInAsynchronous);
    c.Operation("IsDownloadLimit", &Updater::IsDownloadLimit);
    c.Operation("SetSpeedLimit", &Updater::SetSpeedLimit);
    c.Operation("OnBundleLoadedCallback", &Updater::OnBundleLoadedCallback);
    c.Operation("LoadLastUpdateProgressFile", &Updater::LoadLastUpdateProgressFile);
    c.Operation("DeleteLocalFiles", &Updater::DeleteLocalFiles);
}
// Describe is overloaded, and the class in the template argument decides which overload fits. A
// new class therefore needs both its own overload and a constant like this one.
const script::Class<ZoUpdateBase> offeredUpdateBase("Zo.Update.ZoUpdateBase", Describe);

void Describe(script::Members<ZoUpdate>& c)
{
    c.Operation("Get", &ZoUpdate::Get);
    c.Operation("IsEndUpdate", &ZoUpdate::IsEndUpdate);
    c.Operation("PrepareResourceOnStartLogo", &ZoUpdate::PrepareResourceOnStartLogo);
    c.Operation("OnClickNoneWifiUpdate", &ZoUpdate::OnClickNoneWifiUpdate);
    c.Operation("LoadDepBundleCallback", &ZoUpdate::LoadDepBundleCallback);
    c.Operation("LoadNoDepBundleCallback", &ZoUpdate::LoadNoDepBundleCallback);
    c.Operation("LoadDependAssetCallback", &ZoUpdate::LoadDependAssetCallback);
    // The spelling is part of what scripts call. Correcting it in the string alone would break the
    // scripts that use it.
    c.Operation("SetLoadGameProgerss", &ZoUpdate::SetLoadGameProgerss);
    c.Operation("RefreshDlgUpdateChannelText", &ZoUpdate::RefreshDlgUpdateChannelText);
    c.Operation("ShowInitResErr", &ZoUpdate::ShowInitResErr);
    c.Operation("ShowInitGameErr", &ZoUpdate::ShowInitGameErr);
    c.Field("mDlgInfoParam", &ZoUpdate::mDlgInfoParam);
    // Offered as a property, so scripts read it like a value and don't call it.
    c.Property("UpdateDialog", &ZoUpdate::UpdateDialog);
}
const script::Class<ZoUpdate> offeredUpdate("Zo.Update.ZoUpdate", Describe);

void Describe(script::Members<ZoUpdateInGame>& c)
{
    using Updater = ZoUpdateInGame;
    // `Updater` is local to each function and means ZoUpdateInGame here, but ZoUpdateBase in the
    // first list. A line moved between the two would silently name another class.
    c.Operation("Get", &Updater::Get);
    c.Operation("IsEndUpdate", &Updater::IsEndUpdate);
    c.Operation("DownloadBundleInRunningAsynchronous", &Updater::DownloadBundleInRunningAsynchronous);
    c.Operation("DownloadBundleInRunningSynchronous", &Updater::DownloadBundleInRunningSynchronous);
    c.Operation("DownloadBundleImmediately", &Updater::DownloadBundleImmediately);
    c.Operation("CancelDownloadBundleCallback", &Updater::CancelDownloadBundleCallback);
    c.Operation("IsUpdateInGameAssetAllFromUpdate", &Updater::IsUpdateInGameAssetAllFromUpdate);
    c.Operation("IsAddToUpdateInGameBundle", &Updater::IsAddToUpdateInGameBundle);
    c.Operation("GetAddToUpdateInGameBundleSize", &Updater::GetAddToUpdateInGameBundleSize);
    // Unlike the other entries of this list, this is a data member, so scripts use it without a
    // call.
    c.Field("IsFindingMissingBundleMode", &Updater::IsFindingMissingBundleMode);
}
const script::Class<ZoUpdateInGame> offeredUpdateInGame("Zo.Update.ZoUpdateInGame", Describe);

// What IsAsynDownloading gives, and OnBundleLoadedCallback takes.
void Describe(script::Members<ZoUpdateDownload>& c)
{
    // The lambda returns a counted reference by value, so a script's copy keeps the object alive
    // after ZoUpdateDownload::Release. Its item and addresses may be gone by then, because Release
    // also resets it.
    c.Property("updateParam", [](ZoUpdateDownload& download) { return download.updateParam; });
}
const script::Class<ZoUpdateDownload> offeredUpdateDownload("Zo.Update.ZoUpdateDownload", Describe);

// Only the type is named here. The names of its constants are entered in updatestates.cpp.
const script::Enumeration<CUSTOM_LOAD_PROGERSS> offeredLoadProgress("Zo.Update.CUSTOM_LOAD_PROGERSS");

} // namespace
