#pragma once

#include "engine/core/pooled.h"
#include "engine/core/transform.h"
#include "entity/entitytypes.h"
#include "resources/loadtypes.h"

#include <string>
#include <unordered_map>

class ZoActorEntity;
class ZoEffect;

enum class EFFECT_DISPLAY_LEVEL
{
    DISPLAY_NONE = 0, // no particles from the owner's body
    DISPLAY_LEVEL_ONE = 1,
    DISPLAY_LEVEL_TWO = 2
};

enum class DEBUG_EFFECT_TYPE
{
    DEBUG_EFFECT_NONE = 0,
    DEBUG_EFFECT_NO_EFFECT = 1,
    DEBUG_EFFECT_FORCE_LOW = 2, // the low variant, whether it exists or not
    DEBUG_EFFECT_LOW_FIRST = 3
};

/// The request for one effect: which asset, where, and how it follows. Once the effect is started the request holds its
/// id, which finds nothing any more when the effect has gone back to its pool.
class ZoEffectParam
{
public:
    static inline DEBUG_EFFECT_TYPE msDebugEffectType = DEBUG_EFFECT_TYPE::DEBUG_EFFECT_NONE;

    /// An empty request, which starts no effect.
    ZoEffectParam() = default;
    /// A request for an asset. Its path is empty at a level at which no effects play.
    ZoEffectParam(const std::string& pathname, EffectLV effectLv);
    /// Every text empty, every number and flag zero.
    static ZoEffectParam Zero();

    engine::PooledString BindPoint = "default";
    engine::PooledString AttachHangerName;
    bool IsInAttach = false; // the bind point belongs to the attachment AttachHangerName
    bool FollowBindPoint = true;
    bool FollowScale = true;
    engine::Ref<engine::Transform> BindTransform; // if set, it is used instead of BindPoint
    ASSET_STAY_TYPE StayType = ASSET_STAY_TYPE::USE_LIFE;
    LOAD_ASYNC AsyncType = LOAD_ASYNC::ASYNC;
    LOADPRIORITY Priority = LOADPRIORITY::NORMAL;
    EFFECT_DISPLAY_LEVEL DisplayLevel = EFFECT_DISPLAY_LEVEL::DISPLAY_LEVEL_ONE;
    /// The part of the owner's model on which particles are born.
    ZoMODEL_TYPE RelativeModelType = ZoMODEL_TYPE::NONE;
    engine::PooledString SubRelativeAttacher;
    bool HangInPool = false;
    // Rotation and Position are in the world. The local ones count below a bind point that the effect follows.
    engine::quat Rotation = engine::IDENTITY;
    engine::vec3 Position{0};
    engine::quat LocalRotation = engine::IDENTITY;
    engine::vec3 LocalPosition{0};
    engine::vec3 Scale{1};
    EFFECT_PLAY_STATE PlayState = EFFECT_PLAY_STATE::IN_USE;
    std::uint32_t EntityGUID = 0;

    /// The path of the asset, or of its variant for a low level.
    const std::string& Name() const { return mName; }
    EffectLV EffectLv() const { return mEffectLv; }

    /// Clears the request. An effect that it has started plays on.
    void Reset();
    /// Copies another request, except for `FollowScale`, `AsyncType`, `EntityGUID` and the id of the effect.
    bool CopyParam(const ZoEffectParam& srcparam);

    /// The id of the effect that was started; 0 for none.
    std::uint32_t GetEffectMask() const;
    void SetEffectMask(std::uint32_t id);
    ZoEffect* GetEffect() const;
    bool IsEffect(std::uint32_t id) const;

    /// Starts the effect in the scene and stores its id. Null when that fails.
    ZoEffect* AddSceneEffect();
    /// Does the same as AddSceneEffect, and gives the id; 0 when that fails.
    std::uint32_t AddSceneEffectReturnID();
    /// Starts the effect on a camera and stores its id. Null when that fails.
    ZoEffect* AddCameraEffect(engine::Transform* cameraTr);
    /// Starts the effect on an actor, stores its id and gives it; 0 when that fails. Without `needload` the effect is
    /// placed only when OnLoadStellet is called.
    std::uint32_t AddEntityEffect(ZoActorEntity* entity, bool needload);
    /// Takes an effect from the pool, but does not place it or store its id.
    ZoEffect* LoadEffect() const;

    /// The bind point as it is now, or else the actor's node.
    engine::Transform* PlaceOn(ZoActorEntity& entity) const;
    /// Puts the effect on its bind point, and starts its life time anew.
    void ApplyEffectInfo(ZoActorEntity* entity, ZoEffect* effect) const;
    /// Places the effect, once the actor has loaded.
    void OnLoadStellet(ZoActorEntity* entity) const;
    void SetSpecialParticleRender() const;
    void SetEffectParentToEffectPool(ZoEffect* effect) const;
    /// Gives the effect back to its pool and resets the request.
    void Destroy();

    /// The path to load at this level; empty if no effects play at it. Copy the answer, which may be a reference to
    /// `pathName`.
    static const std::string& GetEffectPathName(const std::string& pathName, EffectLV lv);
    static const std::string& GetEffectPathNameWithLevel(const std::string& pathName, EffectLV lv);
    static std::string GetLowEffectPathName(const std::string& pathName);
    /// The path of the low variant if there is one, otherwise `pathName`. The answer is remembered until the game ends.
    static const std::string& TryGetLowEffectPathName(const std::string& pathName);
    static void SetDebugEffectType(DEBUG_EFFECT_TYPE debugEffectType);

private:
    /// Takes an effect from the pool for this request's play state and owner.
    engine::Ref<ZoEffect> StartEffect();

    static inline std::unordered_map<std::string, std::string> msCachedLowEffectPathName;

    engine::PooledString mName;
    EffectLV mEffectLv = EffectLV::NORMAL;
    std::uint32_t mEffectUseMask = 0;
};
