#pragma once

#include "engine/widgets/tween/uitweener.h"

class UIEffect;

// Tweeners that serve only as clocks beside the others of their group. The node of one with an effect holds that
// effect and nothing else: its children go when the effect comes.

/// Makes an effect at the end of a play in one direction, and removes it at the end of one in the other.
class UITweenerEffect : public engine::UITweener
{
public:
    std::string effectPath;

    void Describe(engine::Fields& f) override;

protected:
    void Internal_OnUpdate(float factor, bool isFinished, bool isPlayEffect);
    void DestroyEffect();
    void ClearEffect();
    void OnAddEffectCallback(UIEffect* effect);

    bool mAutoDestory = false; // the last effect ends by itself

private:
    bool mIsEffectUnwanted = false; // for one that is still loading
};

/// Makes its effect at the end of a play forward, and removes it at the end of one backward.
class TweenFinishEffect : public UITweenerEffect
{
public:
    void Disabled() override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

/// Removes its effect at the end of a play forward, and makes it at the end of one backward.
class TweenFinishDestroyEffect : public UITweenerEffect
{
public:
    void Disabled() override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

class TweenFinishSound : public engine::UITweener
{
public:
    std::string soundName = "dlg_show_default";

    void Describe(engine::Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
};

/// Hides and shows one effect by turns.
class TweenLoopEffect : public engine::UITweener
{
public:
    std::string effectPath;
    float effectShowTime = 1;  // seconds until it shows
    float effectStartTime = 1; // seconds for which it then shows

    TweenLoopEffect();
    ~TweenLoopEffect() override;

    void First() override;
    void Enabled() override;
    void Describe(engine::Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;
    void Dead() override;

private:
    void LimitLoopSetting();
    void OnAddEffectCallback(UIEffect* effect);

    bool hasShowEffect = false;
    engine::Ref<UIEffect> mEffect;
    float mLastFactor = 0;
};
