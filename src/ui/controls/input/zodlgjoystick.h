#pragma once

#include "ui/anim/joystick/uijoystick.h"
#include "ui/anim/joystick/uijoystickskill.h"
#include "ui/dialog/object/zowivelobject.h"

class ZoDlgJoystickBase : public ZoWivelObject
{
public:
    using Handler = UIJoystickBase::JoystickMoveHandler;

    void ResetJoystick();
    void SetJoystickEnable(bool isEnable);
    bool IsJoystickEnable() const;

private:
    UIJoystickBase* mJoystick() const { return Wrapped<UIJoystickBase>(); }
};

class ZoDlgJoystick : public ZoDlgJoystickBase
{
public:
    void SetJoystickType(UIJoystickType joystickType);
    /// The argument means nothing.
    UIJoystickType GetJoystickType(UIJoystickType joystickType) const;
    void CacheValue();
    void SwitchJoystickTouchAreaMode(bool is2DMode);
    /// It hears of all movement joysticks, until it is replaced or the wrapper released.
    void SetJoystickMoveStartCallback(const Handler& onJoystickMoveStart);

    void OnRelease() override;

private:
    UIJoystick* mJoystick() const { return Wrapped<UIJoystick>(); }

    Handler mOnJoystickMoveStart;
};

class ZoDlgJoystickSkill : public ZoDlgJoystickBase
{
public:
    /// A point of the world.
    void SetCenter(float x, float y, float z);
    void SetOnJoystickMoveHandler(const Handler& handle);
    void SetOnJoystickMoveEndHandler(const Handler& handle);
    bool IsHoverCancelBtn() const;

private:
    UIJoystickSkill* mJoystick() const { return Wrapped<UIJoystickSkill>(); }
};
