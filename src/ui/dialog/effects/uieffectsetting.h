#pragma once

#include "ui/dialog/effects/effectmaterials.h"

class UIEffect;
class UIEffectNode;

/// Stands on the root of an effect's instance. It knows the instance's life time and the effect node above it.
class UIEffectSetting : public engine::Component
{
public:
    bool AutoDestroy = false;
    float Time = 1; // seconds of game time

    UIEffectSetting();
    ~UIEffectSetting() override;

    void Init(UIEffect* effect, engine::Transform* bind);
    void Reset();
    void DestroyEffect();
    /// Called when the instance is given back: it no longer serves its effect and its node.
    void Unbind();

    void Show(bool isShow);
    /// Takes the materials of all renderers and gives them their queues; false when there are no renderers.
    bool ResetQueue(bool forceReset);
    bool Changed() const;
    /// Numbers the materials' queues from `queue` on, in the order that they had. Materials that shared a queue still
    /// share one.
    void SetRenderQueue(int queue);

    void EachFrame();
    void Destroyed();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    engine::Ref<UIEffect> mEffect;
    engine::Ref<UIEffectNode> mEffectNode;
    float mCurTime = 0;
    EffectMaterials mMaterials;
    std::unordered_map<std::int32_t, int> mOwnQueues; // of the placed materials, by instance id
};
