/*
 * Checks the order in which Gestures raises its events and what the Gesture records say. Gesturing
 * adds a handler to the events in its table that notes the event's name with the touch index and
 * keeps the newest record in last; names in small letters are ordinary events, capitals are those
 * for joysticks. The tests then feed fingers and compare the text, some with further handlers that
 * claim, reset or destroy things in the middle of a frame. The last one has a script listen to
 * touches and draw overlays.
 */
#include "input/touchstage.h"

#include "engine/core/console.h"
#include "engine/input/gui.h"
#include "script/state.h"

namespace engine
{
namespace
{

struct Gesturing : TouchStage
{
    Gesturing()
    {
        for (const auto& [name, event] : EVENTS)
            *event += [this, name](const Gesture& gesture)
            { Note(name + std::to_string(gesture.touchIndex)), last = gesture; };
    }
    // The events are static and their handlers hold this object, so they must be emptied before it
    // goes. The claimed joystick touch is static too; -1 stands for none.
    ~Gesturing() override
    {
        for (const auto& [name, event] : EVENTS)
            event->Clear();
        Gestures::JoystickTouchIndex(-1);
    }

    static constexpr std::pair<const char*, Gestures::GestureEvent*> EVENTS[] = {
        {"start", &Gestures::touchStart},
        {"down", &Gestures::touchDown},
        {"up", &Gestures::touchUp},
        {"in", &Gestures::pinchIn},
        {"out", &Gestures::pinchOut},
        {"pinched", &Gestures::pinchEnd},
        {"START", &Gestures::joystickTouchStart},
        {"DOWN", &Gestures::joystickTouchDown},
        {"TAP", &Gestures::joystickSimpleTap},
        {"DOUBLE", &Gestures::joystickDoubleTap},
        {"UP", &Gestures::joystickTouchUp}};
    Gesture last;
};

TEST_F(Gesturing, TapsAreShortAndStayWhereTheyBegan)
{
    InputFeed::FingerDown(0, {5, 5});
    // Down and up are fed before a single frame, yet the touch is spread over two: it begins in
    // the first and ends in the next.
    Up();
    EXPECT_EQ(Heard(), "start0 down0 START0 DOWN0");
    Frames();
    EXPECT_EQ(Heard(), "up0 TAP0 UP0");
    // Close to the first tap at pixel 5,5, and soon after it, so it also counts as a double tap.
    Tap({-950, -530});
    EXPECT_TRUE(Heard().ends_with("up0 TAP0 DOUBLE0 UP0"));
    // Coming back to the start does not make it a tap: having strayed by 30 is enough to rule that
    // out.
    Down({0, 0}), Move({30, 0}), Move({0, 0}), Up();
    EXPECT_TRUE(Heard().ends_with("up0 UP0"));
    Down({0, 0}), Frames(20), Up();
    EXPECT_TRUE(Heard().ends_with("up0 UP0"));
}

TEST_F(Gesturing, TheRecordKnowsWhatWasPickedAndWhetherItIsOverTheUI)
{
    Node* picked = Touchable({0, 0})->GetNode();
    // With this tag a node does not count as UI, though touches still hit it.
    Touchable({200, 0})->GetNode()->Tag("<IgnoreJoystick>");
    Gestures::touchDown += [](const Gesture&)
    { EXPECT_TRUE(!UICamera::currentTouch && UICamera::currentTouchID == UICamera::LEFT_MOUSE); };
    Down({0, 0});
    EXPECT_TRUE(last.isOverUI);
    Move({200, 0});
    EXPECT_FALSE(last.isOverUI);
    // pickedNode stays the node where the touch began, while isOverUI follows the finger.
    EXPECT_EQ(last.pickedNode, picked);
    EXPECT_EQ(last.movement, vec2(200, 0));
    EXPECT_NEAR(last.time, 0.02f, 1e-5f);
}

struct ShrinkingButton : Component, TouchHandler
{
    void OnPress(bool pressed) override { GetTransform().LocalScale(vec3(pressed ? 0.9f : 1)); }
};

TEST_F(Gesturing, AButtonPressedAtItsRimKeepsItsFinger)
{
    Node* const button = Touchable({0, 0})->GetNode();
    button->Add<ShrinkingButton>();
    // The press shrinks the button to 0.9 while the finger is at its rim.
    Down({48, 0});
    EXPECT_EQ(last.pickedNode, button);
    EXPECT_TRUE(last.isOverUI); // or a joystick would begin with it
}

TEST_F(Gesturing, ATouchThatFallsThroughTheUIIsOnTheWorld)
{
    for (Ref<Node>* const taker : {&UICamera::fallThrough, &UICamera::genericEventHandler})
    {
        *taker = root;
        Down({0, 0});
        // The camera hands such a touch to root, but the record must not take root for a piece of
        // UI.
        EXPECT_TRUE(!last.pickedNode && !last.isOverUI);
        Up();
        *taker = nullptr;
    }
}

TEST_F(Gesturing, ATouchThatClosesItsDialogIsNoneOnTheWorld)
{
    const Ref<Node> picked = Touchable({0, 0})->GetNode();
    // Kept in a variable because the same handler is taken off again below.
    const Gestures::GestureEvent::Handler close = [&](const Gesture&) { DestroyNow(picked); };
    Gestures::touchStart += close;
    Down({0, 0});
    EXPECT_FALSE(picked);
    EXPECT_TRUE(last.isOverUI); // or a joystick would begin with it
    Up();
    // The touch keeps its picked node to the end although the button is gone; the next touch at
    // the empty place has none.
    EXPECT_TRUE(last.pickedNode);
    Gestures::touchStart -= close;
    Down({0, 0}), Up();
    EXPECT_FALSE(last.pickedNode);
}

TEST_F(Gesturing, SticksKeepTheirTouchesFromTheOrdinaryEvents)
{
    // A stick takes a touch by its index. From then on that touch gives no ordinary down or up:
    // the second frame has DOWN0 without down0.
    const Gestures::GestureEvent::Handler claim = [](const Gesture& g) { Gestures::JoystickTouchIndex(g.touchIndex); };
    Gestures::joystickTouchDown += claim;
    Down({-500, 0}, 0), Down({500, 0}, 1);
    EXPECT_EQ(Heard(), "start0 down0 START0 DOWN0 start1 down1 DOWN0 START1 DOWN1");
    Frames(20), Heard();
    // Resetting the index does not hand touch 0 back, so the move gives DOWN0 alone.
    Up(1), Gestures::JoystickTouchIndex(-1), Move({-400, 0}, 0);
    EXPECT_EQ(Heard(), "DOWN0 UP1 DOWN0");

    Gestures::joystickTouchDown -= claim; // switched off while it is held
    Up(0), Heard();
    // The claim ends with the lift: a new touch with index 0 is an ordinary one again.
    Down({0, 0});
    EXPECT_TRUE(Heard().starts_with("start0"));
}

TEST_F(Gesturing, APinchEndsAfterBothTouchUps)
{
    std::vector<float> changes;
    for (auto* event : {&Gestures::pinchIn, &Gestures::pinchOut, &Gestures::pinchEnd})
        *event += [&](const Gesture& gesture) { changes.push_back(gesture.pinchChange); };
    // Both fingers still count in each of the two ups.
    Gestures::touchUp += [](const Gesture& gesture) { EXPECT_EQ(gesture.fingerCount, 2); };
    Down({0, 0}, 0), Down({100, 0}, 1), Frames(20), Heard();
    // The distance grows from 100 to 150, which is pinchIn with a change of 50. Moving the other
    // finger to 20 shrinks it to 130: pinchOut, also with a positive change, 20.
    Move({150, 0}, 1);
    EXPECT_EQ(Heard(), "down0 down1 in0 DOWN0 DOWN1");
    Move({20, 0}, 0), Heard();
    InputFeed::FingerUp(0), Up(1);
    EXPECT_EQ(Heard(), "up0 up1 pinched0 UP0 UP1");
    EXPECT_EQ(changes, (std::vector<float>{50, 20, 0}));
}

TEST_F(Gesturing, AResetEndsTheTouchesAlsoFromInsideAHandler)
{
    const auto reset = [] { Gestures::Enable(false), Gestures::Enable(true); };
    Down({0, 0}), Heard();
    reset();
    EXPECT_EQ(Heard(), "up0 UP0");
    // The finger is still down, but after the reset it is ignored until it is lifted.
    Move({50, 0}), Up();
    EXPECT_EQ(Heard(), "");

    Gestures::touchStart += [&](const Gesture&) { reset(); };
    Tap({0, 0});
    // Reset inside touchStart, the touch gets its up at once. There is no UP0, since START0 was
    // never raised.
    EXPECT_EQ(Heard(), "start0 up0");

    // Takes off the noting handler as well, so no start is heard below.
    Gestures::touchStart.Clear();
    Gestures::touchDown += [](const Gesture&) { Gestures::ReleaseInstance(); };
    Tap({0, 0});
    EXPECT_EQ(Heard(), "down0");
}

struct Overlay : Component
{
    std::function<void()> show;
    void Gui() { show(); }
};

TEST_F(Gesturing, ScriptsHearTouchesAndDrawOverlays)
{
    script::State& state = script::State::Create();
    state.Start();
    state.Run(R"(
        way, clicks = 0, 0
        Gestures.touchDown = Gestures.touchDown + function(gesture) way = way + gesture.movement.x end
        local style = GuiStyle()
        style.fontSize = 22
        ZoEngine.ZoVarneUtil.SetGUIStateStyleTextColor(style, Color(1, 0, 1, 1))
        function Show()
            Gui.Label(0, 0, 10000, 10000, "two\nlines", style)
            Gui.color = Color(1, 1, 0, 1)
            if Gui.Button(960, 440, 100, 100, "Collect 12 KB") then clicks = clicks + 1 end
        end)");
    const Console::Recording console;
    // Fails after each drawing. The other overlay must still be drawn, and in white, not in the
    // colour the script has set.
    Add<Overlay>()->show = [&] { state.Run("Show() error('on purpose')"); };
    Add<Overlay>()->show = [] { Gui::Label({}, "next"); };
    // The button covers 0 to 100 both ways. This touch begins and ends on it and clicks; the next
    // one begins below it and does not. Gui::Press() makes the second click, and the ways add up
    // to 80 + 10 = 90.
    Down({10, 10}), Move({90, 90}), Up();
    Down({10, -10}), Move({20, 10}), Up(); // it began below the button
    Gui::Press("Collect"), Frames();

    EXPECT_EQ(state.Globals().Get<int>("way"), 90);
    EXPECT_EQ(state.Globals().Get<int>("clicks"), 2);
    ASSERT_EQ(Gui::Items().size(), 3u);
    EXPECT_EQ(Gui::Items()[0].fontSize, 22);
    EXPECT_EQ(Gui::Items()[0].textColor, (Color{1, 0, 1, 1}));
    EXPECT_EQ(Gui::Items()[1].textColor, (Color{1, 1, 0, 1}));
    EXPECT_EQ(Gui::Items()[2].textColor, WHITE);
    script::State::Close();
}

} // namespace
} // namespace engine
