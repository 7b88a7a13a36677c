#pragma once

#include "ui/dialog/object/zowivelobject.h"
#include "ui/input/uitouchdragmove.h"
#include "ui/input/uitouchdragrotate.h"
#include "ui/input/uitouchpinchzoom.h"

// The wrappers of the three gestures by which the player moves, turns and scales a node. Each has a target, a speed and
// a switch of its own rather than from a common base, since a hot fix names an operation by its class.

class ZoDlgTouchDragMove : public ZoWivelObject
{
public:
    Transform* target() const;
    void target(Transform* value);
    float speed() const;
    void speed(float value);
    bool enable() const;
    void enable(bool value);
    UITouchDragMove::DragEffect dragEffect() const;
    void dragEffect(UITouchDragMove::DragEffect value);
    engine::vec2 center() const;
    void center(engine::vec2 value);
    engine::vec2 size() const;
    void size(engine::vec2 value);

    void SetTouchDragMoveCallback(const Action& callback);
    /// Does nothing.
    void SetOnTargetMoveCallback();
    void SetTargetPosition(const vec3& localPos);
    void RefreshDragMove();

    bool IsUseCustomDirection() const;
    /// Sets the two ends of the content that is dragged along the custom direction. Nothing happens without both.
    void SetCustomContentStartAndEnd(ZoDlgObjectBase* contentStart, ZoDlgObjectBase* contentEnd);
    vec3 GetCustomMoveDirection() const;
    vec3 GetCustomAreaStartPosition(bool isWorldSpace) const;
    vec3 GetCustomAreaEndPosition(bool isWorldSpace) const;

private:
    UITouchDragMove* mDragMove() const { return Wrapped<UITouchDragMove>(); }
};

class ZoDlgTouchDragRotate : public ZoWivelObject
{
public:
    Transform* target() const;
    void target(Transform* value);
    float speed() const;
    void speed(float value);
    bool enable() const;
    void enable(bool value);
    void maxAngle(float value);
    void defaultRotate(const quat& value);
    void SetOnDragCallback(const Action& action);

private:
    UITouchDragRotate* mDragRotate() const { return Wrapped<UITouchDragRotate>(); }
};

class ZoDlgTouchPinchZoom : public ZoWivelObject
{
public:
    Transform* target() const;
    void target(Transform* value);
    float speed() const;
    void speed(float value);
    bool enable() const;
    void enable(bool value);
    float minScale() const;
    void minScale(float value);
    float maxScale() const;
    void maxScale(float value);
    float minScaleFinal() const;
    void minScaleFinal(float value);
    float maxScaleFinal() const;
    void maxScaleFinal(float value);
    void SetScaleRatio(float scaleRatio);

private:
    UITouchPinchZoom* mPinchZoom() const { return Wrapped<UITouchPinchZoom>(); }
};
