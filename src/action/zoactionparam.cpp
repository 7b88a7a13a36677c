/*
 * Guards a request's effect level: a value below NORMAL leaves it unchanged.
 */
#include "action/zoactionparam.h"

#include "script/hook.h"

void ZoActionParam::SetEffectLv(EffectLV level)
{
    HOOK_VOID(this, level);
    if (level >= EffectLV::NORMAL)
        effectlv = level;
}
