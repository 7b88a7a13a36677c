/*
 * Collects what InputFeed is told between frames and turns it into the state that Input shows for
 * a whole frame. Finger events wait in a list of changes, from which the touches are made;
 * buttons, keys, keystrokes and the wheel gather in one set of controls, which is copied to a
 * second at the start of a frame. The mouse's primary button takes the way of a finger, and the
 * first touch in turn drives the pointer and the primary button. Touches therefore have to be
 * brought up to date before the controls are copied.
 */
#include "engine/input/input.h"

#include "engine/core/application.h"
#include "engine/core/finite.h"
#include "engine/input/inputfeed.h"
#include "engine/input/screen.h"

#include <algorithm>
#include <bitset>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

namespace engine
{

namespace
{

using Finger = InputFeed::Finger;

// Sets the mouse's touch apart from those of fingers, which must not use this number.
constexpr Finger MOUSE_FINGER = std::numeric_limits<Finger>::min();
constexpr float AXIS_PER_PIXEL = 0.1f;

/// Keys or buttons. A number that names none is never down.
template <int COUNT>
class Switches
{
public:
    void Set(int which, bool down)
    {
        // Telling the same state again makes no edge, so a press repeated while held doesn't count
        // as going down twice.
        if (!Exists(which) || mHeld[which] == down)
            return;
        // The edges stay until they are forgotten: a key pressed and released between two frames
        // is not held, yet went both down and up.
        mHeld[which] = down;
        (down ? mWentDown : mWentUp)[which] = true;
    }
    void ReleaseAll()
    {
        // Only what was held gets an edge, and edges already noted are kept.
        mWentUp |= mHeld;
        mHeld.reset();
    }
    void ForgetEdges()
    {
        mWentDown.reset();
        mWentUp.reset();
    }

    bool IsHeld(int which) const { return Exists(which) && mHeld[which]; }
    bool WentDown(int which) const { return Exists(which) && mWentDown[which]; }
    bool WentUp(int which) const { return Exists(which) && mWentUp[which]; }

private:
    static bool Exists(int which) { return which >= 0 && which < COUNT; }

    std::bitset<COUNT> mHeld, mWentDown, mWentUp;
};

/// Makes each frame's touches from what the fingers did. A touch shows one of its beginning, its way and its end at a
/// time; what came too quickly for that waits for the next frame.
class TouchList
{
public:
    void Tell(Finger finger, Touch::Phase phase, const vec2& position = vec2(0))
    {
        mWaiting.push_back({finger, phase, position});
    }
    void CancelAll()
    {
        mWaiting.clear(); // also ends: a swipe that leaves the game is no tap
        for (Finger finger : mFingers)
            Tell(finger, Touch::Phase::Cancelled);
    }

    void BeginFrame()
    {
        Age();
        std::vector<Change> changes = std::exchange(mWaiting, {});
        // A change also waits when an earlier one of its finger does, which keeps each finger's
        // changes in order. For a quick tap, the first frame shows Began, the second Ended, and
        // the third no longer lists the touch.
        for (const Change& change : changes)
            if (std::ranges::count(mWaiting, change.finger, &Change::finger) || !Apply(change))
                mWaiting.push_back(change);
    }

    const std::vector<Touch>& All() const { return mTouches; }

private:
    struct Change
    {
        Finger finger;
        Touch::Phase phase;
        vec2 position;
    };

    void Age()
    {
        // Goes backwards so that erasing doesn't shift the touches still to be visited. Touches
        // and fingers are erased at the same place, because they belong together by position.
        for (std::size_t i = mTouches.size(); i-- > 0;)
            if (mTouches[i].IsDown())
            {
                mTouches[i].phase = Touch::Phase::Stationary;
                mTouches[i].movement = vec2(0);
            }
            else
            {
                mTouches.erase(mTouches.begin() + std::ptrdiff_t(i));
                mFingers.erase(mFingers.begin() + std::ptrdiff_t(i));
            }
    }

    /// Applies what a finger did. False when that has to wait for the next frame.
    bool Apply(const Change& change)
    {
        const auto known = std::ranges::find(mFingers, change.finger);
        if (known == mFingers.end())
        {
            // A move or an end of a finger that has no touch is dropped, such as one whose
            // beginning was kept from the game.
            if (change.phase == Touch::Phase::Began)
                Begin(change);
            return true;
        }

        Touch& touch = mTouches[static_cast<std::size_t>(known - mFingers.begin())];
        // Began is shown for a full frame before anything follows it. An ended touch takes no more
        // changes either, so if its finger comes down again, that waits until the old touch is
        // gone.
        if (touch.phase == Touch::Phase::Began || !touch.IsDown())
            return false;
        // Relies on Ended and Cancelled being the last phases. They bring no position, so the
        // touch stays where it was last.
        if (change.phase >= Touch::Phase::Ended)
            touch.phase = change.phase;
        else if (const vec2 position = Screen::FromPanel(change.position); position != touch.position)
        {
            // Adds up all moves of the frame: from 10 to 14 and on to 20 gives 4 + 6 = 10.
            touch.movement += position - std::exchange(touch.position, position);
            touch.phase = Touch::Phase::Moved;
        }
        return true;
    }

    void Begin(const Change& change)
    {
        // The list is sorted by index, so the first place whose index doesn't match is the lowest
        // free one: with touches 0 and 2, the new one gets index 1 and goes between them.
        int index = 0;
        while (index < std::ssize(mTouches) && mTouches[static_cast<std::size_t>(index)].index == index)
            ++index;
        mTouches.insert(mTouches.begin() + index, {.index = index, .position = Screen::FromPanel(change.position)});
        mFingers.insert(mFingers.begin() + index, change.finger);
    }

    std::vector<Touch> mTouches;
    std::vector<Finger> mFingers; // of each touch
    std::vector<Change> mWaiting;
};

/// The buttons, keys and wheel: once as they are fed, once as the frame sees them.
struct Controls
{
    Switches<Input::BUTTONS> buttons;
    Switches<static_cast<int>(Key::Count)> keys;
    std::vector<Keystroke> keystrokes;
    float wheel = 0;
};

struct InputState
{
    TouchList touches;
    // Events change only the fed controls, and the queries of Input read only the shown ones, so
    // answers stay the same throughout a frame.
    Controls fed, shown;
    vec2 mouse{0}; // on the panel
    bool hasMouseMoved = false, isMouseKnown = false, isMouseDown = false;
    vec2 pointer{0}, pointerMovement{0};
    int firstTouch = -1; // the index of the touch that acts as the primary button
} inputState;

void FollowMouse()
{
    InputState& state = inputState;
    if (!std::exchange(state.hasMouseMoved, false))
        return;
    const vec2 before = std::exchange(state.pointer, Screen::FromPanel(state.mouse));
    // The first position ever told has nothing before it to measure from, so it moves the pointer
    // without counting as movement.
    if (std::exchange(state.isMouseKnown, true))
        state.pointerMovement = state.pointer - before;
}

void FollowFirstTouch()
{
    InputState& state = inputState;
    for (const Touch& touch : state.touches.All())
    {
        // A finger that is already down doesn't take over when the followed one lifts; the next to
        // be followed is one that begins in a later frame.
        if (state.firstTouch < 0 && touch.phase == Touch::Phase::Began)
            state.firstTouch = touch.index;
        if (touch.index != state.firstTouch)
            continue;
        state.pointer = touch.position;
        state.pointerMovement = touch.movement;
        // Goes to the fed controls, so that the copy made later in BeginFrame shows the button in
        // step with its touch.
        state.fed.buttons.Set(Input::PRIMARY, touch.IsDown());
        if (!touch.IsDown())
            state.firstTouch = -1;
        return;
    }
}

} // namespace

std::span<const Touch> Input::Touches()
{
    return inputState.touches.All();
}

int Input::FingersDown()
{
    return static_cast<int>(std::ranges::count_if(Touches(), &Touch::IsDown));
}

vec2 Input::Pointer()
{
    return inputState.pointer;
}

bool Input::IsButtonHeld(int button)
{
    return inputState.shown.buttons.IsHeld(button);
}

bool Input::ButtonWentDown(int button)
{
    return inputState.shown.buttons.WentDown(button);
}

bool Input::ButtonWentUp(int button)
{
    return inputState.shown.buttons.WentUp(button);
}

float Input::Axis(std::string_view name)
{
    // A move of 25 pixels to the right gives 2.5 for "Mouse X".
    const vec2 movement = inputState.pointerMovement * AXIS_PER_PIXEL;
    return name == "Mouse X" ? movement.x : name == "Mouse Y" ? movement.y : 0;
}

float Input::Wheel()
{
    return inputState.shown.wheel;
}

bool Input::IsKeyHeld(Key key)
{
    return inputState.shown.keys.IsHeld(static_cast<int>(key));
}

bool Input::KeyWentDown(Key key)
{
    return inputState.shown.keys.WentDown(static_cast<int>(key));
}

bool Input::KeyWentUp(Key key)
{
    return inputState.shown.keys.WentUp(static_cast<int>(key));
}

std::span<const Keystroke> Input::Keystrokes()
{
    return inputState.shown.keystrokes;
}

void Input::BeginFrame()
{
    if (Application::IsPaused()) // the touches end in the first frame after it, where everybody sees that
        return;
    InputState& state = inputState;
    state.touches.BeginFrame();
    state.pointerMovement = vec2(0);
    // The touch comes after the mouse, so while one is followed its position and movement win.
    FollowMouse();
    FollowFirstTouch();

    state.shown = state.fed;
    // What is held carries over to the next frame; edges, keystrokes and the wheel start anew, or
    // they would be shown again.
    state.fed.buttons.ForgetEdges();
    state.fed.keys.ForgetEdges();
    state.fed.keystrokes.clear();
    state.fed.wheel = 0;
}

void InputFeed::FingerDown(Finger finger, const vec2& position)
{
    // The finger never enters the touch list, so its later moves and its end find no touch and
    // have no effect.
    if (inFront)
        return inFront(Key::None);
    if (IsFinite(position))
        inputState.touches.Tell(finger, Touch::Phase::Began, position);
}

void InputFeed::FingerMove(Finger finger, const vec2& position)
{
    if (IsFinite(position))
        inputState.touches.Tell(finger, Touch::Phase::Moved, position);
}

void InputFeed::FingerUp(Finger finger)
{
    // Passed on even while somebody is in front, so that a touch that began before can still end.
    inputState.touches.Tell(finger, Touch::Phase::Ended);
}

void InputFeed::PointerMove(const vec2& position)
{
    if (!IsFinite(position))
        return;
    inputState.mouse = position;
    inputState.hasMouseMoved = true;
    // Without the button, the mouse only moves the pointer and makes no touch.
    if (inputState.isMouseDown)
        FingerMove(MOUSE_FINGER, position);
}

void InputFeed::Button(int button, bool down)
{
    if (down && inFront)
        return inFront(Key::None);
    // The primary button isn't set here; it follows from the touch that the mouse makes, in
    // FollowFirstTouch.
    if (button != Input::PRIMARY)
        inputState.fed.buttons.Set(button, down);
    else if (std::exchange(inputState.isMouseDown, down) != down)
    {
        if (down)
            FingerDown(MOUSE_FINGER, inputState.mouse);
        else
            FingerUp(MOUSE_FINGER);
    }
}

void InputFeed::Wheel(float notches)
{
    if (!inFront)
        inputState.fed.wheel += notches;
}

void InputFeed::KeyDown(Key key)
{
    if (inFront)
        return inFront(key);
    auto& keys = inputState.fed.keys;
    const auto isEitherHeld = [&](Key left, Key right)
    { return keys.IsHeld(static_cast<int>(left)) || keys.IsHeld(static_cast<int>(right)); };
    // Set before the modifiers are read, so the keystroke of a Shift key itself already has
    // withShift. For a key that is held this changes nothing, and a repeat adds just a keystroke.
    keys.Set(static_cast<int>(key), true);
    inputState.fed.keystrokes.push_back(
        {"", key, isEitherHeld(Key::LeftShift, Key::RightShift), isEitherHeld(Key::LeftControl, Key::RightControl)});
}

void InputFeed::KeyRepeat(Key key)
{
    if (inputState.fed.keys.IsHeld(static_cast<int>(key)))
        KeyDown(key);
}

void InputFeed::KeyUp(Key key)
{
    // Not kept from the game by somebody in front, or a key pressed before would stay held.
    inputState.fed.keys.Set(static_cast<int>(key), false);
}

void InputFeed::Text(std::string text)
{
    if (!text.empty() && !inFront)
        inputState.fed.keystrokes.push_back({std::move(text)});
}

void InputFeed::CancelAll()
{
    inputState.touches.CancelAll();
    // A release of the mouse button that is told after this changes nothing and so ends no second
    // touch.
    inputState.isMouseDown = false;
    inputState.fed.buttons.ReleaseAll();
    inputState.fed.keys.ReleaseAll();
}

void InputFeed::Reset()
{
    // Clears waiting changes and both sets of controls, but leaves the callback in front, which is
    // not part of this state.
    inputState = {};
}

} // namespace engine
