#pragma once

#include "engine/widgets/events/touchhold.h"

namespace engine
{

/// A node that a finger can carry to another one and drop there. With cloneOnDrag, a copy is carried instead.
class UIDragDropItem : public Component, public TouchHandler
{
public:
    bool interactable = true;
    bool cloneOnDrag = false;

    bool IsDragging() const { return mDragging; }
    /// Lets this new copy of `source` follow a running touch.
    void SetOnTouch(UITouch* touch, Node* source);

    /// Starts the drag. The next operations are the further steps of a drag, in their order.
    virtual void StartDragging();
    virtual void OnClone(Node* source);
    virtual void OnDragDropStart();
    /// Moves the item, in units of the UI.
    virtual void OnDragDropMove(const vec2& delta);
    /// Drops the item on the node under the finger; null when there is none.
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
    /// Passes the touch on to a copy, as if it had pressed that. This item is told that it was released.
    void HandTouchTo(UIDragDropItem& copy);
    void StopDragging(Node* surface);

    TouchHold mHold;
    bool mDragging = false;

private:
    void EnableCollider(bool on) const;
};

} // namespace engine
