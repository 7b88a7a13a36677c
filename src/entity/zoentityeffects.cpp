/*
 * Passes effect calls on to a component that is made only when needed. Adding an effect, or
 * copying from an entity that has the component, goes through MadeEffectMan, which makes it once
 * and keeps it in mEffectMan. The calls that find, remove, leave or show effects never make it;
 * without one they give null or false, or do nothing.
 */
#include "effects/zoeffectpool.h"
#include "effects/zoentityeffectcomponent.h"
#include "entity/zoactorentity.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "script/hook.h"

// The effects of an entity. Each call holds the list, since a callback may give the entity back, and the list with it.

ZoEntityEffectComponent* ZoEntity::EffectMan() const
{
    return mEffectMan;
}

engine::Ref<ZoEntityEffectComponent> ZoEntity::MadeEffectMan()
{
    if (!mEffectMan)
        mEffectMan = AddEntityComp<ZoEntityEffectComponent>(ENTITY_COMP_TYPE::EFFECT_MAN);
    return mEffectMan;
}

std::uint32_t ZoEntity::AddEffect(ZoEffectParam param)
{
    HOOK(this, param);
    // While effects are closed, not even the component is made, and the caller gets 0 in place of
    // an id.
    if (ZoEngineUtil::IS_CLOSE_EFFECT)
        return 0;
    // Replaces whatever owner the caller put in; the parameter is a copy, so the caller's own
    // stays as it was.
    param.EntityGUID = GUID();
    return MadeEffectMan()->AddEffect(std::move(param));
}

void ZoEntity::CopyEntityEffect(ZoActorEntity* srcentity)
{
    HOOK_VOID(this, srcentity);
    // The reference lives to the end of the if statement, so the source list outlasts the copying.
    if (const engine::Ref<ZoEntityEffectComponent> source = srcentity ? srcentity->EffectMan() : nullptr)
        MadeEffectMan()->CopyEntityEffect(source);
}

ZoEffect* ZoEntity::GetEffectByID(std::uint32_t id) const
{
    HOOK(this, id);
    // The temporary reference ends with this statement, so the effect comes back as a plain
    // pointer that nothing here keeps alive.
    return mEffectMan ? engine::Ref(mEffectMan)->GetEffectByGUID(id) : nullptr;
}

bool ZoEntity::RemoveEffect(ZoEffect* effect)
{
    HOOK(this, effect);
    return mEffectMan && engine::Ref(mEffectMan)->RemoveEffect(effect);
}

bool ZoEntity::RemoveEffect(std::uint32_t id)
{
    HOOK(this, id);
    return mEffectMan && engine::Ref(mEffectMan)->RemoveEffectByGUID(id);
}

bool ZoEntity::LeaveEffect(ZoEffect* effect)
{
    HOOK(this, effect);
    return mEffectMan && engine::Ref(mEffectMan)->LeaveEffect(effect);
}

bool ZoEntity::LeaveEffect(std::uint32_t id)
{
    HOOK(this, id);
    return mEffectMan && engine::Ref(mEffectMan)->LeaveEffectByGUID(id);
}

void ZoEntity::SetEffectVisibleByID(std::uint32_t id, bool visible)
{
    HOOK_VOID(this, id, visible);
    // An unknown id gives null and is ignored, and an effect that already has the wanted state is
    // not called.
    if (ZoEffect* effect = GetEffectByID(id); effect && effect->Visible() != visible)
        effect->SetVisibleImmediately(visible);
}

void ZoEntity::SetAllEffectVisible(bool visible)
{
    HOOK_VOID(this, visible);
    if (const auto effects = mEffectMan)
        effects->SetAllEffectVisible(visible);
}

void ZoEntity::OnWeaponStelletLoaded()
{
    HOOK_VOID(this);
    if (const auto effects = mEffectMan)
        effects->OnWeaponStelletLoaded();
}

EffectLV ZoEntity::GetEffectLvForPlay() const
{
    HOOK(this);
    const ZoEffectPool* pool = ZoEngineRoot::EffectPool();
    return pool ? pool->GetEffectAndSoundLv(static_cast<int>(EntityType)) : EffectLV::NORMAL;
}
