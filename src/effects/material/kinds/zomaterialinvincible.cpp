/*
 * Writes the two fixed rims into mOriMaterial when the material is set up; nothing is taken from
 * the request.
 */
#include "effects/material/kinds/zomaterialinvincible.h"

#include "script/hook.h"

ZoMaterialInvincible::ZoMaterialInvincible()
    : ZoMaterialCreateNewBase(ZoMaterialType::Invincible,
                              "Assets&Resources&shader&Model&Hidden&Model_InvincibleCulloff.shader")
{
}

void ZoMaterialInvincible::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    RIMS.WriteTo(mOriMaterial);
}
