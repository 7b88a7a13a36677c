#pragma once

#include "engine/widgets/controls/uiprogressbar.h"
#include "engine/widgets/events/touchhold.h"

namespace engine
{

/// A bar that the player can drag. The colliders are on its own node, its widgets and its thumb.
class UISlider : public UIProgressBar
{
public:
    void First() override;
    /// Follows its finger no more, and hears nothing of its release.
    void Loosen() { mHold = {}; }

protected:
    /// The value at which the thumb stands at that share of the bar's length.
    virtual float ValueAt(float share) const { return share; }

private:
    friend class SliderGrip;

    void Press(bool pressed, bool onThumb);
    void Drag();
    std::optional<float> ValueUnderTouch() const;

    TouchHold mHold;
    float mThumbOffset = 0; // keeps the thumb from jumping when it isn't touched in its middle
};

/// A slider for a scroll view. Its foreground is as long as the share of the content that is in view.
class UIScrollBar : public UISlider
{
public:
    float barSize() const { return mSize; }
    void barSize(float size);

    void ForceUpdate() override;
    void Describe(Fields& f) override;

protected:
    float ValueAt(float share) const override;

private:
    float mSize = 1;
};

} // namespace engine
