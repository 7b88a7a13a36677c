/*
 * Gives scripts the settings and callbacks of three touch gestures: dragging a node, turning it
 * and scaling it. The wrappers keep no copies: getters read the component's fields and setters
 * write them, so a change is there for the component's next use of the field. When the component
 * is missing, getters return a fixed fallback. The drag wrapper can also be given two other
 * wrappers, which mark the ends of the content to move.
 */
#include "ui/controls/input/zodlgtouch.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::vec2;

namespace
{
// These constants only serve to register the wrappers when they are initialised; each gesture has
// its own component type.
const auto dragMoveWrappers =
    WrapperClass<ZoDlgTouchDragMove, ZoWivelObject>("ZoDialog.ZoDlgTouchDragMove").OfComponent<UITouchDragMove>();
const auto dragRotateWrappers =
    WrapperClass<ZoDlgTouchDragRotate, ZoWivelObject>("ZoDialog.ZoDlgTouchDragRotate").OfComponent<UITouchDragRotate>();
const auto pinchZoomWrappers =
    WrapperClass<ZoDlgTouchPinchZoom, ZoWivelObject>("ZoDialog.ZoDlgTouchPinchZoom").OfComponent<UITouchPinchZoom>();
} // namespace

// The last argument is what the getter returns without a component: a speed of 1 but a gesture
// that is off. The center and size are two-dimensional for scripts, so their setters write a depth
// of 0 and their getters drop the depth. The fallback size is 300 by 200.
FORWARD_FIELD(ZoDlgTouchDragMove, mDragMove, engine::Transform*, target, nullptr)
FORWARD_FIELD(ZoDlgTouchDragMove, mDragMove, float, speed, 1)
FORWARD_FIELD(ZoDlgTouchDragMove, mDragMove, bool, enable, false)
FORWARD_FIELD(ZoDlgTouchDragMove, mDragMove, UITouchDragMove::DragEffect, dragEffect, UITouchDragMove::DragEffect::None)
FORWARD_QUERY_AS(ZoDlgTouchDragMove, mDragMove, vec2, center, (), center, vec2(0))
FORWARD_AS(ZoDlgTouchDragMove, mDragMove, center, (vec2 value), center = vec3(value, 0), value)
FORWARD_QUERY_AS(ZoDlgTouchDragMove, mDragMove, vec2, size, (), size, vec2(300, 200))
FORWARD_AS(ZoDlgTouchDragMove, mDragMove, size, (vec2 value), size = vec3(value, 0), value)
FORWARD(ZoDlgTouchDragMove, mDragMove, SetTouchDragMoveCallback, (const Action& callback), callback)
FORWARD(ZoDlgTouchDragMove, mDragMove, SetTargetPosition, (const vec3& localPos), localPos)
FORWARD(ZoDlgTouchDragMove, mDragMove, RefreshDragMove, ())
FORWARD_QUERY(ZoDlgTouchDragMove, mDragMove, bool, IsUseCustomDirection, false)
FORWARD_QUERY(ZoDlgTouchDragMove, mDragMove, engine::vec3, GetCustomMoveDirection, vec3(0))
FORWARD_QUERY_AS(ZoDlgTouchDragMove, mDragMove, engine::vec3, GetCustomAreaStartPosition, (bool isWorldSpace),
                 GetCustomAreaStartPosition(isWorldSpace), vec3(0), isWorldSpace)
FORWARD_QUERY_AS(ZoDlgTouchDragMove, mDragMove, engine::vec3, GetCustomAreaEndPosition, (bool isWorldSpace),
                 GetCustomAreaEndPosition(isWorldSpace), vec3(0), isWorldSpace)

void ZoDlgTouchDragMove::SetCustomContentStartAndEnd(ZoDlgObjectBase* contentStart, ZoDlgObjectBase* contentEnd)
{
    // Only the transforms of the two wrappers are handed on. If either is null the call is
    // ignored, and the ends set earlier stay in place.
    HOOK_VOID(this, contentStart, contentEnd);
    if (mDragMove() && contentStart && contentEnd)
        mDragMove()->SetCustomContentStartAndEnd(contentStart->GetTransform(), contentEnd->GetTransform());
}

void ZoDlgTouchDragMove::SetOnTargetMoveCallback()
{
    // The hook is the whole body, so the call has an effect only if a hot fix supplies one.
    HOOK_VOID(this);
}

// The maximum angle and the default rotation can be set but not read back through this wrapper. In
// the pinch wrapper below, the fallback limits are 0.3 to 2.5 for the scale and 0.5 to 2 for the
// final scale, so the final range lies inside the other.
FORWARD_FIELD(ZoDlgTouchDragRotate, mDragRotate, engine::Transform*, target, nullptr)
FORWARD_FIELD(ZoDlgTouchDragRotate, mDragRotate, float, speed, 1)
FORWARD_FIELD(ZoDlgTouchDragRotate, mDragRotate, bool, enable, false)
FORWARD_AS(ZoDlgTouchDragRotate, mDragRotate, maxAngle, (float value), maxAngle = value, value)
FORWARD_AS(ZoDlgTouchDragRotate, mDragRotate, defaultRotate, (const quat& value), defaultRotate = value, value)
FORWARD(ZoDlgTouchDragRotate, mDragRotate, SetOnDragCallback, (const Action& action), action)

FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, engine::Transform*, target, nullptr)
FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, float, speed, 1)
FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, bool, enable, false)
FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, float, minScale, 0.3f)
FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, float, maxScale, 2.5f)
FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, float, minScaleFinal, 0.5f)
FORWARD_FIELD(ZoDlgTouchPinchZoom, mPinchZoom, float, maxScaleFinal, 2)
FORWARD(ZoDlgTouchPinchZoom, mPinchZoom, SetScaleRatio, (float scaleRatio), scaleRatio)
