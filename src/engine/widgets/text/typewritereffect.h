#pragma once

#include "engine/widgets/events/eventdelegate.h"

namespace engine
{

/// Shows the text of its node's label one character after another. It starts by itself when it is enabled.
class TypewriterEffect : public Component
{
public:
    int charsPerSecond = 30;
    EventDelegateList onFinished;

    /// Also enables it.
    void ResetToBeginning();
    /// The whole text at once.
    void Finish();
    /// Whether it is typing; never without a label or on an inactive node.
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
