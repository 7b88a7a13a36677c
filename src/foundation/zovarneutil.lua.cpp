/*
 * Offers the helpers to scripts under a name with the prefix "ZoEngine.".
 */
#include "foundation/zovarneutil.h"

#include "engine/core/transform.h"
#include "engine/input/gui.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoVarneUtil>& c)
{
    c.Operation("SetGUIStateStyleTextColor", &ZoVarneUtil::SetGUIStateStyleTextColor);
    c.Operation("StelletMatrixMultiply", &ZoVarneUtil::StelletMatrixMultiply);
    // The parameters are counted from 1: six numbers go in, and 7 to 10 are x, y, z and w.
    c.Operation("LookRotation", &ZoVarneUtil::LookRotation, script::Out<7, 8, 9, 10>());
}
const script::Class<ZoVarneUtil> offeredVarneUtil("ZoEngine.ZoVarneUtil", Describe);

} // namespace
