/*
 * Gives the joystick its geometry, its fading background and its events. The markers are measured
 * ahead into world distances and limits, which the overrides use when the base class asks whether
 * a touch lies in the area, whether it is far enough out to be a move and where the centre may go.
 * First makes a marker for the resting centre before it measures, since CacheValue does nothing
 * without that marker.
 */
#include "ui/input/joystick/uijoystick.h"

#include "engine/input/screen.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

namespace
{

const auto joystickType = engine::Register<UIJoystick>("UIJoystick").Base<UIJoystickBase>();

/// The events, in the order of the messages.
engine::Event<float, float>* const JOYSTICK_EVENTS[] = {&UIJoystick::On_JoystickMoveStart, &UIJoystick::On_JoystickMove,
                                                        &UIJoystick::On_JoystickMoveEnd, &UIJoystick::On_JoystickTap,
                                                        &UIJoystick::On_JoystickDoubleTap};

} // namespace

void UIJoystick::ReleaseEvents()
{
    for (auto* event : JOYSTICK_EVENTS)
        event->Clear();
}

void UIJoystick::First()
{
    HOOK_OVER_VOID(UIJoystickBase::First(), this);
    UIJoystickBase::First();
    if (_center && _center->Parent())
    {
        // A sibling of the centre, so it moves along with their parent but stays put when a touch
        // shifts the centre.
        mCenterInitObj = ZoDraxTools::NewStellet("_CenterInitObj");
        ZoDraxTools::SetChildIdentity(_center->Parent(), mCenterInitObj);
        TransformExtensions::SetLocalPosition(mCenterInitObj->GetTransform(), _center->GetTransform().LocalPosition());
    }
    CacheValue();
    InitStartMaxPos();
}

void UIJoystick::CacheValue()
{
    HOOK_VOID(this);
    // If one is lacking, the values measured before stay in force.
    if (!_center || !_button || !_maxEdge || !_border || !_beginMove || !TouchMoveMaxPoint || !TouchMoveMinPoint ||
        !mCenterInitObj)
        return;
    const vec3 rest = PositionOf(mCenterInitObj);
    mMinPointScreen = GetWorldPos({0, 0});
    mMaxPointScreen = GetWorldPos(engine::Screen::Size());
    const float edge = glm::distance(rest, PositionOf(_maxEdge));
    // The tighter of two limits wins on each axis: with the screen's left edge at -8, an `edge` of
    // 1.5 and the marker at -6, the centre stops at -6, not at -6.5.
    mMinPoint = glm::max(mMinPointScreen + edge, PositionOf(TouchMoveMinPoint));
    mMaxPoint = glm::min(mMaxPointScreen - edge, PositionOf(TouchMoveMaxPoint));
    mR = glm::distance(rest, PositionOf(_border));
    mSqrR = mR * mR;
    mSqrBeginMoveDist = GetSqrDistance(rest, PositionOf(_beginMove));
    if (_hideBackgroundOnTouchEnd)
        ShowBackground(false, true);
}

void UIJoystick::SwitchJoystickTouchAreaMode(bool is2DMode)
{
    HOOK_VOID(this, is2DMode);
    mIs2DMode = is2DMode;
    InitStartMaxPos();
}

void UIJoystick::InitStartMaxPos()
{
    HOOK_VOID(this);
    // Both markers are required although only one is read; otherwise the limit stays as it was, at
    // first the world's origin.
    if (_dynamicTouchArea3D && _dynamicTouchArea2D)
        mStartMaxPos = PositionOf(mIs2DMode ? _dynamicTouchArea2D : _dynamicTouchArea3D);
}

void UIJoystick::SetJoystickType(UIJoystickType joystickType)
{
    HOOK_VOID(this, joystickType);
    mjoystickType = joystickType;
}

UIJoystickType UIJoystick::GetJoystickType() const
{
    HOOK(this);
    return mjoystickType;
}

float UIJoystick::GetSqrDistance(const vec3& a, const vec3& b) const
{
    HOOK(this, a, b);
    return glm::dot(a - b, a - b);
}

bool UIJoystick::IsTouchOnJoystickArea(const Gesture& gesture)
{
    HOOK_OVER(UIJoystickBase::IsTouchOnJoystickArea(gesture), this, gesture);
    const vec3 finger = GetWorldPos(gesture.position);
    // The limit itself is outside: with a limit of (0, 2), a finger at (-3, 1) is in and one at
    // (-3, 2) is not.
    return !gesture.isOverUI && finger.x < mStartMaxPos.x && finger.y < mStartMaxPos.y;
}

engine::vec3 UIJoystick::RestrictCenterInScreen(const vec3& pos)
{
    HOOK_OVER(UIJoystickBase::RestrictCenterInScreen(pos), this, pos);
    // The minimum is applied first, so the maximum wins should the two cross. z passes through
    // unchanged.
    return {glm::min(glm::max(vec2(pos), mMinPoint), mMaxPoint), pos.z};
}

bool UIJoystick::CanMove(const Gesture& gesture, bool useInitPos)
{
    HOOK_OVER(UIJoystickBase::CanMove(gesture, useInitPos), this, gesture, useInitPos);
    const engine::Ref<Node>& from = useInitPos && mCenterInitObj ? mCenterInitObj : _center;
    return from && GetSqrDistance(GetWorldPos(gesture.position), PositionOf(from)) >= mSqrBeginMoveDist;
}

void UIJoystick::ShowBackground(bool isShow, bool withAnim)
{
    HOOK_OVER_VOID(UIJoystickBase::ShowBackground(isShow, withAnim), this, isShow, withAnim);
    if (!_bg || !_bgTweenAlpha)
        return;
    const float alpha = isShow ? 1 : _hideAlpha;
    if (withAnim)
    {
        _bgTweenAlpha->method = engine::UITweener::Method::EaseOut;
        // Starting from the present alpha keeps a fade that cuts into another one from jumping.
        _bgTweenAlpha->from = _bg->alpha();
        _bgTweenAlpha->to = alpha;
        _bgTweenAlpha->duration = _hideTime;
        _bgTweenAlpha->ResetToBeginning();
        _bgTweenAlpha->PlayForward();
    }
    else
    {
        // Stops a running fade, which could otherwise go on changing the alpha.
        _bgTweenAlpha->Enable(false);
        _bg->alpha(alpha);
    }
    if (TouchMoveHeightlight) // also while the joystick is being hidden
        TouchMoveHeightlight->Activate(false);
}

void UIJoystick::CreateEvent(MessageName message)
{
    HOOK_OVER_VOID(UIJoystickBase::CreateEvent(message), this, message);
    // The message's number is the index, so a message added to the enumeration needs its entry in
    // JOYSTICK_EVENTS, or this reads past the array's end.
    JOYSTICK_EVENTS[static_cast<int>(message)]->Raise(mJoystickRealDir.x, mJoystickRealDir.y);
}

void UIJoystick::Describe(engine::Fields& f)
{
    UIJoystickBase::Describe(f);
    f("_beginMove", _beginMove);
    f("_dynamicTouchArea3D", _dynamicTouchArea3D);
    f("_dynamicTouchArea2D", _dynamicTouchArea2D);
    f("_bgTweenAlpha", _bgTweenAlpha);
    f("_border", _border);
    f("_maxEdge", _maxEdge);
    f("TouchMoveMaxPoint", TouchMoveMaxPoint);
    f("TouchMoveMinPoint", TouchMoveMinPoint);
}
