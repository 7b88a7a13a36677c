/*
 * Makes ZoPlatformMan reachable from scripts as "ZoPlatform.ZoPlatformMan". Building one
 * namespace-scope object gives the script layer that name together with Describe, which lists two
 * constants and the operations scripts may call. No state is kept here: each entry only pairs a
 * script name with a C++ member.
 */
#include "platform/zoplatformman.h"
#include "script/class.h"

namespace
{

// Scripts see the text and C++ sees the member, so a member can be renamed freely while its text
// stays. Changing a text breaks the scripts that use it.
void Describe(script::Members<ZoPlatformMan>& c)
{
    c.Constant("DEFAULT_DIR_NAME", ZoPlatformMan::DEFAULT_DIR_NAME);
    c.Constant("SLB_DIR_DEFAULT", ZoPlatformMan::SLB_DIR_DEFAULT);
    // The address is taken without a cast, so giving one of these methods a second overload can
    // make its line ambiguous.
    c.Operation("GetInstance", &ZoPlatformMan::GetInstance);
    c.Operation("ReleaseInstance", &ZoPlatformMan::ReleaseInstance);
    c.Operation("Release", &ZoPlatformMan::Release);
    c.Operation("PreparePlatformInfo", &ZoPlatformMan::PreparePlatformInfo);
    c.Operation("IsRequestPlatformInfoFail", &ZoPlatformMan::IsRequestPlatformInfoFail);
    c.Operation("GetSLBAddress", &ZoPlatformMan::GetSLBAddress);
    c.Operation("GetSLBAddressLst", &ZoPlatformMan::GetSLBAddressLst);
    c.Operation("GetSLBDirURL", &ZoPlatformMan::GetSLBDirURL);
    c.Operation("GetCDNAddressLst", &ZoPlatformMan::GetCDNAddressLst);
    c.Operation("GetBranchVersion", &ZoPlatformMan::GetBranchVersion);
    c.Operation("GetNoticeURL", &ZoPlatformMan::GetNoticeURL);
    c.Operation("GetLocalNoticeURL", &ZoPlatformMan::GetLocalNoticeURL);
    c.Operation("GetServerListURL", &ZoPlatformMan::GetServerListURL);
    c.Operation("GetStandbyServerListAddress", &ZoPlatformMan::GetStandbyServerListAddress);
    c.Operation("GetPlatformUserInfoURL", &ZoPlatformMan::GetPlatformUserInfoURL);
    c.Operation("SetPlatformUserInfoURL", &ZoPlatformMan::SetPlatformUserInfoURL);
    c.Operation("GetInternalLoginGetTokenUrl", &ZoPlatformMan::GetInternalLoginGetTokenUrl);
    c.Operation("GetInternalPayUrl", &ZoPlatformMan::GetInternalPayUrl);
    c.Operation("GetBISubmitUrl", &ZoPlatformMan::GetBISubmitUrl);
    c.Operation("GetZoBIGameID", &ZoPlatformMan::GetZoBIGameID);
    c.Operation("IsSkipInternalLogin", &ZoPlatformMan::IsSkipInternalLogin);
    c.Operation("EnableChargeDebug", &ZoPlatformMan::EnableChargeDebug);
    c.Operation("IsInReview", &ZoPlatformMan::IsInReview);
    c.Operation("GetPackageServerPlatformState", &ZoPlatformMan::GetPackageServerPlatformState);
    c.Operation("GetEnterServerId", &ZoPlatformMan::GetEnterServerId);
    c.Operation("SetEnterServerId", &ZoPlatformMan::SetEnterServerId);
}
// Nothing else here refers to this object; constructing it during static initialisation does the
// work.
const script::Class<ZoPlatformMan> offeredPlatformMan("ZoPlatform.ZoPlatformMan", Describe);

} // namespace
