/*
 * Shows a beam of iron or lightning between two bind points and keeps it in place. The first tick
 * leads to OnTrigger, which looks up both ends and has the subclass show its effects. From then on
 * Update moves the effects to where the ends are now, and finishes the play when its time is over
 * or an entity is missing. The base keeps the two transforms and the timing; each subclass keeps
 * its own parameters and effects, and reaches its record by the cast in Beam(). Finishing and
 * releasing both pass through OnReset, which gives the effects back.
 */
#include "attack/runtime/chains.h"

#include "attack/data/chainrecords.h"
#include "attack/runtime/zoattackactionevent.h"
#include "entity/zoactorentity.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"
#include "script/hotfix.h"

using engine::Ref;
using engine::vec3;

namespace
{

const bool enteredChainBase = script::HotFix::EnterSharedOverrides(typeid(ZoAttackChainBase));

/// Shows the effect of a beam. The hold is empty for an empty path, and when the pool has no effect to give.
template <class T>
EffectHold<T> ShowBeamEffect(const std::string& path)
{
    ZoEffectPool* const effects = ZoEngineRoot::EffectPool();
    if (!effects || path.empty())
        return {};
    ZoEntityParam request(path);
    request.HangInPool = true;
    const Ref<T> effect = effects->LoadEffect<T>(std::move(request));
    if (effect)
        effect->SetVisibleImmediately(true);
    return effect;
}

// A transform may still exist after the entity has changed its model, so a pointer alone is not
// enough: the point must still hang below the entity's own node.
bool IsOn(const engine::Transform* point, const ZoEntity& entity)
{
    return point && point->GetNode()->IsBelow(entity.Stellet());
}

/// Where a bind point is, or the entity itself while it lacks the point.
vec3 PlaceOn(const ZoEntity& entity, const engine::Transform* point)
{
    return IsOn(point, entity) ? point->Position() : entity.Position();
}

} // namespace

// What both share

void ZoAttackChainBase::OnTrigger()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::OnTrigger(), this);
    ZoAttackActionCompImplement::OnTrigger();
    // Without a record of this kind, or with an end that cannot be found, the play finishes before
    // anything is shown.
    if (!Beam() || !FindEnds(*Beam()))
        return OnFinished();
    BeginEffects(_EmitterTr->Position(), _TargetTr->Position());
    // OnReset has run by then, but BeginEffects may have stored an effect after it. Update does
    // nothing more for a finished play, so the effects are given back here.
    if (!IsPlaying()) // a script has removed the attack meanwhile
        ClearResources();
}

// With "EmitterToEmitter" both ends sit on the caster, at their two bind points. Any other value,
// even an unknown one, leads to the target.
ZoEntity* ZoAttackChainBase::EndEntity(const BeamValues& beam) const
{
    return beam.TargetType == "EmitterToEmitter" ? EmitterEntity() : TargetEntity();
}

// A failed cast leaves the old transforms as they were, while a failed lookup stores null.
// OnTrigger takes false as the end of the play; Update ignores it, because PlaceOn falls back to
// the entity's position.
bool ZoAttackChainBase::FindEnds(const BeamValues& beam)
{
    auto* const start = dynamic_cast<ZoActorEntity*>(EmitterEntity());
    auto* const end = dynamic_cast<ZoActorEntity*>(EndEntity(beam));
    if (!start || !end)
        return false;
    // What GetTransformByID finds for this pair of ids goes before the bind point of the model.
    _TargetTr = ZoAttackActionEvent::GetTransformByID(end->GUID(), start->GUID(), beam.TargetBindPoint);
    if (!_TargetTr)
        _TargetTr = end->GetModelTransform(beam.TargetBindPoint, "", false);
    _EmitterTr = start->GetModelTransform(beam.EmitterBindPoint, EmitterHanger(), false);
    return _TargetTr && _EmitterTr;
}

bool ZoAttackChainBase::Update(float seconds)
{
    HOOK_OVER(ZoAttackActionCompImplement::Update(seconds), this, seconds);
    // The base call may trigger the beam and even finish it within this tick, so the state has to
    // be tested again after it.
    if (!ZoAttackActionCompImplement::Update(seconds) || TriggerType != AttackActionTriggerType::Action)
        return false;
    const BeamValues* const beam = Beam();
    // The Refs hold both entities through the calls below. The target is asked for in any case, so
    // a beam from caster to caster also ends when the target has gone.
    const Ref start = EmitterEntity(), end = beam ? EndEntity(*beam) : nullptr;
    if (!start || !end || !TargetEntity())
    {
        OnFinished();
        return false;
    }

    // Read before MoveEffects, because `beam` is a plain pointer and a script may drop the record
    // meanwhile.
    const float limit = beam->MaxHitTime;
    if (!IsOn(_EmitterTr, *start) || !IsOn(_TargetTr, *end)) // another model or weapon has come
        FindEnds(*beam);
    MoveEffects(PlaceOn(*start, _EmitterTr), PlaceOn(*end, _TargetTr));
    // A limit of 0 means no end by time, and LocalTime then stands still. The tick that triggers
    // counts too: with a limit of 1 and ticks of 0.25, the sum reaches 1 in the fourth tick and
    // the beam ends there.
    if (limit != 0 && !((LocalTime += seconds) < limit))
        OnFinished();
    return true;
}

void ZoAttackChainBase::OnReset()
{
    HOOK_OVER_VOID(ZoAttackActionCompImplement::OnReset(), this);
    // The base sets the state to Finish, which ClearResources needs: in Wait it would return
    // early.
    ZoAttackActionCompImplement::OnReset();
    ClearResources();
}

void ZoAttackChainBase::ClearResources()
{
    HOOK_VOID(this);
    if (TriggerType != AttackActionTriggerType::Action && TriggerType != AttackActionTriggerType::Finish)
        return;
    ReleaseEffects();
    _EmitterTr = _TargetTr = nullptr;
}

void ZoAttackChainBase::PreloadEffect(const std::string& path) const
{
    if (ZoResourceMan* const resources = ZoEngineRoot::ResMgr())
        resources->PreloadAsset(path, nullptr, Param().Priority, Param().StayType);
}

// The iron chain

const BeamValues* ZoAttackIronChainImplement::Beam() const
{
    return GetData<ZoAttackIronChainData>();
}

void ZoAttackIronChainImplement::SetData(ZoAttackActionComponentData* data)
{
    HOOK_OVER_VOID(ZoAttackChainBase::SetData(data), this, data);
    // TakeSizes reads from Data, so the base has to take the new record first.
    ZoAttackChainBase::SetData(data);
    TakeSizes();
}

// Moving the beam to the ends it already has hands the new sizes to the effects on show. Unchanged
// sizes leave them alone.
void ZoAttackIronChainImplement::UpdateIronChain()
{
    HOOK_VOID(this);
    if (TakeSizes())
        MoveEffects(mParam.StartPos, mParam.EndPos);
}

bool ZoAttackIronChainImplement::TakeSizes()
{
    const auto* chain = GetData<ZoAttackIronChainData>();
    if (!chain)
        return false;
    // The tie holds references, so assigning to it writes into mParam, and the comparison has to
    // come first. If only the start width goes from 1 to 2, this call returns true and the next
    // one false.
    auto ours = std::tie(mParam.StartWidth, mParam.EndWidth, mParam.SetpLength, mParam.MoveTime);
    const std::tuple given(chain->IronStartWidth(), chain->IronEndWidth(), chain->IronSetpLength(), chain->MoveTime());
    const bool differs = ours != given;
    ours = given;
    return differs;
}

bool ZoAttackIronChainImplement::HasMissing()
{
    HOOK_OVER(ZoAttackChainBase::HasMissing(), this);
    const auto* chain = GetData<ZoAttackIronChainData>();
    // One empty name is enough for true. Without a record nothing counts as missing.
    return chain && (chain->EffectName.empty() || chain->LightEffectName.empty());
}

void ZoAttackIronChainImplement::PreCacheAction()
{
    HOOK_OVER_VOID(ZoAttackChainBase::PreCacheAction(), this);
    ZoAttackChainBase::PreCacheAction();
    if (const Ref chain = GetData<ZoAttackIronChainData>())
    {
        PreloadEffect(chain->EffectName);
        PreloadEffect(chain->LightEffectName);
    }
}

void ZoAttackIronChainImplement::BeginEffects(const vec3& start, const vec3& end)
{
    // Held, because showing the first effect may run a script that drops the record before
    // LightEffectName is read.
    const Ref chain = GetData<ZoAttackIronChainData>();
    mParam.SetPos(start, end);
    // When one effect cannot be shown, the other still begins, with the same mParam.
    if ((mIronEffect = ShowBeamEffect<ZoIronChainEffect>(chain->EffectName)))
        mIronEffect->BeginIronChain(mParam);
    if ((mLightningEffect = ShowBeamEffect<ZoOriginLightningEffect>(chain->LightEffectName)))
        mLightningEffect->BeginOriginLightningChain(mParam);
}

void ZoAttackIronChainImplement::MoveEffects(const vec3& start, const vec3& end)
{
    mParam.SetPos(start, end);
    if (ZoIronChainEffect* const iron = mIronEffect.Get())
        iron->UpdateIronChain(mParam);
    if (ZoOriginLightningEffect* const strand = mLightningEffect.Get())
        strand->UpdateOriginLightningChain(mParam);
}

void ZoAttackIronChainImplement::ReleaseEffects()
{
    mIronEffect.Release();
    mLightningEffect.Release();
}

// The lightning

const BeamValues* ZoAttackLightningChainImplement::Beam() const
{
    return GetData<ZoAttackLightningChainData>();
}

// Needs a record of this kind. FindEnds calls it only after Beam() has found one by the same cast.
std::string ZoAttackLightningChainImplement::EmitterHanger() const
{
    return GetData<ZoAttackLightningChainData>()->EmitterAttachHangerName;
}

void ZoAttackLightningChainImplement::SetData(ZoAttackActionComponentData* data)
{
    HOOK_OVER_VOID(ZoAttackChainBase::SetData(data), this, data);
    ZoAttackChainBase::SetData(data);
    TakeSizes();
}

void ZoAttackLightningChainImplement::UpdateLightningChainImp()
{
    HOOK_VOID(this);
    if (TakeSizes())
        MoveEffects(mParam.StartPos, mParam.EndPos);
}

bool ZoAttackLightningChainImplement::TakeSizes()
{
    const auto* chain = GetData<ZoAttackLightningChainData>();
    if (!chain)
        return false;
    // As with the iron chain: compare first, then write through the references.
    auto ours =
        std::tie(mParam.StartWidth, mParam.EndWidth, mParam.StepLength, mParam.Displacement, mParam.SegmentTime);
    const std::tuple given(chain->IronStartWidth(), chain->IronEndWidth(), chain->IronStepLength(),
                           chain->IronDisplacement(), chain->SegmentTime());
    const bool differs = ours != given;
    ours = given;
    return differs;
}

bool ZoAttackLightningChainImplement::HasMissing()
{
    HOOK_OVER(ZoAttackChainBase::HasMissing(), this);
    return Beam() && Beam()->LightEffectName.empty();
}

void ZoAttackLightningChainImplement::PreCacheAction()
{
    HOOK_OVER_VOID(ZoAttackChainBase::PreCacheAction(), this);
    ZoAttackChainBase::PreCacheAction();
    if (const BeamValues* const beam = Beam())
        PreloadEffect(beam->LightEffectName);
}

void ZoAttackLightningChainImplement::BeginEffects(const vec3& start, const vec3& end)
{
    mParam.StartPos = start;
    mParam.EndPos = end;
    if ((mLightingEffect = ShowBeamEffect<ZoLightningEffect>(Beam()->LightEffectName)))
        mLightingEffect->BeginLightning(mParam);
}

void ZoAttackLightningChainImplement::MoveEffects(const vec3& start, const vec3& end)
{
    mParam.StartPos = start;
    mParam.EndPos = end;
    // Without an effect the ends are still kept in mParam, where UpdateLightningChainImp takes
    // them from.
    if (ZoLightningEffect* const lightning = mLightingEffect.Get())
        lightning->UpdateLightning(mParam);
}

void ZoAttackLightningChainImplement::ReleaseEffects()
{
    mLightingEffect.Release();
}
