/*
 * Builds load requests and answers questions about load messages; the casts give null when
 * OutEntity is empty or of another class.
 */
#include "entity/zoentityparam.h"

#include "effects/zoeffect.h"
#include "entity/zoactorentity.h"
#include "script/hook.h"

ZoEntityMessageParam::ZoEntityMessageParam(ZoMODEL_TYPE type) : LoadType(type) {}

ZoActorEntity* ZoEntityMessageParam::OutActorEntity() const
{
    return dynamic_cast<ZoActorEntity*>(OutEntity.Get());
}

ZoEffect* ZoEntityMessageParam::OutEffect() const
{
    return dynamic_cast<ZoEffect*>(OutEntity.Get());
}

bool ZoEntityMessageParam::IsEntityLoadSuccess() const
{
    HOOK(this);
    // LoadSuccess alone is not enough, since a message about a part of the model can carry it too.
    return LoadType == ZoMODEL_TYPE::ENTITY && LoadSuccess;
}

bool ZoEntityMessageParam::IsLoadType(ZoMODEL_TYPE type) const
{
    HOOK(this, type);
    return LoadType == type;
}

// A marker instead of the origin, which is a real place.
ZoEntityParam::ZoEntityParam(const std::string& pathName) : PathName(pathName), Position(ZoEntity::INVALID_POSITION) {}
