/*
 * Follows each touch from its start to its end and raises gesture events from it. Once a frame
 * Update brings the tracks in line with the input's touches, then raises ordinary events, pinches
 * and joystick events, in that order, and drops the tracks that have ended. Two sets of handlers
 * hear of a touch independently, so a track remembers for each set how much it has heard. Handlers
 * may switch the tracker off or release it in the midst of this, which is why loops run over
 * copies of the track list and states are set before an event is raised.
 */
#include "engine/input/gestures.h"

#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/rendering/camera.h"
#include "engine/widgets/events/uicamera.h"

#include <algorithm>
#include <optional>

namespace engine
{

namespace
{

constexpr double TAP_SECONDS = 0.3;
constexpr float TAP_REACH = 0.02f;        // of the screen's height
constexpr float DOUBLE_TAP_REACH = 0.05f; // likewise

int joystickTouchIndex = -1;

/// Follows the touches from their start to their end. Its handlers may switch it off, or release it.
class GestureTracker : public Counted
{
public:
    void Update()
    {
        // A second call in the same frame does nothing. While the gestures are off, the frame
        // isn't recorded.
        if (!mIsOn || std::exchange(mLastFrame, Time::FrameNumber()) == Time::FrameNumber())
            return;
        const double now = Time::Real();
        // The clock also runs on in updates without touches, so the first update of a new touch
        // doesn't count the idle time before it.
        mSeconds = static_cast<float>(now - std::exchange(mLastUpdate, now));
        if (mTracks.empty() && Input::Touches().empty())
            return;
        TakeTouches();
        // RaiseEvents goes through this copy, because a handler that calls Enable(false) or
        // releases the instance changes mTracks during the loop. The references keep the tracks
        // alive until it ends.
        const Tracks tracks = mTracks;
        RaiseEvents(tracks);
    }

    void Enable(bool on)
    {
        // Only the change from on to off goes further; switching on just sets the flag.
        if (!std::exchange(mIsOn, on) || on)
            return;
        // Should the gestures go on again in this same frame, Update returns early, and by the
        // next frame the touch is no longer in its Began phase, so no track is made for it.
        mLastFrame = Time::FrameNumber(); // a finger that came down in this frame is down already
        const Tracks tracks = mTracks;
        for (const Ref<Track>& track : tracks)
            track->Cancel();
        // With the tracks cancelled, this raises the touchUp events that are still due, but no
        // taps.
        RaiseEvents(tracks);
    }

    /// Ends all touches without telling any handler.
    void Forget()
    {
        // An update that is still running may hold copies of these tracks. Marking both sets as
        // having heard all silences them there too.
        for (const Ref<Track>& track : std::exchange(mTracks, {}))
            track->ordinary = track->joystick = Heard::All;
        mPinch.reset();
    }

    void GiveToJoystick(int index)
    {
        // A touch once given to the joystick stays with it: a later call with another index, or
        // with -1, doesn't take the mark away.
        for (const Ref<Track>& track : mTracks)
            track->isJoysticks |= track->gesture.touchIndex == index;
    }

private:
    /// How much of a touch the handlers of one set of events have heard of.
    enum class Heard
    {
        Nothing,
        Start,
        All
    };

    struct Track : Counted
    {
        Gesture gesture;
        double startTime = Time::Real();
        bool isDown = true;
        bool canBeTap = true;
        bool isJoysticks = false;
        Heard ordinary = Heard::Nothing, joystick = Heard::Nothing;
        // Stands in for pickedNode once that node is gone. It stays null for a touch that began
        // beside the UI.
        Ref<Node> pickingCamera; // if the touch began on a UI node

        void Cancel()
        {
            isDown = canBeTap = false;
            gesture.movement = vec2(0);
        }
    };
    using Tracks = std::vector<Ref<Track>>;

    struct Pinch
    {
        Gesture gesture;
        float distance;
        bool hasChanged = false;
    };
    struct Tap
    {
        double time;
        vec2 position;
    };

    void TakeTouches()
    {
        const std::span<const Touch> touches = Input::Touches();
        for (const Ref<Track>& track : mTracks)
        {
            // A touch in its Began phase under a known index is a new one that has taken over the
            // index. The old track is cancelled, and the loop below makes another.
            const auto touch = std::ranges::find(touches, track->gesture.touchIndex, &Touch::index);
            if (touch != touches.end() && touch->phase != Touch::Phase::Began)
                Follow(*track, *touch);
            else // it ended in a frame without an update
                track->Cancel();
        }
        for (const Touch& touch : touches)
            if (touch.phase == Touch::Phase::Began)
            {
                Track& track = *mTracks.emplace_back(Make<Track>());
                track.gesture.touchIndex = touch.index;
                track.gesture.startPosition = touch.position;
                track.isJoysticks = touch.index == joystickTouchIndex;
                // Follow measures the distance from startPosition, so that must be set before, and
                // FindStart picks at the position that Follow sets.
                Follow(track, touch);
                FindStart(track);
            }
    }

    /// A touch begins on what it has pressed, though a button pressed at its rim has shrunk from under it by now.
    static void FindStart(Track& track)
    {
        const UITouch* const touch = UICamera::TouchOf(track.gesture.touchIndex);
        Node* pressed = touch ? touch->pressed.Get() : nullptr;
        if (pressed == UICamera::fallThrough || pressed == UICamera::genericEventHandler)
            pressed = nullptr; // these also get touches beside the UI
        // A pressed node takes precedence over what a raycast at the position would hit.
        Node* const hit = Pick(track.gesture, pressed);
        track.gesture.pickedNode = hit;
        track.pickingCamera = hit ? UICamera::currentCamera()->GetNode() : nullptr;
    }

    void Follow(Track& track, const Touch& touch) const
    {
        Gesture& gesture = track.gesture;
        gesture.position = touch.position;
        gesture.movement = touch.movement;
        gesture.time = mSeconds;
        gesture.fingerCount = static_cast<int>(Input::Touches().size());
        track.isDown = touch.IsDown();
        // Once lost, the chance of a tap never comes back, even if the finger returns to its
        // start. On a screen 1000 pixels high it may stray up to 20 pixels, and it must lift
        // within 0.3 seconds.
        track.canBeTap &= touch.phase != Touch::Phase::Cancelled && mLastUpdate - track.startTime <= TAP_SECONDS &&
                          glm::distance(gesture.position, gesture.startPosition) <= TAP_REACH * Screen::Size().y;
    }

    void RaiseEvents(const Tracks& tracks)
    {
        const UICamera::GestureScope scope;
        for (const Ref<Track>& track : tracks)
            RaiseOrdinary(*track);
        // Pinches come after the ordinary events, so a touch that one of those handlers gives to
        // the joystick no longer counts for a pinch.
        RaisePinch();
        for (const Ref<Track>& track : tracks)
            RaiseForJoysticks(*track);
        // Tracks that ended stay in the list until here, so that the joystick's handlers hear of
        // their end as well.
        std::erase_if(mTracks, [](const Ref<Track>& track) { return !track->isDown; });
    }

    static Node* Pick(Gesture& gesture, Node* pressed = nullptr)
    {
        // lastHit is read only after a raycast that hit something; otherwise it could be left from
        // an earlier one.
        Node* const hit = pressed ? pressed : UICamera::Raycast(gesture.position) ? UICamera::lastHit.Get() : nullptr;
        gesture.isOverUI = hit && hit->Tag() != Gestures::IGNORE_JOYSTICK_TAG;
        return hit;
    }

    /// Raises the events of one set, apart from those at a touch's end. True when these are due now.
    static bool RaiseUntilEnd(Track& track, Heard& heard, const Gestures::GestureEvent& start,
                              const Gestures::GestureEvent& down)
    {
        // This happens when a touchStart handler switches the gestures off: the joystick's set has
        // heard no start yet, so it gets no end either.
        if (heard == Heard::Nothing && !track.isDown) // switched off before this set heard of it
            heard = Heard::All;
        if (heard == Heard::All)
            return false;
        const bool beganOverUI = heard == Heard::Nothing && track.gesture.isOverUI;
        Pick(track.gesture);
        track.gesture.isOverUI |= beganOverUI; // what it began on may have shrunk, or closed just now
        if (!track.gesture.pickedNode)
            track.gesture.pickedNode = track.pickingCamera;
        // The state moves on before the event is raised. If a start handler switches the gestures
        // off, the nested pass finds Start and raises the end at once. The handlers get a copy,
        // since that pass also clears the movement in the track.
        if (std::exchange(heard, track.isDown ? Heard::Start : Heard::All) == Heard::Nothing)
            start.Raise(Gesture(track.gesture));
        else if (!track.isDown)
            return true;
        // Reads the state afresh: it is All by now if a start handler switched off or released the
        // tracker, and then no down event may follow. Otherwise the first down comes in the same
        // update as the start.
        if (heard == Heard::Start)
            down.Raise(Gesture(track.gesture));
        return false;
    }

    static void RaiseOrdinary(Track& track)
    {
        if (!track.isJoysticks && RaiseUntilEnd(track, track.ordinary, Gestures::touchStart, Gestures::touchDown))
            Gestures::touchUp.Raise(track.gesture);
    }

    void RaiseForJoysticks(Track& track)
    {
        if (RaiseUntilEnd(track, track.joystick, Gestures::joystickTouchStart, Gestures::joystickTouchDown))
        {
            if (track.canBeTap)
                RaiseTaps(track.gesture);
            Gestures::joystickTouchUp.Raise(track.gesture);
        }
        // Cleared only after the end events, so their handlers can still ask which touch was the
        // joystick's. It stands outside the condition above so that a touch whose end raised
        // nothing frees the index too.
        if (!track.isDown && joystickTouchIndex == track.gesture.touchIndex)
            joystickTouchIndex = -1;
    }

    void RaiseTaps(const Gesture& gesture)
    {
        const bool isDouble =
            mLastTap && mLastUpdate - mLastTap->time <= TAP_SECONDS &&
            glm::distance(gesture.position, mLastTap->position) <= DOUBLE_TAP_REACH * Screen::Size().y;
        // A double tap uses up both taps. Taps that lift at 1.0, 1.2 and 1.4 seconds in one place
        // make one double tap, at 1.2, and the third begins a new pair.
        mLastTap = isDouble ? std::nullopt : std::optional(Tap{mLastUpdate, gesture.position});
        Gestures::joystickSimpleTap.Raise(gesture);
        if (isDouble)
            Gestures::joystickDoubleTap.Raise(gesture);
    }

    bool IsPinching() const
    {
        // Needs exactly two tracks, so a third finger ends the pinch, and so does one that lifts
        // or goes to the joystick.
        return mTracks.size() == 2 && std::ranges::all_of(mTracks, [](const Ref<Track>& track)
                                                          { return track->isDown && !track->isJoysticks; });
    }

    void RaisePinch()
    {
        if (!IsPinching())
            return EndPinch();
        const Gesture &first = mTracks[0]->gesture, &second = mTracks[1]->gesture;
        const float distance = glm::distance(first.position, second.position);
        Gesture gesture = first;
        gesture.startPosition = (first.startPosition + second.startPosition) / 2.0f;
        gesture.position = (first.position + second.position) / 2.0f;
        gesture.movement = (first.movement + second.movement) / 2.0f;
        // The first update only records the distance. The change is then 0 and nothing is raised
        // until the fingers move.
        if (!mPinch)
            mPinch = Pinch{gesture, distance};
        // From 100 to 120 pixels the change is 20 and raises pinchIn; going on to 110 gives -10
        // and raises pinchOut with a pinchChange of 10.
        const float change = distance - std::exchange(mPinch->distance, distance);
        if (change == 0)
            return;
        gesture.pickedNode = Pick(gesture);
        // Kept before pinchChange is set, so pinchEnd reports a change of 0.
        mPinch->gesture = gesture;
        mPinch->hasChanged = true;
        gesture.pinchChange = std::abs(change);
        (change > 0 ? Gestures::pinchIn : Gestures::pinchOut).Raise(gesture);
    }

    void EndPinch()
    {
        // Taken out before the event is raised, so a handler that switches the gestures off
        // doesn't cause a second pinchEnd. A pinch that never changed its distance ends silently.
        std::optional<Pinch> pinch = std::exchange(mPinch, std::nullopt);
        if (!pinch || !pinch->hasChanged)
            return;
        pinch->gesture.pickedNode = Pick(pinch->gesture);
        pinch->gesture.fingerCount = static_cast<int>(Input::Touches().size());
        Gestures::pinchEnd.Raise(pinch->gesture);
    }

    Tracks mTracks;
    std::optional<Pinch> mPinch;
    std::optional<Tap> mLastTap;
    double mLastUpdate = Time::Real();
    float mSeconds = 0;
    int mLastFrame = -1;
    bool mIsOn = true;
};

Ref<GestureTracker> gestureTracker;

} // namespace

bool Gesture::HasSwept() const
{
    return glm::length(movement) > TAP_REACH * Screen::Size().y;
}

void Gestures::CreateInstance()
{
    if (!gestureTracker)
        gestureTracker = Make<GestureTracker>();
}

void Gestures::ReleaseInstance()
{
    // The global reference is empty before Forget runs, so a new instance can be created from then
    // on.
    if (const Ref<GestureTracker> tracker = std::exchange(gestureTracker, nullptr))
        tracker->Forget();
}

void Gestures::Enable(bool on)
{
    if (const Ref<GestureTracker> tracker = gestureTracker)
        tracker->Enable(on);
}

void Gestures::Update()
{
    // The local reference keeps the tracker alive until Update returns, even if a handler releases
    // the instance. Enable holds one for the same reason.
    if (const Ref<GestureTracker> tracker = gestureTracker)
        tracker->Update();
}

int Gestures::JoystickTouchIndex()
{
    return joystickTouchIndex;
}

void Gestures::JoystickTouchIndex(int index)
{
    // Stored even without an instance: a touch that begins later under this index belongs to the
    // joystick from its start.
    joystickTouchIndex = index;
    if (gestureTracker)
        gestureTracker->GiveToJoystick(index);
}

int Gestures::FingerCount()
{
    return Input::FingersDown();
}

vec2 Gestures::FirstFingerPosition()
{
    const auto touches = Input::Touches();
    const auto first = std::ranges::find_if(touches, &Touch::IsDown);
    return first != touches.end() ? first->position : Input::Pointer();
}

} // namespace engine
