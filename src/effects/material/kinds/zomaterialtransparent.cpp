/*
 * Tints the model through a blend shader: Init keeps the request's colour and InitMaterial writes
 * it to mOriMaterial.
 */
#include "effects/material/kinds/zomaterialtransparent.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialTransparent::ZoMaterialTransparent()
    : ZoMaterialCreateNewBase(ZoMaterialType::Transparent, "Assets&Resources&shader&Model&Hidden&Model_BlendRGB.shader")
{
}

bool ZoMaterialTransparent::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    // Has to precede the base class's Init, because InitMaterial takes the colour from this copy.
    mTransparentParam = param.TransparentParam;
    return ZoMaterialCreateNewBase::Init(param);
}

void ZoMaterialTransparent::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    ZoMaterialUtil::SetColor(mOriMaterial, "_tintColor", mTransparentParam.color);
}
