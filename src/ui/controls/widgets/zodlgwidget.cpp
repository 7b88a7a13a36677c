/*
 * Gives scripts the properties of a UIWidget and three optional touch gestures on it. Most methods
 * only forward, either to the widget or to a gesture object. The gesture objects are made by the
 * first successful EnableDragRotate, EnablePinchZoom or EnableDragMove, so enabling has to come
 * before configuring. OnRelease drops all three.
 */
#include "ui/controls/widgets/zodlgwidget.h"

#include "engine/physics/collider.h"
#include "engine/rendering/assets/shader.h"
#include "ui/controls/forward.h"
#include "ui/controls/input/zodlgtouch.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
const auto widgetWrappers =
    WrapperClass<ZoDlgWidget, ZoWivelObject>("ZoDialog.ZoDlgWidget").OfComponent<engine::UIWidget>();
} // namespace

// Constructor and destructor stand here because the header only declares the gesture classes that
// its Ref members point to, while zodlgtouch.h is included in this file.
ZoDlgWidget::ZoDlgWidget() = default;
ZoDlgWidget::~ZoDlgWidget() = default;

// The last argument is what a read gives once the widget is gone: alpha 0, a white color, no
// shader.
FORWARD_PROPERTY(ZoDlgWidget, mWidget, float, alpha, 0)
FORWARD_PROPERTY(ZoDlgWidget, mWidget, engine::Color, color, engine::WHITE)
FORWARD_PROPERTY(ZoDlgWidget, mWidget, float, intensity, 0)
FORWARD_PROPERTY(ZoDlgWidget, mWidget, engine::Shader*, shader, nullptr)
FORWARD_PROPERTY(ZoDlgWidget, mWidget, int, depth, 0)

FORWARD_PROPERTY(ZoDlgWidget, mWidget, int, width, 0)
FORWARD_PROPERTY(ZoDlgWidget, mWidget, int, height, 0)
FORWARD(ZoDlgWidget, mWidget, SetDimensions, (int w, int h), w, h)
FORWARD_PROPERTY(ZoDlgWidget, mWidget, engine::UIWidget::Pivot, pivot, engine::UIWidget::Pivot::TopLeft)
FORWARD_QUERY(ZoDlgWidget, mWidget, engine::vec3, worldCenter, vec3(0))
FORWARD_QUERY(ZoDlgWidget, mWidget, engine::vec2, localSize, vec2(0))

FORWARD(ZoDlgWidget, mWidget, SetHighlight, (bool isHighlight), isHighlight)
FORWARD_QUERY(ZoDlgWidget, mWidget, bool, IsHighlight, false)
FORWARD(ZoDlgWidget, mWidget, SetGray, (bool isGray), isGray)
FORWARD_QUERY(ZoDlgWidget, mWidget, bool, IsGray, false)
FORWARD(ZoDlgWidget, mWidget, SetLowlight, (bool isLowlight), isLowlight)
FORWARD_QUERY(ZoDlgWidget, mWidget, bool, IsLowlight, false)
FORWARD_QUERY(ZoDlgWidget, mWidget, engine::Color, GetOriColor, engine::WHITE)

std::optional<std::vector<engine::vec3>> ZoDlgWidget::worldCorners() const
{
    HOOK(this);
    // No widget gives nullopt and not an empty list, so callers have to test the result before
    // they use the corners.
    if (!mWidget())
        return std::nullopt;
    const engine::Corners corners = mWidget()->worldCorners();
    return std::vector(corners.begin(), corners.end());
}

// Gestures

bool ZoDlgWidget::CheckBoxCollider() const
{
    HOOK(this);
    if (GetComponent<engine::BoxCollider>())
        return true;
    ZoLogMan::LogError({"CheckBoxCollider Fail, No BoxCollider attached to ", GetFullName()});
    return false;
}

// The definition can stay in this file because the method is private and its three callers are
// below.
template <class Gesture>
void ZoDlgWidget::EnableGesture(engine::Ref<Gesture>& gesture, bool enable)
{
    // Disabling a gesture that was never made does nothing and logs nothing. Without a box
    // collider the reference stays null, so the next call with true tries again.
    if (enable && !gesture && CheckBoxCollider())
    {
        // Runs only when a gesture object is about to be made; enabling an existing one again
        // leaves the colliders alone.
        RemoveComponentsInChildren<engine::MeshCollider>(false, true);
        gesture = MakeWrapper<Gesture>(GetParentDialog(), this);
    }
    if (gesture)
        gesture->enable(enable);
}

void ZoDlgWidget::EnableDragRotate(bool enable)
{
    HOOK_VOID(this, enable);
    EnableGesture(mDragRotate, enable);
}

void ZoDlgWidget::EnablePinchZoom(bool enable)
{
    HOOK_VOID(this, enable);
    EnableGesture(mPinchZoom, enable);
}

void ZoDlgWidget::EnableDragMove(bool enable)
{
    HOOK_VOID(this, enable);
    EnableGesture(mDragMove, enable);
}

// These act on the gesture object and not on the widget. A value set before the gesture is enabled
// is not remembered and has to be set again afterwards.
FORWARD_AS(ZoDlgWidget, mDragRotate.Get, SetRotateMaxAngle, (int angle), maxAngle(static_cast<float>(angle)), angle)
FORWARD_AS(ZoDlgWidget, mDragRotate.Get, SetDefaultRotate, (const quat& rotation), defaultRotate(rotation), rotation)
FORWARD_AS(ZoDlgWidget, mDragRotate.Get, SetDragRotateTarget, (Transform * target), target(target), target)
FORWARD_AS(ZoDlgWidget, mDragRotate.Get, SetDragRotateSpeed, (float speed), speed(speed), speed)
FORWARD(ZoDlgWidget, mDragRotate.Get, SetOnDragCallback, (const Action& onDragCallback), onDragCallback)
FORWARD_AS(ZoDlgWidget, mDragRotate.Get, ReleaseOnDragCallback, (), SetOnDragCallback({}))

FORWARD_AS(ZoDlgWidget, mPinchZoom.Get, SetPinchZoomTarget, (Transform * target), target(target), target)
FORWARD_AS(ZoDlgWidget, mPinchZoom.Get, SetPinchZoomSpeed, (float speed), speed(speed), speed)

FORWARD_AS(ZoDlgWidget, mDragMove.Get, SetDragMoveTarget, (Transform * target), target(target), target)
FORWARD_AS(ZoDlgWidget, mDragMove.Get, SetDragMoveSpeed, (float speed), speed(speed), speed)
FORWARD_AS(ZoDlgWidget, mDragMove.Get, SetDragMoveCenter, (const vec2& center), center(center), center)
FORWARD_AS(ZoDlgWidget, mDragMove.Get, SetDragMoveSize, (const vec2& size), size(size), size)

void ZoDlgWidget::SetPinchZoomScale(float minScale, float maxScale, float minScaleFinal, float maxScaleFinal)
{
    HOOK_VOID(this, minScale, maxScale, minScaleFinal, maxScaleFinal);
    // Without an enabled pinch gesture all four limits are dropped together.
    if (!mPinchZoom)
        return;
    mPinchZoom->minScale(minScale);
    mPinchZoom->maxScale(maxScale);
    mPinchZoom->minScaleFinal(minScaleFinal);
    mPinchZoom->maxScaleFinal(maxScaleFinal);
}

void ZoDlgWidget::SetDragRotateTarget(ZoDlgObjectBase* target)
{
    HOOK_VOID(this, target);
    // A null object leaves the earlier target in place, whereas the Transform overload passes null
    // on. A bare nullptr fits both overloads equally and does not compile.
    if (target)
        SetDragRotateTarget(target->GetTransform());
}

void ZoDlgWidget::SetPinchZoomTarget(ZoDlgObjectBase* target)
{
    HOOK_VOID(this, target);
    if (target)
        SetPinchZoomTarget(target->GetTransform());
}

void ZoDlgWidget::SetDragMoveTarget(ZoDlgObjectBase* target)
{
    HOOK_VOID(this, target);
    if (target)
        SetDragMoveTarget(target->GetTransform());
}

void ZoDlgWidget::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    // With the references gone, the setters do nothing again, and a later call that enables a
    // gesture makes a new object.
    mDragRotate = nullptr;
    mPinchZoom = nullptr;
    mDragMove = nullptr;
}
