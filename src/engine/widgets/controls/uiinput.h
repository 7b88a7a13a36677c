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
        Password = 2 // shown as stars, and never copied
    };

    /// Return submits when it has one line only, else it begins a new one.
    Ref<UILabel> label;
    int characterLimit = 0; // 0: any number
    Validation validation = Validation::None;
    InputType inputType = InputType::Standard;
    bool selectAllTextOnFocus = true;
    EventDelegateList onSubmit, onChange;

    UIInput();
    ~UIInput() override;

    std::string value() const;
    /// Within the limit and the validation.
    void value(const std::string& text);
    /// Shown, with its symbols, while the field is empty and not selected. At first the label's own text.
    const std::string& defaultText();
    void defaultText(std::string text);

    /// One field at a time is.
    bool isSelected() const { return msSelection == this; }
    void isSelected(bool selected);
    /// In characters. The selection lies between the two.
    int cursorPosition() const { return static_cast<int>(mCaret); }
    void cursorPosition(int position);
    int selectionStart() const { return static_cast<int>(mAnchor); }
    void selectionStart(int position);

    /// In the selection's place; neither the label nor the handlers hear of it yet.
    virtual void Insert(const std::string& text);
    void UpdateLabel();
    /// Runs the change handlers if the value differs from the one that they heard of last.
    void ExecuteOnChange();
    void ProcessEvent(const Keystroke& stroke);
    void Submit();

    /// With an action, which opens the game's own keyboard, the system's is left alone.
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
    bool Accepts(char32_t character) const;
    void EraseSelection();
    void MoveCaret(std::size_t place, bool selects);
    bool Navigate(const Keystroke& stroke);
    void UseClipboard(Key key);
    /// As the label shows these characters.
    std::string Shown(std::size_t begin, std::size_t end) const;
    void ScrollToCaret();
    void ShowMarks();
    /// Places count the value's characters, offsets the bytes of the label's text.
    std::size_t OffsetOf(std::size_t place) const;
    std::size_t PlaceAt(const vec2& pointOnLabel) const;
    std::size_t PlaceOnNextLine(bool up) const;
    void MoveCaretToTouch(bool selects);
    void OpenKeyboard() const;

    static inline UIInput* msSelection = nullptr;

    std::u32string mValue, mReportedValue;
    std::string mDefaultText;
    std::size_t mCaret = 0, mAnchor = 0;
    std::size_t mFirstShown = 0; // a text that is too long is scrolled
    Ref<InputMarks> mMarks;
    int mSelectedInFrame = -1;
    bool mIsInitialised = false;
    bool mIsReporting = false; // a change handler may write the value

    Callback<void()> mOnCustomKeyboardSelectCallback;
    bool mIsCustomKeyboardClosed = true;
    bool mIsPressed = false;
};

} // namespace engine
