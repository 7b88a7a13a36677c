#pragma once

#include "entity/entitytypes.h"
#include "entity/zobasecomponent.h"

class ZoActorEntity;

/// A component of an entity. An entity has at most one of each kind. Used components are kept by kind.
class ZoEntityComponent : public ZoBaseComponent
{
public:
    explicit ZoEntityComponent(ENTITY_COMP_TYPE type) : CompType(type) {}

    ENTITY_COMP_TYPE CompType;

    /// The entity that owns this component, if that is an actor; otherwise null.
    ZoActorEntity* ActorEntity() const;

    /// Called each time it gets an owner, whether it is new or used.
    virtual void InitComp();
    /// Called when the entity has loaded, and each time its pool lends it again, loaded or not.
    virtual void OnEntityLoaded();
    void OnBegin() override;

    /// For sorting by kind: below 0 when the first comes first, above 0 when the second does, 0 when both are equal or
    /// one has no kind.
    static int Sort(const ZoBaseComponent* first, const ZoBaseComponent* second);
};
