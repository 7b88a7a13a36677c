#pragma once

#include "engine/widgets/controls/uidragdropitem.h"

/// An item that tells of its release, wherever that is, and leaves it to the script to ask what lies there.
class UIDragDropItemSetting : public engine::UIDragDropItem
{
public:
    using DragReleaseDelegate = engine::Callback<void()>;

    void SetDragReleaseCallback(DragReleaseDelegate callback);
    engine::Node* GetCurrentHoveredObject() const;
    engine::Node* GetSpecifiedPosHoveredObject(const engine::vec2& screenTouchPos) const;

    void OnDragDropRelease(engine::Node* surface) override;

protected:
    void Dead() override;

private:
    DragReleaseDelegate mDragReleaseCallback;
};
