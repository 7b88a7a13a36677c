/*
 * Types out the text of the label on its node by raising the label's count of shown characters.
 * Enabling restarts a running total, EachFrame adds the elapsed time to it, and once it reaches
 * the number of placed characters Finish shows everything and calls the listeners.
 */
#include "engine/widgets/text/typewritereffect.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/widgets/text/uilabel.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredTypewriter = Register<TypewriterEffect>("TypewriterEffect").Base<Component>();

constexpr int ALL_CHARACTERS = -1;

} // namespace

void TypewriterEffect::Show(int characters) const
{
    if (UILabel* label = Get<UILabel>())
        label->shownCharacters(characters);
}

void TypewriterEffect::ResetToBeginning()
{
    HOOK_VOID(this);
    mTyped = 0;
    mIsTyping = true;
    Enable(true);
    if (IsActiveAndEnabled())
        Show(0);
}

void TypewriterEffect::Finish()
{
    HOOK_VOID(this);
    Show(ALL_CHARACTERS);
    const Ref<TypewriterEffect> keep = this;
    // The flag falls before the listeners run, so one of them may call ResetToBeginning and the
    // new run goes on. A second Finish without a restart calls nobody.
    if (std::exchange(mIsTyping, false))
        onFinished.Execute();
}

bool TypewriterEffect::isActive() const
{
    HOOK(this);
    return mIsTyping && IsActiveAndEnabled() && Get<UILabel>();
}

void TypewriterEffect::Enabled()
{
    HOOK_VOID(this);
    ResetToBeginning();
}

void TypewriterEffect::EachFrame()
{
    HOOK_VOID(this);
    const UILabel* label = mIsTyping ? Get<UILabel>() : nullptr;
    if (!label)
        return;
    // The total keeps its fraction: at 30 characters per second, frames of 0.02 s add 0.6 each,
    // and the second one shows a character.
    mTyped += static_cast<double>(Time::UnscaledFrame()) * std::max(charsPerSecond, 1);
    if (mTyped < static_cast<double>(label->PlaceCharacters().size()))
        Show(static_cast<int>(mTyped));
    else
        Finish();
}

void TypewriterEffect::Disabled()
{
    HOOK_VOID(this);
    // Stopping this way calls no listener.
    mIsTyping = false;
    Show(ALL_CHARACTERS);
}

void TypewriterEffect::Dead()
{
    onFinished.Clear();
    Component::Dead();
}

void TypewriterEffect::Describe(Fields& f)
{
    f("charsPerSecond", charsPerSecond);
    onFinished.Describe(f, "onFinished");
}

} // namespace engine
