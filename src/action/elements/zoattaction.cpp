/*
 * Hands an attack to the attack manager, filled from the record and the play request. BeginAction
 * decides whether the attack may start and copies what it needs into a parameter block; PreLoad
 * sends a smaller block and needs no actor. Nothing here keeps hold of the attack afterwards.
 */
#include "action/elements/zoattaction.h"

#include "action/data/zoactionattackactiondata.h"
#include "action/zologicactionbar.h"
#include "attack/zoattackactionman.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

bool ZoAttAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    if (!ZoActionBase::BeginAction() || !ActorEntity())
        return false;
    const auto* data = GetData<ZoActionAttackActionData>();
    const ZoActionParam& play = ActionBar->Param();
    // A record that can't play, or a request without effects, ends with Enable false but a result
    // of true. A target id of 0 or NO_PLAY, tested next, gives false instead.
    Enable = data && data->CanPlayAtt() && play.showeffect;
    if (!Enable)
        return true;
    Enable = play.targetentityid != 0 && play.effectlv != EffectLV::NO_PLAY;
    if (!Enable)
        return false;

    ZoAttackActionParam attack(data->AttackActionName);
    attack.CastEntityID = ActorEntity()->GUID();
    attack.StayType = ActorEntity()->StayType;
    // When the bar finds no target the id becomes 0, and only the positions are handed on.
    attack.TargetEntityID = ActionBar->Target() ? play.targetentityid : 0;
    attack.TargetPos = play.targetPos;
    attack.BeginTargetPos = ActionBar->BeginTargetPos;
    attack.UsingBeginTargetPos = data->UsingBeginTargetPos;
    // CanPlayIgnoreAll replaces the requested level, but it can't overrule NO_PLAY, which has
    // already returned above.
    attack.EffectLv = data->CanPlayIgnoreAll ? EffectLV::NORMAL : play.effectlv;
    attack.HideRoleEffect = play.hideroleeffect;
    attack.hidehiteffect = play.hidehiteffect;
    attack.hitlimittime = play.hitlimittime;
    attack.AudioPathName = play.attAudioPathName;
    attack.SoundPlayDistance = play.soundplaydistance;
    if (ZoAttackActionMan* const attacks = ZoEngineRoot::ZoAttackActionMan())
        attacks->AddAttackAction(std::move(attack));
    return true;
}

void ZoAttAction::PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType)
{
    HOOK_OVER_VOID(ZoActionBase::PreLoad(priority, stayType), this, priority, stayType);
    const auto* data = GetData<ZoActionAttackActionData>();
    ZoAttackActionMan* const attacks = ZoEngineRoot::ZoAttackActionMan();
    if (!data || !attacks)
        return;
    ZoAttackActionParam attack(data->AttackActionName);
    attack.Priority = priority;
    attack.StayType = stayType;
    attacks->PreLoad(attack);
}
