/*
 * Takes one projectile from its wait through launch and flight to its end. TickMove drives it: it
 * adds up the time, refreshes both end points, then launches, flies or hits. From the launch on,
 * the path object owns the position and the effect merely follows it. HitTarget finishes the
 * flight, removes what is shown and raises a flag that IsHit hands out once, while End finishes
 * without raising it. Calls to the sound and the scene can come back and end the event, so state
 * is tested again and holds are emptied before such calls.
 */
#include "attack/runtime/zoattackactionevent.h"

#include "audio/zosoundparam.h"
#include "diagnostics/zologman.h"
#include "engine/core/finite.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "scene/zoscene.h"
#include "script/hook.h"

using engine::IsFinite;
using engine::Ref;
using engine::vec3;

namespace
{

constexpr std::string_view OWN_POSITION = "default", NEAREST_HANG_POINT = "RangeBJ";

// Null also for a null entity, since dynamic_cast passes null through, so callers need no test of
// their own.
ZoActorEntity* WithLoadedModel(ZoEntity* entity)
{
    auto* const actor = dynamic_cast<ZoActorEntity*>(entity);
    return actor && actor->Model() && actor->IsLoaded() ? actor : nullptr;
}

} // namespace

ZoAttackActionEvent::ZoAttackActionEvent(ZoMoveMode mode)
    : mMove(ZoAttackActionMoveBase::CreateMoveMethod(mode)), mMode(mode)
{
}

void ZoAttackActionEvent::SetFlyParam(float speed, float acceleration, float angleVel, float radius, float gravity,
                                      float angleZStart, float angleXStart, float angleZEnd, float angleXEnd,
                                      float distanceOffset)
{
    HOOK_VOID(this, speed, acceleration, angleVel, radius, gravity, angleZStart, angleXStart, angleZEnd, angleXEnd,
              distanceOffset);
    // The whole struct is replaced, so the flight time that MaxFlyTime has set is handed back in.
    // The two setters can thus be called in either order.
    mFlyData = {speed,     acceleration, mFlyData.mfMaxFlyTime, angleVel, radius, gravity, angleZStart, angleXStart,
                angleZEnd, angleXEnd,    distanceOffset};
}

// The flight

void ZoAttackActionEvent::TickMove(float seconds)
{
    HOOK_VOID(this, seconds);
    mdwCurSpan += seconds;
    if (mState == MoveEventState::enumFinished)
        return;
    // The launch comes on the first tick that reaches the delay. With a DelayTime of 0.5 and ticks
    // of 0.2, the span goes 0.2, 0.4, 0.6, so the third tick launches; a delay of 0 launches on
    // the first.
    const bool isEarly = mState == MoveEventState::enumWait && mdwCurSpan < DelayTime;
    if (!mMove)
    {
        // Without a path there is nothing to fly: it hits as soon as the delay is over, with no
        // effect and no launch sound.
        if (!isEarly)
            HitTarget();
        return;
    }

    const bool isWaiting = mState == MoveEventState::enumWait;
    // The start follows the caster until the launch. If the caster goes away first, the last place
    // stays and is used.
    if (const ZoEntity* const caster = mCastEntity.Get(); caster && isWaiting)
        CasterPos = caster->Position();
    // The reference for the hang point nearest to the projectile: the start before the launch, the
    // place on the path after it.
    const vec3 place = isWaiting ? CasterPos : mMove->GetPos();
    ZoEntity* const target = mTargetEntity.Get();
    // A target that can't tell its position ends the event at once, even during the wait. A target
    // that has gone is skipped instead, and the flight goes on to the last TargetPos.
    if (target && !GetPosition(target, TargetPos, place, TargetBindPoint, TargetAttachHangerName))
        HitTarget();
    else if (mState == MoveEventState::enumFlying)
        Fly(seconds);
    else if (mState == MoveEventState::enumWait && !isEarly)
        Launch();
}

void ZoAttackActionEvent::Launch()
{
    ZoEntity* const caster = mCastEntity.Get();
    // Until here CasterPos was the caster's own position; this replaces it with the bind point,
    // choosing a nearest hang point by its distance to the target.
    if (caster && !GetPosition(caster, CasterPos, TargetPos, CasterBindPoint, CasterAttachHangerName))
        return HitTarget();
    if (CasterPos == ZoMathUtil::INVALID_VECTOR3)
        return HitTarget();
    // Without a target the path starts and ends in the same place.
    if (TargetPos == ZoMathUtil::INVALID_VECTOR3)
        TargetPos = CasterPos;

    // This comes before the sound because it fills mEffectParam, whose name goes into the message
    // below.
    PlaceEffect();
    // SoundParam is tested again after Play, since an end during that call runs RemoveEffect,
    // which clears it.
    if (SoundParam && !mLoops.Play(*SoundParam, CasterPos) && SoundParam)
        ZoLogMan::LogMsg({"att fly comp play sound error: ", SoundParam->SoundPath, " att: ", mEffectParam.Name()});
    // Going on would turn the finished state back into flying. The removal is repeated for
    // anything that was stored after that end.
    if (mState == MoveEventState::enumFinished) // a script has removed the attack meanwhile
        return RemoveEffect();
    mState = MoveEventState::enumFlying;
    StartPath();
}

void ZoAttackActionEvent::PlaceEffect()
{
    mEffectParam = ZoEffectParam(EffectName, EffectLv);
    // LookRotation needs a usable direction. With a value that is not finite, the request keeps
    // its initial position and rotation.
    if (IsFinite(CasterPos) && IsFinite(TargetPos - CasterPos))
    {
        mEffectParam.Position = CasterPos;
        mEffectParam.Rotation = engine::LookRotation(TargetPos - CasterPos);
    }
    mEffectParam.StayType = StayType;
    mEffectParam.Priority = Priority;
    mFlyEffect = ZoScene::AddSceneEffect(mEffectParam);
    if (ZoEffect* const effect = mFlyEffect.Get())
        effect->SetVisibleImmediately(false); // until it stands on its path
}

void ZoAttackActionEvent::StartPath()
{
    // The local reference keeps the path alive through these calls, even if Clear drops mMove
    // meanwhile. The settings go in before StartMove, which begins the flight with them.
    const Ref<ZoAttackActionMoveBase> move = mMove;
    move->SetFlySpeed(mFlyData.mfFlySpeed);
    move->SetMaxFlyTime(mFlyData.mfMaxFlyTime);
    move->SetFlyAccSpeed(mFlyData.mfFlyAccSpeed);
    move->SetFlyAngelVel(mFlyData.mFlyAngleVel);
    move->SetFlyRadius(mFlyData.mFlyRadius);
    move->SetGravity(mFlyData.mGravity);
    move->SetAngleZAxisStart(mFlyData.mAngleZAxisStart);
    move->SetAngleXAxisStart(mFlyData.mAngleXAxisStart);
    move->SetAngleZAxisEnd(mFlyData.mAngleZAxisEnd);
    move->SetAngleXAxisEnd(mFlyData.mAngleXAxisEnd);
    move->SetOffSetDistance(mFlyData.mDistanceOffset);
    move->StartMove(CasterPos, TargetPos);
}

void ZoAttackActionEvent::Fly(float seconds)
{
    // The launch tick does not come here, so the effect stays hidden until the next tick, in which
    // it is also put on its path below.
    if (ZoEffect* const effect = mFlyEffect.Get(); effect && !effect->Visible())
        effect->SetVisibleImmediately(true);
    // The position goes in as a copy, so the path can move itself without changing its own
    // argument.
    if (mMove->TickMove(seconds, vec3(mMove->GetPos()), TargetPos))
        HitTarget();
    else
        SetTransform(mMove->GetPos(), mMove->GetMoveDir());
}

void ZoAttackActionEvent::SetTransform(const vec3& position, const vec3& direction)
{
    HOOK_VOID(this, position, direction);
    if (ZoEffect* const effect = mFlyEffect.Get(); effect && IsFinite(position) && IsFinite(direction))
    {
        effect->Position(position);
        effect->Direction(direction);
    }
}

// Its end

bool ZoAttackActionEvent::IsFinished() const
{
    HOOK(this);
    return mState == MoveEventState::enumFinished;
}

bool ZoAttackActionEvent::IsHit()
{
    HOOK(this);
    return std::exchange(mHit, false);
}

// It does not look at the state, so calling it on a finished event raises the flag again.
void ZoAttackActionEvent::HitTarget()
{
    HOOK_VOID(this);
    mState = MoveEventState::enumFinished;
    RemoveEffect();
    mHit = true;
}

vec3 ZoAttackActionEvent::GetOffsetPos() const
{
    HOOK(this);
    return mMove ? mMove->GetOffSet() : vec3(0);
}

void ZoAttackActionEvent::RemoveEffect()
{
    HOOK_VOID(this);
    mLoops.Stop();
    SoundParam = nullptr;
    // The hold is emptied before the scene is called, so a removal that comes back here finds
    // nothing to remove twice.
    if (const EffectHold shown = std::exchange(mFlyEffect, {}); shown && ZoEngineRoot::EffectPool())
        ZoScene::RemoveSceneEffect(shown.Get());
    mEffectParam.Reset();
}

void ZoAttackActionEvent::End()
{
    DelayTime = mdwCurSpan = 0;
    mState = MoveEventState::enumFinished;
    mCastEntity = mTargetEntity = nullptr;
}

// The finished state set by End is what keeps TickMove away from the path that is dropped here.
// The effect stays; OnDestroy removes it afterwards.
void ZoAttackActionEvent::Clear()
{
    HOOK_VOID(this);
    End();
    mMove = nullptr;
}

void ZoAttackActionEvent::OnReset()
{
    HOOK_VOID(this);
    End();
    RemoveEffect();
}

void ZoAttackActionEvent::OnDestroy()
{
    HOOK_VOID(this);
    Clear();
    RemoveEffect();
}

// Bind points

bool ZoAttackActionEvent::GetPosition(ZoEntity* entity, vec3& position, const vec3& curPos,
                                      const std::string& bindPoint, const std::string& hangerName)
{
    HOOK(entity, position, curPos, bindPoint, hangerName);
    // This case needs no model, so it also works for entities that are not actors and for actors
    // still loading.
    if (entity && bindPoint == OWN_POSITION)
    {
        position = entity->Position();
        return true;
    }
    ZoActorEntity* const actor = WithLoadedModel(entity);
    if (!actor)
        return false;
    const engine::Transform* const point = bindPoint == NEAREST_HANG_POINT
                                               ? actor->GetNearestBJHangPoint(curPos)
                                               : actor->GetBindPoint(bindPoint, hangerName, false);
    position = point ? point->Position() : actor->Position();
    return true;
}

engine::Transform* ZoAttackActionEvent::GetTransformByID(std::uint32_t entityId, std::uint32_t casterId,
                                                         const std::string& bindPoint)
{
    HOOK(entityId, casterId, bindPoint);
    const ZoActorEntityPool* const actors = ZoEngineRoot::ActorEntityPool();
    if (!actors || bindPoint == OWN_POSITION)
        return nullptr;
    ZoActorEntity* const actor = WithLoadedModel(actors->GetEntityByEntityID(entityId));
    const ZoEntity* const caster = actors->GetEntityByEntityID(casterId);
    // The caster is required even for a named bind point, though its position matters just for the
    // nearest hang point.
    if (!actor || !caster)
        return nullptr;
    return bindPoint == NEAREST_HANG_POINT ? actor->GetNearestBJHangPoint(caster->Position())
                                           : actor->GetBindPoint(bindPoint);
}
