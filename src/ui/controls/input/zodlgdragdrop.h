#pragma once

#include "ui/dialog/object/zodlgstellet.h"
#include "ui/input/dragdrop/uidragdropitemsetting.h"
#include "ui/input/dragdrop/uidragdropitemtomouse.h"
#include "ui/input/dragdrop/uidragdroptargetobj.h"
#include "ui/input/dragdrop/uidragrelease.h"

// The wrappers of what is dragged, of where it is dropped, and of swipes.

class ZoDlgDragDropItem : public ZoWivelObject
{
public:
    void SetDragReleaseCallback(const Action& callback);
    // What lies under the finger or at a point, in a new wrapper each time; null when nothing does.
    engine::Ref<ZoDlgStellet> GetCurrentHoveredObject();
    engine::Ref<ZoDlgStellet> GetSpecifiedPosHoveredObject(const engine::vec2& touchPos);

private:
    UIDragDropItemSetting* mDragDropItem() const { return Wrapped<UIDragDropItemSetting>(); }
};

class ZoDlgDragDropItemToMouse : public ZoWivelObject
{
public:
    using Item = UIDragDropItemToMouseSetting;

    void SetDragStartCallback(const Item::DragDropItemToMouseDragStartDelegate& callback);
    void SetDragEndCallback(const Item::DragDropItemToMouseDragEndDelegate& callback);

    // These do the same: they set what the finger carries a copy of, instead of the item itself.
    void SetDragDropObj(Node* obj);
    void SetDragStellet(Node* obj);

    void SetInteractable(bool value);

    void OnRelease() override;

private:
    Item* mDragDropItemToMouse() const { return Wrapped<Item>(); }
};

class ZoDlgDragDropTargetObj : public ZoWivelObject
{
public:
    void SetDragReleaseCallback(const Action& callback);
    void SetDragHoverEnterCallback(const Action& callback);
    void SetDragHoverExitCallback(const Action& callback);
    void SetInteractable(bool value);

    void OnRelease() override;

private:
    UIDragDropTargetObjSetting* mDragDropTargetObj() const { return Wrapped<UIDragDropTargetObjSetting>(); }
};

class ZoDlgDragRelease : public ZoWivelObject
{
public:
    /// The callback hears where a swipe went: 0 up, 1 down, 2 left, 3 right.
    void SetOnDragReleaseCallback(const UIDragRelease::DelegateDragRelease& callback);

private:
    UIDragRelease* mDragRelease() const { return Wrapped<UIDragRelease>(); }
};
