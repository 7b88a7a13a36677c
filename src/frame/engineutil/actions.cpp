/*
 * Starts or queues actions on actor entities, and plays, stops and queries clips on plain nodes.
 * PlayOrQueueAction packs its long argument list into one ZoActionParam for the entity, while the
 * other methods are thin forwards, apart from a debug switch. Those others begin with a HOOK line
 * that receives their arguments before the body runs, HOOK_VOID where there is no result.
 */
#include "frame/zoengineutil.h"

#include "action/zoactiondef.h"
#include "action/zoactionparam.h"
#include "attack/zoobjectanimation.h"
#include "diagnostics/zologman.h"
#include "entity/zoactorentity.h"
#include "script/hook.h"

// False can mean a null entity, a caught exception or the entity's own answer, and the caller
// cannot tell which; only the exception leaves a log entry.
bool ZoEngineUtil::PlayOrQueueAction(ZoActorEntity* entity, std::uint32_t acthashcode, std::uint32_t spcacthashcode,
                                     std::uint32_t lastacthashcode, std::int32_t playtotaltime, float clipinnormal,
                                     float speedratio, bool restart, std::uint32_t targetid,
                                     const engine::vec3& targetpos, bool shakecamera, float shakedistance,
                                     std::string attaudiopathname, float soundplaydistance, std::int32_t effectlv,
                                     bool showeffect, bool hidehiteffect, bool hideroleeffect, float hitlimittime,
                                     bool queue)
{
    if (!entity)
        return false;
    try
    {
        ZoActionParam param;
        param.actNameHashCode = acthashcode;
        param.specactNameHashCode = spcacthashcode;
        param.lastactNameHashCode = lastacthashcode;
        // A float holds whole numbers exactly only up to 16777216, so a time of 16777217 arrives
        // as 16777216.
        param.playTatalTime = static_cast<float>(playtotaltime);
        param.cliptimeInNormalize = clipinnormal;
        param.speedRatio = speedratio;
        param.restart = restart;
        param.targetentityid = targetid;
        param.targetPos = targetpos;
        param.shakecamera = shakecamera;
        param.shakecameradistance = shakedistance;
        param.attAudioPathName = std::move(attaudiopathname);
        param.soundplaydistance = soundplaydistance;
        // The cast checks no range, so a number without an enumerator reaches the entity
        // unchanged.
        param.effectlv = static_cast<EffectLV>(effectlv);
        param.showeffect = showeffect;
        param.hidehiteffect = hidehiteffect;
        param.hideroleeffect = hideroleeffect;
        param.hitlimittime = hitlimittime;
        // Only the chosen branch runs, so `param` is moved from once; nothing may read it
        // afterwards.
        return queue ? entity->QueueAction(std::move(param)) : entity->PlayAction(std::move(param));
    }
    catch (const std::exception& error)
    {
        ZoLogMan::LogException(error);
        return false;
    }
}

// The hook comes before the null test and so can receive a null entity. Without an entity the
// result is 0.
float ZoEngineUtil::GetActionLiftTime(ZoActorEntity* entity, const std::string& actName)
{
    HOOK(entity, actName);
    return entity ? entity->GetActionLiftTime(actName) : 0;
}

// The flag is static and so shared by all entities. Each call flips it, so a second call restores
// the earlier state.
void ZoEngineUtil::ChangeDebugNoAction()
{
    HOOK_VOID();
    ZoActionDef::DebugNoAction = !ZoActionDef::DebugNoAction;
}

// Clips on plain nodes

bool ZoEngineUtil::PlayAnimByPathName(const std::string& clippath, engine::Node* obj, bool restart)
{
    HOOK(clippath, obj, restart);
    return ZoObjectAnimation::PlayAnimByPathName(clippath, obj, restart);
}

bool ZoEngineUtil::StopAnimByPathName(const std::string& clippath, engine::Node* obj)
{
    HOOK(clippath, obj);
    return ZoObjectAnimation::StopAnimByPathName(clippath, obj);
}

// The node comes first here, but the path comes first in the play and stop methods.
bool ZoEngineUtil::IsAnimationPlay(engine::Node* obj, const std::string& clippath)
{
    HOOK(obj, clippath);
    return ZoObjectAnimation::IsAnimationPlay(obj, clippath);
}
