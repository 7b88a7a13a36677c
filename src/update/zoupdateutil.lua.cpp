/*
 * Makes the update helpers callable from scripts as Zo.Update.ZoUpdateUtil. Describe lists by hand
 * what scripts can reach, and a constant at the end of the file hands that list to the script
 * layer.
 */
#include "update/zoupdateutil.h"
#include "script/class.h"

namespace
{

// What is not named in this list, such as GetUpdateRenderTexture, IsOwnFile or PublicKey, is not
// offered here. The texts are the names that scripts use, so renaming one breaks the scripts that
// call it.
void Describe(script::Members<ZoUpdateUtil>& c)
{
    c.Field("GameName", &ZoUpdateUtil::GameName);

    c.Operation("GetText", &ZoUpdateUtil::GetText);
    c.Operation("SetUpdateTextByLanguage", &ZoUpdateUtil::SetUpdateTextByLanguage);
    c.Operation("GetUpdateText", &ZoUpdateUtil::GetUpdateText);
    c.Operation("GetLocalDeviceScreenMap", &ZoUpdateUtil::GetLocalDeviceScreenMap);
    c.Operation("GetSizeString", &ZoUpdateUtil::GetSizeString);

    c.Operation("IsMemeryEnough", &ZoUpdateUtil::IsMemeryEnough);
    c.Operation("IsCurrentNetworkWiFi", &ZoUpdateUtil::IsCurrentNetworkWiFi);
    c.Operation("IsNetworkReachable", &ZoUpdateUtil::IsNetworkReachable);
    c.Operation("IsSmallPackage", &ZoUpdateUtil::IsSmallPackage);

    c.Operation("GetLocalVersionString", &ZoUpdateUtil::GetLocalVersionString);
    c.Operation("StartUpdateInGameDownload", &ZoUpdateUtil::StartUpdateInGameDownload);
    c.Operation("EndUpdateInGameDownload", &ZoUpdateUtil::EndUpdateInGameDownload);
    c.Operation("GetBundleName", &ZoUpdateUtil::GetBundleName);
    c.Operation("DownloadBundleSyncByAssetName", &ZoUpdateUtil::DownloadBundleSyncByAssetName);
    c.Operation("DownloadBundleAsyncByAssetName", &ZoUpdateUtil::DownloadBundleAsyncByAssetName);
    c.Operation("GetUpdateInGameBundleSize", &ZoUpdateUtil::GetUpdateInGameBundleSize);
    c.Operation("IsAssetNeedDownload", &ZoUpdateUtil::IsAssetNeedDownload);
    c.Operation("GetUpdateInGameAlreadyDownloadSize", &ZoUpdateUtil::GetUpdateInGameAlreadyDownloadSize);
    c.Operation("GetUpdateInGameTotalSize", &ZoUpdateUtil::GetUpdateInGameTotalSize);
    c.Operation("SetInGameUpdateDownloadSpeed", &ZoUpdateUtil::SetInGameUpdateDownloadSpeed);
}
// Nothing reads this constant; building it during static initialisation is its whole effect. If a
// linker drops this object file from a static library, scripts lose the class.
const script::Class<ZoUpdateUtil> offeredUpdateUtil("Zo.Update.ZoUpdateUtil", Describe);

} // namespace
