#pragma once

#include "entity/entitytypes.h"
#include "entity/zobasecomponent.h"

class ZoActorEntity;

/// A component of an entity, which has at most one of each kind. They are recycled by kind.
class ZoEntityComponent : public ZoBaseComponent
{
public:
    explicit ZoEntityComponent(ENTITY_COMP_TYPE type) : CompType(type) {}

    ENTITY_COMP_TYPE CompType;

    /// Its owner, when that is an actor.
    ZoActorEntity* ActorEntity() const;

    /// Each time it is handed out, new or used.
    virtual void InitComp();
    /// Also when the entity is started again, whether its asset is there or not.
    virtual void OnEntityLoaded();
    void OnBegin() override;

    /// Below 0 when the first has the lower kind; 0 when one of them has none.
    static int Sort(const ZoBaseComponent* first, const ZoBaseComponent* second);
};
