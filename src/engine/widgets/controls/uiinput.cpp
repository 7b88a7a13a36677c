/*
 * Edits the text of an input field and shows it through a label. Keystrokes and the game's own
 * keyboard both lead to ProcessEvent, which changes mValue, then refreshes the label and reports
 * the change. The value is kept as whole characters, and mCaret, mAnchor and mFirstShown count
 * these, while the label counts bytes; OffsetOf and PlaceAt convert between the two. All fields
 * share msSelection, the one being edited, which OnSelectEvent and OnDeselectEvent change together
 * with the keyboard. Whatever changes mValue must keep the caret and the anchor within it.
 */
#include "engine/widgets/controls/uiinput.h"

#include "engine/core/fields.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/keyboard.h"
#include "engine/rendering/camera.h"
#include "engine/services/encoding.h"
#include "engine/services/text.h"
#include "engine/widgets/controls/inputmarks.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/text/uilabel.h"
#include "script/hook.h"

#include <algorithm>
#include <ranges>

namespace engine
{

namespace
{

const auto inputFieldType = Register<UIInput>("UIInput").Base<Component>().Operation("OnPress", &UIInput::OnPress);
const bool inputChoicesAreNamed =
    Enumeration::Enter<UIInput::Validation>({{"None", 0}, {"Integer", 1}, {"Float", 2}, {"Alphanumeric", 3}}) &&
    Enumeration::Enter<UIInput::InputType>({{"Standard", 0}, {"Password", 2}});

std::u32string CharactersOf(std::string_view text)
{
    std::u32string characters;
    for (std::size_t place = 0; place < text.size();)
        characters += NextCharacter(text, place);
    return characters;
}

std::string TextOfCharacters(std::u32string_view characters)
{
    std::string text;
    for (const char32_t character : characters)
        AppendCharacter(text, character);
    return text;
}

/// The words of different lines and columns stay apart.
std::string OnOneLine(std::string_view text)
{
    // For example, "a\tb\nc" becomes "a b c".
    return Join(Split(Replace(text, "\t", " "), '\n', true), " ");
}

} // namespace

UIInput::UIInput() = default;
UIInput::~UIInput() = default;

// The value

void UIInput::Init()
{
    // The public operations call this first, and only the first call goes on. The loaded value
    // counts as reported, so that it does not set off onChange.
    if (std::exchange(mIsInitialised, true))
        return;
    mReportedValue = mValue;
    // The label's own text serves as the default. It has to be read before UpdateLabel writes to
    // the label for the first time.
    if (label && mDefaultText.empty() && mValue.empty())
        mDefaultText = label->text();
}

std::string UIInput::value() const
{
    HOOK(this);
    return TextOfCharacters(mValue);
}

void UIInput::value(const std::string& text)
{
    HOOK_VOID(this, text);
    Init();
    // An equal text that is longer than the limit goes on, so that Insert shortens it.
    if (text == value() && (characterLimit <= 0 || std::ssize(mValue) <= characterLimit))
        return; // the caret stays, also when a change handler writes back what it has read
    // Both places go back to 0 along with the text, because Insert begins by erasing between them,
    // and erase throws for a start beyond the end.
    mValue.clear();
    mCaret = mAnchor = 0;
    Insert(text);
    UpdateLabel();
    ExecuteOnChange();
}

const std::string& UIInput::defaultText()
{
    Init();
    return mDefaultText;
}

void UIInput::defaultText(std::string text)
{
    HOOK_VOID(this, text);
    Init();
    mDefaultText = std::move(text);
    UpdateLabel();
}

bool UIInput::Accepts(char32_t character, std::u32string_view before) const
{
    if (character < U' ' || character == 0x7f)
        return character == U'\n' && validation == Validation::None && label && label->multiLine();
    const bool isDigit = character >= U'0' && character <= U'9';
    // `before` holds what the same insertion has accepted so far and mValue does not contain yet.
    // A minus is accepted only as the first character, and nothing may come before an existing
    // one: with "-5" and the caret at 0, a typed 3 is refused.
    const bool isFirst = mCaret == 0 && before.empty();
    const bool isBeforeSign = isFirst && mValue.starts_with(U'-');
    const bool fitsInteger = !isBeforeSign && (isDigit || (character == U'-' && isFirst));
    switch (validation)
    {
    case Validation::Integer:
        return fitsInteger;
    case Validation::Float:
        // The point is looked for in both parts. Pasting "1.2.3" into an empty field gives "1.23",
        // for the second point is left out.
        return fitsInteger || (character == U'.' && !isBeforeSign && mValue.find(U'.') == mValue.npos &&
                               before.find(U'.') == before.npos);
    case Validation::Alphanumeric:
        return isDigit || (character >= U'a' && character <= U'z') || (character >= U'A' && character <= U'Z');
    default:
        return true;
    }
}

void UIInput::EraseSelection()
{
    // The braces matter: this form of minmax returns copies, whereas the one with two arguments
    // returns references to the members that are changed below. Without a selection, begin equals
    // end and nothing is erased.
    const auto [begin, end] = std::minmax({mAnchor, mCaret});
    mValue.erase(begin, end - begin);
    mAnchor = mCaret = begin;
}

void UIInput::Insert(const std::string& text)
{
    HOOK_VOID(this, text);
    Init();
    EraseSelection();
    std::u32string accepted; // inserted as one, for each insertion moves all that stands behind the caret
    // Each character is judged by itself, and refused ones are skipped: "1a2" gives "12" in an
    // Integer field. With a limit of 5 and "abc" present, "defg" adds only "de".
    for (const char32_t character : CharactersOf(text))
        if ((characterLimit <= 0 || std::ssize(mValue) + std::ssize(accepted) < characterLimit) &&
            Accepts(character, accepted))
            accepted += character;
    mValue.insert(mCaret, accepted);
    mAnchor = mCaret += accepted.size();
}

void UIInput::ExecuteOnChange()
{
    HOOK_VOID(this);
    const Ref<UIInput> keep = this;
    // The value is recorded as reported even while a handler runs, so a handler that sets another
    // value does not start onChange again. The comparison has to stand first, for mIsReporting may
    // be set only when the branch that resets it is entered, or when an outer call will do so.
    if (std::exchange(mReportedValue, mValue) != mValue && !std::exchange(mIsReporting, true))
    {
        onChange.Execute();
        mIsReporting = false;
    }
}

void UIInput::Submit()
{
    HOOK_VOID(this);
    const Ref<UIInput> keep = this;
    onSubmit.Execute();
}

// Keys

void UIInput::cursorPosition(int position)
{
    HOOK_VOID(this, position);
    MoveCaret(static_cast<std::size_t>(std::max(position, 0)), false);
    UpdateLabel();
}

void UIInput::selectionStart(int position)
{
    HOOK_VOID(this, position);
    // Only the anchor moves. As cursorPosition puts the anchor on the caret, it has to be called
    // before this to select a range.
    mAnchor = std::min(static_cast<std::size_t>(std::max(position, 0)), mValue.size());
    UpdateLabel();
}

void UIInput::MoveCaret(std::size_t place, bool selects)
{
    mCaret = std::min(place, mValue.size());
    if (!selects)
        mAnchor = mCaret;
}

void UIInput::ProcessEvent(const Keystroke& stroke)
{
    HOOK_VOID(this, stroke);
    const Ref<UIInput> keep = this;
    Init();
    // Text takes precedence over the key of the same stroke.
    if (!stroke.text.empty())
        Insert(stroke.text);
    else if (stroke.key == Key::Return && (stroke.withControl || !label || !label->multiLine()))
        return Submit();
    else if (stroke.key == Key::Return)
        Insert("\n");
    else if (stroke.key == Key::Backspace || stroke.key == Key::Delete)
    {
        // Without a selection, the character beside the caret is selected first and then erased
        // like one. At the start Backspace steps by 0, which keeps the unsigned place from
        // wrapping, and at the end MoveCaret limits the step of Delete, so both erase nothing
        // there.
        if (mAnchor == mCaret)
            MoveCaret(stroke.key == Key::Delete ? mCaret + 1 : mCaret - (mCaret > 0), true);
        EraseSelection();
    }
    else if (!Navigate(stroke) && stroke.withControl)
        UseClipboard(stroke.key);
    // This runs for mere caret moves too, since the marks must follow. ExecuteOnChange finds out
    // by itself whether the value differs.
    UpdateLabel();
    ExecuteOnChange();
}

bool UIInput::Navigate(const Keystroke& stroke)
{
    // Without Shift, an arrow ends the selection at its own side instead of taking a step: from a
    // selection of 2 to 5, Left leads to 2 and Right to 5.
    const bool leavesSelection = mAnchor != mCaret && !stroke.withShift;
    switch (stroke.key)
    {
    case Key::Left:
        MoveCaret(leavesSelection ? std::min(mAnchor, mCaret) : mCaret - (mCaret > 0), stroke.withShift);
        return true;
    case Key::Right:
        MoveCaret(leavesSelection ? std::max(mAnchor, mCaret) : mCaret + 1, stroke.withShift);
        return true;
    case Key::Up:
    case Key::Down:
        MoveCaret(PlaceOnNextLine(stroke.key == Key::Up), stroke.withShift);
        return true;
    case Key::Home:
    case Key::End:
        MoveCaret(stroke.key == Key::Home ? 0 : mValue.size(), stroke.withShift);
        return true;
    default:
        return false;
    }
}

void UIInput::UseClipboard(Key key)
{
    // Pasting goes through Insert and so obeys the limit and the validation. A password can be
    // selected and replaced, but neither copied nor cut.
    const auto [begin, end] = std::minmax({mAnchor, mCaret});
    if (key == Key('a'))
    {
        mAnchor = 0;
        mCaret = mValue.size();
    }
    else if (key == Key('v'))
        Insert(label && label->multiLine() ? Keyboard::Clipboard() : OnOneLine(Keyboard::Clipboard()));
    else if ((key == Key('c') || key == Key('x')) && begin != end && inputType != InputType::Password)
    {
        Keyboard::Clipboard(Shown(begin, end));
        if (key == Key('x'))
            EraseSelection();
    }
}

void UIInput::EachFrame()
{
    HOOK_VOID(this);
    if (!isSelected())
        return;
    // The physical keys are not read while the game's own keyboard is in use.
    if (IsUseCustomKeyboard())
        return UpdateLabel();
    FollowLabel();
    ReadKeys();
}

void UIInput::ReadKeys()
{
    // A field starts reading at most once in a frame. OnSelect may have done it already, and
    // OnSelectEvent marks the frame as read.
    if (std::exchange(mReadInFrame, Time::FrameNumber()) == Time::FrameNumber())
        return;
    // The selection is looked up anew for each stroke. Once no field is selected, the remaining
    // strokes are dropped.
    for (const Keystroke& stroke : Input::Keystrokes())
        if (const Ref<UIInput> selected = msSelection; // a submit may have gone on to the next field
            selected && !selected->IsUseCustomKeyboard())
            selected->ProcessEvent(stroke);
}

// The label

std::string UIInput::Shown(std::size_t begin, std::size_t end) const
{
    // An end beyond the text is cut off, but a begin beyond it makes substr throw.
    const std::u32string_view characters = std::u32string_view(mValue).substr(begin, end - begin);
    // A password shows one star for each character, whatever its size in bytes. OffsetOf measures
    // this shown text, so its offsets fit the stars.
    return inputType == InputType::Password ? std::string(characters.size(), '*') : TextOfCharacters(characters);
}

void UIInput::UpdateLabel()
{
    HOOK_VOID(this);
    Init();
    if (!label)
        return;
    const bool showsDefault = mValue.empty() && !isSelected();
    label->supportEncoding(showsDefault); // what a player types is never a symbol
    // The order matters: this sets mFirstShown, from which the text is cut, and ShowMarks then
    // measures the label with its new text.
    ScrollToCaret();
    label->text(showsDefault ? mDefaultText : Shown(mFirstShown, mValue.size()));
    ShowMarks();
}

void UIInput::ScrollToCaret()
{
    if (!isSelected() || label->overflowMethod() != UILabel::Overflow::ClampContent)
    {
        mFirstShown = 0;
        return;
    }
    // The first place from which the label can show everything up to another one.
    const auto firstThatShows = [this](std::size_t end)
    {
        // The binary search relies on a later start fitting whenever an earlier one does. If no
        // start fits, or end is 0, the result is `end` itself.
        const auto places = std::views::iota(std::size_t(0), end);
        return *std::ranges::partition_point(places,
                                             [&](std::size_t first) { return !label->Fits(Shown(first, end)); });
    };
    // The view moves no further than it must. Say the label holds 5 of 10 characters: with the
    // caret at 8, a start of 0 becomes max(3, min(0, 8, 5)) = 3. With the caret then at 1, it
    // becomes max(0, min(3, 1, 5)) = 1. The last term pulls the start back when the text gets
    // shorter, so that no room is left unused at the end.
    mFirstShown = std::max(firstThatShows(mCaret), std::min({mFirstShown, mCaret, firstThatShows(mValue.size())}));
}

void UIInput::ShowMarks()
{
    if (!isSelected())
        return Destroy(mMarks ? std::exchange(mMarks, nullptr)->GetNode() : nullptr);
    if (!mMarks)
        mMarks = InputMarks::AddTo(*label);
    mMarks->Show(*label, OffsetOf(mAnchor), OffsetOf(mCaret));
}

std::size_t UIInput::OffsetOf(std::size_t place) const
{
    // A place before the first shown character counts as the start of the label, so a selection
    // that begins out of sight is marked from there.
    return place > mFirstShown ? Shown(mFirstShown, place).size() : 0;
}

std::size_t UIInput::PlaceAt(const vec2& pointOnLabel) const
{
    const std::string_view before = std::string_view(label->text()).substr(0, label->CaretOffsetAt(pointOnLabel));
    // With mFirstShown at 3 and two characters before the point, the place is 5.
    return mFirstShown + CharactersOf(before).size();
}

/// The place above or below the caret. From the first line it is the start of the text, from the last one its end.
std::size_t UIInput::PlaceOnNextLine(bool up) const
{
    const std::size_t farthest = up ? 0 : mValue.size();
    if (!label || !isSelected())
        return farthest;
    const float line = static_cast<float>(label->finalFontSize() + label->spacingY());
    const vec2 foot = label->CaretPosition(OffsetOf(mCaret));
    // The foot is the caret's lower end and y grows upwards, so these points lie in the middle of
    // the neighbouring lines: at a line of 20, 30 above the foot or 10 below it.
    const std::size_t place = std::min(PlaceAt(foot + vec2(0, up ? 1.5f * line : -0.5f * line)), mValue.size());
    // The same height means that there is no further line in that direction.
    return label->CaretPosition(OffsetOf(place)).y != foot.y ? place : farthest;
}

void UIInput::MoveCaretToTouch(bool selects)
{
    if (!label || !isSelected())
        return;
    const Transform& transform = label->GetTransform();
    // If the touch does not meet the label's plane, the caret stays where it is.
    if (const auto point =
            UICamera::PointOnPlane(Plane(-transform.Forward(), transform.Position()), UICamera::lastEventPosition))
        MoveCaret(PlaceAt(transform.ToLocal(*point)), selects);
    UpdateLabel();
}

// The selection

void UIInput::isSelected(bool selected)
{
    HOOK_VOID(this, selected);
    const Ref<UIInput> keep = this;
    // This ends the editing even while the game's own keyboard is open, unlike OnSelect.
    if (!selected)
        return OnDeselectEvent();
    if (IsActiveAndEnabled())
        UICamera::selectedObject(GetNode()); // so that a touch elsewhere ends the editing
    // If the line above has already led to OnSelect, this call finds the field selected and does
    // nothing.
    OnSelect(true);
}

void UIInput::OnSelect(bool selected)
{
    HOOK_VOID(this, selected);
    // With the game's own keyboard, losing the selection does not end the editing until that
    // keyboard has been reported closed. Touches on its keys may therefore select other nodes.
    if (selected && !isSelected() && IsActiveAndEnabled())
        OnSelectEvent();
    else if (!selected && (!IsUseCustomKeyboard() || mIsCustomKeyboardClosed))
    {
        if (isSelected() && UICamera::currentTouch) // on a slow phone the last letters may come in the frame of the tap
            ReadKeys();
        OnDeselectEvent();
    }
}

void UIInput::OnSelectEvent()
{
    HOOK_VOID(this);
    // The other field has to finish first, since its OnDeselectEvent empties msSelection and may
    // close the keyboard.
    if (const Ref<UIInput> other = msSelection)
        other->OnDeselectEvent();
    msSelection = this;
    mReadInFrame = Time::FrameNumber(); // these keys were meant for whatever had them before
    mCaret = mValue.size();
    mAnchor = selectAllTextOnFocus ? 0 : mCaret;
    if (!IsUseCustomKeyboard())
        OpenKeyboard();
    UpdateLabel();
}

void UIInput::OnDeselectEvent()
{
    HOOK_VOID(this);
    if (!isSelected())
        return;
    // This comes before the steps below: UpdateLabel removes the marks only from a field that is
    // no longer selected, and if clearing the selected object leads back here, the check above
    // ends that call.
    msSelection = nullptr;
    mAnchor = mCaret;
    if (!IsUseCustomKeyboard())
        Keyboard::Close();
    UpdateLabel();
    if (UICamera::selectedObject() == GetNode()) // so that the next touch selects it
        UICamera::selectedObject(nullptr);
}

void UIInput::OpenKeyboard()
{
    mPlace = GetTransform().LocalToWorld();
    const Camera* const camera = UICamera::currentCamera();
    if (!label || !camera)
        return Keyboard::Open({});
    // Corners 0 and 2 are opposite ones, so their difference on the screen is the size of the
    // area.
    const Corners corners = label->worldCorners();
    const vec3 low = camera->WorldToScreen(corners[0]), high = camera->WorldToScreen(corners[2]);
    Keyboard::Open({low.x, low.y, high.x - low.x, high.y - low.y});
}

/// The screen may have another size by now, or the field was selected while its dialog slid in.
void UIInput::FollowLabel()
{
    if (label && mMarks && label->localSize() != mMarks->localSize())
        UpdateLabel();
    const mat4& place = GetTransform().LocalToWorld();
    const bool isMoving = std::exchange(mPlace, place) != place;
    // The keyboard is opened anew only in the first frame of rest: if the field moves in frames 1
    // to 3, that is frame 4. One that is no longer open stays closed.
    if (std::exchange(mWasMoving, isMoving) && !isMoving && Keyboard::IsOpen())
        OpenKeyboard();
}

void UIInput::OnPress(bool pressed)
{
    HOOK_VOID(this, pressed);
    mIsPressed = pressed;
    if (!pressed)
        return;
    // This has no effect on a field that is not selected yet; OnSelectEvent places its caret.
    MoveCaretToTouch(false);
    if (!IsUseCustomKeyboard())
    {
        if (isSelected()) // the player may have put it away, of which not every phone tells
            OpenKeyboard();
        return;
    }
    // The first press asks for all text to be selected, a press during editing does not.
    // OnSelectEvent reads the flag, so it must be set before the callback, which may select the
    // field.
    selectAllTextOnFocus = !isSelected();
    NotifyCustomKeyboardInputSelected();
}

void UIInput::OnDrag(const vec2& delta)
{
    HOOK_VOID(this, delta);
    // The anchor stays where the press has put it, so the drag extends a selection from there.
    MoveCaretToTouch(true);
}

// The game's own keyboard

void UIInput::SetCustomKeyboardCallback(Callback<void()> action)
{
    HOOK_VOID(this, action);
    mOnCustomKeyboardSelectCallback = std::move(action);
    if (!isSelected())
        return;
    // A change in the middle of editing swaps the keyboards at once.
    if (IsUseCustomKeyboard())
        Keyboard::Close();
    else
        OpenKeyboard();
}

bool UIInput::IsUseCustomKeyboard() const
{
    HOOK(this);
    return static_cast<bool>(mOnCustomKeyboardSelectCallback);
}

void UIInput::NotifyCustomKeyboardInputSelected()
{
    HOOK_VOID(this);
    if (mOnCustomKeyboardSelectCallback)
    {
        // Reset before the callback, so that OnSelect(false) keeps the field in editing from here
        // on.
        mIsCustomKeyboardClosed = false;
        mOnCustomKeyboardSelectCallback();
    }
}

void UIInput::InputStringFromCustomKeyboard(const std::string& text)
{
    HOOK_VOID(this, text);
    if (IsUseCustomKeyboard() && !text.empty())
        ProcessEvent({.text = text});
}

void UIInput::InputKeyCodeFromCustomKeyboard(Key key)
{
    HOOK_VOID(this, key);
    if (IsUseCustomKeyboard())
        ProcessEvent({.text = "", .key = key});
}

void UIInput::NotifyCloseCustomKeyboard()
{
    HOOK_VOID(this);
    mIsCustomKeyboardClosed = true;
    // While a finger is still down on the field, the editing goes on.
    if (IsUseCustomKeyboard() && !mIsPressed)
        OnDeselectEvent();
}

// Life

void UIInput::First()
{
    HOOK_VOID(this);
    UpdateLabel();
}

void UIInput::Disabled()
{
    HOOK_VOID(this);
    mIsPressed = false;
    OnDeselectEvent();
}

void UIInput::Dead()
{
    // The shared pointer is cleared directly, without the label and keyboard steps of
    // OnDeselectEvent.
    if (isSelected())
        msSelection = nullptr;
    mOnCustomKeyboardSelectCallback = nullptr;
    mMarks = nullptr;
    onSubmit.Clear();
    onChange.Clear();
    Component::Dead();
}

void UIInput::Describe(Fields& f)
{
    f("label", label);
    std::string text = TextOfCharacters(mValue);
    f("value", text);
    if (f.IsReading())
    {
        // A loaded value bypasses Insert, so neither the limit nor the validation is applied, and
        // onChange is not called here. The caret moves to the end to stay within the new text.
        mValue = CharactersOf(text);
        mCaret = mAnchor = mValue.size();
    }
    f("defaultText", mDefaultText);
    f("characterLimit", characterLimit);
    f("validation", validation);
    f("inputType", inputType);
    f("selectAllTextOnFocus", selectAllTextOnFocus);
    onSubmit.Describe(f, "onSubmit");
    onChange.Describe(f, "onChange");
}

} // namespace engine
