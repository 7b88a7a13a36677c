#pragma once

#include "engine/widgets/controls/uiinput.h"
#include "ui/dialog/object/zowivelobject.h"

#include <optional>

/// A text field. Handlers that scripts set take the place of the layout's, and stay when the wrapper goes.
class ZoDlgInput : public ZoWivelObject
{
public:
    std::optional<std::string> value() const;
    void value(const std::string& text);
    std::string defaultText() const;
    void defaultText(const std::string& text);
    bool isSelected() const;
    void isSelected(bool selected);
    void RemoveFocus();
    /// Switches whether touches reach the text field.
    void EnableInput(bool enabled);
    void UpdateLabel();
    /// Sets how many characters the text may have; 0 is no limit.
    void SetCharacterLimit(int charLimit);
    float GetInputLabelWidth() const;
    float GetInputLabelHeight() const;

    void SetOnSubmitCallback(const Action& callback);
    void SetOnChangeCallback(const Action& callback);

    // A keyboard that scripts draw themselves.
    void SetCustomKeyboardCallback(const Action& action);
    bool IsUseCustomKeyboard() const;
    void InputStringFromCustomKeyboard(const std::string& inputString);
    void InputKeyCodeFromCustomKeyboard(engine::Key key);
    void NotifyCloseCustomKeyboard();

private:
    engine::UIInput* mInput() const { return Wrapped<engine::UIInput>(); }
    engine::UILabel* Label() const;
    engine::Component* TouchArea() const;
};
