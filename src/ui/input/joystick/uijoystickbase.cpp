/*
 * Turns the gestures of one finger into a thumb's position and into move and tap messages. While
 * subscribed, it claims a finger that starts in its area, lets the thumb follow it and resets when
 * it lifts. The area, the threshold for a move, the centre's limits, the background and the
 * sending of messages are virtual steps with plain defaults here. A listener may reset the
 * joystick during a message, so the handlers ask again whether they still hold the finger.
 */
#include "ui/input/joystick/uijoystickbase.h"

#include "engine/core/fields.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto joystickBaseType = engine::Register<UIJoystickBase>("UIJoystickBase").Base<engine::Component>();
const bool joystickTypesAreNamed = engine::Enumeration::Enter<UIJoystickType>(
    {{"CenterFixed", 0}, {"CenterFixedOnTouchStart", 1}, {"CenterFollowTouch", 2}});

} // namespace

void UIJoystickBase::SetEnable(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    // Only sets the flag; the subscription stays. First sets it to true, so an earlier value is
    // lost.
    mIsEnable = isEnable;
}

bool UIJoystickBase::IsEnable() const
{
    HOOK(this);
    return mIsEnable && GetNode() && GetNode()->IsActive();
}

void UIJoystickBase::Subscribe()
{
    HOOK_VOID(this);
    Listen(true);
}

void UIJoystickBase::Unsubscribe()
{
    HOOK_VOID(this);
    Listen(false);
    // Once First has run, this sends a move end even if no finger was down.
    ResetJoystick();
}

void UIJoystickBase::Listen(bool on)
{
    using engine::Gestures;
    // Enabled and a script may both subscribe; the second call changes nothing, so no handler is
    // added twice.
    if (std::exchange(mIsListening, on) == on)
        return;
    const auto link = [this, on](Gestures::GestureEvent& event, void (UIJoystickBase::*handler)(const Gesture&))
    {
        if (on)
            event.Add({this, handler});
        else
            event.Remove({this, handler});
    };
    link(Gestures::joystickTouchStart, &UIJoystickBase::On_TouchStart);
    link(Gestures::joystickTouchUp, &UIJoystickBase::On_TouchUp);
    link(Gestures::joystickTouchDown, &UIJoystickBase::On_TouchDown);
    link(Gestures::joystickSimpleTap, &UIJoystickBase::On_SimpleTap);
    link(Gestures::joystickDoubleTap, &UIJoystickBase::On_DoubleTap);
}

// Touches

void UIJoystickBase::On_TouchStart(const Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    if (!IsEnable() || !IsTouchOnJoystickArea(gesture))
        return;
    mHasSendMoveStart = false;
    mJoystickFingerIndex = gesture.touchIndex;
    // The other types bring the centre to the finger, as far as its limits allow. A fixed centre
    // stays, and a touch far enough from it is a move at once.
    if (mjoystickType != UIJoystickType::CenterFixed)
        SetCenterPos(GetWorldPos(gesture.position));
    else if (CanMove(gesture, false))
    {
        // Set before the message: if a listener resets the joystick, the false from the reset must
        // not be overwritten.
        mHasSendMoveStart = true;
        CreateEvent(MessageName::On_JoystickMoveStart);
    }
    if (!IsHeldBy(gesture))
        return;
    UpdateJoystickAxis(gesture);
    if (_hideBackgroundOnTouchEnd)
        ShowBackground(true, true);
}

void UIJoystickBase::On_TouchDown(const Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    if (!IsHeldBy(gesture))
        return;
    engine::Gestures::JoystickTouchIndex(gesture.touchIndex);
    // Comes before the messages, so that they carry the present way. Below the threshold the thumb
    // still follows, but nothing is sent.
    UpdateJoystickAxis(gesture);
    if (!CanMove(gesture, false))
        return;
    if (!std::exchange(mHasSendMoveStart, true))
        CreateEvent(MessageName::On_JoystickMoveStart);
    if (IsHeldBy(gesture))
        CreateEvent(MessageName::On_JoystickMove);
}

void UIJoystickBase::On_TouchUp(const Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    // Plays the last stretch as a normal move, so it is reported before the move end.
    if (IsHeldBy(gesture) && gesture.HasSwept())
        On_TouchDown(gesture);
    if (IsHeldBy(gesture))
        ResetJoystick();
    else if (gesture.touchIndex == mJoystickFingerIndex) // switched off: the next finger with that index is not its own
        mJoystickFingerIndex = -1;
}

void UIJoystickBase::On_SimpleTap(const Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    // Measured from the resting centre, since the touch may have shifted the centre itself.
    if (IsHeldBy(gesture) && !CanMove(gesture, true))
        CreateEvent(MessageName::On_JoystickTap);
    if (IsHeldBy(gesture))
        UpdateJoystickAxis(gesture);
}

void UIJoystickBase::On_DoubleTap(const Gesture& gesture)
{
    HOOK_VOID(this, gesture);
}

// Centre and thumb

void UIJoystickBase::UpdateJoystickAxis(const Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    if (!CanUpdateJoystickAxis(gesture) || !_center || !_button)
        return;
    FollowFinger(GetWorldPos(gesture.position));
    if (TouchMoveHeightlight)
        TurnHighlight();
}

void UIJoystickBase::FollowFinger(const vec3& finger)
{
    vec3 way = finger - PositionOf(_center);
    if (mjoystickType == UIJoystickType::CenterFollowTouch && glm::dot(way, way) > mSqrR)
    {
        // Keeps the thumb's old offset: with the centre at 0, the thumb at 1 and `mR` at 1, a
        // finger at 3 pulls the centre to 2. Its limits may stop it sooner, so the way is measured
        // again.
        SetCenterPos(finger - PositionOf(_button) + PositionOf(_center));
        way = finger - PositionOf(_center);
    }
    const float length = glm::length(way);
    // Cuts the way to `mR`: (3, 4) with an `mR` of 2 becomes (1.2, 1.6). The check keeps a zero
    // length out of the division.
    mJoystickRealDir = length > 1e-5f ? vec2(way) / length * std::min(length, mR) : vec2(0);
    UpdateJoystickUI();
}

void UIJoystickBase::TurnHighlight()
{
    const engine::Ref<Node> highlight = TouchMoveHeightlight;
    const vec3 way = _button->GetTransform().LocalPosition() - _center->GetTransform().LocalPosition();
    constexpr float ROUNDING = 2e-4f; // a tenth of a pixel: the UI stands far from the world's origin
    if (glm::dot(way, way) < 1e-10f || glm::length(mJoystickRealDir) < ROUNDING)
    {
        if (highlight->IsActive())
            highlight->Activate(false);
        return;
    }
    // A way of (0, 1) gives 90 degrees. Subtracting local positions requires thumb and centre to
    // share a parent.
    highlight->GetTransform().Rotation(engine::AngleAxis(glm::degrees(std::atan2(way.y, way.x)), {0, 0, 1}));
    if (highlight->IsActive())
        return;
    // ShowBackground can switch the highlight off, so switching it on has to come last.
    if (_hideBackgroundOnTouchEnd)
        ShowBackground(true, true);
    highlight->Activate(true);
}

void UIJoystickBase::ResetJoystick()
{
    HOOK_VOID(this);
    // Before First the resting place is not known yet.
    if (!mIsStrated)
        return;
    mJoystickRealDir = vec2(0);
    if (_center)
        TransformExtensions::SetLocalPosition(_center->GetTransform(), mJoystickInitPos);
    UpdateJoystickUI();
    mJoystickFingerIndex = -1;
    engine::Gestures::JoystickTouchIndex(-1);
    mHasSendMoveStart = false;
    if (_hideBackgroundOnTouchEnd)
        ShowBackground(false, false);
    // Comes last, so listeners find the joystick at rest and the way is (0, 0). It is also sent
    // after a touch that never became a move.
    CreateEvent(MessageName::On_JoystickMoveEnd);
}

engine::vec3 UIJoystickBase::GetWorldPos(const vec2& touchOrMousePos) const
{
    HOOK(this, touchOrMousePos);
    return ZoUITools::ScreenToWorldPoint(touchOrMousePos);
}

void UIJoystickBase::SetCenterPos(const vec3& pos)
{
    HOOK_VOID(this, pos);
    if (_center)
        TransformExtensions::SetPosition(_center->GetTransform(), RestrictCenterInScreen(pos));
}

void UIJoystickBase::UpdateJoystickUI()
{
    HOOK_VOID(this);
    if (_button && _center)
        TransformExtensions::SetPosition(_button->GetTransform(), PositionOf(_center) + vec3(mJoystickRealDir, 0));
}

// What the kinds decide

bool UIJoystickBase::CanUpdateJoystickAxis(const Gesture& gesture)
{
    HOOK(this, gesture);
    return true;
}

engine::vec3 UIJoystickBase::RestrictCenterInScreen(const vec3& pos)
{
    HOOK(this, pos);
    return pos;
}

bool UIJoystickBase::CanMove(const Gesture& gesture, bool useInitPos)
{
    HOOK(this, gesture, useInitPos);
    return true;
}

void UIJoystickBase::ShowBackground(bool isShow, bool withAnim)
{
    HOOK_VOID(this, isShow, withAnim);
}

void UIJoystickBase::CreateEvent(MessageName message)
{
    HOOK_VOID(this, message);
}

// Without an override On_TouchStart turns every touch away.
bool UIJoystickBase::IsTouchOnJoystickArea(const Gesture& gesture)
{
    HOOK(this, gesture);
    return false;
}

// Its life

void UIJoystickBase::First()
{
    HOOK_VOID(this);
    mIsStrated = mIsEnable = true;
    if (_center)
        mJoystickInitPos = _center->GetTransform().LocalPosition();
}

void UIJoystickBase::Enabled()
{
    Subscribe();
}

void UIJoystickBase::Disabled()
{
    Unsubscribe();
}

void UIJoystickBase::Destroyed()
{
    HOOK_VOID(this);
}

// Does not go through Unsubscribe, which would also reset the joystick and send a move end.
void UIJoystickBase::Dead()
{
    Listen(false); // a script may have subscribed it while it was disabled
    Component::Dead();
}

void UIJoystickBase::Describe(engine::Fields& f)
{
    f("_bg", _bg);
    f("_center", _center);
    f("_button", _button);
    f("TouchMoveHeightlight", TouchMoveHeightlight);
    f("_hideBackgroundOnTouchEnd", _hideBackgroundOnTouchEnd);
    f("_hideAlpha", _hideAlpha);
    f("_hideTime", _hideTime);
    f("showDebugLine", showDebugLine);
}
