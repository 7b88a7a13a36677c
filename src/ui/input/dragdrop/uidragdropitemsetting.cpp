/*
 * Runs a script's callback when a dragged item is let go, before the base class completes the
 * drop, and offers lookups of the node under the pointer or at a screen position.
 */
#include "ui/input/dragdrop/uidragdropitemsetting.h"

#include "script/hook.h"

namespace
{
const auto itemSettingType =
    engine::Register<UIDragDropItemSetting>("UIDragDropItemSetting").Base<engine::UIDragDropItem>();
} // namespace

void UIDragDropItemSetting::SetDragReleaseCallback(DragReleaseDelegate callback)
{
    HOOK_VOID(this, callback);
    mDragReleaseCallback = std::move(callback);
}

engine::Node* UIDragDropItemSetting::GetCurrentHoveredObject() const
{
    HOOK(this);
    return engine::UICamera::hoveredObject();
}

engine::Node* UIDragDropItemSetting::GetSpecifiedPosHoveredObject(const engine::vec2& screenTouchPos) const
{
    HOOK(this, screenTouchPos);
    // The ray is cast for a touch made just for this, so no real finger's state is overwritten.
    const auto touch = engine::Make<engine::UITouch>();
    touch->position = screenTouchPos;
    engine::UICamera::Raycast(*touch);
    return touch->current;
}

void UIDragDropItemSetting::OnDragDropRelease(engine::Node* surface)
{
    HOOK_OVER_VOID(UIDragDropItem::OnDragDropRelease(surface), this, surface);
    // Held as a Ref because the callback may end the surface's node before the base class gets it.
    const engine::Ref<engine::Node> target = surface;
    mDragReleaseCallback();
    UIDragDropItem::OnDragDropRelease(target);
}

void UIDragDropItemSetting::Dead()
{
    mDragReleaseCallback = nullptr;
    UIDragDropItem::Dead();
}
