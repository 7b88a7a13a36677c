/*
 * Finds the ZoCamera that owns a component.
 */
#include "camera/zocameracomponent.h"

#include "camera/zocamera.h"
#include "script/hook.h"

ZoCamera* ZoCameraComponent::ZoCamera() const
{
    HOOK(this);
    // Null for another kind of owner. The leading `::` is needed because the method hides the
    // type.
    return dynamic_cast<::ZoCamera*>(Owner());
}

void ZoCameraComponent::EnterScene()
{
    HOOK_VOID(this);
}

void ZoCameraComponent::LeaveScene()
{
    HOOK_VOID(this);
}
