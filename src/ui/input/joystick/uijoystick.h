#pragma once

#include "engine/widgets/tween/widgettweens.h"
#include "ui/input/joystick/uijoystickbase.h"

/// The joystick that moves the hero. Its area is all that lies left of and below a limit, and under no other UI.
class UIJoystick : public UIJoystickBase
{
public:
    /// The events of all joysticks of this class. They carry the way from the centre to the thumb in the units of the
    /// world.
    static inline engine::Event<float, float> On_JoystickMoveStart, On_JoystickMove, On_JoystickMoveEnd, On_JoystickTap,
        On_JoystickDoubleTap;

    // Markers whose distance from the resting centre counts.
    engine::Ref<Node> _beginMove; // from there on it is a move
    engine::Ref<Node> _border;    // the thumb's reach
    engine::Ref<Node> _maxEdge;   // how far the centre stays from the screen's edges
    // Markers whose place counts.
    engine::Ref<Node> _dynamicTouchArea3D, _dynamicTouchArea2D;
    engine::Ref<Node> TouchMoveMinPoint, TouchMoveMaxPoint; // the centre stays between them

    engine::Ref<engine::TweenAlpha> _bgTweenAlpha;

    /// To be called when the scripts end.
    static void ReleaseEvents();

    /// Measures the markers. After the screen has changed, somebody has to call this and then
    /// SwitchJoystickTouchAreaMode.
    void CacheValue();
    /// Has the area end at the marker for the 2D or for the 3D mode.
    void SwitchJoystickTouchAreaMode(bool is2DMode);
    void InitStartMaxPos();
    void SetJoystickType(UIJoystickType joystickType);
    UIJoystickType GetJoystickType() const;
    float GetSqrDistance(const vec3& a, const vec3& b) const;

    void First() override;
    void Describe(engine::Fields& f) override;

protected:
    vec3 RestrictCenterInScreen(const vec3& pos) override;
    bool CanMove(const Gesture& gesture, bool useInitPos) override;
    void ShowBackground(bool isShow, bool withAnim) override;
    void CreateEvent(MessageName message) override;
    bool IsTouchOnJoystickArea(const Gesture& gesture) override;

private:
    bool mIs2DMode = false;
    engine::Ref<Node> mCenterInitObj; // stays where the centre rests
    vec3 mStartMaxPos{0};
    vec2 mMinPoint{0}, mMaxPoint{0};
};
