#pragma once

#include "engine/input/gestures.h"
#include "engine/widgets/sprites/uisprite.h"

enum class UIJoystickType
{
    CenterFixed,
    CenterFixedOnTouchStart, // the centre jumps to the finger
    CenterFollowTouch        // and is then dragged along by it
};

/// Takes a touch that starts on its area, moves a centre and a thumb with it, and makes messages of it. It lives in
/// the world of the 2D UI camera, where touches lie at depth 0: so must its layout.
class UIJoystickBase : public engine::Component
{
public:
    using Gesture = engine::Gesture;
    using Node = engine::Node;
    using vec2 = engine::vec2;
    using vec3 = engine::vec3;

    enum class MessageName
    {
        On_JoystickMoveStart,
        On_JoystickMove,
        On_JoystickMoveEnd,
        On_JoystickTap,
        On_JoystickDoubleTap
    };
    /// All handlers of a joystick get a direction.
    using JoystickMoveHandler = engine::Callback<void(float x, float y)>;
    using JoystickMoveStartHandler = JoystickMoveHandler;
    using JoystickMoveEndHandler = JoystickMoveHandler;
    using JoystickTapHandler = JoystickMoveHandler;
    using JoystickDoubleTapHandler = JoystickMoveHandler;

    engine::Ref<engine::UISprite> _bg;
    engine::Ref<Node> _center, _button;
    engine::Ref<Node> TouchMoveHeightlight; // its x axis points from the centre to the thumb
    bool _hideBackgroundOnTouchEnd = false;
    float _hideAlpha = 0, _hideTime = 0;
    bool showDebugLine = false; // kept for layouts that have it, without an effect

    /// Switches the joystick on or off. One that is switched off while it is held stays as it is until it is reset.
    void SetEnable(bool isEnable);
    bool IsEnable() const;
    /// Moves the joystick with the finger, without a message.
    void UpdateJoystickAxis(const Gesture& gesture);
    /// Lets go of the finger. It always tells of a move's end, whether there was a move or not.
    virtual void ResetJoystick();
    /// Makes the joystick hear of touches. Enabling the component does that too.
    void Subscribe();
    /// Ends that, and lets go of the finger. Disabling the component does that too.
    void Unsubscribe();

    vec3 GetWorldPos(const vec2& touchOrMousePos) const;
    void SetCenterPos(const vec3& pos);
    void UpdateJoystickUI();

    void On_TouchStart(const Gesture& gesture);
    virtual void On_TouchDown(const Gesture& gesture);
    void On_TouchUp(const Gesture& gesture);
    void On_SimpleTap(const Gesture& gesture);
    void On_DoubleTap(const Gesture& gesture);

    virtual void First();
    void Enabled();
    void Disabled();
    virtual void Destroyed();
    void Describe(engine::Fields& f) override;

protected:
    virtual bool CanUpdateJoystickAxis(const Gesture& gesture);
    virtual vec3 RestrictCenterInScreen(const vec3& pos);
    /// Whether the finger has gone far enough to count as a move.
    virtual bool CanMove(const Gesture& gesture, bool useInitPos);
    virtual void ShowBackground(bool isShow, bool withAnim);
    virtual void CreateEvent(MessageName message);
    virtual bool IsTouchOnJoystickArea(const Gesture& gesture);
    void Dead() override;

    /// Whether that finger holds the joystick. Ask again after each message: its handlers may switch the joystick off,
    /// hide or reset it.
    bool IsHeldBy(const Gesture& gesture) const { return IsEnable() && gesture.touchIndex == mJoystickFingerIndex; }
    static vec3 PositionOf(const Node* node) { return node->GetTransform().Position(); }

    UIJoystickType mjoystickType = UIJoystickType::CenterFollowTouch;
    float mR = 0, mSqrR = 0; // how far the thumb can go
    float mSqrBeginMoveDist = 0;
    vec3 mJoystickInitPos{0}; // local, since its dialog may be sliding or parked far away at a reset
    vec3 mMinPointScreen{0}, mMaxPointScreen{0};
    vec2 mJoystickRealDir{0}; // from the centre to the thumb

private:
    void Listen(bool on);
    void FollowFinger(const vec3& finger);
    void TurnHighlight();

    int mJoystickFingerIndex = -1;
    bool mIsStrated = false;
    bool mHasSendMoveStart = false;
    bool mIsEnable = false;
    bool mIsListening = false;
};
