#pragma once

#include "ui/dialog/object/zowivelobject.h"
#include "ui/input/joystick/uijoystick.h"
#include "ui/input/joystick/uijoystickskill.h"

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
    /// The joystick's type. The argument means nothing.
    UIJoystickType GetJoystickType(UIJoystickType joystickType) const;
    void CacheValue();
    void SwitchJoystickTouchAreaMode(bool is2DMode);
    /// Sets the callback for the start of a move. It hears of all movement joysticks, until it is replaced or the
    /// wrapper is released.
    void SetJoystickMoveStartCallback(const Handler& onJoystickMoveStart);

    void OnRelease() override;

private:
    UIJoystick* mJoystick() const { return Wrapped<UIJoystick>(); }

    Handler mOnJoystickMoveStart;
};

class ZoDlgJoystickSkill : public ZoDlgJoystickBase
{
public:
    /// Moves the visible parts of the joystick to a point in the world.
    void SetCenter(float x, float y, float z);
    /// Sets the callback that gets the aim in every frame, with a length of 1 at the thumb's reach.
    void SetOnJoystickMoveHandler(const Handler& handle);
    /// Sets the callback for the end of a drag. It gets (0, 0), and can ask IsHoverCancelBtn how the drag ended.
    void SetOnJoystickMoveEndHandler(const Handler& handle);
    bool IsHoverCancelBtn() const;

private:
    UIJoystickSkill* mJoystick() const { return Wrapped<UIJoystickSkill>(); }
};
