/*
 * Preloads, starts and removes attack actions through the engine's shared ZoAttackActionMan,
 * looking names up below ContentLayout::msAttResPath.
 */
#include "entity/zoactorentity.h"

#include "action/zoactionparam.h"
#include "attack/zoattackactionman.h"
#include "foundation/contentlayout.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

void ZoActorEntity::PreLoadAtt(const std::string& name)
{
    HOOK_VOID(this, name);
    ZoEngineRoot::ZoAttackActionMan()->PreLoad(ZoAttackActionParam(ContentLayout::msAttResPath + name));
}

std::int32_t ZoActorEntity::PlayAttackActionByName(const ZoActionParam& param)
{
    HOOK(this, param);
    // With showeffect off nothing is started, and -1 takes the place of AddAttackAction's result.
    if (!param.showeffect)
        return -1;
    ZoAttackActionParam attack(ContentLayout::msAttResPath + param.actName);
    attack.CastEntityID = GUID();
    attack.TargetPos = param.targetPos;
    attack.TargetEntityID = param.targetentityid;
    // The higher level wins: 2 from the actor and 3 from param give 3, so param can raise the
    // level but not lower it.
    attack.EffectLv = std::max(GetEffectLvForPlay(), param.effectlv);
    attack.StayType = StayType;
    attack.AudioPathName = param.attAudioPathName;
    return ZoEngineRoot::ZoAttackActionMan()->AddAttackAction(std::move(attack));
}

void ZoActorEntity::RemoveAttackAction(std::int32_t guid)
{
    HOOK_VOID(this, guid);
    if (ZoAttackActionMan* const attacks = ZoEngineRoot::ZoAttackActionMan())
        attacks->RemoveAttackAction(guid);
}
