#pragma once

#include "entity/zoentity.h"

/// A caster or a target for as long as it is that character. Once it has been back in its pool, however briefly, or has
/// another id, it reads as none, so that nothing goes on to the object's next user.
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
    /// It was never given one.
    bool IsEmpty() const { return !mEntity.Identity(); }

private:
    engine::Ref<ZoEntity> mEntity;
    std::uint32_t mId, mTimesParked;
};
