/*
 * Offers the scripts the account and role operations that SDKKalmire declares itself, through a
 * static object built at program start; scripts call them by these strings, misspellings included.
 */
#include "platform/sdk/sdkkalmire.h"

#include "script/class.h"

namespace
{

void Describe(script::Members<SDKKalmire>& c)
{
    c.Operation("SwitchAccount", &SDKKalmire::SwitchAccount);
    c.Operation("LogoutChangeAccount", &SDKKalmire::LogoutChangeAccount);
    c.Operation("BackToGameLogin", &SDKKalmire::BackToGameLogin);
    c.Operation("SDKSubmiteRoleInfo", &SDKKalmire::SDKSubmiteRoleInfo);
    c.Operation("SubmitRoleInfo", &SDKKalmire::SubmitRoleInfo);
    c.Operation("SubmitUpgradeRoleInfo", &SDKKalmire::SubmitUpgradeRoleInfo);
}
const script::Class<SDKKalmire> offeredSDKKalmire("SDKKalmire", Describe);

} // namespace
