/*
 * Supplies the base lifecycle of a component: ids, enable switching that notifies only on a real
 * change, and hookable defaults.
 */
#include "entity/zobasecomponent.h"

#include "script/hook.h"

void ZoBaseComponent::SetEnable(bool enable)
{
    HOOK_VOID(this, enable);
    if (mEnable == enable)
        return;
    mEnable = enable;
    if (enable)
        OnEnabled();
    else
        OnDisabled();
}

void ZoBaseComponent::InitClass()
{
    HOOK_VOID(this);
    // After 0xFFFFFFFF the counter wraps to 0, so the second increment gives 1 and 0 never becomes
    // an id.
    if (++msGUID == 0)
        ++msGUID;
    mGUID = msGUID;
}

void ZoBaseComponent::Update(float deltaTime)
{
    HOOK_VOID(this, deltaTime);
}

void ZoBaseComponent::LateUpdate()
{
    HOOK_VOID(this);
}

void ZoBaseComponent::Start()
{
    HOOK_VOID(this);
}

void ZoBaseComponent::OnDestroy()
{
    HOOK_VOID(this);
    mOwner = nullptr;
    // Written directly instead of through SetEnable, so the reset does not trigger OnEnabled. The
    // GUID stays until InitClass runs again.
    mEnable = true;
    mLifeOver = false;
}

void ZoBaseComponent::OnBegin()
{
    HOOK_VOID(this);
}

void ZoBaseComponent::OnReset()
{
    HOOK_VOID(this);
}

void ZoBaseComponent::OnEnabled()
{
    HOOK_VOID(this);
}

void ZoBaseComponent::OnDisabled()
{
    HOOK_VOID(this);
}
