#pragma once

#include "engine/widgets/controls/uiprogressbar.h"
#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// A bar that the player sets, by the colliders on its own node, its widgets and its thumb.
class UISlider : public UIProgressBar
{
public:
    void First() override;

protected:
    /// The value that puts the thumb at that share of the bar's length.
    virtual float ValueAt(float share) const { return share; }

private:
    friend class SliderGrip;

    void Press(bool pressed, bool onThumb);
    void Drag();
    std::optional<float> ValueUnderTouch() const;

    Ref<UITouch> mTouch;    // the first finger, until it lifts
    float mThumbOffset = 0; // a thumb that is taken off its middle does not jump
};

/// A slider whose foreground is as long as the share of some content that is in view.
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
