/*
 * Shows the hits of an attack: a reaction of the target, an effect, sounds, a flash and a push to
 * the scenery. BeginAction triggers at once or puts a wait into mTimeList, which
 * UpdateTriggerCondition ages until OnTrigger is due. What has to be ended later goes into mShown,
 * and Update ends it after mMaxHitTime and finishes once both lists are empty. Calls made on the
 * way can reset the attack, so mResets counts the resets and OnTrigger compares the count before
 * it goes on.
 */
#include "attack/runtime/zoattackhitimplement.h"

#include "action/zoactionparam.h"
#include "attack/data/zoattackhitdata.h"
#include "attack/runtime/zoattackactionevent.h"
#include "attack/runtime/zoattackactionimplement.h"
#include "audio/zoaudioman.h"
#include "diagnostics/zologman.h"
#include "entity/zoactorentity.h"
#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/zoscene.h"
#include "script/hook.h"

using engine::Ref;
using engine::vec3;

void ZoAttackHitImplement::SetData(ZoAttackActionComponentData* data)
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::SetData(data), this, data);
    ZoAttackActionCompImplement::SetData(data);
    if (const auto* hit = GetData<ZoAttackHitData>())
        mMaxHitTime = hit->MaxHitTime;
}

bool ZoAttackHitImplement::HasMissing()
{
    HOOK_OVER(ZoAttackActionCompImplement::HasMissing(), this);
    const auto* hit = GetData<ZoAttackHitData>();
    // A hit without an effect name counts as missing something. Data of another type does not.
    return hit && hit->EffectName.empty();
}

void ZoAttackHitImplement::PreCacheAction()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::PreCacheAction(), this);
    ZoAttackActionCompImplement::PreCacheAction();
    if (const auto* hit = GetData<ZoAttackHitData>())
        PreCacheEffect(hit->EffectName);
}

// When

bool ZoAttackHitImplement::BeginAction()
{
    HOOK_OVER(ZoAttackActionCompImplement::BeginAction(), this);
    const auto* hit = GetData<ZoAttackHitData>();
    // Hiding the hit suppresses all of it, the reaction and sounds included, and tells the attack
    // that nothing has begun.
    if (!hit || Param().hidehiteffect)
        return false;
    TriggerType = AttackActionTriggerType::Action;
    // Each begin adds a wait of its own, so several landings in a row keep their separate delays.
    if (hit->FlyDelayTime != 0)
        mTimeList.push_back(0);
    else
        OnTrigger();
    return true;
}

bool ZoAttackHitImplement::Update(float seconds)
{
    HOOK_OVER(ZoAttackActionCompImplement::Update(seconds), this, seconds);
    // The state is tested after the base update, which may have changed it.
    if (!ZoAttackActionCompImplement::Update(seconds) || TriggerType != AttackActionTriggerType::Action)
        return false;
    // All entries age alike, so the oldest is in front and testing that one is enough. Ending
    // comes before ageing: an entry that starts at 0, with a limit of 1 and steps of 0.4, reaches
    // 0.4, 0.8 and 1.2 and is ended in the fourth update. The negated comparison also ends an
    // entry whose time is not a number.
    while (!mShown.empty() && !(mShown.front().time < mMaxHitTime))
        EndOldest();
    for (Shown& shown : mShown)
        shown.time += seconds;
    // IsPlaying is asked again because ending an entry may have reset the runtime.
    if (mShown.empty() && mTimeList.empty() && IsPlaying())
        OnFinished();
    return true;
}

void ZoAttackHitImplement::UpdateTriggerCondition(float seconds)
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::UpdateTriggerCondition(seconds), this, seconds);
    const auto* hit = mTimeList.empty() ? nullptr : GetData<ZoAttackHitData>();
    if (!hit)
        return;
    for (float& waited : mTimeList)
        waited += seconds;
    // The wait must exceed the delay: with 0.5 and steps of 0.25 it goes 0.25, 0.5, 0.75 and
    // triggers on the third call. At most one hit triggers in a call; another that is due follows
    // in the next.
    if (mTimeList.front() > hit->FlyDelayTime)
    {
        // The wait is taken out first, since the trigger may reset the runtime and clear this
        // list.
        mTimeList.erase(mTimeList.begin());
        OnTrigger();
    }
}

void ZoAttackHitImplement::OnReset()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::OnReset(), this);
    ZoAttackActionCompImplement::OnReset();
    // Tells an OnTrigger that is still running further up the stack that its attack has been
    // reset.
    ++mResets;
    mTimeList.clear();
    while (!mShown.empty())
        EndOldest();
}

void ZoAttackHitImplement::EndOldest()
{
    Shown shown = std::move(mShown.front()); // out of the list first, for its end may reset the rest
    mShown.erase(mShown.begin());
    End(shown);
}

void ZoAttackHitImplement::End(Shown& shown)
{
    // The loops stop first, for a hit may have sound without an effect. A mask of 0 means that no
    // effect was added.
    shown.loops.Stop();
    if (shown.effect.GetEffectMask() == 0)
        return;
    // Only PlaceOnTarget fills in the entity, so 0 marks an effect of the scene. An effect on a
    // target that has gone can no longer be reached through it and is left alone.
    if (shown.effect.EntityGUID == 0)
        ZoScene::RemoveSceneEffect(shown.effect);
    else if (ZoEntity* const target = TargetEntity())
        target->RemoveEffect(shown.effect.GetEffectMask());
}

// What

void ZoAttackHitImplement::OnTrigger()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::OnTrigger(), this);
    ZoAttackActionCompImplement::OnTrigger();
    // Both are held for the whole method, because the calls below may release the attack or the
    // target.
    const Ref hit = GetData<ZoAttackHitData>();
    const Ref target = dynamic_cast<ZoActorEntity*>(TargetEntity());
    if (!hit || !target)
        return;
    const std::uint32_t resets = mResets;
    // This comes before anything is requested, since the reaction and the effect take their level
    // from the request that it raises.
    RaiseEffectLevel(*target);

    const bool isOnTarget = hit->GetTargetUseType() == ZoAttackFlyUseType::Self;
    // A hit on the target needs its resources, and without them even the reaction is dropped. A
    // hit in the scene goes on, for it just needs the target's place.
    if (isOnTarget && target->ResStatus != ResStatus::OK)
        return;
    if (isOnTarget)
        PlayReaction(*hit, *target);
    // The reaction may have reset the attack or sent the target back to its pool. If the level
    // forbids hit effects, the reaction has still played, but effect, sounds, push and flash are
    // left out.
    if (mResets != resets || !TargetEntity() || !CanPlayHitEffect(Param().EffectLv))
        return;

    Shown shown;
    // The offset moves the effect alone. With the target at x 10, BeginTargetPos at x 4 in use and
    // an offset of 1, a scene effect shows at 5, the scenery is pushed around 4 unless the caster
    // is its centre, and the sounds come from 10.
    const vec3 place = !isOnTarget && Param().UsingBeginTargetPos ? Param().BeginTargetPos : target->Position();
    if (!isOnTarget)
        shown.effect = PlaceInScene(*hit, place + Offset);
    else if (!Param().HideRoleEffect)
        shown.effect = PlaceOnTarget(*hit, *target);
    PlaySounds(*hit, target->Position(), shown.loops);
    PushScenery(*hit, place);
    if (hit->IsHitShader && !Param().HideRoleEffect && target->InUse)
        target->Highlight(hit->HitShaderTime, hit->GetHitElementType());
    // After a reset the list has already been emptied, so an entry added now would outlive the
    // attack's end.
    if (mResets == resets)
        mShown.push_back(std::move(shown));
    else // a script has removed the attack meanwhile
        End(shown);
}

// The caster's type decides the level, or the target's once the caster has gone. Without an effect
// pool the level stays as it is.
void ZoAttackHitImplement::RaiseEffectLevel(const ZoActorEntity& target)
{
    const ZoEntity* const caster = EmitterEntity();
    const ENTITY_TYPE type = caster ? caster->EntityType : target.EntityType;
    if (const ZoEffectPool* effects = ZoEngineRoot::EffectPool())
        AttackAction->SetEffectLv(effects->GetEffectAndSoundLv(static_cast<int>(type)));
}

void ZoAttackHitImplement::PlayReaction(const ZoAttackHitData& hit, ZoActorEntity& target) const
{
    if (hit.ActionName.empty())
        return;
    ZoActionParam reaction(hit.ActionName);
    reaction.actNameHashCode = hit.ActionNameHashCode();
    reaction.targetentityid = target.GUID();
    reaction.restart = hit.IsResetAction;
    reaction.effectlv = Param().EffectLv;
    reaction.hideroleeffect = Param().HideRoleEffect;
    reaction.playhitattack = true;
    reaction.soundplaydistance = Param().SoundPlayDistance;
    reaction.hitlimittime = Param().hitlimittime;
    target.PlayAction(std::move(reaction));
}

// The part that effects on the target and in the scene have in common. The level is the one that
// RaiseEffectLevel may just have raised.
ZoEffectParam ZoAttackHitImplement::EffectRequest(const ZoAttackHitData& hit) const
{
    ZoEffectParam request(hit.EffectName, Param().EffectLv);
    request.StayType = Param().StayType;
    request.Priority = Param().Priority;
    return request;
}

ZoEffectParam ZoAttackHitImplement::PlaceOnTarget(const ZoAttackHitData& hit, ZoActorEntity& target) const
{
    ZoEffectParam request = EffectRequest(hit);
    request.FollowBindPoint = hit.IsFollowBindPoint;
    request.EntityGUID = target.GUID();
    // The target's own transform is the fallback. A bind point replaces it if there is a caster
    // and the point is found.
    request.BindTransform = target.Transform();
    if (const ZoEntity* caster = EmitterEntity())
    {
        if (auto* point = ZoAttackActionEvent::GetTransformByID(target.GUID(), caster->GUID(), hit.TargetBindPoint))
            request.BindTransform = point;
        // The effect faces the caster: with the bind point at z 5 and the caster at z 0, the
        // direction is -1 along z.
        if (request.BindTransform)
            request.Rotation =
                engine::LookRotation(engine::Normalised(caster->Position() - request.BindTransform->Position()));
    }
    // The mask is kept in the returned request, for End removes the effect by it.
    request.SetEffectMask(target.AddEffect(request));
    return request;
}

ZoEffectParam ZoAttackHitImplement::PlaceInScene(const ZoAttackHitData& hit, const vec3& place) const
{
    ZoEffectParam request = EffectRequest(hit);
    request.Position = place;
    request.SetEffectMask(ZoScene::AddSceneEffectReturnID(request));
    return request;
}

void ZoAttackHitImplement::PlaySounds(const ZoAttackHitData& hit, const vec3& place, StartedLoops& loops) const
{
    // The further sound of the request is played besides the record's own. It does not go into the
    // loops, so ending the hit does not stop it.
    if (ZoAudioMan* const sounds = ZoEngineRoot::SoundMan(); sounds && !Param().AudioPathName.empty())
    {
        ZoAudioParam extra(ZO_SOUND_TYPE::SOUND_ACTION);
        extra.ResPathName = Param().AudioPathName;
        extra.Level3D(1);
        extra.Position = place;
        extra.ResetPlayVolume(Param().SoundPlayDistance);
        sounds->ApplySequenceRange(extra);
        sounds->PlaySound(std::move(extra));
    }
    // A sound that fails is logged and the hit carries on.
    if (!loops.Play(hit.Sound, place))
        ZoLogMan::LogMsg({"hit comp play sound error: ", hit.Sound.SoundPath, " att: ", Param().AttName});
}

void ZoAttackHitImplement::PushScenery(const ZoAttackHitData& hit, const vec3& place) const
{
    ZoScene* const scene = ZoEngineRoot::Scene();
    if (!scene || hit.ActionRange == 0)
        return;
    const ZoEntity* const caster = EmitterEntity();
    // The push spreads from the attacker if the record says so, and from the place of the hit
    // otherwise or once the caster has gone.
    const vec3 centre = hit.MineAttacker && caster ? caster->Position() : place;
    scene->OnSkillAffectedEvent(engine::Make<ZoScnSkillAffectedObjParam>(hit.ActionRange, hit.ActionStrength, centre));
}
