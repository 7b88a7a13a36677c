/*
 * Sends text, keystrokes and touches to UIInput fields and checks the value, the label, the caret
 * and the callbacks. Field() builds a field that notes its value on a change and "submit" on a
 * submit; Type() and Strike() queue input in InputFeed and then run frames, which is when a field
 * gets it. Tests that need several events in one frame call InputFeed directly and run the frames
 * once at the end. Since characters are 10 wide, places and selections can be worked out by
 * counting.
 */
#include "input/touchstage.h"

#include "engine/input/keyboard.h"
#include "engine/widgets/controls/uiinput.h"

namespace engine
{
namespace
{

struct Typing : TouchStage
{
    /// One line of ten Latin characters, each 10 wide.
    UIInput* Field(const vec2& place)
    {
        UIInput* input = Touchable(place, {100, 40})->GetNode()->Add<UIInput>();
        input->label = Label("[808080]name", input);
        input->label->SetDimensions(100, 20);
        input->label->maxLineCount(1);
        input->label->overflowMethod(UILabel::Overflow::ClampContent);
        input->label->alignment(UILabel::Alignment::Left);
        input->onChange.Add([=, this] { Note(input->value()); });
        input->onSubmit.Add(Noting("submit"));
        Frames();
        return input;
    }
    static void Type(const std::string& text) { InputFeed::Text(text), Frames(); }
    static void Strike(Key key, Key held = Key::None)
    {
        // The modifier goes down first and comes up last, so it is held for the whole of the main
        // key.
        for (const Key each : {held, key})
            InputFeed::KeyDown(each);
        for (const Key each : {key, held})
            InputFeed::KeyUp(each);
        Frames();
    }

    // Built after the TouchStage base, which Field() needs to place the sprite and the label.
    UIInput* field = Field({0, 0});
};

TEST_F(Typing, TextArrivesWhileTheFieldIsSelected)
{
    // No field is selected yet, so this text reaches none.
    Type("lost");
    Tap({0, 0});
    EXPECT_TRUE(Keyboard::IsOpen());
    // Five characters put the caret at 5 and three steps left at 2. Backspace then removes the 中
    // and Delete the bracket: a中[b], a[b], ab]. Steps go by characters, not by bytes.
    Type("a中[b]"), Strike(Key::Left), Strike(Key::Left), Strike(Key::Left), Strike(Key::Backspace);
    Strike(Key::Delete), Strike(Key::Return);
    EXPECT_EQ(Heard(), "a中[b] a[b] ab] submit");
    EXPECT_FALSE(field->label->supportEncoding());

    // Cutting everything empties the field, so its hint text is back once it loses the selection;
    // the clipboard carries "ab]" to the other field.
    Strike(Key('a'), Key::LeftControl), Strike(Key('x'), Key::LeftControl);
    UIInput* other = Field({300, 0});
    Tap({300, 0});
    EXPECT_EQ(field->label->text(), "[808080]name");
    Strike(Key('v'), Key::LeftControl);
    EXPECT_EQ(other->value(), "ab]");
    Tap({600, 0});
    EXPECT_FALSE(other->isSelected() || field->isSelected() || Keyboard::IsOpen());
}

TEST_F(Typing, LimitAndValidationHoldForWrittenValuesToo)
{
    using enum UIInput::Validation;
    // A limit of 0 means none. The limit counts characters, and the dropped line break uses none
    // of it: 你好世 is three. Integer keeps a minus in front alone, Float one point, and a byte that
    // is not UTF-8 becomes U+FFFD.
    const std::tuple<UIInput::Validation, int, const char*, const char*> cases[] = {{None, 3, "你好\n世界", "你好世"},
                                                                                    {Integer, 0, "-1-2.5x", "-125"},
                                                                                    {Float, 0, "1.2.3-", "1.23"},
                                                                                    {Alphanumeric, 0, "a_b 9中", "ab9"},
                                                                                    {None, 0, "a\xff", "a\uFFFD"}};
    for (const auto& [validation, limit, given, kept] : cases)
    {
        field->validation = validation;
        field->characterLimit = limit;
        field->value(given);
        EXPECT_EQ(Heard(), kept);
        EXPECT_EQ(field->label->text(), kept);
    }
}

TEST_F(Typing, ALongTextScrollsWithTheCaretAndATouchPlacesIt)
{
    field->value("0123456789abcde");
    Tap({0, 0});
    // Ten characters fit, and the caret stands at the end, so the last ten of fifteen are shown.
    EXPECT_EQ(field->label->text(), "56789abcde");
    // The label begins at -50 with character 5. A touch at -30 is two characters in, at 7;
    // dragging to 0 is five in, at 10.
    Down({-30, 0}), Move({0, 0}), Up();
    EXPECT_EQ(field->selectionStart(), 7);
    EXPECT_EQ(field->cursorPosition(), 10);
    // Replaces the selected 789. Thirteen characters remain, of which the last ten are shown.
    Type("X");
    EXPECT_EQ(field->label->text(), "3456Xabcde");
    Strike(Key::Home);
    // Scrolled to the start, the label gets the whole text and clamps what does not fit.
    EXPECT_EQ(field->label->text(), "0123456Xabcde");

    Strike(Key::End);
    field->label->width(60); // as on a screen that has become narrower
    Frames();
    EXPECT_EQ(field->label->text(), "Xabcde");
}

TEST_F(Typing, TheKeyboardKnowsWhereAFieldEndsThatWasSelectedWhileItSlidIn)
{
    field->isSelected(true);
    for (const float place : {-300, -200, -100})
        field->GetTransform().LocalPosition({place, 0, 0}), Frames();
    Frames();
    // The left edge of a label 100 wide that has come to rest at -100.
    EXPECT_EQ(Keyboard::Field().x, Pixel({-150, 0}).x);
}

TEST_F(Typing, ATapOnTheSelectedFieldAsksForTheKeyboardAgain)
{
    Tap({0, 0});
    // Overwrites the field's place, so the value checked below can only come from a second
    // opening.
    Keyboard::Open({}); // as if it were still there
    Tap({0, 0});
    EXPECT_EQ(Keyboard::Field().x, Pixel({-50, 0}).x);
}

TEST_F(Typing, TheSelectionOfAHugeTextIsMarkedLineByLineAtOnce)
{
    UILabel* label = field->label;
    label->multiLine(true);
    label->overflowMethod(UILabel::Overflow::ResizeHeight);
    label->width(1000);
    field->value(std::string(60'000, 'x') + "\n\nend");
    // Selecting the field from code marks its whole text.
    field->isSelected(true);
    Frames(2);
    const UIWidget* marks = label->GetNode()->Child(0)->Get<UIWidget>();
    // At 100 characters a line the x's fill 600 lines; the empty line and "end" make 602. Each has
    // one quad of four vertices, so the first mark begins at vertex 4.
    ASSERT_EQ(marks->geometry.QuadCount(), 1u + 602u); // the caret first
    EXPECT_EQ(marks->geometry.verts[6].x - marks->geometry.verts[4].x, 1000);
    EXPECT_EQ(marks->geometry.verts.back().x - marks->geometry.verts.end()[-4].x, 30);
    Frames(30);
    EXPECT_EQ(marks->geometry.cols[0].a, 0) << "the caret blinks";
}

TEST_F(Typing, APastedLineBreakSeparatesWordsOnASingleLine)
{
    field->isSelected(true), Frames();
    // "\r\n" and the tab become one space each, and the break at the end leaves nothing.
    Keyboard::Clipboard("end\r\nthe\tnext\n");
    Strike(Key('v'), Key::LeftControl);
    EXPECT_EQ(field->value(), "end the next");
}

TEST_F(Typing, AHugeTextIsPastedBeforeAnotherAtOnce)
{
    field->value(std::string(1'000'000, 'b'));
    field->isSelected(true), Frames();
    // Drops the selection of the whole text, which the paste would otherwise replace.
    Strike(Key::Home);
    Keyboard::Clipboard(std::string(1'000'000, 'a'));
    Strike(Key('v'), Key::LeftControl);
    EXPECT_EQ(field->value(), std::string(1'000'000, 'a') + std::string(1'000'000, 'b'));
    EXPECT_EQ(field->cursorPosition(), 1'000'000);
}

TEST_F(Typing, WhatIsTypedBehindReturnGoesToTheNextField)
{
    UIInput* next = Field({300, 0});
    field->onSubmit.Add([=] { next->isSelected(true); });
    field->isSelected(true), Frames();
    // Keystrokes are handled in the order they came: Return runs onSubmit, which selects the next
    // field, and the text after it goes there.
    InputFeed::Text("me"), InputFeed::KeyDown(Key::Return), InputFeed::KeyUp(Key::Return);
    Type("secret"); // all in one frame, as on a slow device
    EXPECT_EQ(field->value(), "me");
    EXPECT_EQ(next->value(), "secret");
}

TEST_F(Typing, TheLastLettersArriveWhenATapInTheSameFrameEndsTheTyping)
{
    UIInput* next = Field({300, 0});
    Tap({0, 0}), Type("1");
    // The text has to reach the old field before the press in the same frame moves the selection.
    InputFeed::Text("2"), InputFeed::FingerDown(0, Pixel({300, 0}));
    Frames(), Up();
    EXPECT_EQ(field->value(), "12");
    EXPECT_EQ(next->value(), "");
}

TEST_F(Typing, LinesAndPasswords)
{
    // With 0 the number of lines is unlimited, and Return then breaks the line instead of
    // submitting.
    field->label->maxLineCount(0);
    field->label->SetDimensions(100, 60);
    field->isSelected(true), Frames();
    // The caret behind d is in column 1; Up keeps the column, so X lands behind a.
    Type("abc"), Strike(Key::Return), Type("d"), Strike(Key::Up), Type("X");
    EXPECT_EQ(field->value(), "aXbc\nd");

    field->inputType = UIInput::InputType::Password;
    // Emptied first, so that the check below shows that copying a password puts nothing there.
    Keyboard::Clipboard("");
    Strike(Key('a'), Key::LeftControl), Strike(Key('c'), Key::LeftControl);
    EXPECT_EQ(field->label->text(), "******");
    EXPECT_EQ(Keyboard::Clipboard(), "");
}

TEST_F(Typing, TheGamesOwnKeyboardKeepsTheFieldSelectedUntilItCloses)
{
    // Ignored, because no custom keyboard has been set up yet.
    field->InputStringFromCustomKeyboard("nothing");
    field->SetCustomKeyboardCallback(Noting("open"));
    Touchable({0, -200});
    Tap({0, 0}), Tap({0, -200}), Type("not read");
    EXPECT_TRUE(field->isSelected() && !Keyboard::IsOpen());
    field->InputStringFromCustomKeyboard("12");
    // An empty string changes nothing and notes nothing.
    field->InputStringFromCustomKeyboard("");
    field->InputKeyCodeFromCustomKeyboard(Key::Backspace);
    field->InputKeyCodeFromCustomKeyboard(Key::Return);
    EXPECT_EQ(Heard(), "open 12 1 submit");

    Down({0, 0});
    // Has no effect while a finger is down on the field; after the lift the same call ends the
    // selection.
    field->NotifyCloseCustomKeyboard();
    EXPECT_TRUE(field->isSelected());
    Up();
    field->NotifyCloseCustomKeyboard();
    EXPECT_FALSE(field->isSelected());
    Tap({0, 0});
    EXPECT_TRUE(field->isSelected());
}

TEST_F(Typing, AHandlerMayRewriteOrDestroyTheField)
{
    // Replaces the noting callback. The write from inside does not call it again, or more than one
    // mark would be added.
    field->onChange.Set([this] { field->value(field->value() + "!"); });
    Tap({0, 0}), Type("a");
    EXPECT_EQ(field->value(), "a!");
    // The text queued behind Return then finds no field, and the keyboard has to be closed all the
    // same.
    field->onSubmit.Set([this] { DestroyNow(field->GetNode()); });
    InputFeed::KeyDown(Key::Return), Type("more");
    EXPECT_FALSE(Keyboard::IsOpen());
}

} // namespace
} // namespace engine
