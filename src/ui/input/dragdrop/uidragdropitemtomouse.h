#pragma once

#include "engine/widgets/controls/uidragdropitem.h"
#include "ui/input/dragdrop/uidragdroptargetobj.h"

/// An item that can be dragged. With `cloneOnDrag` it stays in place, and the finger carries a copy of some node, which
/// tells the drop targets.
class UIDragDropItemToMouse : public engine::UIDragDropItem
{
public:
    using Node = engine::Node;

    engine::Ref<Node> dragObj;             // what is copied; null: its own node
    engine::Ref<Node> originCloneObj;      // on a copy: the item that it came from
    engine::Ref<Node> dragMoveInHierarchy; // the copy's parent; null: its own

    void StartDragging() override;
    void OnClone(Node* source) override;
    void OnDragDropMove(const engine::vec2& delta) override;
    void OnDragDropRelease(Node* surface) override;

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    engine::Ref<Node> MakeCopy();
    void Hover(const engine::Ref<UIDragDropTargetObjSetting>& target);

    std::vector<engine::Ref<UIDragDropTargetObjSetting>> hoveredStellets;
};

/// An item that tells a script of its drags.
class UIDragDropItemToMouseSetting : public UIDragDropItemToMouse
{
public:
    using DragDropItemToMouseDragStartDelegate = engine::Callback<void()>;
    using DragDropItemToMouseDragEndDelegate = engine::Callback<void()>;

    void SetDragStartCallback(DragDropItemToMouseDragStartDelegate callback);
    /// Sets the callback for the end of a drag. It does not hear of a copy that is dropped over nothing.
    void SetDragEndCallback(DragDropItemToMouseDragEndDelegate callback);
    // These two do the same: they set `dragObj`.
    void SetDragDropObj(Node* node);
    void SetDragStellet(Node* node);
    void SetInteractable(bool value);

    void StartDragging() override;
    void OnDragRelease() override;

protected:
    void Dead() override;

private:
    DragDropItemToMouseDragStartDelegate mDragStartCallback;
    DragDropItemToMouseDragEndDelegate mDragEndCallback;
};
