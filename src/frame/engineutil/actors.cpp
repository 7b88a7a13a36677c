// How scripts get characters and give them back.

#include "engine/rendering/assets/material.h"
#include "entity/pool/zoactorentitypool.h"
#include "entity/zoactorentity.h"
#include "frame/brascutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "model/modeltypes.h"
#include "script/hook.h"

// Collects the arguments into one ZoEntityParam and returns what the pool gives for it. Without a
// pool the result is null and `actionCallback` is not called, so a caller must test the result and
// not just wait for the callback.
engine::Ref<ZoActorEntity> ZoEngineUtil::LoadActorEntity(const std::string& pathname, int priority, int stayType,
                                                         int loadType, const EntityLoadCallback& actionCallback,
                                                         int layer, bool hangInPool, bool tryLoadRagdoll,
                                                         bool skipRemovableComponents, int asyncType)
{
    ZoActorEntityPool* const pool = ZoEngineRoot::ActorEntityPool();
    if (!pool)
        return nullptr;
    ZoEntityParam param(pathname);
    // The four enum settings come as plain numbers and are cast without a range check, so the
    // caller must keep to the enumerators' values.
    param.Priority = static_cast<LOADPRIORITY>(priority);
    param.StayType = static_cast<ASSET_STAY_TYPE>(stayType);
    param.LoadType = static_cast<ZoENTITY_LOAD_TYPE>(loadType);
    param.OnLoadResource = actionCallback;
    param.Layer = layer;
    param.HangInPool = hangInPool;
    param.TryLoadRagdoll = tryLoadRagdoll;
    param.SkipRemovableComponents = skipRemovableComponents;
    param.AsyncType = static_cast<LOAD_ASYNC>(asyncType);
    return pool->LoadActorEntity(std::move(param));
}

// Counterpart of LoadActorEntity. Without a pool it does nothing, and a null entity is passed on
// to the pool as it is.
void ZoEngineUtil::ReleaseActorEntity(ZoActorEntity* entity)
{
    HOOK_VOID(entity);
    if (ZoActorEntityPool* pool = ZoEngineRoot::ActorEntityPool())
        pool->ReleaseActorEntity(entity);
}

void ZoEngineUtil::FashionDyeing(ZoActorEntity* entity, std::int32_t count, const engine::Color& color1,
                                 const engine::Color& color2, std::int32_t type)
{
    HOOK_VOID(entity, count, color1, color2, type);
    // A colour change for an entity that is not loaded yet is dropped and not kept for later, so
    // it has to be asked for once loading is done.
    if (entity && entity->IsLoaded())
        entity->FashionDyeing(engine::Make<FashionDyeingInfo>(static_cast<SkinModelType>(type), count, color1, color2));
}

script::Table ZoEngineUtil::GetSkinInstanceMaterials(ZoActorEntity* entity, std::int32_t type)
{
    HOOK(entity, type);
    const auto materials = entity ? entity->GetSkinInstanceMaterials(static_cast<SkinModelType>(type)) : std::nullopt;
    // Nil stands for three cases: no entity, no list from the entity, and an empty list, which
    // ConvertListBrascTable turns into nil. Three materials come at 1 to 3, with nil at 4.
    return materials ? BrascUtil::ConvertListBrascTable(*materials) : nullptr;
}

void ZoEngineUtil::CleanUpUnusedEntity()
{
    HOOK_VOID();
    if (ZoActorEntityPool* pool = ZoEngineRoot::ActorEntityPool())
        pool->CleaningUpMemory(false);
}

// The number goes straight to the pool and is not remembered here, so a call made before the pool
// exists has no effect and must be repeated.
void ZoEngineUtil::SetEntityMaxRagdollNum(int num)
{
    HOOK_VOID(num);
    if (ZoActorEntityPool* pool = ZoEngineRoot::ActorEntityPool())
        pool->SetMaxRagdollNum(num);
}

void ZoEngineUtil::SaveEntity()
{
    HOOK_VOID();
    if (ZoActorEntityPool* pool = ZoEngineRoot::ActorEntityPool())
        pool->SavePool();
}
