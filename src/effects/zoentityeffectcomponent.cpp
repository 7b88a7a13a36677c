/*
 * Keeps the requests for an actor's effects in two maps by id: those that wait for the actor to
 * load and those that play. AddEffect picks the map, OnEntityLoaded moves the waiting ones over,
 * and removing or leaving an effect takes its request out. LeaveStellet has to run before nodes
 * go; ReturnToStellet and OnWeaponStelletLoaded put effects back afterwards. Work on effects can
 * call back into the lists, so it mostly runs over copies.
 */
#include "effects/zoentityeffectcomponent.h"

#include "effects/zoeffectpool.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "model/elementeffectinfo.h"
#include "script/hook.h"

namespace
{

/// Whether the effect was on a weapon that has gone. It waits for the next one.
bool HasLostWeapon(const ZoEffectParam& request, ZoActorEntity& actor)
{
    using enum ZoMODEL_TYPE;
    // LeaveStellet clears IsPlaced, and sets IsInAttach for nodes that are not the actor's model.
    // If PlaceOn then finds nothing better than the actor's own transform, the bind point counts
    // as missing.
    const ZoEffect* const effect = request.GetEffect();
    return effect && !effect->IsPlaced && request.IsInAttach && request.PlaceOn(actor) == actor.Transform() &&
           (request.RelativeModelType == NONE || request.RelativeModelType == ATTACH);
}

} // namespace

std::uint32_t ZoEntityEffectComponent::AddEffect(ZoEffectParam param)
{
    HOOK(this, param);
    const engine::Ref<ZoActorEntity> actor = ActorEntity();
    if (param.Name().empty() || !actor || !actor->InUse) // an actor in its pool gets none
        return 0;
    // InUse would not do for the check below: an actor that was parked and taken out again is in
    // use once more, but its count has gone from, say, 3 to 4.
    const std::uint32_t timesParked = actor->TimesParked();
    const bool isLoaded = actor->IsLoaded();
    const std::uint32_t id = param.AddEntityEffect(actor, isLoaded);
    if (actor->TimesParked() != timesParked) // a script has given it back meanwhile
    {
        param.Destroy();
        return 0;
    }
    // Uses the same isLoaded that AddEntityEffect was given, so the list matches how the effect
    // was started.
    if (id)
        (isLoaded ? mPlayingEffectLst : mAdditionEffectLst).emplace(id, std::move(param));
    return id;
}

void ZoEntityEffectComponent::CopyEntityEffect(ZoEntityEffectComponent* srceffectman)
{
    HOOK_VOID(this, srceffectman);
    if (!srceffectman)
        return;
    const ZoActorEntity* const actor = srceffectman->ActorEntity();
    const auto comesWithElement = [actor](const ZoEffect& effect)
    { return actor && std::ranges::count(actor->ElementInfoLst, effect.GUID(), &ElementEffectInfo::EffectID) > 0; };
    // Effects that still wait at the source are not copied. Whether a copy plays or waits depends
    // on this actor's loading, not on the source's.
    for (const ZoEffectParam& source : CopyOf(srceffectman->mPlayingEffectLst))
        if (const ZoEffect* effect = source.GetEffect();
            effect && effect->IsSpecialParticle() && !comesWithElement(*effect))
        {
            ZoEffectParam copy = ZoEffectParam::Zero();
            copy.CopyParam(source);
            AddEffect(copy);
        }
}

ZoEffectParam ZoEntityEffectComponent::GetEffectInAdditionLst(std::uint32_t guid) const
{
    HOOK(this, guid);
    const auto found = mAdditionEffectLst.find(guid);
    return found == mAdditionEffectLst.end() ? ZoEffectParam::Zero() : found->second;
}

ZoEffectParam ZoEntityEffectComponent::GetEffectInPlayingLst(std::uint32_t guid) const
{
    HOOK(this, guid);
    const auto found = mPlayingEffectLst.find(guid);
    return found == mPlayingEffectLst.end() ? ZoEffectParam::Zero() : found->second;
}

ZoEffect* ZoEntityEffectComponent::GetEffectByGUID(std::uint32_t guid) const
{
    HOOK(this, guid);
    const Requests& list = mAdditionEffectLst.contains(guid) ? mAdditionEffectLst : mPlayingEffectLst;
    const auto found = list.find(guid);
    return found == list.end() ? nullptr : found->second.GetEffect();
}

bool ZoEntityEffectComponent::RemoveEffect(ZoEffect* effect)
{
    HOOK(this, effect);
    return effect && RemoveEffectByGUID(effect->GUID());
}

bool ZoEntityEffectComponent::RemoveEffectByGUID(std::uint32_t guid)
{
    HOOK(this, guid);
    // The request leaves its list before Destroy, so code that runs meanwhile no longer finds the
    // id here.
    auto entry = TakeOut(guid);
    if (entry)
        entry.mapped().Destroy();
    return !entry.empty();
}

bool ZoEntityEffectComponent::LeaveEffect(ZoEffect* effect)
{
    HOOK(this, effect);
    return effect && LeaveEffectByGUID(effect->GUID());
}

bool ZoEntityEffectComponent::LeaveEffectByGUID(std::uint32_t guid)
{
    HOOK(this, guid);
    ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    // The pool comes first: without one nothing is taken out, and the actor keeps the effect. The
    // request is dropped without Destroy, so the effect plays on.
    if (!pool || !TakeOut(guid))
        return false;
    pool->SetEffectParentToEffectPool(guid);
    return true;
}

void ZoEntityEffectComponent::SetAllEffectVisible(bool isVisible)
{
    HOOK_VOID(this, isVisible);
    for (const Requests* list : {&mAdditionEffectLst, &mPlayingEffectLst})
        for (const ZoEffectParam& request : CopyOf(*list))
            if (ZoEffect* effect = request.GetEffect())
                effect->SetVisibleImmediately(isVisible);
}

void ZoEntityEffectComponent::SetSpecialParticleRender()
{
    HOOK_VOID(this);
    for (const ZoEffectParam& request : CopyOf(mPlayingEffectLst))
        request.SetSpecialParticleRender();
}

void ZoEntityEffectComponent::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnEntityLoaded(), this);
    // Copied before the merge, since afterwards the new ones can't be told from those that played
    // already. A request whose id is in the playing list stays behind in the merge, and clear
    // drops it.
    const std::vector<ZoEffectParam> waiting = CopyOf(mAdditionEffectLst);
    mPlayingEffectLst.merge(mAdditionEffectLst);
    mAdditionEffectLst.clear();
    for (const ZoEffectParam& request : waiting)
        request.OnLoadStellet(ActorEntity());
    SetSpecialParticleRender();
}

void ZoEntityEffectComponent::OnWeaponStelletLoaded()
{
    HOOK_VOID(this);
    const engine::Ref<ZoActorEntity> actor = ActorEntity();
    for (const ZoEffectParam& request : CopyOf(mPlayingEffectLst))
        if ((request.FollowBindPoint || !request.AttachHangerName.empty()) && // others stay where they began
            actor && !HasLostWeapon(request, *actor))
            request.OnLoadStellet(actor);
}

void ZoEntityEffectComponent::LeaveStellet(const engine::Node* node)
{
    HOOK_VOID(this, node);
    // Walks the list itself, as changes to copies would be lost. The bone is about to go, so its
    // name replaces the pointer.
    for (auto& [id, request] : mPlayingEffectLst)
        if (const engine::Transform* const bone = request.BindTransform; bone && bone->GetNode()->IsBelow(node))
        {
            request.BindPoint = bone->Name(); // the next model or weapon may have it too
            request.IsInAttach = node != ActorEntity()->Stellet();
            request.BindTransform = nullptr;
        }
    const ZoEffectPool* const pool = ZoEngineRoot::EffectPool();
    for (const ZoEffectParam& request : CopyOf(mPlayingEffectLst))
    {
        const engine::Ref<ZoEffect> effect = request.GetEffect();
        const engine::Transform* const parent = effect ? effect->Parent() : nullptr;
        if (!parent || !parent->GetNode()->IsBelow(node))
            continue;
        effect->IsPlaced = false;
        effect->ApplyStelletVisible();
        effect->Parent(pool->RootTransform());
    }
}

void ZoEntityEffectComponent::ReturnToStellet()
{
    HOOK_VOID(this);
    const engine::Ref<ZoActorEntity> actor = ActorEntity();
    // An effect that already hangs where PlaceOn wants it is not placed again. Without an actor,
    // none is touched.
    for (const ZoEffectParam& request : CopyOf(mPlayingEffectLst))
        if (const ZoEffect* const effect = actor && request.FollowBindPoint ? request.GetEffect() : nullptr;
            effect && effect->Parent() != request.PlaceOn(*actor) && !HasLostWeapon(request, *actor))
            request.OnLoadStellet(actor);
    SetSpecialParticleRender(); // whose renderers may have changed too
}

void ZoEntityEffectComponent::OnReset()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnReset(), this);
    ZoEntityComponent::OnReset();
    // The exchange empties a list before its first Destroy, so calls back into this component
    // don't find requests that are being destroyed.
    for (Requests* list : {&mAdditionEffectLst, &mPlayingEffectLst})
        for (auto& [id, request] : std::exchange(*list, {}))
            request.Destroy();
}

void ZoEntityEffectComponent::OnDestroy()
{
    HOOK_OVER_VOID(ZoEntityComponent::OnDestroy(), this);
    ZoEntityComponent::OnDestroy();
    // Finds both lists empty if a reset came just before, and then destroys nothing twice.
    OnReset();
}

void ZoEntityEffectComponent::OnNotFollowBindCallBack()
{
    HOOK_VOID(this);
}

std::vector<ZoEffectParam> ZoEntityEffectComponent::CopyOf(const Requests& list)
{
    std::vector<ZoEffectParam> requests;
    requests.reserve(list.size());
    for (const auto& [id, request] : list)
        requests.push_back(request);
    return requests;
}
