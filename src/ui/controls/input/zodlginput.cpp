/*
 * Gives scripts control of a text field: its text, focus, limits, handlers and a keyboard of their
 * own. Most calls go to the input component, but sizes are read from its label and touches are
 * switched on the node's collider. The wrapper itself holds no state.
 */
#include "ui/controls/input/zodlginput.h"

#include "engine/physics/collider.h"
#include "engine/widgets/text/uilabel.h"
#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto inputWrappers =
    WrapperClass<ZoDlgInput, ZoWivelObject>("ZoDialog.ZoDlgInput").OfComponent<engine::UIInput>();
} // namespace

// No value means that the component is missing, which a script can thus tell from an empty text.
// The default text makes no such difference: it is empty in both cases.
FORWARD_QUERY(ZoDlgInput, mInput, std::optional<std::string>, value, std::nullopt)
FORWARD(ZoDlgInput, mInput, value, (const std::string& text), text)
FORWARD_QUERY(ZoDlgInput, mInput, std::string, defaultText, "")
FORWARD(ZoDlgInput, mInput, defaultText, (const std::string& text), text)
FORWARD_PROPERTY(ZoDlgInput, mInput, bool, isSelected, false)
FORWARD_AS(ZoDlgInput, TouchArea, EnableInput, (bool enabled), Enable(enabled), enabled)
FORWARD(ZoDlgInput, mInput, UpdateLabel, ())
FORWARD_AS(ZoDlgInput, mInput, SetCharacterLimit, (int charLimit), characterLimit = charLimit, charLimit)
FORWARD_QUERY_AS(ZoDlgInput, Label, float, GetInputLabelWidth, (), localSize().x, 0)
FORWARD_QUERY_AS(ZoDlgInput, Label, float, GetInputLabelHeight, (), localSize().y, 0)

FORWARD_AS(ZoDlgInput, mInput, SetOnChangeCallback, (const Action& callback), onChange.Set(callback), callback)

FORWARD(ZoDlgInput, mInput, SetCustomKeyboardCallback, (const Action& action), action)
FORWARD_QUERY(ZoDlgInput, mInput, bool, IsUseCustomKeyboard, false)
FORWARD(ZoDlgInput, mInput, InputStringFromCustomKeyboard, (const std::string& inputString), inputString)
FORWARD(ZoDlgInput, mInput, InputKeyCodeFromCustomKeyboard, (engine::Key key), key)
FORWARD(ZoDlgInput, mInput, NotifyCloseCustomKeyboard, ())

void ZoDlgInput::RemoveFocus()
{
    HOOK_VOID(this);
    isSelected(false);
}

void ZoDlgInput::SetOnSubmitCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    if (engine::UIInput* const input = mInput())
    {
        // An empty callback clears the list, so that submitting does not call an empty action.
        if (callback)
            input->onSubmit.Set(callback);
        else
            input->onSubmit.Clear();
    }
}

engine::UILabel* ZoDlgInput::Label() const
{
    // Null when either the input or its label is missing; the label's width and height then read
    // as 0.
    return mInput() ? mInput()->label.Get() : nullptr;
}

engine::Component* ZoDlgInput::TouchArea() const
{
    // The collider is looked up on the node, not through the input, so EnableInput leaves the
    // input component itself untouched.
    return GetComponent<engine::Collider>();
}
