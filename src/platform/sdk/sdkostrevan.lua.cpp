/*
 * Offers the scripts what this edition adds to its base classes, through a static object that
 * hands Describe to the script layer.
 */
#include "platform/sdk/sdkostrevan.h"

#include "script/class.h"

namespace
{

void Describe(script::Members<SDKOstrevan>& c)
{
    // Everything else stands in the base classes.
    c.Constant("game_id", SDKOstrevan::game_id);
    c.Operation("SwitchAccount", &SDKOstrevan::SwitchAccount);
    // A second form for scripts that pass a bool, which is ignored.
    c.Operation("SwitchAccount", [](SDKOstrevan& sdk, bool) { sdk.SwitchAccount(); });
    c.Operation("SDKLogout", &SDKOstrevan::SDKLogout);
    c.Operation("BindAccount", &SDKOstrevan::BindAccount);
    c.Operation("SDKOpenUserCenter", &SDKOstrevan::SDKOpenUserCenter);
    c.Operation("SDKCallBackBridge", &SDKOstrevan::SDKCallBackBridge);
}
const script::Class<SDKOstrevan> offeredSDKOstrevan("SDKOstrevan", Describe);

} // namespace
