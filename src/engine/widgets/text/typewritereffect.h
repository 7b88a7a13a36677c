#pragma once

#include "engine/widgets/events/eventdelegate.h"

namespace engine
{

/// Shows the text of the label on its node one character after another. It starts when it is enabled.
class TypewriterEffect : public Component
{
public:
    int charsPerSecond = 30;
    EventDelegateList onFinished;

    /// Starts again from the first character, and enables the component.
    void ResetToBeginning();
    /// Shows the whole text at once.
    void Finish();
    /// Whether it is typing. False without a label, and on an inactive node.
    bool isActive() const;

    void Enabled();
    void EachFrame();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    void Dead() override;

private:
    void Show(int characters) const;

    double mTyped = 0;
    bool mIsTyping = false;
};

} // namespace engine
