/*
 * Lets dialog scripts use the drag-and-drop components through wrapper objects. The wrappers store
 * no callbacks of their own: a setter hands its callback to the component on the wrapped node, and
 * that component calls it during a drag. Operations start with a hook, through which a hot fix can
 * take over. When a carried item's or a drop target's wrapper is released, it empties the
 * callbacks on the component, so that no drag calls into a script whose wrapper is gone.
 */
#include "ui/controls/input/zodlgdragdrop.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{
// Nothing reads these constants. Initialising them is what ties a script class name to its wrapper
// class, base class and component type.
const auto dragItemWrappers =
    WrapperClass<ZoDlgDragDropItem, ZoWivelObject>("ZoDialog.ZoDlgDragDropItem").OfComponent<UIDragDropItemSetting>();
const auto carriedItemWrappers =
    WrapperClass<ZoDlgDragDropItemToMouse, ZoWivelObject>("ZoDialog.ZoDlgDragDropItemToMouse")
        .OfComponent<UIDragDropItemToMouseSetting>();
const auto dropTargetWrappers = WrapperClass<ZoDlgDragDropTargetObj, ZoWivelObject>("ZoDialog.ZoDlgDragDropTargetObj")
                                    .OfComponent<UIDragDropTargetObjSetting>();
const auto swipeWrappers =
    WrapperClass<ZoDlgDragRelease, ZoWivelObject>("ZoDialog.ZoDlgDragRelease").OfComponent<UIDragRelease>();
} // namespace

FORWARD(ZoDlgDragDropItem, mDragDropItem, SetDragReleaseCallback, (const Action& callback), callback)

engine::Ref<ZoDlgStellet> ZoDlgDragDropItem::GetCurrentHoveredObject()
{
    HOOK(this);
    // A missing component gives null just as an empty spot does, so callers cannot tell the two
    // apart.
    Node* const hovered = mDragDropItem() ? mDragDropItem()->GetCurrentHoveredObject() : nullptr;
    return hovered ? ZoDlgStellet::Of(this, hovered) : nullptr;
}

engine::Ref<ZoDlgStellet> ZoDlgDragDropItem::GetSpecifiedPosHoveredObject(const engine::vec2& touchPos)
{
    HOOK(this, touchPos);
    Node* const hovered = mDragDropItem() ? mDragDropItem()->GetSpecifiedPosHoveredObject(touchPos) : nullptr;
    return hovered ? ZoDlgStellet::Of(this, hovered) : nullptr;
}

FORWARD(ZoDlgDragDropItemToMouse, mDragDropItemToMouse, SetDragStartCallback,
        (const Item::DragDropItemToMouseDragStartDelegate& callback), callback)
FORWARD(ZoDlgDragDropItemToMouse, mDragDropItemToMouse, SetDragEndCallback,
        (const Item::DragDropItemToMouseDragEndDelegate& callback), callback)
FORWARD(ZoDlgDragDropItemToMouse, mDragDropItemToMouse, SetDragDropObj, (Node * obj), obj)
FORWARD(ZoDlgDragDropItemToMouse, mDragDropItemToMouse, SetDragStellet, (Node * obj), obj)
FORWARD(ZoDlgDragDropItemToMouse, mDragDropItemToMouse, SetInteractable, (bool value), value)

void ZoDlgDragDropItemToMouse::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    // The base class is released first, and the component may be missing by now, hence the check.
    // A new callback setter in this class needs its own line here.
    if (Item* const item = mDragDropItemToMouse()) // past the hot fixes of the setters
    {
        item->SetDragStartCallback({});
        item->SetDragEndCallback({});
    }
}

FORWARD(ZoDlgDragDropTargetObj, mDragDropTargetObj, SetDragReleaseCallback, (const Action& callback), callback)
FORWARD(ZoDlgDragDropTargetObj, mDragDropTargetObj, SetDragHoverEnterCallback, (const Action& callback), callback)
FORWARD(ZoDlgDragDropTargetObj, mDragDropTargetObj, SetDragHoverExitCallback, (const Action& callback), callback)
FORWARD(ZoDlgDragDropTargetObj, mDragDropTargetObj, SetInteractable, (bool value), value)

void ZoDlgDragDropTargetObj::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    if (UIDragDropTargetObjSetting* const target = mDragDropTargetObj())
    {
        // Covers the three callback setters of this class. Whether the target is interactable
        // stays as it was last set.
        target->SetDragReleaseCallback({});
        target->SetDragHoverEnterCallback({});
        target->SetDragHoverExitCallback({});
    }
}

// The callback is assigned to a field of the component, so a new one replaces the one before.
FORWARD_AS(ZoDlgDragRelease, mDragRelease, SetOnDragReleaseCallback,
           (const UIDragRelease::DelegateDragRelease& callback), _callback = callback, callback)
