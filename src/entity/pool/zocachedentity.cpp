/*
 * Ties one entity to its place in a pool and guards the steps of its life: set up, lent, parked,
 * lent again and destroyed. InUse says whether somebody has the entity, and a second flag covers
 * the time in which it is being reset; the entry is idle only when both are off. Calls into the
 * entity can run foreign code that comes back to this entry, so the flags change before such calls
 * and a temporary reference holds the entity during many of them.
 */
#include "entity/pool/zocachedentity.h"

#include "effects/zoeffect.h"
#include "entity/zoactorentity.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

void ZoCachedEntity::SetUpEntity(const ZoEntityParam& param)
{
    ZoEntity& entity = *mEntity;
    entity.PathName(param.PathName);
    entity.Priority = param.Priority;
    entity.StayType = param.StayType;
    // Callbacks of an earlier use are removed first; otherwise they would be called for the new
    // owner's load too.
    entity.OnLoadResource.Clear();
    entity.OnLoadResource += param.OnLoadResource;
    entity.LoadType = param.LoadType;
    entity.AsyncType = param.AsyncType;
    entity.Layer(param.Layer);
    entity.SetPlayState(param.PlayState);
    if (auto* const effect = GetEntity<ZoEffect>())
        effect->EffectLv = param.Lv;
    entity.Position(param.Position);
    entity.IsPlaced = !param.PlaceLater;
    entity.SkipRemovableComponents = param.SkipRemovableComponents;
    entity.SkipAttach = param.SkipAttach;
    entity.TryLoadRagdoll = param.TryLoadRagdoll;
}

bool ZoCachedEntity::IsEntityID(std::uint32_t id) const
{
    HOOK(this, id);
    return mEntity && mEntity->GUID() == id;
}

std::int64_t ZoCachedEntity::GetEntityGUID() const
{
    HOOK(this);
    // The wider type keeps -1 apart from all 32-bit ids, the largest of which is 4294967295.
    return mEntity ? std::int64_t{mEntity->GUID()} : -1;
}

bool ZoCachedEntity::CanReuse(const ZoEntityParam& param) const
{
    HOOK(this, param);
    return IsIdle() && mEntity && mEntity->CanReuse(param);
}

void ZoCachedEntity::PrepareToReuse(const ZoEntityParam& param)
{
    HOOK_VOID(this, param);
    // Set before Begin, so that the entity can be given back from within it: ReleaseEntity refuses
    // an entry that is not in use.
    InUse = true;
    engine::Ref(mEntity)->Begin(param);
}

bool ZoCachedEntity::LoadEntity()
{
    HOOK(this);
    return mEntity && engine::Ref(mEntity)->Load();
}

bool ZoCachedEntity::HasTriedToLoadEntity() const
{
    HOOK(this);
    // A load that failed counts as tried as well, so deferred loading does not pick the entity
    // again and again.
    return mEntity && mEntity->LoadState != ZoENTITY_LOAD_STATE::NONE;
}

bool ZoCachedEntity::NeedLoadImmediately() const
{
    HOOK(this);
    return mEntity && (mEntity->AsyncType == LOAD_ASYNC::SYNC || mEntity->LoadType == ZoENTITY_LOAD_TYPE::NO_WAITING);
}

bool ZoCachedEntity::ReleaseEntity(ZoEntity* entity, engine::Transform* parent)
{
    HOOK(this, entity, parent);
    if (!entity || !InUse || mEntity != entity)
        return false;
    // Cleared before the reset, so a second release from within it is refused. The parking flag
    // keeps the entry from counting as idle meanwhile; without it, a half reset entity could be
    // lent again or dropped.
    InUse = false;
    mIsParking = true;
    engine::Ref(mEntity)->Reset(parent);
    mIsParking = false;
    return true;
}

bool ZoCachedEntity::ReleaseEntity(std::int64_t guid, engine::Transform* parent)
{
    HOOK(this, guid, parent);
    // With -1 and no entity the ids match, but the other overload then refuses the null entity.
    return GetEntityGUID() == guid && ReleaseEntity(Entity(), parent);
}

void ZoCachedEntity::ReleaseEntity()
{
    HOOK_VOID(this);
    // The entry lets go of the entity first, so a call that comes back while it is being destroyed
    // finds none here.
    const engine::Ref<ZoEntity> entity = std::exchange(mEntity, nullptr);
    // Must be read before InUse is cleared, or a used entity would pass for an idle one and its
    // object would be recycled under its owner.
    const bool wasIdle = IsIdle();
    InUse = false;
    if (wasIdle)
        ZoDraxHelperUtil::ReleaseZoEntityClass(entity);
    else if (entity)
        entity->Destroy(); // its owner still holds the object, and must not steer another entity through it
}

bool ZoCachedEntity::IsSpoilt(const std::string& path) const
{
    const auto* const actor = GetEntity<ZoActorEntity>();
    const ZoEntityModel* const model = actor ? actor->Model() : nullptr;
    // It was given another model, or its own once more, which would take off what its next owner puts on.
    if (model && (actor->Object() || model->GetModName() != path ||
                  (actor->IsLoaded() && model->LoadingState != MODEL_LOAD_STATE::LOADING_SUCCED)))
        return true;
    // An entity that is still waiting for its load is not spoilt as long as its path is right; one
    // that has loaded but lost its node is. Without an entity the answer is false, and
    // DropIfSpoilt in the pool relies on that when it dereferences the entity.
    return mEntity &&
           (mEntity->PathName() != path || mEntity->LoadingFailed() || (mEntity->IsLoaded() && !mEntity->Stellet()));
}

bool ZoCachedEntity::IsGameStay() const
{
    HOOK(this);
    return mEntity && mEntity->StayType == ASSET_STAY_TYPE::GAME_LIFE;
}

bool ZoCachedEntity::CanRelease() const
{
    HOOK(this);
    // An entry without an entity may go in any state. Otherwise it must be idle, and its entity
    // must not be one that stays for the whole game.
    return !mEntity || (IsIdle() && !IsGameStay());
}

bool ZoCachedEntity::CanReleaseOnLeaveScene() const
{
    HOOK(this);
    return IsIdle() && mEntity && CanReleaseOnLeaveScene(mEntity->StayType);
}

bool ZoCachedEntity::CanReleaseOnLeaveScene(ASSET_STAY_TYPE stayType)
{
    HOOK(stayType);
    return stayType != ASSET_STAY_TYPE::GAME_LIFE;
}

void ZoCachedEntity::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
    // This asks the entity's own flag, not the entry's.
    if (mEntity && mEntity->InUse)
        engine::Ref(mEntity)->Update(deltaTime);
}

void ZoCachedEntity::LateUpdate()
{
    HOOK_VOID(this);
    if (mEntity && mEntity->InUse)
        engine::Ref(mEntity)->LateUpdate();
}
