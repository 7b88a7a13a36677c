#pragma once

#include "engine/widgets/events/eventdelegate.h"
#include "engine/widgets/uiwidget.h"

namespace engine
{

/// Shows a value from 0 to 1 by the length of its foreground, and by a thumb at the end of that.
class UIProgressBar : public Component
{
public:
    enum class FillDirection
    {
        LeftToRight,
        RightToLeft,
        BottomToTop,
        TopToBottom
    };

    Ref<Transform> thumb;
    EventDelegateList onChange;
    Callback<void()> onDragFinished;

    /// The bar whose change handlers are running.
    static inline Ref<UIProgressBar> current;

    static void UpdateUIProgressBar();

    float value() const { return mValue; }
    /// Sets the value. When it differs, the change handlers run at once, and the bar shows it after the next pass.
    void value(float newValue);
    /// The alpha of all its widgets. At 0 they take no touches.
    float alpha() const;
    void alpha(float newAlpha);
    UIWidget* foregroundWidget() const { return mForeground; }
    void foregroundWidget(UIWidget* widget);
    UIWidget* backgroundWidget() const { return mBackground; }
    void backgroundWidget(UIWidget* widget);
    FillDirection fillDirection() const { return mFill; }
    void fillDirection(FillDirection direction);
    void SetInvokeCallbackOnStart(bool invoke);

    /// Shows the value at once.
    virtual void ForceUpdate();

    virtual void _Update();
    virtual void First();
    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    /// Draws the foreground between two shares of its length, counted from the end where the value is 0.
    void ShowStretch(float start, float end);
    void PlaceThumb(float share);
    /// The share of the bar's length at a pixel. It may lie outside 0 to 1.
    std::optional<float> ShareAt(const vec2& pixel) const;
    void Dead() override;

    bool mIsDirty = false;

private:
    bool IsHorizontal() const { return mFill == FillDirection::LeftToRight || mFill == FillDirection::RightToLeft; }
    bool IsInverted() const { return mFill == FillDirection::RightToLeft || mFill == FillDirection::TopToBottom; }
    UIWidget* Track() const { return mForeground ? mForeground.Get() : mBackground.Get(); }
    void RunChangeHandlers();

    static inline std::vector<UIProgressBar*> msUIProgressBars;

    Ref<UIWidget> mForeground, mBackground;
    vec4 mThumbArea{0}; // of the track, when the thumb was last placed on it
    float mValue = 1;
    FillDirection mFill = FillDirection::LeftToRight;
    bool mIsInvokeCallbackOnStart = true;
    bool mIsReporting = false;
};

} // namespace engine
