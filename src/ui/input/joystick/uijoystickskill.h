#pragma once

#include "ui/input/joystick/uijoystickbase.h"

/// A skill button that aims: it is pressed and dragged, and a release over the cancel box takes the skill back.
class UIJoystickSkill : public UIJoystickBase
{
public:
    // Markers: the edge of the square that can be pressed, the thumb's reach, two corners of the cancel box.
    engine::Ref<Node> _touchAreaR, _btnMoveAreaR;
    engine::Ref<engine::Transform> _cancelBtnMinPos, _cancelBtnMaxPos;
    // In pixels: how far the finger must go from where it came down until it aims, and how far in a frame until the aim
    // follows.
    float _BeginMoveDist = 0.5f, _MoveDelta = 0;

    /// Moves the visible parts to a point in the world. The square that can be pressed stays.
    void SetCenter(const vec3& centerPos);
    /// Sets the callback that gets the aim in every frame, with a length of 1 at the thumb's reach.
    void SetOnJoystickMoveHandler(JoystickMoveHandler handle);
    /// Sets the callback for the end of a drag. It gets (0, 0), and can ask IsHoverCancelBtn how the drag ended.
    void SetOnJoystickMoveEndHandler(JoystickMoveEndHandler handle);
    bool IsHoverCancelBtn() const;

    void ResetJoystick() override;
    void On_TouchDown(const Gesture& gesture) override;

    void First() override;
    void Destroyed() override;
    void Describe(engine::Fields& f) override;

protected:
    bool CanUpdateJoystickAxis(const Gesture& gesture) override;
    bool CanMove(const Gesture& gesture, bool useInitPos) override;
    void CreateEvent(MessageName message) override;
    bool IsTouchOnJoystickArea(const Gesture& gesture) override;
    void Dead() override;

private:
    void SetupJoystickSkill();

    float mTouchAreaHalfSide = 0;
    vec3 mJoystickCenter{0};
    JoystickMoveHandler mJoystickMoveHandler;
    JoystickMoveEndHandler mJoystickMoveEndHandler;
    vec3 mCancelBtnTouchAreaMinPos{0}, mCancelBtnTouchAreaMaxPos{0};
    bool mIsHoverCancelBtn = false;
    bool mStartUpdate = false; // this touch has begun to aim
};
