/*
 * Declares ZoACTIONLAYER to scripts under that name during static initialisation.
 */
#include "action/zoactiondef.h"
#include "script/class.h"

namespace
{

const script::Enumeration<ZoACTIONLAYER> actionLayers("ZoACTIONLAYER");

} // namespace
