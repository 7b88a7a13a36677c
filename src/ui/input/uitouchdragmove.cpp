/*
 * Drags a target with one finger or mouse button, lets it glide on, and holds its content against
 * an area given by center and size. Press notes the touch and a plane through it, OnDrag moves the
 * target by the touch's way on that plane and gathers momentum, Release corrects the position, and
 * _LateUpdate spends the momentum. Area and content are compared in mTrans, a child node that
 * First creates and _Update keeps at the resting place, so that the area does not travel with a
 * node that drags itself.
 */
#include "ui/input/uitouchdragmove.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/core/finite.h"
#include "engine/core/time.h"
#include "engine/input/gestures.h"
#include "engine/physics/collider.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/pass.h"
#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/tween/springposition.h"
#include "engine/widgets/wivelmath.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/anim/changers/atrest.h"
#include "ui/controls/widgets/textureload.h"

using engine::Gestures;
using engine::UICamera;
using engine::vec3;

namespace
{

const auto dragMoveType = engine::Register<UITouchDragMove>("UITouchDragMove")
                              .Base<engine::Component>()
                              .Operation("OnPress", &UITouchDragMove::OnPress);
const bool dragMoveChoicesAreNamed =
    engine::Enumeration::Enter<UITouchDragMove::DragEffect>({{"None", 0}, {"Spring", 1}}) &&
    engine::Enumeration::Enter<UITouchDragMove::MoveDirection>({{"Horizontal", 0}, {"Vertical", 1}, {"Both", 2}});

constexpr float DRAG_MOVE_SPRING = 13, DRAG_MOVE_DAMPING = 9, NO_MOMENTUM = 1e-4f;

void SpringTo(engine::Transform& moved, const vec3& position, bool worldSpace)
{
    engine::SpringPosition* const spring = engine::SpringPosition::Begin(*moved.GetNode(), position, DRAG_MOVE_SPRING);
    // The target comes to its place even while the game's time is slowed or stopped.
    spring->ignoreTimeScale = true;
    spring->worldSpace = worldSpace;
}

engine::Corners SlantedCorners(const engine::Box& box)
{
    // The left side takes the far z and the right side the near one, so the quad slants through
    // the box's depth. For a flat box it is the plain rectangle, clockwise from the lower left.
    const vec3 low = box.Minimum(), high = box.Maximum();
    return {vec3(low.x, low.y, high.z), vec3(low.x, high.y, high.z), vec3(high.x, high.y, low.z),
            vec3(high.x, low.y, low.z)};
}

vec3 PositionOfEnd(const engine::Transform* end, bool worldSpace)
{
    return !end ? vec3(0) : worldSpace ? end->Position() : end->LocalPosition();
}

} // namespace

// The custom direction

vec3 UITouchDragMove::CustomDirection::ChangeToCustomOffset(MoveDirection direction, const vec3& offset) const
{
    HOOK(this, direction, offset);
    if (!enable)
        return offset;
    // Both offers no single axis to read a sign from, so it is reported and then treated as
    // forward.
    if (direction == MoveDirection::Both)
        ZoLogMan::LogError("MoveDirection.Both is not support for custom direction.");
    const bool isForward =
        direction == MoveDirection::Both || (direction == MoveDirection::Vertical ? offset.y : offset.x) > 0;
    // Keeps the length of the offset and replaces its direction. A vertical offset of (0, -3)
    // along (3, 4) becomes (-1.8, -2.4): three units, backwards.
    return engine::Normalised(mMoveDirection) * glm::length(offset) * (isForward ? 1.0f : -1.0f);
}

void UITouchDragMove::CustomDirection::Describe(engine::Fields& f)
{
    f("mMoveDirection", mMoveDirection);
    f("enable", enable);
    f("areaStart", areaStart);
    f("areaEnd", areaEnd);
    f("contentStart", contentStart);
    f("contentEnd", contentEnd);
}

void UITouchDragMove::InitCustomDirection()
{
    HOOK_VOID(this);
    if (!mTrans || !customDirection || !customDirection->areaStart || !customDirection->areaEnd)
        return;
    const Transform &start = *customDirection->areaStart, &end = *customDirection->areaEnd;
    // Set even when the custom direction is off, since GetCustomMoveDirection returns it either
    // way. The difference is a direction only if both markers have the same parent.
    customDirection->mMoveDirection = end.LocalPosition() - start.LocalPosition();
    if (!customDirection->enable)
        return;
    // The markers replace the configured area: ends at (0, 0) and (10, -4) give the centre (5, -2)
    // and the size (10, 4).
    center = (InFrame(start) + InFrame(end)) / 2.0f;
    size = glm::abs(InFrame(end) - InFrame(start));
}

bool UITouchDragMove::IsUseCustomDirection() const
{
    HOOK(this);
    return customDirection && customDirection->enable;
}

void UITouchDragMove::SetCustomContentStartAndEnd(Transform* start, Transform* end)
{
    HOOK_VOID(this, start, end);
    if (!customDirection)
        return;
    // UpdateBounds spans the content box between these two, and leaves it empty until both are
    // set.
    customDirection->contentStart = start;
    customDirection->contentEnd = end;
}

vec3 UITouchDragMove::GetCustomMoveDirection() const
{
    HOOK(this);
    return customDirection ? customDirection->mMoveDirection : vec3(0);
}

vec3 UITouchDragMove::GetCustomAreaStartPosition(bool worldSpace) const
{
    HOOK(this, worldSpace);
    return PositionOfEnd(customDirection ? customDirection->areaStart.Get() : nullptr, worldSpace);
}

vec3 UITouchDragMove::GetCustomAreaEndPosition(bool worldSpace) const
{
    HOOK(this, worldSpace);
    return PositionOfEnd(customDirection ? customDirection->areaEnd.Get() : nullptr, worldSpace);
}

// Touches

void UITouchDragMove::SetTouchDragMoveCallback(engine::Callback<void()> callback)
{
    HOOK_VOID(this, callback);
    mTouchDragMovingCallback = std::move(callback);
}

void UITouchDragMove::CheckAndRunTouchDragMoveCallback()
{
    HOOK_VOID(this);
    mTouchDragMovingCallback();
}

void UITouchDragMove::EnableTouchAnyWhere(bool anyWhere)
{
    HOOK_VOID(this, anyWhere);
    // With touches anywhere the gesture handlers drive the drag, so the node's own collider is
    // switched off; otherwise those handlers do nothing.
    if (auto* collider = Get<engine::Collider>())
        collider->Enable(!anyWhere);
    if (!anyWhere)
        return;
    UpdateBounds();
    Gestures::CreateInstance();
}

void UITouchDragMove::On_TouchStart(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    // A further finger during a drag does not take over, and On_TouchUp can tell the two apart.
    if (!mPressed)
        mFinger = gesture.touchIndex;
    if (!touchAnyWhere || !CheckCanDragMove(gesture))
        return;
    // A drag clicks no button, not even one that has come along under the finger.
    if (engine::UITouch* const touch = UICamera::TouchOf(gesture.touchIndex))
        touch->clickNotification = engine::UITouch::ClickNotification::BasedOnDelta;
    OnPress(true);
}

void UITouchDragMove::On_TouchDown(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    if (touchAnyWhere && enableDragMove)
        OnDrag(gesture.movement, gesture.time);
}

void UITouchDragMove::On_TouchUp(const engine::Gesture& gesture)
{
    HOOK_VOID(this, gesture);
    if (!touchAnyWhere)
        return;
    // Applies the last stretch of a swipe. It must come before the release, because OnDrag refuses
    // to move once mPressed is false.
    if (gesture.HasSwept() && Gestures::FingerCount() == 0)
        On_TouchDown(gesture);
    if (!mPressed || gesture.touchIndex == mFinger) // a second finger's tap leaves the drag alone
        OnPress(false);
    // Undoes the refusal of a touch that began outside the area; the next touch is judged afresh.
    enableDragMove = true;
}

bool UITouchDragMove::CheckCanDragMove(const engine::Gesture& gesture)
{
    HOOK(this, gesture);
    if (!gesture.pickedNode)
        return false;
    // The valid area may have gone with an earlier target.
    const Transform* const area = validDragArea ? validDragArea.Get() : target.Get();
    // The touch must have hit the area's own node or one below it. The answer is kept, because
    // On_TouchDown asks for it throughout the touch.
    enableDragMove = area && (gesture.pickedNode == area->GetNode() || CanFindChild(area, gesture.pickedNode));
    return enableDragMove;
}

bool UITouchDragMove::CanFindChild(const Transform* parent, const engine::Node* node) const
{
    HOOK(this, parent, node);
    return parent && node && node->Parent() && node->Parent()->IsBelow(parent->GetNode());
}

engine::vec2 UITouchDragMove::GetTouchPosition() const
{
    HOOK(this);
    if (!UICamera::currentTouch)
        return Gestures::FirstFingerPosition();
    // Reading the position has this side effect, so a drag that did not start through
    // On_TouchStart is marked too.
    UICamera::currentTouch->clickNotification = engine::UITouch::ClickNotification::BasedOnDelta;
    return UICamera::currentTouch->position;
}

void UITouchDragMove::OnPress(bool pressed)
{
    HOOK_VOID(this, pressed);
    const bool isOtherButton =
        UICamera::currentTouchID == UICamera::RIGHT_MOUSE || UICamera::currentTouchID == UICamera::MIDDLE_MOUSE;
    // A scale of exactly 0 is let through, so dragging works in a full pause, while one of 0.005
    // blocks it.
    const bool isTimeCrawling = engine::Time::Scale() < 0.01f && engine::Time::Scale() != 0;
    // Worked out before the checks below, so that a release clears mPressed even if the component
    // has been switched off meanwhile. A release by another touch leaves the press as it is.
    const bool endsPress = !pressed && mTouchID == UICamera::currentTouchID && std::exchange(mPressed, false);
    if (!enable || !mTrans || isOtherButton || isTimeCrawling || !IsActiveAndEnabled() || !target)
        return;
    if (!pressed)
        Release(endsPress);
    else if (!mPressed && Gestures::FingerCount() < 2)
        Press();
}

void UITouchDragMove::Press()
{
    mStarted = false;
    mPressed = true;
    mTouchID = UICamera::currentTouchID;
    // Stops a glide and rounds the target's place, so the bounds must be taken after it.
    CancelMovement();
    UpdateBounds();
    CancelSpring();
    // Later drags are projected onto this plane, which keeps the grabbed point under the finger
    // whatever the camera's angle.
    mPlane = engine::Plane(-mTrans->Forward(), UICamera::lastWorldPosition);
}

void UITouchDragMove::Release(bool endsPress)
{
    UpdateBounds();
    // Eases back only at the end of a real press with the Spring effect; otherwise the target
    // jumps. If no correction is needed, the momentum is kept and _LateUpdate lets the target
    // glide.
    if (ConstrainTargetToBounds(target, mBounds, !endsPress || dragEffect != DragEffect::Spring))
        CancelMovement();
    // When the second finger of a pinch is lifted, the scale has changed once more, and the spring back that began with
    // the first one may no longer be needed. What is hidden has no bounds, and still has to come back.
    else if (mSpringsBack && mBounds.extents != vec3(0))
        CancelSpring();
}

void UITouchDragMove::OnDrag(const engine::vec2& delta)
{
    OnDrag(delta, engine::Time::UnscaledFrame());
}

void UITouchDragMove::OnDrag(const engine::vec2& delta, float deltaTime)
{
    HOOK_VOID(this, delta, deltaTime);
    // The touch that pressed is the one that may drag, and a second finger suspends the drag.
    if (!enable || Gestures::FingerCount() >= 2 || !mPressed || mTouchID != UICamera::currentTouchID ||
        !IsActiveAndEnabled() || !target)
        return;
    const std::optional<vec3> point = UICamera::PointOnPlane(mPlane, GetTouchPosition());
    if (!point)
        return;
    // The way comes from the projected points, not from delta. The new point is stored even if the
    // offset is dropped below.
    vec3 offset = *point - std::exchange(mLastPos, *point);
    if (moveDirection != MoveDirection::Both)
        (moveDirection == MoveDirection::Horizontal ? offset.y : offset.x) = 0;
    // The first drag after a press or a pinch has no valid earlier point, and would jump by the
    // distance from the old one.
    if (!std::exchange(mStarted, true))
        offset = vec3(0);
    if (offset.x != 0 || offset.y != 0)
        offset = ScaledOffset(offset, deltaTime);
    // Without an effect no momentum is gathered, so the target stops with the finger. With a
    // momentumAmount of 100, an offset of 10 adds 6.7.
    if (dragEffect != DragEffect::None)
        mMomentum += offset * (momentumAmount * 0.01f * 0.67f);

    const vec3 before = target->LocalPosition();
    Move(offset);
    // Shifts the bounds by the distance really covered, which rounding can make differ from the
    // offset, and saves measuring the content again.
    mBounds.centre += target->LocalPosition() - before;
    // Without an effect the content is put right during the drag; with Spring it may be pulled out
    // of the area until the release.
    if (dragEffect == DragEffect::None && ConstrainTargetToBounds(target, mBounds, true))
        CancelMovement();
    CheckAndRunTouchDragMoveCallback();
}

vec3 UITouchDragMove::ScaledOffset(const vec3& worldOffset, float deltaTime) const
{
    vec3 offset = target->DirectionToLocal(worldOffset);
    // Uniform motion takes just the direction from the finger: a speed of 200 over 0.02 seconds
    // gives 4 units, however fast the finger was. The other case drops the depth.
    offset = isUniformMotion ? engine::Normalised(offset) * (uniformMotionSpeed * deltaTime)
                             : offset * vec3(speed, speed, 0);
    // Comes after the scaling, since it keeps the length and changes the direction.
    if (customDirection)
        offset = customDirection->ChangeToCustomOffset(moveDirection, offset);
    return target->DirectionToWorld(offset);
}

// The target

void UITouchDragMove::Move(const vec3& worldDelta)
{
    HOOK_VOID(this, worldDelta);
    // Adds to the exact position, not to the rounded one on screen. Three moves of 0.4 show the
    // target at 0, 1 and 1; starting from the rounded place each time, it would never leave 0.
    if (enable)
        SetTargetWorldPosition(mTargetPos + worldDelta);
}

void UITouchDragMove::SetTargetWorldPosition(const vec3& position)
{
    HOOK_VOID(this, position);
    // A position that is infinite or not a number is dropped here, before it can spoil mTargetPos
    // for later moves.
    if (!target || !engine::IsFinite(position))
        return;
    mTargetPos = position;
    if (target->Parent())
    {
        // Places the target on whole units of its parent, and leaves the depth as it is.
        const vec3 local = target->Parent()->ToLocal(position);
        TransformExtensions::SetLocalPosition(*target, {std::nearbyint(local.x), std::nearbyint(local.y), local.z});
    }
    else
        TransformExtensions::SetPosition(*target, position);
    // _LateUpdate compares with this to notice that something else has moved the target.
    mLastPlace = target->LocalPosition();
}

void UITouchDragMove::SetTargetPosition(const vec3& localPosition)
{
    HOOK_VOID(this, localPosition);
    if (!target && !mTrans && GetNode()) // before its first frame
        target = &GetTransform();
    if (!target)
        return;
    mMomentum = mScroll = vec3(0); // an earlier drag ends here
    // Marks the spring below as a requested move, so that Release does not take it for a spring
    // back and stop it.
    mSpringsBack = false;
    // Without a parent, local and world positions are the same, and the spring works in world
    // space.
    SpringTo(*target, localPosition, !target->Parent());
}

void UITouchDragMove::RefreshDragMove()
{
    HOOK_VOID(this);
    // Plays a press and its release to measure the content and correct the target. The checks in
    // OnPress apply, and a press already held under the current touch ID ends with it.
    OnPress(true);
    OnPress(false);
}

void UITouchDragMove::CancelMovement()
{
    HOOK_VOID(this);
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    if (target)
        TransformExtensions::SetLocalPosition(*target, glm::roundEven(target->LocalPosition()));
    // The rounding above would look like such a move to a running spring, so the spring is told
    // the new place.
    if (auto* const spring = target ? target->Get<engine::SpringPosition>() : nullptr)
        spring->lastPlace = target->LocalPosition(); // a spring back ends when a script moves the target
    // Taken after the rounding, so that the next move starts from where the target stands.
    mTargetPos = target ? target->Position() : vec3(0);
    mMomentum = mScroll = vec3(0);
}

void UITouchDragMove::CancelSpring()
{
    HOOK_VOID(this);
    if (target)
        engine::SpringPosition::Stop(*target->GetNode());
}

// The area

void UITouchDragMove::UpdateBounds()
{
    HOOK_VOID(this);
    if (!mTrans)
        return;
    _Update(); // its own node may have moved since
    if (IsUseCustomDirection())
    {
        // Starts from an empty box, so no earlier content remains when a marker is missing.
        mBounds = {};
        if (!customDirection->contentStart || !customDirection->contentEnd)
            return;
        mBounds.centre = InFrame(*customDirection->contentStart);
        mBounds.Enclose(InFrame(*customDirection->contentEnd));
    }
    else if (target)
    {
        mBounds = engine::WivelMath::CalculateRelativeWidgetBounds(mTrans, target);
        // A picture is off while the next one loads, and the content as large all the same.
        for (const engine::UITexture* picture : target->GetNode()->GetAllBelow<engine::UITexture>(false))
            if (!picture->IsEnabled() && TextureLoad::IsAwaitedBy(*picture))
                for (const vec3& corner : picture->worldCorners())
                    mBounds.Enclose(mTrans->ToLocal(corner));
    }
}

bool UITouchDragMove::ConstrainTargetToBounds(Transform* moved, engine::Box& bounds, bool immediate)
{
    HOOK(this, moved, bounds, immediate);
    const vec3 offset = GetOffsetAlongMoveDirection(CalculateConstrainOffset(bounds.Minimum(), bounds.Maximum()));
    // What is hidden or empty has no bounds, and would go into a corner. Two markers may stand on one spot.
    const bool isEmpty = bounds.extents == vec3(0) && !IsUseCustomDirection();
    // The negated comparison also turns away an offset that is not a number. False tells the
    // callers that nothing had to be corrected.
    if (!moved || isEmpty || !(glm::dot(offset, offset) > 0))
        return false;
    if (immediate)
    {
        TransformExtensions::AddLocalPosition(*moved, offset);
        // The caller's box moves along, so it stays valid without another UpdateBounds.
        bounds.centre += offset;
        engine::SpringPosition::Stop(*moved->GetNode());
    }
    else
        SpringTo(*moved, moved->LocalPosition() + offset, false);
    // Lets Release know that a running spring is a correction, which it may stop once it is no
    // longer needed.
    mSpringsBack = !immediate;
    return true;
}

vec3 UITouchDragMove::CalculateConstrainOffset(const vec3& min, const vec3& max) const
{
    HOOK(this, min, max);
    // The area reaches half its size to either side: a centre of 10 and a size of 100 span -40 to
    // 60.
    return engine::WivelMath::ConstrainRect3D(min, max, center - size / 2.0f, center + size / 2.0f);
}

vec3 UITouchDragMove::GetOffsetAlongMoveDirection(vec3 offset) const
{
    HOOK(this, offset);
    // A custom direction may slant, so there both axes of the correction are kept.
    if (!IsUseCustomDirection() && moveDirection != MoveDirection::Both)
        (moveDirection == MoveDirection::Vertical ? offset.x : offset.y) = 0;
    return offset;
}

engine::Corners UITouchDragMove::worldCorners() const
{
    HOOK(this);
    // Before First there is no frame yet, and the node's own transform stands in.
    const Transform& frame = mTrans ? *mTrans : GetTransform();
    return engine::Transformed(frame.LocalToWorld(), SlantedCorners({center, size / 2.0f}));
}

engine::Corners UITouchDragMove::GetTargetCorners() const
{
    HOOK(this);
    return SlantedCorners(mBounds);
}

std::array<float, 6> UITouchDragMove::finalClipRegion() const
{
    HOOK(this);
    return {center.x, center.y, center.z, size.x, size.y, size.z};
}

// Frames

void UITouchDragMove::UpdateUITouchDragMove()
{
    HOOK_VOID();
    engine::StepAll(msUITouchDragMoves, &UITouchDragMove::_Update);
}

void UITouchDragMove::LateUpdateUITouchDragMove()
{
    HOOK_VOID();
    engine::StepAll(msUITouchDragMoves, &UITouchDragMove::_LateUpdate);
}

/// Takes this node's own movement and scale out of the reference frame.
void UITouchDragMove::_Update()
{
    HOOK_VOID(this);
    const vec3& ownScale = GetTransform().LocalScale();
    // The inverse of a zero scale does not exist, so the frame is left as it was.
    if (!mTrans || ownScale.x * ownScale.y == 0)
        return;
    const Transform* const parent = GetTransform().Parent();
    // The resting place is relative to the parent, so the frame follows the parent but not this
    // node's own movement.
    if (const vec3 position = parent ? parent->ToWorld(mOriPos) : mOriPos; mTrans->Position() != position)
        TransformExtensions::SetPosition(*mTrans, position);
    // The inverse cancels the node's scale: 2 on the node and 0.5 on the frame give 1. A depth
    // scale of 0 is treated as 1.
    if (const vec3 scale = 1.0f / vec3(ownScale.x, ownScale.y, ownScale.z ? ownScale.z : 1);
        mTrans->LocalScale() != scale)
        TransformExtensions::SetLocalScale(*mTrans, scale);
}

void UITouchDragMove::_LateUpdate()
{
    HOOK_VOID(this);
    if (!target)
        return;
    if (Gestures::FingerCount() >= 2) // after a pinch, the finger that stays must not catch up
        mStarted = false;
    const float seconds = engine::Time::UnscaledFrame();
    mMomentum -= mScroll;
    mScroll = engine::Spring::Lerp(mScroll, vec3(0), 20, seconds);
    // Written as a negation so that momentum that is not a number also stops here.
    if (!(glm::length(mMomentum) >= NO_MOMENTUM))
        return;
    // Dampen returns the way for this frame and also shrinks mMomentum. That happens during a
    // press too, so a finger that rests before it lifts leaves little or no glide.
    const vec3 offset = engine::Spring::Dampen(mMomentum, DRAG_MOVE_DAMPING, seconds);
    if (mPressed)
        return;
    if (target->LocalPosition() != mLastPlace || !target->GetNode()->IsActive()) // a script has moved or hidden it
        return CancelMovement();
    Move(offset);
    // The content is measured again after the move, because the correction below relies on its
    // current place.
    UpdateBounds();
    if (ConstrainTargetToBounds(target, mBounds, dragEffect == DragEffect::None))
        CancelMovement();
    else
        CancelSpring();
    // The returned way is ignored here: this second call just slows the glide further.
    engine::Spring::Dampen(mMomentum, DRAG_MOVE_DAMPING, seconds);
    if (glm::length(mMomentum) < NO_MOMENTUM)
        CancelMovement();
}

// Life

void UITouchDragMove::First()
{
    HOOK_VOID(this);
    // Must come before the next default, which makes the target itself the area where a drag may
    // begin.
    if (!target)
        target = &GetTransform();
    if (!validDragArea)
        validDragArea = target;
    mOriPos = AtRest::Place(*GetNode());

    const engine::Ref<engine::Node> frame = engine::Node::New("OriTransform_" + target->Name());
    frame->Parent(GetNode(), false);
    mTrans = &frame->GetTransform();
    mTrans->Rotation(engine::IDENTITY);

    mTargetPos = target->Position();
    // Needs the frame made above, because the marker positions are converted into it.
    InitCustomDirection();
    EnableTouchAnyWhere(touchAnyWhere);
}

void UITouchDragMove::Enabled()
{
    HOOK_VOID(this);
    // The static update methods step the components in this list, so Disabled has to take out what
    // is entered here.
    msUITouchDragMoves.push_back(this);
    Gestures::touchDown += {this, &UITouchDragMove::On_TouchDown};
    Gestures::touchStart += {this, &UITouchDragMove::On_TouchStart};
    Gestures::touchUp += {this, &UITouchDragMove::On_TouchUp};
}

void UITouchDragMove::Disabled()
{
    HOOK_VOID(this);
    std::erase(msUITouchDragMoves, this);
    // The release of a held touch will no longer be heard, and a press left standing would block
    // the next one.
    mStarted = mPressed = false;
    mMomentum = mScroll = vec3(0); // what is hidden comes to rest
    Gestures::touchDown -= {this, &UITouchDragMove::On_TouchDown};
    Gestures::touchStart -= {this, &UITouchDragMove::On_TouchStart};
    Gestures::touchUp -= {this, &UITouchDragMove::On_TouchUp};
}

void UITouchDragMove::Dead()
{
    // The static list holds plain pointers, so none may outlast its component. Erasing one that
    // has already gone does nothing.
    std::erase(msUITouchDragMoves, this);
    mTouchDragMovingCallback = nullptr;
    mTrans = nullptr;
    Component::Dead();
}

void UITouchDragMove::Describe(engine::Fields& f)
{
    f("validDragArea", validDragArea);
    f("target", target);
    f("center", center);
    f("size", size);
    f("dragEffect", dragEffect);
    f("momentumAmount", momentumAmount);
    f("speed", speed);
    f("enable", enable);
    f("touchAnyWhere", touchAnyWhere);
    f("moveDirection", moveDirection);
    f("isUniformMotion", isUniformMotion);
    f("uniformMotionSpeed", uniformMotionSpeed);
    // Described through a copy, because the optional may be empty. It is stored back if there was
    // one before or if a field that matters has been set; otherwise it stays empty, which the
    // other methods read as no custom direction.
    CustomDirection custom = customDirection.value_or(CustomDirection());
    f("customDirection", custom);
    if (customDirection || custom.enable || custom.areaStart || custom.areaEnd)
        customDirection = std::move(custom);
}
