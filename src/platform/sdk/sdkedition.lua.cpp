/*
 * Offers three operations of SDKEdition to the scripts under their C++ names, through a static
 * object that is built when the program starts.
 */
#include "platform/sdk/sdkedition.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<SDKEdition>& c)
{
    c.Operation("DoRequestPlatformUserInfoByToken", &SDKEdition::DoRequestPlatformUserInfoByToken);
    c.Operation("SetServerPlatformUserInfo", &SDKEdition::SetServerPlatformUserInfo);
    c.Operation("OnBuyItemInternalCallback", &SDKEdition::OnBuyItemInternalCallback);
}

const script::Class<SDKEdition> offeredSDKEdition("SDKEdition", Describe);

} // namespace
