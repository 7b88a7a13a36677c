/*
 * Starts and removes attack actions and looks up aims, leaving the work itself to the managers
 * that ZoEngineRoot supplies. A request is packed into one ZoAttackActionParam and handed over
 * whole. Starting an attack reports failure by its return value, since a standard exception on the
 * way is logged and turned into -1.
 */
#include "frame/zoengineutil.h"

#include "attack/aim/zoaimman.h"
#include "attack/zoattackactionman.h"
#include "diagnostics/zologman.h"
#include "entity/zoactorentity.h"
#include "foundation/contentlayout.h"
#include "frame/zoengineroot.h"
#include "script/hook.h"

std::int32_t ZoEngineUtil::PlayAttackActionByName(ZoActorEntity* entity, const std::string& attPathName,
                                                  const engine::vec3& targetpos, std::uint32_t targetid,
                                                  std::int32_t effectlv, const std::string& attaudiopathname,
                                                  bool showeffect, float soundplaydistance)
{
    HOOK(entity, attPathName, targetpos, targetid, effectlv, attaudiopathname, showeffect, soundplaydistance);
    // With showeffect false the attack is not started at all, so the caller gets the same -1 as
    // for a null entity.
    if (!entity || !showeffect)
        return -1;
    try
    {
        ZoAttackActionParam attack(ContentLayout::msAttResPath + attPathName);
        attack.CastEntityID = entity->GUID();
        attack.EffectLv = static_cast<EffectLV>(effectlv);
        attack.TargetPos = targetpos;
        attack.TargetEntityID = targetid;
        attack.StayType = entity->StayType;
        attack.AudioPathName = attaudiopathname;
        attack.SoundPlayDistance = soundplaydistance;
        // The parameter is moved into the manager, so every field has to be set before this call.
        return ZoEngineRoot::ZoAttackActionMan()->AddAttackAction(std::move(attack));
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return -1;
    }
}

void ZoEngineUtil::RemoveAttackAction(std::int32_t idAtt)
{
    HOOK_VOID(idAtt);
    if (ZoAttackActionMan* const attacks = ZoEngineRoot::ZoAttackActionMan())
        attacks->RemoveAttackAction(idAtt);
}

engine::Ref<ZoAim> ZoEngineUtil::GetAim(const ZoAimParam& param)
{
    HOOK(param);
    return ZoEngineRoot::ZoAimMan()->GetAim(param);
}
