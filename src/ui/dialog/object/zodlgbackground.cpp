/*
 * Shows and hides a dialog's backdrop and decides on each show whether it fades in. OnCreate
 * fetches the alpha tween, which may be missing; OnShow passes its decision to EnableTween and,
 * for a fade, goes on to FadeInFrom. OnShow and OnHide note frame numbers, and the one for hiding
 * is shared by all backdrops, so one can tell that another went in the same frame.
 */
#include "ui/dialog/object/zodlgbackground.h"

#include "engine/core/time.h"
#include "engine/widgets/tween/widgettweens.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/uimanager.h"

namespace
{

const auto backgroundClass =
    WrapperClass<ZoDlgBackground, ZoDlgViewBase>("ZoDialog.ZoDlgBackground").OfSetting<DlgBackground>("DlgBackground");

} // namespace

void ZoDlgBackground::ShowBackground(DlgBackgroundAlphaType alphaType, bool withBackgroundFigure)
{
    HOOK_VOID(this, alphaType, withBackgroundFigure);
    Show();
    if (DlgBackground* const background = mBackground())
    {
        background->ChangeBackgroundSpriteAlpha(alphaType);
        background->ShowBackgroundFigure(withBackgroundFigure);
    }
}

void ZoDlgBackground::EnableTween(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    const engine::Ref<engine::UITweener> tween = mTweenAlpha;
    if (!tween)
        return;
    tween->tweenGroup = static_cast<int>(isEnable ? UIDefaultTweenID::PANEL : UIDefaultTweenID::BASE_VIEW);
    tween->ForceResetToBeginning(isEnable, true);
    if (isEnable)
        return;
    // The tween is switched off in the next step, so its finish callbacks are run by hand here.
    tween->onFinished.Execute();
    tween->Enable(false);
}

void ZoDlgBackground::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgViewBase::OnCreate(), this);
    ZoDlgViewBase::OnCreate();
    mTweenAlpha = GetComponent<engine::TweenAlpha>();
}

void ZoDlgBackground::OnShow()
{
    HOOK_OVER_VOID(ZoDlgViewBase::OnShow(), this);
    ZoDlgViewBase::OnShow();
    mOnShowFrameCount = engine::Time::FrameNumber();
    if (!UIManager::Instance().IsPanelDefaultTweenEnable())
        return;
    // After a backdrop was hidden in frame 500, one shown in frame 500 skips the fade, while one
    // shown in 501 fades if its panel is in its active show.
    const bool fades = ParentPanel() && ParentPanel()->IsActiveShow() && mOnShowFrameCount != msOnHideFrameCount;
    // Read before EnableTween resets the tween; FadeInFrom puts this progress back.
    const float begun = mTweenAlpha && mTweenAlpha->IsEnabled() ? mTweenAlpha->tweenFactor() : 0;
    EnableTween(fades);
    if (fades)
        FadeInFrom(begun);
}

/// The dialog is drawn in this very frame, so its backdrop is as far as the open tween has brought it. That may have
/// begun without the backdrop, or not at all; then it makes its first step now.
void ZoDlgBackground::FadeInFrom(float factor)
{
    const engine::Ref<engine::UITweener> tween = mTweenAlpha;
    if (!tween)
        return;
    tween->PlayForward();
    tween->tweenFactor(factor);
    if (factor > 0)
        tween->Sample(factor, false);
    else
        tween->_Update();
}

void ZoDlgBackground::OnHide()
{
    HOOK_OVER_VOID(ZoDlgViewBase::OnHide(), this);
    ZoDlgViewBase::OnHide();
    // One shown and hidden within the same frame does not count as seen, so its successor may
    // still fade.
    if (mOnShowFrameCount != engine::Time::FrameNumber())
        msOnHideFrameCount = engine::Time::FrameNumber();
}
