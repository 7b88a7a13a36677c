#pragma once

#include "engine/core/component.h"
#include "entity/entitytypes.h"

namespace engine
{
class Animator;
class ParticleSystem;
class Renderer;
} // namespace engine

/// On the root of an effect asset: how long the effect lives, and which of its particles are born on its owner's body.
class ZoEffectSetting : public engine::Component
{
public:
    ZoEffectSetting();
    ~ZoEffectSetting() override;

    /// The particle systems whose particles are born on the owner's body.
    std::vector<engine::Ref<engine::ParticleSystem>> dynamicSet;
    bool AutoDestory = true;      // the effect ends by itself, but never with a life time of 0 or less
    float LifeTime = 2;           // seconds
    bool IsFixedRotation = false; // it does not turn with its parent
    /// Called once when the life time is over.
    engine::Callback<void()> OnDestroyHandler;

    /// Starts the life time anew.
    void Init(EffectLV lv);
    /// For the manager, once a frame.
    void Tick();
    void InvokeCallback();
    /// Restarts the animation that each animator plays now.
    void PlayAnimators();

    /// Lets the particles of `dynamicSet` be born on this renderer.
    void SetSpecialParticleRender(engine::Renderer* render);
    /// Lets none be born until there is a renderer again.
    void ForgetSpecialParticleRender();
    /// Undoes what the last user has changed, so that all is as in the asset again.
    void Reset();
    void OnRelease();

    void Created();
    void Enabled();
    void Destroyed();
    void Describe(engine::Fields& f) override;

private:
    struct LentShape;
    void JoinManager();

    float curTime = 0;
    bool mIsCallbackInvoked = false, mIsEnableTick = false, mHasJoined = false, mIsFixedInAsset = false;
    std::vector<LentShape> mLentShapes;
    EffectLV level = EffectLV::NORMAL;
    std::vector<engine::Ref<engine::Animator>> animators;
};
