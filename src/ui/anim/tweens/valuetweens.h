/*
 * Declares tweeners that each find their target on their own node through an engine::Sibling
 * member and read or write it through a pair of value overloads. A second pair of names, such as
 * fillAmount or space, leads to the same overloads. The cell scaler has no value of its own and
 * only adds a step after its base class's update.
 */
#pragma once

#include "engine/core/sibling.h"
#include "engine/widgets/controls/uislider.h"
#include "engine/widgets/sprites/uibasicsprite.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/tween/transformtweens.h"

// Only declared here, which is enough for the Ref member below as long as nothing inline needs the
// whole type.
class DlgGridFitContent;

// Tweeners of a widget or slider on their own node. Without it they read 0 and write nothing.

class TweenFillAmount : public engine::ValueTweener<TweenFillAmount, float>
{
public:
    TweenFillAmount() : ValueTweener(1) {}
    engine::UIBasicSprite* cachedSprite() const { return mSprite.Of(*this); }
    float value() const;
    void value(float amount);
    float fillAmount() const { return value(); }
    void fillAmount(float amount) { value(amount); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    engine::Sibling<engine::UIBasicSprite> mSprite;
};

class TweenUISlider : public engine::ValueTweener<TweenUISlider, float>
{
public:
    TweenUISlider() : ValueTweener(1) {}
    engine::UISlider* cachedSlider() const { return mSlider.Of(*this); }
    float value() const;
    void value(float progress);
    // The slider's own value under the name that TweenFillAmount uses.
    float fillAmount() const { return value(); }
    void fillAmount(float progress) { value(progress); }

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    engine::Sibling<engine::UISlider> mSlider;
};

class TweenUILabelSpacing : public engine::ValueTweener<TweenUILabelSpacing, int>
{
public:
    enum class SpacingType
    {
        spacingX,
        spacingY
    };

    // Picks the spacing for reading and writing alike. A change during a play leaves the other
    // spacing at the last number written to it.
    SpacingType spacingType = SpacingType::spacingX;

    TweenUILabelSpacing() : ValueTweener(0, 1) {}
    // Takes a float but converts it to a whole number before the tween begins, as from and to are
    // ints.
    static TweenUILabelSpacing* Begin(engine::Node& node, float duration, float spacing);
    engine::UILabel* cachedLabel() const { return mLabel.Of(*this); }
    int value() const;
    void value(int spacing);
    int space() const { return value(); }
    void space(int spacing) { value(spacing); }
    void Describe(engine::Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    engine::Sibling<engine::UILabel> mLabel;
};

/// Scales a cell of a list, whose neighbours follow while it grows or shrinks.
class TweenScaleForFitContent : public engine::TweenScale
{
public:
    // Constructor and destructor are defined in the source file, where DlgGridFitContent is
    // complete; defaulted here, they would have to handle the Ref with only the forward
    // declaration.
    TweenScaleForFitContent();
    ~TweenScaleForFitContent() override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    bool mIsUpdateFitContentGrid = true; // until a search finds none
    engine::Ref<DlgGridFitContent> mFitContent;
};
