// Where a dialog object stands.
#include "ui/dialog/object/zodlgobjectbase.h"

#include "engine/input/gestures.h"
#include "engine/rendering/camera.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"
#include "ui/toolkit/bindwithtransform.h"

namespace
{

// Hands a vector out as three separate floats for the Float3 getters below.
void SplitVector(const engine::vec3& value, float& x, float& y, float& z)
{
    x = value.x, y = value.y, z = value.z;
}

// Writes in the order x, y, z, w, with w last, unlike the quat constructor used by the setters
// below, which takes w first.
void SplitRotation(const engine::quat& value, float& x, float& y, float& z, float& w)
{
    x = value.x, y = value.y, z = value.z, w = value.w;
}

} // namespace

// Coordinates and marks

engine::vec3 ZoDlgObjectBase::GetLocalPositionByScreenPosition(const engine::vec2& touchPos) const
{
    HOOK(this, touchPos);
    const engine::Camera* const camera = DlgRoot::Instance().Camera2D;
    // Goes from screen to world through the 2D camera, with 0 as the depth, and then from world to
    // local. Without a camera the result is the zero vector, which a caller cannot tell from a
    // touch at the local origin.
    return camera ? GetLocalPositionByWorldPosition(camera->ScreenToWorld(vec3(touchPos, 0))) : vec3(0);
}

engine::vec3 ZoDlgObjectBase::GetLocalPositionByWorldPosition(const vec3& worldPos) const
{
    HOOK(this, worldPos);
    // Without a transform the zero vector comes back, not the unchanged input.
    return mTransform ? mTransform->ToLocal(worldPos) : vec3(0);
}

engine::vec3 ZoDlgObjectBase::GetWorldPositionByLocalPostion(const vec3& localPos) const
{
    HOOK(this, localPos);
    return mTransform ? mTransform->ToWorld(localPos) : vec3(0);
}

engine::Box ZoDlgObjectBase::CalculateRelativeWidgetBounds() const
{
    HOOK(this);
    // The transform is passed for both arguments, so the object is measured relative to itself and
    // not to its parent.
    return mTransform ? engine::WivelMath::CalculateRelativeWidgetBounds(mTransform, mTransform) : engine::Box{};
}

void ZoDlgObjectBase::MarkAsIgnoreJoystick(bool isIgnoreJoystick)
{
    HOOK_VOID(this, isIgnoreJoystick);
    // The mark lives in the node's tag, so setting or removing it overwrites whatever tag was
    // there. The earlier tag is not kept for restoring.
    if (mStellet)
        mStellet->Tag(isIgnoreJoystick ? engine::Gestures::IGNORE_JOYSTICK_TAG : "");
}

void ZoDlgObjectBase::MarkAsContentIgnore(engine::WivelMath::ContentIgnoreMark mark)
{
    HOOK_VOID(this, mark);
    engine::WivelMath::MarkAsContentIgnore(mStellet, mark);
}

bool ZoDlgObjectBase::IsMarkedAsContentIgnore(engine::WivelMath::ContentIgnoreMark mark) const
{
    HOOK(this, mark);
    return engine::WivelMath::IsMarkedAsContentIgnore(mStellet, mark);
}

BindWithTransform* ZoDlgObjectBase::BindWithTransform(Transform* target)
{
    HOOK(this, target);
    // The leading :: is needed because inside this class the plain name means this method, not the
    // component. An existing component is reused, so a second call binds the same follower to the
    // new target.
    auto* const follower = GetOrAddComponent<::BindWithTransform>();
    if (follower)
        follower->Bind(target);
    return follower;
}

// The transform

engine::vec3 ZoDlgObjectBase::position() const
{
    HOOK(this);
    // The getters below fall back in the same way when there is no transform: vectors to zero,
    // rotations to the identity.
    return mTransform ? mTransform->Position() : vec3(0);
}

void ZoDlgObjectBase::position(const vec3& value)
{
    HOOK_VOID(this, value);
    // Without a transform the value is dropped silently, here and in the other setters.
    if (mTransform)
        TransformExtensions::SetPosition(*mTransform, value);
}

engine::vec3 ZoDlgObjectBase::localPosition() const
{
    HOOK(this);
    return mTransform ? mTransform->LocalPosition() : vec3(0);
}

void ZoDlgObjectBase::localPosition(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        TransformExtensions::SetLocalPosition(*mTransform, value);
}

engine::quat ZoDlgObjectBase::rotation() const
{
    HOOK(this);
    // A zero quaternion is no valid rotation, so the fallback is the identity, which leaves things
    // unturned.
    return mTransform ? mTransform->Rotation() : engine::IDENTITY;
}

void ZoDlgObjectBase::rotation(const quat& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->Rotation(value);
}

engine::quat ZoDlgObjectBase::localRotation() const
{
    HOOK(this);
    return mTransform ? mTransform->LocalRotation() : engine::IDENTITY;
}

void ZoDlgObjectBase::localRotation(const quat& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->LocalRotation(value);
}

engine::vec3 ZoDlgObjectBase::localScale() const
{
    HOOK(this);
    // The fallback is 0 on each axis, not the neutral scale of 1, so it should not be taken for an
    // unscaled object.
    return mTransform ? mTransform->LocalScale() : vec3(0);
}

void ZoDlgObjectBase::localScale(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        TransformExtensions::SetLocalScale(*mTransform, value);
}

engine::vec3 ZoDlgObjectBase::lossyScale() const
{
    HOOK(this);
    return mTransform ? mTransform->Scale() : vec3(0);
}

engine::vec3 ZoDlgObjectBase::forward() const
{
    HOOK(this);
    return mTransform ? mTransform->Forward() : vec3(0);
}

void ZoDlgObjectBase::forward(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->Forward(value);
}

engine::vec3 ZoDlgObjectBase::eulerAngles() const
{
    HOOK(this);
    return mTransform ? mTransform->Euler() : vec3(0);
}

void ZoDlgObjectBase::eulerAngles(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->Euler(value);
}

engine::vec3 ZoDlgObjectBase::localEulerAngles() const
{
    HOOK(this);
    return mTransform ? mTransform->LocalEuler() : vec3(0);
}

void ZoDlgObjectBase::localEulerAngles(const vec3& value)
{
    HOOK_VOID(this, value);
    if (mTransform)
        mTransform->LocalEuler(value);
}

// Reads through localPosition(), so a missing transform gives 0, 0, 0. The other Float3 getters
// work the same way with their own property.
void ZoDlgObjectBase::GetLocalPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(localPosition(), x, y, z);
}

void ZoDlgObjectBase::GetPositionFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(position(), x, y, z);
}

void ZoDlgObjectBase::GetLocalScaleFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(localScale(), x, y, z);
}

void ZoDlgObjectBase::GetLossyScaleFloat3(float& x, float& y, float& z) const
{
    HOOK_VOID(this, x, y, z);
    SplitVector(lossyScale(), x, y, z);
}

void ZoDlgObjectBase::GetLocalRotationFloat4(float& x, float& y, float& z, float& w) const
{
    HOOK_VOID(this, x, y, z, w);
    // The transform is tested first because localRotation() would return the identity without one.
    // Callers therefore get 0, 0, 0, 0 for a missing transform but 0, 0, 0, 1 for an unturned
    // object.
    SplitRotation(mTransform ? localRotation() : quat(0, 0, 0, 0), x, y, z, w);
}

void ZoDlgObjectBase::SetLocalRotationFloat4(float x, float y, float z, float w)
{
    HOOK_VOID(this, x, y, z, w);
    // The constructor takes w first, so the arguments are reordered. A half turn about z arrives
    // as 0, 0, 1, 0 and becomes quat(0, 0, 0, 1); passed on in the given order, it would be a half
    // turn about y.
    localRotation(quat(w, x, y, z));
}

void ZoDlgObjectBase::GetRotationFloat4(float& x, float& y, float& z, float& w) const
{
    HOOK_VOID(this, x, y, z, w);
    // Four zeros again stand for a missing transform, as in GetLocalRotationFloat4.
    SplitRotation(mTransform ? rotation() : quat(0, 0, 0, 0), x, y, z, w);
}

void ZoDlgObjectBase::SetRotationFloat4(float x, float y, float z, float w)
{
    HOOK_VOID(this, x, y, z, w);
    // Same reordering as for the local rotation, with w moved to the front.
    rotation(quat(w, x, y, z));
}
