#pragma once

#include "entity/zoentity.h"

/// A caster or a target for as long as it is that character. Once it has been seen back in its pool, or with another
/// id, it reads as none for good, so that no attack goes on to the object's next user.
class EntityHold
{
public:
    EntityHold(ZoEntity* entity = nullptr) : mEntity(entity), mId(entity ? entity->GUID() : 0) {}

    ZoEntity* Get() const
    {
        ZoEntity* const entity = mEntity.Identity();
        mHasLeft = mHasLeft || (entity && (!entity->InUse || entity->GUID() != mId));
        return mHasLeft ? nullptr : entity;
    }
    /// It was never given one.
    bool IsEmpty() const { return !mEntity.Identity(); }

private:
    engine::Ref<ZoEntity> mEntity;
    std::uint32_t mId;
    mutable bool mHasLeft = false;
};
