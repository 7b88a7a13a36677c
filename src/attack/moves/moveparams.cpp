/*
 * Copies missile settings between parameter objects; dynamic_cast gives null for a null source or
 * one of another class, and the values then stay.
 */
#include "attack/moves/moveparams.h"

#include "script/hook.h"

void ZoAttackActionMoveParam::Clone(const ZoAttackActionMoveParam* pParam)
{
    HOOK_VOID(this, pParam);
}

void ZoAttackActionMissileMoveParam::Clone(const ZoAttackActionMoveParam* pParam)
{
    HOOK_OVER_VOID(ZoAttackActionMoveParam::Clone(pParam), this, pParam);
    if (const auto* missile = dynamic_cast<const ZoAttackActionMissileMoveParam*>(pParam))
        static_cast<MissileValues&>(*this) = *missile;
}
