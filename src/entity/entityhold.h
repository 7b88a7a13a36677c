#pragma once

#include "entity/zoentity.h"

/// Refers to a character, such as the caster of an attack or its target, as long as it is the same one. Pools lend
/// their objects to one user after another: once this one has been back in its pool or has another id, Get gives null,
/// so that nothing reaches the next user.
class EntityHold
{
public:
    EntityHold(ZoEntity* entity = nullptr)
        : mEntity(entity), mId(entity ? entity->GUID() : 0), mTimesParked(entity ? entity->TimesParked() : 0)
    {
    }

    ZoEntity* Get() const
    {
        ZoEntity* const entity = mEntity.Identity();
        const bool isSame = entity && entity->InUse && entity->GUID() == mId && entity->TimesParked() == mTimesParked;
        return isSame ? entity : nullptr;
    }
    /// Whether it was never given an entity.
    bool IsEmpty() const { return !mEntity.Identity(); }

private:
    engine::Ref<ZoEntity> mEntity;
    std::uint32_t mId, mTimesParked;
};
