#pragma once

#include "ui/dialog/object/zodlgviewbase.h"
#include "ui/dialog/settings/dlgbackground.h"

/// The dim backdrop of a dialog. It fades in, unless it only takes over from another one.
class ZoDlgBackground : public ZoDlgViewBase
{
public:
    DlgBackground* mBackground() const { return Wrapped<DlgBackground>(); }

    void ShowBackground(DlgBackgroundAlphaType alphaType, bool withBackgroundFigure);
    /// Lets the backdrop fade in with the dialog's open tween, or else puts it at the end of its fade at once.
    void EnableTween(bool isEnable);

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

private:
    void FadeInFrom(float factor);

    static inline int msOnHideFrameCount = -1; // when one that had been seen went
    int mOnShowFrameCount = -1;

    engine::Ref<engine::UITweener> mTweenAlpha;
};
