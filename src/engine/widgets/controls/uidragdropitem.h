#pragma once

#include "engine/widgets/events/uicamera.h"

namespace engine
{

/// A node that a finger carries away and drops on another one: itself, or a copy that lives for the drag.
class UIDragDropItem : public Component, public TouchHandler
{
public:
    bool interactable = true;
    bool cloneOnDrag = false;

    bool IsDragging() const { return mDragging; }
    /// Starts a fresh copy of the source under a running touch.
    void SetOnTouch(UITouch* touch, Node* source);

    /// The steps of a drag, in their order.
    virtual void StartDragging();
    virtual void OnClone(Node* source);
    virtual void OnDragDropStart();
    /// In the units of the UI.
    virtual void OnDragDropMove(const vec2& delta);
    /// The surface is the node under the finger, or none.
    virtual void OnDragDropRelease(Node* surface);
    virtual void OnDragRelease();
    virtual void OnDragDropEnd();

    void OnPress(bool pressed) override;
    void OnDragStart() override;
    void OnDrag(const vec2& delta) override;
    void OnDragEnd() override;

    virtual void First();
    virtual void Disabled();
    void Describe(Fields& f) override;

protected:
    /// The touch goes on with the copy as if it had pressed that, and this item is told of its release.
    void HandTouchTo(UIDragDropItem& copy);
    void StopDragging(Node* surface);
    void Dead() override;

    Ref<UITouch> mTouch;
    bool mPressed = false, mDragging = false;

private:
    bool HasCurrentTouch() const { return mTouch && mTouch == UICamera::currentTouch; }
    void EnableCollider(bool on) const;
};

} // namespace engine
