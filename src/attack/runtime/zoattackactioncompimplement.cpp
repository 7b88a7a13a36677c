/*
 * Takes one part of an attack through its states and holds what all kinds share. BeginAction sets
 * Wait, the next Update sets Action and calls OnTrigger, and OnFinished or Release sets Finish,
 * from where BeginAction can start anew. Subclasses extend these steps and call the base versions,
 * which keep TriggerType up to date. A record can point back to its runtime through Implement, and
 * DropData undoes that link.
 */
#include "attack/runtime/zoattackactioncompimplement.h"

#include "attack/runtime/chains.h"
#include "attack/runtime/flights.h"
#include "attack/runtime/zoattackactionevent.h"
#include "attack/runtime/zoattackactionimplement.h"
#include "attack/runtime/zoattackhitimplement.h"
#include "script/hook.h"

using engine::Ref;

namespace
{

Ref<ZoAttackActionCompImplement> MakeRuntime(ZoAttackActionType type)
{
    using enum ZoAttackActionType;
    switch (type)
    {
    case FlyEffect:
        return engine::Make<ZoAttackFlyImplement>();
    case HitEffect:
        return engine::Make<ZoAttackHitImplement>();
    case FlyBackEffect:
        return engine::Make<ZoAttackFlyBackImplement>();
    case LightningChainEffect:
        return engine::Make<ZoAttackLightningChainImplement>();
    case IronChainEffect:
        return engine::Make<ZoAttackIronChainImplement>();
    default:
        return nullptr;
    }
}

} // namespace

ZoAttackActionCompImplement::ZoAttackActionCompImplement() = default;

ZoAttackActionCompImplement::~ZoAttackActionCompImplement()
{
    DropData();
}

Ref<ZoAttackActionCompImplement> ZoAttackActionCompImplement::CreateAttackActionComp(ZoAttackActionType type,
                                                                                     ZoAttackActionImplement* attack)
{
    HOOK(type, attack);
    const Ref<ZoAttackActionCompImplement> runtime = MakeRuntime(type);
    if (runtime)
        runtime->AttackAction = attack;
    return runtime;
}

ZoEntity* ZoAttackActionCompImplement::TargetEntity() const
{
    return AttackAction ? AttackAction->GetTargetEntity() : nullptr;
}

ZoEntity* ZoAttackActionCompImplement::EmitterEntity() const
{
    return AttackAction ? AttackAction->GetEmitterEntity() : nullptr;
}

const ZoAttackActionParam& ZoAttackActionCompImplement::Param() const
{
    static const ZoAttackActionParam none;
    return AttackAction ? AttackAction->Param : none;
}

bool ZoAttackActionCompImplement::IsPlaying() const
{
    HOOK(this);
    return TriggerType == AttackActionTriggerType::Wait || TriggerType == AttackActionTriggerType::Action;
}

void ZoAttackActionCompImplement::ClearEvent()
{
    HOOK_VOID(this);
    // The list is emptied before the first OnDestroy, so code that this runs does not meet
    // projectiles on their way out.
    for (const Ref<ZoAttackActionEvent>& event : std::exchange(mMoveList, {}))
        event->OnDestroy();
}

bool ZoAttackActionCompImplement::CanPlayHitEffect(EffectLV level) const
{
    HOOK(this, level);
    return level != EffectLV::NO_PLAY;
}

bool ZoAttackActionCompImplement::HasMissing()
{
    HOOK(this);
    return false;
}

// A play, in its order

void ZoAttackActionCompImplement::SetData(ZoAttackActionComponentData* data)
{
    HOOK_VOID(this, data);
    if (Data != data)
        DropData();
    Data = data;
}

void ZoAttackActionCompImplement::PreCacheAction()
{
    HOOK_VOID(this);
    // The sound has a fixed priority and stay type, while PreCacheEffect takes those of the
    // request.
    if (Data)
        Data->Sound.PreLoad(LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE);
}

void ZoAttackActionCompImplement::PreCacheEffect(const std::string& path) const
{
    if (ZoEffectPool* const effects = ZoEngineRoot::EffectPool())
        effects->PreCacheEffect(path, Param().Priority, Param().StayType);
}

bool ZoAttackActionCompImplement::BeginAction()
{
    HOOK(this);
    if (IsPlaying())
        return false;
    TriggerType = AttackActionTriggerType::Wait;
    return true;
}

bool ZoAttackActionCompImplement::Update(float seconds)
{
    HOOK(this, seconds);
    if (!IsPlaying())
        return false;
    // This may already finish the play, and the result is still true. Subclasses therefore test
    // TriggerType again.
    UpdateTriggerCondition(seconds);
    return true;
}

void ZoAttackActionCompImplement::UpdateTriggerCondition(float seconds)
{
    HOOK_VOID(this, seconds);
    if (TriggerType != AttackActionTriggerType::Wait)
        return;
    // Set before OnTrigger, which may finish at once; in the other order Action would overwrite
    // Finish.
    TriggerType = AttackActionTriggerType::Action;
    LocalTime = 0;
    OnTrigger();
}

void ZoAttackActionCompImplement::OnTrigger()
{
    HOOK_VOID(this);
}

void ZoAttackActionCompImplement::OnFinished()
{
    HOOK_VOID(this);
    OnReset();
    TriggerType = AttackActionTriggerType::Finish;
    // Taken out before the call, so it cannot be called twice, and a notice set during the call is
    // kept.
    std::exchange(FinishCallback, {})(this);
}

void ZoAttackActionCompImplement::OnReset()
{
    HOOK_VOID(this);
    TriggerType = AttackActionTriggerType::Finish;
    // A reset may change the list, hence the index and the Ref. The projectiles stay in the list.
    for (std::size_t i = 0; i < mMoveList.size(); ++i)
        Ref(mMoveList[i])->OnReset();
}

// Ends the play without calling FinishCallback. The projectiles go before the record, because they
// point to its sound.
void ZoAttackActionCompImplement::Release()
{
    HOOK_VOID(this);
    OnReset();
    TriggerType = AttackActionTriggerType::Finish;
    ClearEvent();
    DropData();
}

void ZoAttackActionCompImplement::DropData()
{
    // The local Ref holds the record until its link is cleared. A record that names another
    // runtime by now keeps that link.
    if (const auto record = std::exchange(Data, nullptr); record && record->Implement == this)
        record->Implement = nullptr;
}
