/*
 * Launches projectiles and ticks them until all have landed. OnTrigger fills mMoveList through
 * FlyToTarget, with one ZoAttackActionEvent for each projectile, and SetEnds decides where it
 * starts and where it goes. Update ticks the list, passes hits to OnLanded and finishes the play
 * after the last landing. The subclasses supply the record and the point for a flight without a
 * target to follow; the outward flight also sends a notice for each hit.
 */
#include "attack/runtime/flights.h"

#include "attack/data/flightrecords.h"
#include "attack/runtime/zoattackactionevent.h"
#include "attack/runtime/zoattackactionimplement.h"
#include "diagnostics/zologman.h"
#include "engine/core/enumname.h"
#include "script/hook.h"
#include "script/hotfix.h"

using engine::Ref;
using engine::vec3;

namespace
{

const bool enteredFlightBase = script::HotFix::EnterSharedOverrides(typeid(ZoAttackFlightBase));

} // namespace

// What both share

void ZoAttackFlightBase::OnTrigger()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::OnTrigger(), this);
    ZoAttackActionCompImplement::OnTrigger();
    const FlightValues* const flight = Flight();
    if (!flight || flight->FlyCount <= 0)
        return OnFinished();
    // Logged here once per trigger, since FlyToTarget reads the type again for each projectile
    // without a word. The launch goes on regardless.
    if (ZoMoveMode mode{}; !engine::SetByNameOrNumber(mode, flight->FlyType))
        ZoLogMan::LogError({"FlyToTarget: unknown fly type: ", flight->FlyType, " att: ", Param().AttName});

    // A count of 1500 becomes 1000. The record is not read through `flight` after this line, so
    // the loop does not depend on that pointer.
    const std::int32_t count = std::min(flight->FlyCount, MAX_FLY_COUNT);
    // OnReset leaves the projectiles of an earlier play in the list, and they would be ticked
    // along with the new ones.
    ClearEvent();
    for (std::int32_t i = 0; i < count && IsPlaying(); ++i)
        FlyToTarget(i);
}

void ZoAttackFlightBase::FlyToTarget(std::int32_t index)
{
    HOOK_VOID(this, index);
    const FlightValues* const flight = Flight();
    // SetEnds uses AttackAction without a test of its own, so it relies on this one.
    if (!flight || !AttackAction)
        return;
    ZoMoveMode mode = ZoMoveMode::enumMoveModeNum;
    engine::SetByNameOrNumber(mode, flight->FlyType);
    const auto event = engine::Make<ZoAttackActionEvent>(mode);
    event->EffectName = flight->EffectName;
    event->EffectLv = Param().EffectLv;
    event->Priority = Param().Priority;
    event->StayType = Param().StayType;
    // This points into the record, which therefore has to live as long as the event uses the
    // sound.
    event->SoundParam = &Data->Sound;
    SetEnds(*event, *flight);
    // With a delay of 0.2, projectiles 0, 1 and 2 wait 0, 0.2 and 0.4.
    event->DelayTime = flight->FlyDelayTime * static_cast<float>(index);
    event->MaxFlyTime(flight->FlyMaxTime);
    event->SetFlyParam(flight->FlySpeed, flight->FlyAcc, flight->FlyAngelVel, flight->FlyRadius, flight->Gravity,
                       flight->AngleZAxisStart, flight->AngleXAxisStart, flight->AngleZAxisEnd, flight->AngleXAxisEnd,
                       flight->DistanceOffset);
    mMoveList.push_back(event);
}

void ZoAttackFlightBase::SetEnds(ZoAttackActionEvent& event, const FlightValues& flight) const
{
    struct End
    {
        const std::string& bindPoint;
        std::string hanger;
        ZoEntity* entity; // that it follows
        vec3 place;
    };
    // Only "Self" gives the event an entity to follow. With any other value it gets null and has
    // just the place.
    const auto followed = [](const std::string& useType, ZoEntity* entity)
    { return useType == "Self" ? entity : nullptr; };
    ZoEntity* const caster = EmitterEntity();
    const End emitter{flight.EmitterBindPoint, flight.EmitterAttachHangerName, followed(flight.EmitterUseType, caster),
                      caster ? caster->Position() : ZoMathUtil::INVALID_VECTOR3};
    End target{flight.TargetBindPoint, "", followed(flight.TargetUseType, TargetEntity()), AttackAction->TargetPlace()};

    // Anything but "EmitterToTarget" counts as reverse. The target's entity, place and bind point
    // then go into the event's Caster fields, and those of the caster into its Target fields.
    const bool isReverse = flight.FlyTargetType != "EmitterToTarget";
    if (!isReverse && flight.TargetUseType != "Self")
        target.place = ScenePoint(flight, caster);
    const End &from = isReverse ? target : emitter, &to = isReverse ? emitter : target;
    event.CastEntity(from.entity);
    event.CasterPos = from.place;
    event.CasterBindPoint = from.bindPoint;
    event.CasterAttachHangerName = from.hanger;
    event.TargetEntity(to.entity);
    event.TargetPos = to.place;
    event.TargetBindPoint = to.bindPoint;
    event.TargetAttachHangerName = to.hanger;
}

bool ZoAttackFlightBase::Update(float seconds)
{
    HOOK_OVER(ZoAttackActionCompImplement::Update(seconds), this, seconds);
    // The base call may trigger, so new projectiles get their first tick in this same call.
    if (!ZoAttackActionCompImplement::Update(seconds) || mMoveList.empty())
        return false;

    bool haveAllLanded = true;
    // A tick may run a script that ends the play or changes the list. The loop therefore goes by
    // index, reads the size anew and holds the event it works on.
    for (std::size_t i = 0; i < mMoveList.size() && TriggerType == AttackActionTriggerType::Action; ++i)
    {
        const Ref<ZoAttackActionEvent> event = mMoveList[i];
        event->TickMove(seconds);
        haveAllLanded &= event->IsFinished();
        if (event->IsHit() && IsPlaying())
            OnLanded(*event);
    }
    // The state is tested again so that a play already ended by a tick or a landing does not
    // finish twice.
    if (haveAllLanded && TriggerType == AttackActionTriggerType::Action)
    {
        // Emptied first, so that the OnReset inside OnFinished finds no landed projectiles to
        // reset.
        mMoveList.clear();
        OnFinished();
    }
    return true;
}

bool ZoAttackFlightBase::HasMissing()
{
    HOOK_OVER(ZoAttackActionCompImplement::HasMissing(), this);
    return Flight() && Flight()->EffectName.empty();
}

void ZoAttackFlightBase::PreCacheAction()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::PreCacheAction(), this);
    ZoAttackActionCompImplement::PreCacheAction();
    if (const FlightValues* const flight = Flight())
        PreCacheEffect(flight->EffectName);
}

// The way there

const FlightValues* ZoAttackFlyImplement::Flight() const
{
    return GetData<ZoAttackFlyData>();
}

void ZoAttackFlyImplement::OnTrigger()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::OnTrigger(), this);
    if (const ZoEffectPool* effects = ZoEngineRoot::EffectPool(); effects && effects->IsLowPriorityReleaseEntityFull())
        OnFinished();
    else
        ZoAttackFlightBase::OnTrigger();
}

// A point in the request goes first. Otherwise the offset turns with the caster: at (10, 0, 5)
// without rotation, an offset of (0, 1, 3) gives (10, 1, 8). With neither, the failure is logged
// and the invalid vector returned.
vec3 ZoAttackFlyImplement::ScenePoint(const FlightValues& flight, const ZoEntity* caster) const
{
    if (Param().TargetPos != ZoMathUtil::INVALID_VECTOR3)
        return Param().TargetPos;
    if (caster)
        return caster->Position() + caster->Rotation() * flight.Offset;
    ZoLogMan::LogError(
        {"FlyToTarget: castentity is null! targetusetype: ", flight.TargetUseType, " name: ", flight.EffectName});
    return ZoMathUtil::INVALID_VECTOR3;
}

void ZoAttackFlyImplement::OnLanded(const ZoAttackActionEvent& event)
{
    // Set before the notice, whose receiver gets this runtime and can read Offset from it.
    Offset = event.GetOffsetPos();
    OnPartFinished();
}

void ZoAttackFlyImplement::OnPartFinished()
{
    HOOK_VOID(this);
    PartFinishCallback(this);
}

void ZoAttackFlyImplement::OnFinished()
{
    HOOK_OVER_VOID(ZoAttackFlightBase::OnFinished(), this);
    ZoAttackFlightBase::OnFinished();
    // The notice belongs to one play, so the next one has to set it again.
    PartFinishCallback = nullptr;
}

// The way back

const FlightValues* ZoAttackFlyBackImplement::Flight() const
{
    return GetData<ZoAttackFlyBackData>();
}

// Takes the request's point alone and does not fall back to the caster. An invalid x is logged,
// but the point is returned all the same.
vec3 ZoAttackFlyBackImplement::ScenePoint(const FlightValues&, const ZoEntity*) const
{
    const vec3 point = Param().TargetPos;
    if (point.x == ZoMathUtil::INVALID_POSVALUE)
        ZoLogMan::LogError({"fly back att pos ", engine::ToText(point)});
    return point;
}
