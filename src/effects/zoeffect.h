#pragma once

#include "effects/zoeffectparam.h"
#include "entity/zoentity.h"

namespace engine
{
class LineRenderer;
class TrailRenderer;
} // namespace engine
class ZoEffectSetting;

/// One instance of an effect asset, on loan from the effect pool. It has a new id for each use, and one whose asset
/// says so goes back by itself when its life time is over: whoever keeps it for longer than a call keeps its id, or an
/// EffectHold.
class ZoEffect : public ZoEntity
{
public:
    ZoEffect();
    ~ZoEffect() override;

    /// The actor on which it plays.
    engine::Ref<ZoActorEntity> RelativeEntity;
    /// The part of the actor's model on which particles are born.
    ZoMODEL_TYPE RelativeModelType = ZoMODEL_TYPE::NONE;
    std::string SubRelativeAttacher, RelativeBindPoint;
    EFFECT_DISPLAY_LEVEL DisplayLevel = EFFECT_DISPLAY_LEVEL::DISPLAY_NONE;
    EffectLV EffectLv = EffectLV::NORMAL;
    /// It moves with its parent, at its local position; otherwise it stays where it is in the world.
    bool FollowBindPoint = false;
    bool FollowScale = false;
    bool AutoDestroy = false; // only scripts read it
    EFFECT_PLAY_STATE PlayState = EFFECT_PLAY_STATE::IN_USE;
    std::uint32_t EntityGUID = 0;                  // the id of the entity that has it in its list of effects
    engine::quat FixedRotation = engine::IDENTITY; // the world rotation of its request or when it last got a parent

    /// The setting on the effect's root node; null before the effect has loaded.
    ZoEffectSetting* EffectSetting() const;
    void EffectSetting(ZoEffectSetting* setting);

    void InitClass() override;
    void OnEntityLoaded() override;
    bool Begin(const ZoEntityParam& param) override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;
    void Update(float deltaTime) override;
    void LateUpdate() override;

    /// Says how the effect ends. An asset that ends by itself always does so; asking that of another one is an error,
    /// and gives false.
    bool SetPlayState(EFFECT_PLAY_STATE state) override;
    /// Starts its life time anew.
    void InitSetting();
    /// Called when its life time is over. It goes back to the pool, or is only hidden when somebody else is to give it
    /// back.
    void OnDestroyEffect();
    /// Whether its setting is switched off, as it is when the life time is over.
    bool IsEffectSettingUnEnable() const;
    /// Makes the asset stay loaded for the whole game, if `staytype` says so; other values change nothing.
    void SetStayType(ASSET_STAY_TYPE staytype);
    void SetReleaseState(bool canrelease);

    void SetParent(engine::Transform* parent) override;
    void SetScale(const vec3& scale) override;
    /// Multiplies its scale. Only the first call in each use has an effect, since an effect may be placed several
    /// times.
    void ScaleOnce(const vec3& factor);
    /// Puts it below `parent`, the pool's node, without moving it in the world.
    void SetEffectParentToEffectPool(engine::Transform* parent);

    // Whether it keeps its rotation in the world while its parent turns. Before it has loaded this can't be set.
    void SetFixedRotationFlag(bool flag);
    bool GetFixedRotationFlag() const;

    // Particles that are born on the owner's body.
    bool IsSpecialParticle() const;
    bool CanSetSpecialRender() const;
    void SetSpecialParticleRender();

private:
    void TakeComponents();
    void ClearTrails();
    void TakeLocalPose();
    void KeepWorldPose();
    bool IsLeftToItself() const
    {
        return PlayState == EFFECT_PLAY_STATE::AUTODESTROY || PlayState == EFFECT_PLAY_STATE::TO_BE_SET_AUTODESTROY;
    }
    /// Gives the effect back to the pool, through its owner if that still has it in its list.
    void Release();
    void ForgetUse();

    engine::Ref<ZoEffectSetting> mSetting;
    std::vector<std::pair<engine::Ref<engine::LineRenderer>, std::vector<vec3>>> mCachedLR; // with their first points
    std::vector<engine::Ref<engine::TrailRenderer>> mCachedTR;
    vec3 mOriScale{1};
    bool mIsScaled = false;
};
