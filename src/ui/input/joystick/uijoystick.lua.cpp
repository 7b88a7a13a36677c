/*
 * Makes the joystick classes, the type enumeration and the handler names known to scripts. The
 * constants at namespace scope do this through their constructors, and each class constant is
 * given the function that lists the members. The quoted names are separate from the C++ ones, so
 * renaming a member in C++ does not rename it for scripts.
 */
#include "ui/input/joystick/uijoystick.h"
#include "script/class.h"

namespace
{

void DescribeJoystickBase(script::Members<UIJoystickBase>& c)
{
    c.Operation("SetEnable", &UIJoystickBase::SetEnable);
    c.Operation("IsEnable", &UIJoystickBase::IsEnable);
    c.Operation("UpdateJoystickAxis", &UIJoystickBase::UpdateJoystickAxis);
    c.Operation("ResetJoystick", &UIJoystickBase::ResetJoystick);
    c.Operation("Subscribe", &UIJoystickBase::Subscribe);
    c.Operation("Unsubscribe", &UIJoystickBase::Unsubscribe);
    c.Field("_bg", &UIJoystickBase::_bg);
    c.Field("_center", &UIJoystickBase::_center);
    c.Field("_button", &UIJoystickBase::_button);
    c.Field("TouchMoveHeightlight", &UIJoystickBase::TouchMoveHeightlight);
    c.Field("_hideBackgroundOnTouchEnd", &UIJoystickBase::_hideBackgroundOnTouchEnd);
    c.Field("_hideAlpha", &UIJoystickBase::_hideAlpha);
    c.Field("_hideTime", &UIJoystickBase::_hideTime);
    c.Field("showDebugLine", &UIJoystickBase::showDebugLine);
}
const script::Class<UIJoystickBase> offeredJoystickBase("UIJoystickBase", DescribeJoystickBase);
// The names of the values are not given here; uijoystickbase.cpp enters them with the engine.
const script::Enumeration<UIJoystickType> offeredJoystickTypes("UIJoystickType");
// One name for each of the five events, with the prefix of the base class although the events are
// fields of UIJoystick.
const script::CallbackName offeredMoveStartHandler("UIJoystickBase.JoystickMoveStartHandler");
const script::CallbackName offeredMoveHandler("UIJoystickBase.JoystickMoveHandler");
const script::CallbackName offeredMoveEndHandler("UIJoystickBase.JoystickMoveEndHandler");
const script::CallbackName offeredTapHandler("UIJoystickBase.JoystickTapHandler");
const script::CallbackName offeredDoubleTapHandler("UIJoystickBase.JoystickDoubleTapHandler");

void DescribeJoystick(script::Members<UIJoystick>& c)
{
    c.Operation("CacheValue", &UIJoystick::CacheValue);
    // Also the scripts' way to InitStartMaxPos, which is not offered itself: a call with the
    // present mode reads the area's marker again.
    c.Operation("SwitchJoystickTouchAreaMode", &UIJoystick::SwitchJoystickTouchAreaMode);
    c.Operation("SetJoystickType", &UIJoystick::SetJoystickType);
    c.Operation("GetJoystickType", &UIJoystick::GetJoystickType);
    c.Field("_beginMove", &UIJoystick::_beginMove);
    c.Field("_dynamicTouchArea3D", &UIJoystick::_dynamicTouchArea3D);
    c.Field("_dynamicTouchArea2D", &UIJoystick::_dynamicTouchArea2D);
    c.Field("_bgTweenAlpha", &UIJoystick::_bgTweenAlpha);
    c.Field("_border", &UIJoystick::_border);
    c.Field("_maxEdge", &UIJoystick::_maxEdge);
    c.Field("TouchMoveMaxPoint", &UIJoystick::TouchMoveMaxPoint);
    c.Field("TouchMoveMinPoint", &UIJoystick::TouchMoveMinPoint);
    // These five are static, so `&` gives a plain pointer and not a pointer to member. A script
    // that listens hears all joysticks of the class.
    c.Field("On_JoystickMoveStart", &UIJoystick::On_JoystickMoveStart);
    c.Field("On_JoystickMove", &UIJoystick::On_JoystickMove);
    c.Field("On_JoystickMoveEnd", &UIJoystick::On_JoystickMoveEnd);
    c.Field("On_JoystickTap", &UIJoystick::On_JoystickTap);
    c.Field("On_JoystickDoubleTap", &UIJoystick::On_JoystickDoubleTap);
}
const script::Class<UIJoystick> offeredJoystick("UIJoystick", DescribeJoystick);

} // namespace
