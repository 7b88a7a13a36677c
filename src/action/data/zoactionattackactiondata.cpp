/*
 * Stores the asset path of an attack with its two flags, and lets the attack play in the game only
 * while UsingInEditor is false.
 */
#include "action/data/zoactionattackactiondata.h"

#include "engine/core/fields.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

bool ZoActionAttackActionData::CanPlayAtt() const
{
    HOOK(this);
    return ZoEngineRoot::IsEditor() || !UsingInEditor;
}

void ZoActionAttackActionData::Describe(engine::Fields& f)
{
    ZoActionData::Describe(f);
    f("AttackActionName", AttackActionName);
    if (f.Since(9))
        f.Byte("UsingBeginTargetPos", UsingBeginTargetPos);
    if (f.Since(18))
        f.Byte("UsingInEditor", UsingInEditor);
}
