/*
 * Drags a copy of an item and reports its way to the targets below it and to the item it came
 * from. StartDragging makes the copy and hands the touch over to it. The copy then handles the
 * moves, tells targets through Hover when they are entered and left, and on release informs the
 * target first and the origin last. originCloneObj is the copy's link back to its origin. The
 * setting class adds callbacks for scripts, one before the drag starts and one after the release.
 */
#include "ui/input/dragdrop/uidragdropitemtomouse.h"

#include "engine/core/fields.h"
#include "engine/widgets/sprites/uipopuplist.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"

namespace
{

const auto toMouseType =
    engine::Register<UIDragDropItemToMouse>("UIDragDropItemToMouse").Base<engine::UIDragDropItem>();
// Stands after its base class, as constants in one file are initialised in the order of their
// definition.
const auto toMouseSettingType =
    engine::Register<UIDragDropItemToMouseSetting>("UIDragDropItemToMouseSetting").Base<UIDragDropItemToMouse>();

} // namespace

void UIDragDropItemToMouse::StartDragging()
{
    HOOK_OVER_VOID(UIDragDropItem::StartDragging(), this);
    if (!cloneOnDrag)
        return UIDragDropItem::StartDragging();
    if (!interactable || mDragging || !GetNode())
        return;
    const engine::Ref<Node> copy = MakeCopy();
    if (copy && !copy->IsActive()) // under a hidden parent no finger reaches it, and nothing would end it
        return engine::WivelTools::Destroy(copy);
    // The model may be any node, so the copy can lack the component and is then given one.
    if (const engine::Ref<UIDragDropItemToMouse> item = ZoDraxTools::GetOrAddComponent<UIDragDropItemToMouse>(copy))
    {
        item->Enable(true); // the start's callback may have switched the item off
        HandTouchTo(*item);
    }
}

engine::Ref<engine::Node> UIDragDropItemToMouse::MakeCopy()
{
    const engine::Ref<Node> node = GetNode();
    // Without a node set to drag in, the copy becomes a sibling of the item; without a model of
    // its own, the item itself is copied.
    const engine::Ref<Node> parent = dragMoveInHierarchy ? dragMoveInHierarchy.Get() : node->Parent();
    const engine::Ref<Node> copy = engine::WivelTools::AddChild(parent, dragObj ? dragObj : node);
    if (!copy || !node)
        return copy;

    const engine::Transform& own = node->GetTransform();
    engine::Transform& transform = copy->GetTransform();
    // The position is not taken as a local one, because the copy may hang under another parent.
    // Rotation and scale are local values, so they look the same only where both parents agree in
    // them.
    TransformExtensions::SetPosition(transform, own.Position());
    transform.LocalRotation(own.LocalRotation());
    TransformExtensions::SetLocalScale(transform, own.LocalScale());
    const auto* const ownColor = Get<engine::UIButtonColor>();
    if (auto* color = copy->Get<engine::UIButtonColor>(); color && ownColor)
        color->defaultColor = ownColor->defaultColor;
    copy->Activate(true); // its model may be hidden
    return copy;
}

void UIDragDropItemToMouse::OnClone(Node* source)
{
    HOOK_OVER_VOID(UIDragDropItem::OnClone(source), this, source);
    // OnDragDropRelease needs this to find the item whose drag has ended.
    originCloneObj = source;
}

void UIDragDropItemToMouse::OnDragDropMove(const engine::vec2& delta)
{
    HOOK_OVER_VOID(UIDragDropItem::OnDragDropMove(delta), this, delta);
    // Over a node that is no target the last target is left. While nothing at all is hovered, it
    // stays entered.
    if (const Node* hovered = engine::UICamera::hoveredObject())
        Hover(hovered->Get<UIDragDropTargetObjSetting>());
    UIDragDropItem::OnDragDropMove(delta);
}

// The list holds one target at most and is replaced before any call goes out. From A to B, B is
// entered first and A left afterwards; a move that stays on A enters A again without leaving it.
void UIDragDropItemToMouse::Hover(const engine::Ref<UIDragDropTargetObjSetting>& target)
{
    const auto before = std::exchange(hoveredStellets, {});
    if (target)
    {
        hoveredStellets.push_back(target);
        target->OnDragDropHoverEnter();
    }
    for (const auto& left : before)
        if (left && left != target)
            left->OnDragDropHoverExit();
}

void UIDragDropItemToMouse::OnDragDropRelease(Node* surface)
{
    HOOK_OVER_VOID(UIDragDropItem::OnDragDropRelease(surface), this, surface);
    // Taken first: each call may end the nodes of the later ones.
    const engine::Ref<UIDragDropTargetObjSetting> target =
        surface ? surface->Get<UIDragDropTargetObjSetting>() : nullptr;
    const engine::Ref<UIDragDropItemToMouseSetting> origin =
        originCloneObj ? originCloneObj->Get<UIDragDropItemToMouseSetting>() : nullptr;
    std::erase(hoveredStellets, target); // it is left after it has heard of the release
    // A release over nothing finds no target, so the one hovered last is still listed and is left
    // here.
    Hover(nullptr);
    // A copy let go over nothing is destroyed at once. The base class does not complete a drop,
    // and the origin's end callback does not run.
    if (!surface && cloneOnDrag)
    {
        engine::WivelTools::Destroy(GetNode());
        return ZoLogMan::LogError("surface == null");
    }
    UIDragDropItem::OnDragDropRelease(surface);
    if (target)
        target->OnDragDropRelease();
    if (origin)
        origin->OnDragRelease();
}

void UIDragDropItemToMouse::Dead()
{
    originCloneObj = nullptr;
    hoveredStellets.clear();
    UIDragDropItem::Dead();
}

void UIDragDropItemToMouse::Describe(engine::Fields& f)
{
    UIDragDropItem::Describe(f);
    f("dragObj", dragObj);
    f("dragMoveInHierarchy", dragMoveInHierarchy);
}

void UIDragDropItemToMouseSetting::SetDragStartCallback(DragDropItemToMouseDragStartDelegate callback)
{
    HOOK_VOID(this, callback);
    mDragStartCallback = std::move(callback);
}

void UIDragDropItemToMouseSetting::SetDragEndCallback(DragDropItemToMouseDragEndDelegate callback)
{
    HOOK_VOID(this, callback);
    mDragEndCallback = std::move(callback);
}

void UIDragDropItemToMouseSetting::SetDragDropObj(Node* node)
{
    HOOK_VOID(this, node);
    // The same field that SetDragStellet writes, so the later call wins. Null makes the item its
    // own model again.
    dragObj = node;
}

void UIDragDropItemToMouseSetting::SetDragStellet(Node* node)
{
    HOOK_VOID(this, node);
    dragObj = node;
}

void UIDragDropItemToMouseSetting::SetInteractable(bool value)
{
    HOOK_VOID(this, value);
    // Looked at when a copying drag starts; one under way goes on.
    interactable = value;
}

void UIDragDropItemToMouseSetting::StartDragging()
{
    HOOK_OVER_VOID(UIDragDropItemToMouse::StartDragging(), this);
    const engine::Ref<UIDragDropItemToMouseSetting> alive = this;
    // Kept aside because the callback may hide the item, which drops its touch.
    const engine::TouchHold hold = mHold;
    // Runs before the base class checks anything, so the script can still choose the model or
    // switch the item off for this very drag.
    mDragStartCallback();
    // It may also hide the item, which then lets go of its finger: only a copy can still be carried.
    if (!alive || !(cloneOnDrag || IsActiveAndEnabled()))
        return;
    // The touch must be back in place before the base class passes it on to the copy.
    mHold = hold;
    UIDragDropItemToMouse::StartDragging();
}

void UIDragDropItemToMouseSetting::OnDragRelease()
{
    HOOK_OVER_VOID(UIDragDropItem::OnDragRelease(), this);
    // Reached on the origin, not on the copy: the copy's release handler calls it last.
    mDragEndCallback();
}

void UIDragDropItemToMouseSetting::Dead()
{
    mDragStartCallback = mDragEndCallback = nullptr;
    UIDragDropItemToMouse::Dead();
}
