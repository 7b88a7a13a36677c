/*
 * Gives entity components empty default steps, a typed way to their owner and an order by kind;
 * OnBegin lets the base class go first and then reports the entity as loaded.
 */
#include "entity/zoentitycomponent.h"

#include "entity/zoactorentity.h"
#include "script/hook.h"

ZoActorEntity* ZoEntityComponent::ActorEntity() const
{
    return dynamic_cast<ZoActorEntity*>(Owner());
}

void ZoEntityComponent::InitComp()
{
    HOOK_VOID(this);
}

void ZoEntityComponent::OnEntityLoaded()
{
    HOOK_VOID(this);
}

void ZoEntityComponent::OnBegin()
{
    HOOK_OVER_VOID(ZoBaseComponent::OnBegin(), this);
    ZoBaseComponent::OnBegin();
    OnEntityLoaded();
}

int ZoEntityComponent::Sort(const ZoBaseComponent* first, const ZoBaseComponent* second)
{
    HOOK(first, second);
    const auto* a = dynamic_cast<const ZoEntityComponent*>(first);
    const auto* b = dynamic_cast<const ZoEntityComponent*>(second);
    // Each comparison counts as 0 or 1: kinds 5 and 3 give 1 - 0 = 1.
    return a && b ? (a->CompType > b->CompType) - (a->CompType < b->CompType) : 0;
}
