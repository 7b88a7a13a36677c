/*
 * Turns the progress of tweens into dialog effects and sounds. Two of the tweeners differ only in
 * the play direction that they pass to Internal_OnUpdate as the one that makes the effect; the end
 * of the other direction removes it. An effect arrives through a callback, so clearing also sets a
 * flag, which OnAddEffectCallback obeys when an effect turns up too late. The looping tweener asks
 * for its effect in First, hides it on arrival and switches it from OnUpdate.
 */
#include "ui/anim/tweens/effecttweens.h"

#include "script/hook.h"
#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto effectTweenType = engine::Register<UITweenerEffect>("UITweenerEffect").Base<engine::UITweener>();
const auto finishEffectType = engine::Register<TweenFinishEffect>("TweenFinishEffect").Base<UITweenerEffect>();
const auto finishDestroyType =
    engine::Register<TweenFinishDestroyEffect>("TweenFinishDestroyEffect").Base<UITweenerEffect>();
const auto finishSoundType = engine::Register<TweenFinishSound>("TweenFinishSound").Base<engine::UITweener>();
const auto loopEffectType = engine::Register<TweenLoopEffect>("TweenLoopEffect").Base<engine::UITweener>();

} // namespace

void UITweenerEffect::Internal_OnUpdate(float factor, bool isFinished, bool isPlayEffect)
{
    HOOK_VOID(this, factor, isFinished, isPlayEffect);
    if (!isPlayEffect)
    {
        if (isFinished)
            DestroyEffect();
        return;
    }
    // Clearing comes before the request for a new effect, even within one call: a play that
    // finishes at factor 0 drops the old effect and then adds the next. An effect that ends by
    // itself is left alone.
    if (factor == 0 && !mAutoDestory)
        ClearEffect();
    if (!isFinished || effectPath.empty() || !GetNode())
        return;
    // Must come before AddEffect, since an earlier ClearEffect may have left the flag set, and the
    // callback would then remove the new effect at once.
    mIsEffectUnwanted = false;
    UIManager::Instance().AddEffect(effectPath, GetNode(), {this, &UITweenerEffect::OnAddEffectCallback});
}

void UITweenerEffect::DestroyEffect()
{
    HOOK_VOID(this);
    ClearEffect();
}

void UITweenerEffect::ClearEffect()
{
    HOOK_VOID(this);
    mIsEffectUnwanted = true;
    const auto found = ZoDraxTools::GetComponentsInChildren<UIEffectNode>(GetNode(), true);
    // Walks a copy and checks each entry again, so a Destroyed call that takes other holders with
    // it does not upset the loop.
    for (const auto& holder : std::vector<engine::Ref<UIEffectNode>>(found.begin(), found.end()))
        if (holder)
            holder->Destroyed();
}

void UITweenerEffect::OnAddEffectCallback(UIEffect* effect)
{
    HOOK_VOID(this, effect);
    if (effect)
        mAutoDestory = effect->AutoDestory();
    if (mIsEffectUnwanted)
        ClearEffect();
}

void UITweenerEffect::Describe(engine::Fields& f)
{
    UITweener::Describe(f);
    f("effectPath", effectPath);
}

void TweenFinishEffect::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    Internal_OnUpdate(factor, isFinished, IsPlayForward());
}

void TweenFinishEffect::Disabled()
{
    HOOK_OVER_VOID(UITweener::Disabled(), this);
    UITweener::Disabled();
    // Covers a backward play that is stopped before its end, where no finished update has removed
    // the effect. After a forward play the effect stays.
    if (!IsPlayForward())
        DestroyEffect();
}

void TweenFinishDestroyEffect::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    Internal_OnUpdate(factor, isFinished, !IsPlayForward());
}

void TweenFinishDestroyEffect::Disabled()
{
    HOOK_OVER_VOID(UITweener::Disabled(), this);
    UITweener::Disabled();
    if (IsPlayForward())
        DestroyEffect();
}

void TweenFinishSound::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    if (isFinished)
        UIManager::Instance().PlaySound(soundName);
}

void TweenFinishSound::Describe(engine::Fields& f)
{
    UITweener::Describe(f);
    f("soundName", soundName);
}

TweenLoopEffect::TweenLoopEffect() = default;
TweenLoopEffect::~TweenLoopEffect() = default;

void TweenLoopEffect::First()
{
    HOOK_OVER_VOID(UITweener::First(), this);
    LimitLoopSetting();
    if (!effectPath.empty())
        UIManager::Instance().AddEffect(effectPath, GetNode(), {this, &TweenLoopEffect::OnAddEffectCallback});
    UITweener::First();
}

void TweenLoopEffect::Enabled()
{
    HOOK_OVER_VOID(UITweener::Enabled(), this);
    UITweener::Enabled();
    if (mIsStartCalled && !(mEffect && mEffect->IsLoadSuccess())) // it went when the dialog was closed
        First();
}

void TweenLoopEffect::LimitLoopSetting()
{
    HOOK_VOID(this);
    style = Style::Loop;
    // The two times fill exactly one cycle, so a duration set elsewhere is overwritten whenever
    // First runs.
    duration = effectStartTime + effectShowTime;
}

void TweenLoopEffect::OnAddEffectCallback(UIEffect* effect)
{
    HOOK_VOID(this, effect);
    mEffect = IsDestroyed() ? nullptr : effect;
    if (!mEffect)
        return;
    if (effect->AutoDestory())
        ZoUITools::LogException("TweenLoopEffect cannot play AutoDestory Effect!");
    effect->SetVisible(false);
}

void TweenLoopEffect::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    // The exchange stores the new factor before the early return, so the comparison keeps up while
    // no effect is there. Any fall of the factor counts as a new cycle and hides the effect. With
    // both times at 1 the duration is 2: factor 0.5 reaches 1 second and shows it, and a step from
    // 0.98 to 0.02 hides it.
    const bool isNewCycle = factor < std::exchange(mLastFactor, factor);
    const engine::Ref<UIEffect> effect = mEffect;
    if (!effect || (!isNewCycle && (hasShowEffect || !(effectShowTime <= duration * factor))))
        return;
    hasShowEffect = !isNewCycle;
    effect->SetVisible(hasShowEffect);
}

void TweenLoopEffect::Dead()
{
    mEffect = nullptr;
    UITweener::Dead();
}

void TweenLoopEffect::Describe(engine::Fields& f)
{
    UITweener::Describe(f);
    f("effectPath", effectPath);
    f("effectStartTime", effectStartTime);
    f("effectShowTime", effectShowTime);
}
