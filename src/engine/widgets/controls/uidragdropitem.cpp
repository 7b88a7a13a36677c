/*
 * Carries a node, or a copy of it, along with a finger. A press takes hold of the touch, the start
 * of the drag leads to StartDragging, OnDrag converts each move to UI units, and the end passes
 * the node under the finger to OnDragDropRelease. With cloneOnDrag the copy takes over the touch,
 * and mDragging stays false on the source.
 */
#include "engine/widgets/controls/uidragdropitem.h"

#include "engine/core/fields.h"
#include "engine/physics/collider.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/wivelmath.h"
#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto dragDropItemType =
    Register<UIDragDropItem>("UIDragDropItem").Base<Component>().Operation("OnPress", &UIDragDropItem::OnPress);

} // namespace

void UIDragDropItem::OnPress(bool pressed)
{
    HOOK_VOID(this, pressed);
    if (!mDragging) // a drag ends after the release
        mHold.Follows(pressed && interactable);
}

void UIDragDropItem::OnDragStart()
{
    HOOK_VOID(this);
    if (interactable && mHold.IsCurrent())
        StartDragging();
}

void UIDragDropItem::OnDrag(const vec2& delta)
{
    HOOK_VOID(this, delta);
    if (!mDragging || !mHold.IsCurrent())
        return;
    const UIRoot* const root = GetNode()->GetAbove<UIRoot>();
    // At an adjustment of 1.5, a move of 10 pixels becomes 15 units. Without a root the pixels are
    // used as they are.
    OnDragDropMove(delta * (root ? root->pixelSizeAdjustment() : 1));
}

void UIDragDropItem::OnDragEnd()
{
    HOOK_VOID(this);
    if (mHold.IsCurrent())
        StopDragging(UICamera::hoveredObject());
}

void UIDragDropItem::StartDragging()
{
    HOOK_VOID(this);
    if (!interactable || mDragging || !GetNode())
        return;
    if (!cloneOnDrag)
    {
        mDragging = true;
        return OnDragDropStart();
    }
    const Ref<Node> node = GetNode();
    const Ref<Node> copy = node->Parent() ? WivelTools::AddChild(node->Parent(), node) : Clone(node);
    const Transform& own = node->GetTransform();
    // The copy stands under the same parent, so equal local values put it exactly over its source.
    copy->GetTransform().SetLocal(own.LocalPosition(), own.LocalRotation(), own.LocalScale());
    if (UIDragDropItem* item = copy->Get<UIDragDropItem>())
        HandTouchTo(*item);
}

void UIDragDropItem::HandTouchTo(UIDragDropItem& copy)
{
    const Ref<Node> node = GetNode();
    const Ref<UITouch> touch = mHold.Touch();
    mHold.Loosen();
    // A touch that presses another node by now keeps its nodes.
    if (touch && touch->pressed == node)
        touch->current = touch->last = touch->pressed = touch->dragged = copy.GetNode();
    copy.SetOnTouch(touch, node);
    // Within a dispatch the current touch is left as it is. Outside one it is set for these two
    // calls and cleared again afterwards.
    const bool isOutsideDispatch = !UICamera::currentTouch;
    if (isOutsideDispatch) // the handlers ask whose release it is
        UICamera::currentTouch = touch;
    UICamera::Notify(node, &TouchHandler::OnPress, false);
    UICamera::Notify(node, &TouchHandler::OnHover, false);
    if (isOutsideDispatch)
        UICamera::currentTouch = nullptr;
}

void UIDragDropItem::SetOnTouch(UITouch* touch, Node* source)
{
    HOOK_VOID(this, touch, source);
    const Ref<UIDragDropItem> keep = this;
    mHold = TouchHold(touch);
    // On the copy, cloneOnDrag makes the release destroy it, and mDragging makes a further
    // StartDragging return, so that a copy does not copy itself.
    cloneOnDrag = mDragging = true;
    // A list that is refreshed meanwhile makes no room for it.
    WivelMath::MarkAsContentIgnore(GetNode(), WivelMath::ContentIgnoreMark::IgnoreAll);
    First();
    OnClone(source);
    OnDragDropStart();
}

void UIDragDropItem::StopDragging(Node* surface)
{
    HOOK_VOID(this, surface);
    const Ref<UIDragDropItem> keep = this;
    // The flag falls before the handlers run. A nested call, for example from Disabled, then
    // cannot release the item a second time.
    if (std::exchange(mDragging, false))
        OnDragDropRelease(Ref<Node>(surface));
    mHold.Loosen();
}

void UIDragDropItem::OnClone(Node* source)
{
    HOOK_VOID(this, source);
}

void UIDragDropItem::OnDragDropStart()
{
    HOOK_VOID(this);
    EnableCollider(false); // the finger finds the surface below it
}

void UIDragDropItem::OnDragDropMove(const vec2& delta)
{
    HOOK_VOID(this, delta);
    if (!GetNode())
        return;
    const UIRoot* const root = GetNode()->GetAbove<UIRoot>();
    Transform& own = GetTransform();
    if (root) // whatever scale its parents have
        own.Position(own.Position() + root->GetTransform().DirectionToWorld(vec3(delta, 0)));
    else
        own.LocalPosition(own.LocalPosition() + vec3(delta, 0));
}

void UIDragDropItem::OnDragDropRelease(Node* surface)
{
    HOOK_VOID(this, surface);
    OnDragRelease();
    if (cloneOnDrag)
        WivelTools::Destroy(GetNode());
    else
        EnableCollider(true);
    // This also runs for a copy whose node was just passed to Destroy. The reference in
    // StopDragging keeps the item alive until then.
    OnDragDropEnd();
}

void UIDragDropItem::OnDragRelease()
{
    HOOK_VOID(this);
}

void UIDragDropItem::OnDragDropEnd()
{
    HOOK_VOID(this);
}

void UIDragDropItem::EnableCollider(bool on) const
{
    if (Collider* collider = Get<Collider>())
        collider->Enable(on);
}

void UIDragDropItem::First()
{
    HOOK_VOID(this);
}

void UIDragDropItem::Disabled()
{
    HOOK_VOID(this);
    // An item that is switched off in the middle of a drag is released over no surface.
    StopDragging(nullptr);
}

void UIDragDropItem::Describe(Fields& f)
{
    f("interactable", interactable);
    f("cloneOnDrag", cloneOnDrag);
}

} // namespace engine
