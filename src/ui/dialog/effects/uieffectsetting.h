#pragma once

#include "ui/dialog/effects/effectmaterials.h"

class UIEffect;
class UIEffectNode;

/// On the root of an effect's instance: its life time, and the link to the effect node that it hangs under.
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
    /// The instance no longer serves its effect and its node.
    void Unbind();

    void Show(bool isShow);
    /// False without renderers.
    bool ResetQueue(bool forceReset);
    bool Changed() const;
    /// The materials' queues follow each other from this one on, in the order that they had.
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
};
