#pragma once

#include "engine/widgets/text/uilabel.h"
#include "ui/controls/widgets/zodlgwidget.h"

#include <cfloat>
#include <climits>

namespace engine
{
class TypewriterEffect;
}

class ZoDlgLabel : public ZoDlgWidget
{
public:
    using Label = engine::UILabel;

    ZoDlgLabel();
    ~ZoDlgLabel() override;

    std::optional<std::string> text() const;
    void text(const std::string& value);
    /// Shows a number. The number that it was given last is skipped, whatever the text is by now.
    void textFloat(float value);
    /// Shows a whole number. The number that it was given last is skipped, whatever the text is by now.
    void textInt(int value);

    void fontSize(int value);
    Label::Overflow overflowMethod() const;
    void overflowMethod(Label::Overflow value);
    vec2 printedSize() const;

    Color gradientTop() const;
    void gradientTop(Color value);
    Color gradientBottom() const;
    void gradientBottom(Color value);
    Label::Effect effectStyle() const;
    void effectStyle(Label::Effect value);
    Color effectColor() const;
    void effectColor(Color value);
    Label::SecondEffect secondEffectStyle() const;
    void secondEffectStyle(Label::SecondEffect value);
    Color secondEffectColor() const;
    void secondEffectColor(Color value);
    Label::SecondEffect thirdEffectStyle() const;
    void thirdEffectStyle(Label::SecondEffect value);
    Color thirdEffectColor() const;
    void thirdEffectColor(Color value);

    // These give the node a typewriter when it has none.
    void SetTypewriterEffectSpeed(int charsPerSecond);
    void BeginTypewriterEffect();
    void FinishTypewriterEffect();
    void SetTypewriterFinishCallBack(const Action& callback);

    void OnRelease() override;

private:
    Label* mLabel() const { return Wrapped<Label>(); }
    engine::TypewriterEffect* Typewriter();

    float mFloat = FLT_MAX;
    int mInt = INT_MAX;
    engine::Ref<engine::TypewriterEffect> mTypewriterEffect;
};
