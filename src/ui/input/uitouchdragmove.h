#pragma once

#include "engine/core/node.h"
#include "engine/widgets/area.h"
#include "engine/widgets/events/touchhandler.h"

#include <optional>

namespace engine
{
struct Gesture;
}

/// Lets one finger drag a target inside an area, with momentum and a spring back. The area stands in a reference frame
/// that stays where this component's node was in its parent at the start.
class UITouchDragMove : public engine::Component, public engine::TouchHandler
{
public:
    using vec3 = engine::vec3;
    using Transform = engine::Transform;

    enum class DragEffect
    {
        None,
        Spring
    };
    enum class MoveDirection
    {
        Horizontal,
        Vertical,
        Both
    };
    /// A free direction for the drag: from one end of the area to the other.
    struct CustomDirection
    {
        vec3 mMoveDirection{1};
        bool enable = false;
        engine::Ref<Transform> areaStart, areaEnd, contentStart, contentEnd;

        vec3 ChangeToCustomOffset(MoveDirection direction, const vec3& offset) const;
        void Describe(engine::Fields& f);
    };

    bool enableDragMove = true;           // the present touch began on the valid area
    engine::Ref<Transform> validDragArea; // the target unless set
    engine::Ref<Transform> target;        // the own node unless set
    vec3 center{0}, size{300, 200, 0};
    DragEffect dragEffect = DragEffect::Spring;
    float momentumAmount = 35; // percent
    float speed = 1;
    bool enable = true;
    bool touchAnyWhere = true; // by the gestures, and not by the node's collider
    MoveDirection moveDirection = MoveDirection::Both;
    bool isUniformMotion = false;
    float uniformMotionSpeed = 1;
    std::optional<CustomDirection> customDirection;

    static void UpdateUITouchDragMove();
    static void LateUpdateUITouchDragMove();

    /// Runs after every step of a drag.
    void SetTouchDragMoveCallback(engine::Callback<void()> callback);
    void CheckAndRunTouchDragMoveCallback();
    void EnableTouchAnyWhere(bool anyWhere);

    void InitCustomDirection();
    bool IsUseCustomDirection() const;
    void SetCustomContentStartAndEnd(Transform* start, Transform* end);
    vec3 GetCustomMoveDirection() const;
    vec3 GetCustomAreaStartPosition(bool worldSpace) const;
    vec3 GetCustomAreaEndPosition(bool worldSpace) const;

    void OnPress(bool pressed) override;
    void OnDrag(const engine::vec2& delta) override;
    void OnDrag(const engine::vec2& delta, float deltaTime);
    void On_TouchStart(const engine::Gesture& gesture);
    void On_TouchDown(const engine::Gesture& gesture);
    void On_TouchUp(const engine::Gesture& gesture);
    bool CheckCanDragMove(const engine::Gesture& gesture);
    bool CanFindChild(const Transform* parent, const engine::Node* node) const;
    engine::vec2 GetTouchPosition() const;

    void Move(const vec3& worldDelta);
    void SetTargetWorldPosition(const vec3& position);
    /// Moves the target to a place, on a spring.
    void SetTargetPosition(const vec3& localPosition);
    /// Brings the target back into the area.
    void RefreshDragMove();
    void CancelMovement();
    void CancelSpring();

    void UpdateBounds();
    /// Brings a target back into the area, at once or on a spring; true when it was outside.
    bool ConstrainTargetToBounds(Transform* moved, engine::Box& bounds, bool immediate);
    virtual vec3 CalculateConstrainOffset(const vec3& min, const vec3& max) const;
    vec3 GetOffsetAlongMoveDirection(vec3 offset) const;
    // The corners of the area in the world, and those of the content in the reference frame. The left corners are at
    // the far side.
    engine::Corners worldCorners() const;
    engine::Corners GetTargetCorners() const;
    /// The area's centre, then its size.
    std::array<float, 6> finalClipRegion() const;

    virtual void _Update();
    virtual void _LateUpdate();
    void First();
    void Enabled();
    void Disabled();
    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    void Press();
    void Release(bool endsPress);
    vec3 ScaledOffset(const vec3& worldOffset, float deltaTime) const;
    vec3 InFrame(const Transform& transform) const { return mTrans->ToLocal(transform.Position()); }

    static inline std::vector<UITouchDragMove*> msUITouchDragMoves;

    engine::Callback<void()> mTouchDragMovingCallback;
    engine::Plane mPlane;
    vec3 mTargetPos{0}, mLastPos{0}; // in the world, like the next two
    vec3 mMomentum{0}, mScroll{0};
    vec3 mLastPlace{0};  // where it has put the target, in that one's parent
    engine::Box mBounds; // of the content, in the reference frame
    int mTouchID = 0;
    int mFinger = 0;       // the index of the touch that has pressed; gestures have no touch id of their own
    bool mStarted = false; // mLastPos tells where the finger was
    bool mPressed = false;
    bool mSpringsBack = false;     // into the area, and not to where a script has sent it
    engine::Ref<Transform> mTrans; // the reference frame
    vec3 mOriPos{0};
};
