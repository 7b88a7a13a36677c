#pragma once

#include "engine/core/math.h"
#include "engine/core/pooled.h"
#include "entity/entitytypes.h"
#include "resources/loadtypes.h"

class ZoActorEntity;
class ZoEffect;
class ZoEntity;

/// Tells the owner of an entity that it, or a part of its model, has loaded or could not be loaded.
struct ZoEntityMessageParam
{
    explicit ZoEntityMessageParam(ZoMODEL_TYPE type = ZoMODEL_TYPE::SKELETON);

    ZoMODEL_TYPE LoadType;
    std::string Path;
    bool LoadSuccess = false;
    engine::Ref<ZoEntity> OutEntity;
    SkinModelType SkinType = SkinModelType::All;
    std::string HangerName;
    LOAD_ASYNC Async = LOAD_ASYNC::ASYNC;

    /// The entity, if it is of this class; otherwise null.
    ZoActorEntity* OutActorEntity() const;
    ZoEffect* OutEffect() const;
    bool IsEntityLoadSuccess() const;
    bool IsLoadType(ZoMODEL_TYPE type) const; // whether the message is about this kind of part
};

using EntityLoadCallback = engine::Callback<void(const ZoEntityMessageParam&)>;

/// Asks a pool for an entity. An actor that was used before only takes over the callback, the layer, AsyncType and
/// PlaceLater; an effect takes over all that it would take when it is new.
struct ZoEntityParam
{
    explicit ZoEntityParam(const std::string& pathName);

    engine::PooledString PathName;
    LOADPRIORITY Priority = LOADPRIORITY::NORMAL;
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    ZoENTITY_LOAD_TYPE LoadType = ZoENTITY_LOAD_TYPE::WAITING;
    LOAD_ASYNC AsyncType = LOAD_ASYNC::ASYNC;
    EntityLoadCallback OnLoadResource;
    int Layer = 0;
    bool HangInPool = false; // it stands below the pool's node at first
    bool PlaceLater = false; // its node stays hidden until the owner has placed it
    bool SkipRemovableComponents = false;
    bool SkipAttach = false;
    bool TryLoadRagdoll = false;
    EffectLV Lv = EffectLV::NORMAL;
    EFFECT_PLAY_STATE PlayState = EFFECT_PLAY_STATE::IN_USE;
    engine::vec3 Position;
};
