#include "effects/material/kinds/zomaterialmultidissolvebase.h"

#include "script/hook.h"

bool ZoMaterialMultiDissolveBase::HandleNewMaterial(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialModelDissolve::HandleNewMaterial(param), this, param);
    if (param.MatType != ZoMaterialType::ModelDissolve)
        return false;
    ChangeToModelDissolve(param);
    return true;
}

void ZoMaterialMultiDissolveBase::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialModelDissolve::OnResetClass(), this);
    ZoMaterialModelDissolve::OnResetClass();
    mIsDissolve = false;
}

void ZoMaterialMultiDissolveBase::SetMaterialParam(engine::Material* material)
{
    HOOK_OVER_VOID(ZoMaterialModelDissolve::SetMaterialParam(material), this, material);
    ZoMaterialModelDissolve::SetMaterialParam(material);
    if (material)
        material->Keyword(_DISSOLVE_ON, mIsDissolve);
}

void ZoMaterialMultiDissolveBase::ChangeToModelDissolve(const MaterialParam& param)
{
    HOOK_VOID(this, param);
    mIsDissolve = true;
    MaterialParam shown = param;
    shown.CanPlay = true; // what is passed on to a hung entity comes as one that waits, and would stand still
    ZoMaterialModelDissolve::Init(shown);
    InitMaterial();
}
