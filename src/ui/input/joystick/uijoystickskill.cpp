/*
 * Measures a skill button's layout once and turns a held touch into an aim. First takes the
 * thumb's reach, the pressable square and the cancel box from marker nodes. The overridden
 * questions of the base joystick then use these figures: whether a touch begins here, and whether
 * it has moved enough to aim. CreateEvent scales the base's direction and hands it to the two
 * callbacks, while On_TouchDown keeps track of whether the finger is over the cancel box.
 */
#include "ui/input/joystick/uijoystickskill.h"

#include "engine/core/fields.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"

namespace
{
const auto skillJoystickType = engine::Register<UIJoystickSkill>("UIJoystickSkill").Base<UIJoystickBase>();
} // namespace

void UIJoystickSkill::First()
{
    HOOK_OVER_VOID(UIJoystickBase::First(), this);
    UIJoystickBase::First();
    mjoystickType = UIJoystickType::CenterFixed;
    SetupJoystickSkill();
}

void UIJoystickSkill::SetupJoystickSkill()
{
    HOOK_VOID(this);
    // With a marker missing nothing is measured, so mR stays 0; CreateEvent has to cope with that.
    if (!_center || !_btnMoveAreaR || !_touchAreaR || !_cancelBtnMinPos || !_cancelBtnMaxPos)
        return;
    mJoystickCenter = PositionOf(_center);
    mR = glm::distance(mJoystickCenter, PositionOf(_btnMoveAreaR));
    mSqrR = mR * mR;
    mSqrBeginMoveDist = _BeginMoveDist * _BeginMoveDist;
    // The larger axis distance counts, which makes the area a square: a marker 30 across and 40 up
    // from the centre gives a half side of 40, not 50.
    const vec3 toEdge = glm::abs(PositionOf(_touchAreaR) - mJoystickCenter);
    mTouchAreaHalfSide = std::max(toEdge.x, toEdge.y);
    // The two markers may be any opposite corners: (5, 1) and (2, 8) become the minimum (2, 1) and
    // the maximum (5, 8).
    mCancelBtnTouchAreaMinPos = glm::min(_cancelBtnMinPos->Position(), _cancelBtnMaxPos->Position());
    mCancelBtnTouchAreaMaxPos = glm::max(_cancelBtnMinPos->Position(), _cancelBtnMaxPos->Position());
    SetCenter(mJoystickCenter);
}

void UIJoystickSkill::SetCenter(const vec3& centerPos)
{
    HOOK_VOID(this, centerPos);
    for (const Node* node : {_button.Get(), _center.Get(), _bg ? _bg->GetNode() : nullptr})
        if (node)
            TransformExtensions::SetPosition(node->GetTransform(), centerPos);
    // Read after the loop, because the loop has just moved the centre.
    if (_center)
        mJoystickInitPos = _center->GetTransform().LocalPosition();
}

void UIJoystickSkill::SetOnJoystickMoveHandler(JoystickMoveHandler handle)
{
    HOOK_VOID(this, handle);
    mJoystickMoveHandler = std::move(handle);
}

void UIJoystickSkill::SetOnJoystickMoveEndHandler(JoystickMoveEndHandler handle)
{
    HOOK_VOID(this, handle);
    mJoystickMoveEndHandler = std::move(handle);
}

bool UIJoystickSkill::IsHoverCancelBtn() const
{
    HOOK(this);
    return mIsHoverCancelBtn;
}

bool UIJoystickSkill::IsTouchOnJoystickArea(const Gesture& gesture)
{
    HOOK_OVER(UIJoystickBase::IsTouchOnJoystickArea(gesture), this, gesture);
    const vec3 way = glm::abs(GetWorldPos(gesture.position) - mJoystickCenter);
    return way.x <= mTouchAreaHalfSide && way.y <= mTouchAreaHalfSide;
}

bool UIJoystickSkill::CanMove(const Gesture& gesture, bool useInitPos)
{
    HOOK_OVER(UIJoystickBase::CanMove(gesture, useInitPos), this, gesture, useInitPos);
    const vec2 way = gesture.position - gesture.startPosition;
    // Once true this stays true until ResetJoystick, so a finger that returns to its start keeps
    // aiming. With _BeginMoveDist at 0.5 the limit is 0.25, and a move of one pixel passes.
    mStartUpdate = mStartUpdate || (_center && glm::dot(way, way) >= mSqrBeginMoveDist);
    return mStartUpdate;
}

bool UIJoystickSkill::CanUpdateJoystickAxis(const Gesture& gesture)
{
    HOOK_OVER(UIJoystickBase::CanUpdateJoystickAxis(gesture), this, gesture);
    // CanMove comes first so that the start of the aim is noted even in a frame with too little
    // movement. A _MoveDelta of 0 lets a resting finger pass.
    return CanMove(gesture, false) && glm::length(gesture.movement) >= _MoveDelta;
}

void UIJoystickSkill::On_TouchDown(const Gesture& gesture)
{
    HOOK_OVER_VOID(UIJoystickBase::On_TouchDown(gesture), this, gesture);
    UIJoystickBase::On_TouchDown(gesture);
    // Asked after the base call, whose messages may have ended the hold.
    if (!IsHeldBy(gesture) || !CanMove(gesture, false))
        return;
    const vec3 depth{0, 0, 0.0001f}; // the box is flat, and the finger lies in its plane but for rounding
    const vec3 finger = GetWorldPos(gesture.position);
    mIsHoverCancelBtn = glm::all(glm::greaterThanEqual(finger, mCancelBtnTouchAreaMinPos - depth)) &&
                        glm::all(glm::lessThanEqual(finger, mCancelBtnTouchAreaMaxPos + depth));
}

void UIJoystickSkill::CreateEvent(MessageName message)
{
    HOOK_OVER_VOID(UIJoystickBase::CreateEvent(message), this, message);
    // At a reach of 80, a thumb 40 to the right gives (0.5, 0).
    const vec2 aim = mR > 0 ? mJoystickRealDir / mR : vec2(0);
    if (message == MessageName::On_JoystickMove)
        mJoystickMoveHandler(aim.x, aim.y);
    else if (message == MessageName::On_JoystickMoveEnd)
        mJoystickMoveEndHandler(aim.x, aim.y);
}

void UIJoystickSkill::ResetJoystick()
{
    HOOK_OVER_VOID(UIJoystickBase::ResetJoystick(), this);
    // A handler run by the reset may drop the last other reference, and the flags below are still
    // to be written.
    const engine::Ref<UIJoystickSkill> keep = this;
    UIJoystickBase::ResetJoystick();
    // Cleared after the base has sent the end message, so that its handler can still ask
    // IsHoverCancelBtn.
    mIsHoverCancelBtn = mStartUpdate = false;
}

void UIJoystickSkill::Destroyed()
{
    HOOK_OVER_VOID(UIJoystickBase::Destroyed(), this);
    mJoystickMoveHandler = nullptr;
}

void UIJoystickSkill::Dead()
{
    mJoystickMoveHandler = mJoystickMoveEndHandler = nullptr;
    UIJoystickBase::Dead();
}

void UIJoystickSkill::Describe(engine::Fields& f)
{
    UIJoystickBase::Describe(f);
    f("_touchAreaR", _touchAreaR);
    f("_btnMoveAreaR", _btnMoveAreaR);
    f("_cancelBtnMinPos", _cancelBtnMinPos);
    f("_cancelBtnMaxPos", _cancelBtnMaxPos);
    f("_BeginMoveDist", _BeginMoveDist);
    f("_MoveDelta", _MoveDelta);
}
