/*
 * Wraps the movement joystick and the skill joystick, with the operations they share in a common
 * base. Most calls go to the wrapped component. The start of a move is different: its event is
 * static and shared by all movement joysticks, so the wrapper remembers its handler in order to
 * unsubscribe it later.
 */
#include "ui/controls/input/zodlgjoystick.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
// The base is tied to no component type, only the two classes derived from it are.
const auto joystickBaseWrappers = WrapperClass<ZoDlgJoystickBase, ZoWivelObject>("ZoDialog.ZoDlgJoystickBase");
const auto joystickWrappers =
    WrapperClass<ZoDlgJoystick, ZoDlgJoystickBase>("ZoDialog.ZoDlgJoystick").OfComponent<UIJoystick>();
const auto skillJoystickWrappers =
    WrapperClass<ZoDlgJoystickSkill, ZoDlgJoystickBase>("ZoDialog.ZoDlgJoystickSkill").OfComponent<UIJoystickSkill>();
} // namespace

// Here mJoystick gives the component as the common base type. The derived wrappers hide it with a
// narrower one.
FORWARD(ZoDlgJoystickBase, mJoystick, ResetJoystick, ())
FORWARD_AS(ZoDlgJoystickBase, mJoystick, SetJoystickEnable, (bool isEnable), SetEnable(isEnable), isEnable)
FORWARD_QUERY_AS(ZoDlgJoystickBase, mJoystick, bool, IsJoystickEnable, (), IsEnable(), false)

FORWARD(ZoDlgJoystick, mJoystick, SetJoystickType, (UIJoystickType joystickType), joystickType)
FORWARD_QUERY_AS(ZoDlgJoystick, mJoystick, UIJoystickType, GetJoystickType, (UIJoystickType unused), GetJoystickType(),
                 UIJoystickType::CenterFixed, unused)
FORWARD(ZoDlgJoystick, mJoystick, CacheValue, ())
FORWARD(ZoDlgJoystick, mJoystick, SwitchJoystickTouchAreaMode, (bool is2DMode), is2DMode)

void ZoDlgJoystick::SetJoystickMoveStartCallback(const Handler& onJoystickMoveStart)
{
    HOOK_VOID(this, onJoystickMoveStart);
    // The exchange stores the new handler and returns the old one for removal. After setting A and
    // then B, only B is subscribed; without the removal both would be called.
    UIJoystick::On_JoystickMoveStart -= std::exchange(mOnJoystickMoveStart, onJoystickMoveStart);
    UIJoystick::On_JoystickMoveStart += mOnJoystickMoveStart;
}

void ZoDlgJoystick::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgJoystickBase::OnRelease(), this);
    ZoDlgJoystickBase::OnRelease();
    // The static event outlives this wrapper, so a handler left in it would still be called.
    UIJoystick::On_JoystickMoveStart -= std::exchange(mOnJoystickMoveStart, {}); // past a hot fix of the setter
}

FORWARD_AS(ZoDlgJoystickSkill, mJoystick, SetCenter, (float x, float y, float z), SetCenter(vec3(x, y, z)), x, y, z)
FORWARD(ZoDlgJoystickSkill, mJoystick, SetOnJoystickMoveHandler, (const Handler& handle), handle)
FORWARD(ZoDlgJoystickSkill, mJoystick, SetOnJoystickMoveEndHandler, (const Handler& handle), handle)
FORWARD_QUERY(ZoDlgJoystickSkill, mJoystick, bool, IsHoverCancelBtn, false)
