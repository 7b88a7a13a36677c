/*
 * Offers to the scripts the methods that SDKZumbrel adds to its bases. The constant at the end
 * hands Describe to the script layer during static initialization, so no other code has to call
 * it. The names in quotes are the ones scripts use, and renaming a C++ method need not change
 * them.
 */
#include "platform/sdk/sdkzumbrel.h"

#include "script/class.h"

namespace
{

void Describe(script::Members<SDKZumbrel>& c)
{
    // Everything else stands in the base classes.
    c.Operation("SDKLogout", &SDKZumbrel::SDKLogout);
    // A pointer to a virtual method still dispatches on the object, so a script calling this on an
    // SDKKalmire reaches its override.
    c.Operation("SDKLogOff", &SDKZumbrel::SDKLogOff);
    // The three role reports are not virtual: these pointers reach the versions with fourteen
    // texts, whatever the object's real type is.
    c.Operation("SDKSubmiteRoleInfo", &SDKZumbrel::SDKSubmiteRoleInfo);
    c.Operation("SubmitRoleInfo", &SDKZumbrel::SubmitRoleInfo);
    c.Operation("SubmitUpgradeRoleInfo", &SDKZumbrel::SubmitUpgradeRoleInfo);
    c.Operation("IsNotificationEnabled", &SDKZumbrel::IsNotificationEnabled);
    c.Operation("GoToNotifySetting", &SDKZumbrel::GoToNotifySetting);
    c.Operation("PopNotificationRequest", &SDKZumbrel::PopNotificationRequest);
    c.Operation("SQPersonal", &SDKZumbrel::SQPersonal);
    c.Operation("SDKShowUAgreement", &SDKZumbrel::SDKShowUAgreement);
    c.Operation("SDKShowAgeAppropriate", &SDKZumbrel::SDKShowAgeAppropriate);
    c.Operation("RequestAgeAppropriateIconUrl", &SDKZumbrel::RequestAgeAppropriateIconUrl);
    c.Operation("GetAgeAppropriateIconUrlSuccessCallBack", &SDKZumbrel::GetAgeAppropriateIconUrlSuccessCallBack);
    c.Operation("AuthResultCheckFailCallBack", &SDKZumbrel::AuthResultCheckFailCallBack);
}
const script::Class<SDKZumbrel> offeredSDKZumbrel("SDKZumbrel", Describe);

} // namespace
