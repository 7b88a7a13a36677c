/*
 * Puts the request's two rims on mOriMaterial: Init copies the block before it calls the base
 * class, and InitMaterial has that copy write itself to the material.
 */
#include "effects/material/kinds/zomaterialshield.h"

#include "script/hook.h"

ZoMaterialShield::ZoMaterialShield()
    : ZoMaterialCreateNewBase(ZoMaterialType::Shield, "Assets&Resources&shader&Model&Hidden&Model_Shield.shader")
{
}

bool ZoMaterialShield::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    mShieldParam = param.ShieldParam;
    return ZoMaterialCreateNewBase::Init(param);
}

void ZoMaterialShield::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    mShieldParam.WriteTo(mOriMaterial);
}
