#pragma once

#include "engine/widgets/events/eventdelegate.h"
#include "engine/widgets/events/touchhandler.h"

namespace engine
{

class InputMarks;
class UILabel;
enum class Key;
struct Keystroke;

/// A field in which the player edits a label's text, with the system's keyboard or with the game's own.
class UIInput : public Component, public TouchHandler
{
public:
    enum class Validation
    {
        None,
        Integer,
        Float,
        Alphanumeric
    };
    enum class InputType
    {
        Standard = 0,
        Password = 2 // shown as stars, and can't be copied
    };

    /// The label that shows the text. With a single line, Return submits; otherwise it begins a new line.
    Ref<UILabel> label;
    int characterLimit = 0; // 0: any number
    Validation validation = Validation::None;
    InputType inputType = InputType::Standard;
    bool selectAllTextOnFocus = true;
    EventDelegateList onSubmit, onChange;

    UIInput();
    ~UIInput() override;

    std::string value() const;
    /// Sets the text, as far as the limit and the validation allow.
    void value(const std::string& text);
    /// The text that is shown, with its symbols, while the field is empty and not selected. At first it is the label's
    /// own text.
    const std::string& defaultText();
    void defaultText(std::string text);

    /// Whether the player edits this field. Only one field is selected at a time.
    bool isSelected() const { return msSelection == this; }
    void isSelected(bool selected);
    /// The caret's place, in characters. The selection lies between it and selectionStart.
    int cursorPosition() const { return static_cast<int>(mCaret); }
    void cursorPosition(int position);
    int selectionStart() const { return static_cast<int>(mAnchor); }
    void selectionStart(int position);

    /// Puts a text in the place of the selection. Neither the label nor the handlers are told yet.
    virtual void Insert(const std::string& text);
    void UpdateLabel();
    /// Runs the change handlers if the value has changed since they last ran.
    void ExecuteOnChange();
    void ProcessEvent(const Keystroke& stroke);
    void Submit();

    /// Sets the action that opens the game's own keyboard. The system's keyboard then stays closed.
    void SetCustomKeyboardCallback(Callback<void()> action);
    bool IsUseCustomKeyboard() const;
    void NotifyCustomKeyboardInputSelected();
    void InputStringFromCustomKeyboard(const std::string& text);
    void InputKeyCodeFromCustomKeyboard(Key key);
    void NotifyCloseCustomKeyboard();

    void OnPress(bool pressed) override;
    void OnDrag(const vec2& delta) override;
    void OnSelect(bool selected) override;

    void First();
    virtual void EachFrame();
    void Disabled();
    void Describe(Fields& f) override;

protected:
    virtual void OnSelectEvent();
    virtual void OnDeselectEvent();
    void Dead() override;

private:
    void Init();
    /// Whether a character may follow these others, which will be inserted at the caret.
    bool Accepts(char32_t character, std::u32string_view before) const;
    void EraseSelection();
    void MoveCaret(std::size_t place, bool selects);
    bool Navigate(const Keystroke& stroke);
    void UseClipboard(Key key);
    /// These characters as the label shows them.
    std::string Shown(std::size_t begin, std::size_t end) const;
    void ScrollToCaret();
    void ShowMarks();
    /// The byte of the label's text at a place in the value. Places count characters.
    std::size_t OffsetOf(std::size_t place) const;
    std::size_t PlaceAt(const vec2& pointOnLabel) const;
    std::size_t PlaceOnNextLine(bool up) const;
    void MoveCaretToTouch(bool selects);
    void ReadKeys();
    void OpenKeyboard();
    void FollowLabel();

    static inline UIInput* msSelection = nullptr;

    std::u32string mValue, mReportedValue;
    std::string mDefaultText;
    std::size_t mCaret = 0, mAnchor = 0;
    std::size_t mFirstShown = 0; // the first character in view when the text is too long
    Ref<InputMarks> mMarks;
    mat4 mPlace{1};
    bool mWasMoving = false;
    int mReadInFrame = -1;
    bool mIsInitialised = false;
    bool mIsReporting = false; // a change handler may set the value

    Callback<void()> mOnCustomKeyboardSelectCallback;
    bool mIsCustomKeyboardClosed = true;
    bool mIsPressed = false;
};

} // namespace engine
