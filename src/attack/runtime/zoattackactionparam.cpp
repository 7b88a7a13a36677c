/*
 * Gives each named request a fresh id from a shared counter, and lets its effect level rise but
 * not fall.
 */
#include "attack/runtime/zoattackactionparam.h"

#include "attack/zoattackactionman.h"
#include "script/hook.h"

ZoAttackActionParam::ZoAttackActionParam(std::string attName)
    : AttName(std::move(attName)), mHashCode(++ZoAttackActionMan::AttActionParamHash)
{
}

void ZoAttackActionParam::SetEffectLv(EffectLV level)
{
    HOOK_VOID(this, level);
    EffectLv = std::max(EffectLv, level);
}
