#pragma once

#include "engine/core/component.h"

/// A node on which the copy of a `UIDragDropItemToMouse` can be dropped. It needs a collider.
class UIDragDropTargetObj : public engine::Component
{
public:
    bool interactable = true; // off: nothing hovers over it, but things are still dropped on it

    virtual void OnDragDropRelease();
    // These return whether that was a change.
    virtual bool OnDragDropHoverEnter();
    virtual bool OnDragDropHoverExit();

    void Describe(engine::Fields& f) override;

private:
    bool mEnterHover = false;
};

/// A drop target that tells a script.
class UIDragDropTargetObjSetting : public UIDragDropTargetObj
{
public:
    using DragDropTargetReleaseOnCallBack = engine::Callback<void()>;
    using DragDropTargetHoverEnterCallBack = engine::Callback<void()>;
    using DragDropTargetHoverExitCallBack = engine::Callback<void()>;

    void SetDragReleaseCallback(DragDropTargetReleaseOnCallBack callback);
    void SetDragHoverEnterCallback(DragDropTargetHoverEnterCallBack callback);
    void SetDragHoverExitCallback(DragDropTargetHoverExitCallBack callback);
    /// Switched off, nothing hovers over it, but things are still dropped on it.
    void SetInteractable(bool value);

    void OnDragDropRelease() override;
    // These always return true.
    bool OnDragDropHoverEnter() override;
    bool OnDragDropHoverExit() override;

protected:
    void Dead() override;

private:
    DragDropTargetReleaseOnCallBack mReleaseOnCallBack;
    DragDropTargetHoverEnterCallBack mHoverEnterCallBack;
    DragDropTargetHoverExitCallBack mHoverExitCallBack;
};
