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

    // The actor that it plays on, and the part of its model that particles are born on.
    engine::Ref<ZoActorEntity> RelativeEntity;
    ZoMODEL_TYPE RelativeModelType = ZoMODEL_TYPE::NONE;
    std::string SubRelativeAttacher, RelativeBindPoint;
    EFFECT_DISPLAY_LEVEL DisplayLevel = EFFECT_DISPLAY_LEVEL::DISPLAY_NONE;
    EffectLV EffectLv = EffectLV::NORMAL;
    bool FollowBindPoint = false; // a new parent gives it its local pose; else it stays where it is
    bool FollowScale = false;
    bool AutoDestroy = false; // only scripts read it
    EFFECT_PLAY_STATE PlayState = EFFECT_PLAY_STATE::IN_USE;
    std::uint32_t EntityGUID = 0;                  // of the entity whose list it is in
    engine::quat FixedRotation = engine::IDENTITY; // in the world, when it last got a parent

    /// None before it has loaded.
    ZoEffectSetting* EffectSetting() const;
    void EffectSetting(ZoEffectSetting* setting);

    void InitClass() override;
    void OnEntityLoaded() override;
    bool Begin(const ZoEntityParam& param) override;
    void Reset(engine::Transform* parent) override;
    void OnDestroy() override;
    void Update(float deltaTime) override;

    /// An asset that ends itself does so whatever is asked. False, and an error line, when one that does not is asked
    /// to.
    bool SetPlayState(EFFECT_PLAY_STATE state) override;
    /// Starts its life time anew.
    void InitSetting();
    /// Its life time is over: it goes back to the pool, or only hides when somebody else is to give it back.
    void OnDestroyEffect();
    bool IsEffectSettingUnEnable() const;
    /// It only rises.
    void SetStayType(ASSET_STAY_TYPE staytype);
    void SetReleaseState(bool canrelease);

    void SetParent(engine::Transform* parent) override;
    void SetScale(const vec3& scale) override;
    /// Multiplies its scale, once in a use however often it is placed.
    void ScaleOnce(const vec3& factor);
    /// It stays where it is in the world.
    void SetEffectParentToEffectPool(engine::Transform* parent);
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
    /// Through its owner, when that still has it in its list.
    void Release();
    void ForgetUse();

    engine::Ref<ZoEffectSetting> mSetting;
    std::vector<engine::Ref<engine::LineRenderer>> mCachedLR;
    std::vector<engine::Ref<engine::TrailRenderer>> mCachedTR;
    vec3 mOriScale{1};
    bool mIsScaled = false;
};
