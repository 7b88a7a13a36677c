/*
 * Lets a running effect take on a dissolve and later return to its own request.
 * HandleNewMaterial() saves that request and swaps the dissolve in; EndDissolve() swaps it back.
 * Both go through ChangeTo(), which sets the materials up again, so mIsDissolve must have its new
 * value before that call.
 */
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

bool ZoMaterialMultiDissolveBase::HandleStop(ZoMaterialType type)
{
    HOOK_OVER(ZoMaterialModelDissolve::HandleStop(type), this, type);
    if (!mIsDissolve || type != ZoMaterialType::ModelDissolve)
        return false;
    StopHung(type);
    EndDissolve();
    return true;
}

void ZoMaterialMultiDissolveBase::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialModelDissolve::OnResetClass(), this);
    ZoMaterialModelDissolve::OnResetClass();
    mIsDissolve = false;
    mOwnRequest = {};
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
    // Only the first dissolve saves mParam. A second one arriving meanwhile would otherwise save
    // the first dissolve as the effect's own request.
    if (!std::exchange(mIsDissolve, true))
        mOwnRequest = mParam;
    ChangeTo(param);
    // Writes the starting amount at once instead of waiting for the next update.
    ShowProgress();
    StartHung();
}

void ZoMaterialMultiDissolveBase::EndDissolve()
{
    // Needs the dissolve's flags and times, which ChangeTo() replaces.
    FinishDissolve();
    mIsDissolve = false;
    MaterialParam own = std::exchange(mOwnRequest, {});
    // The saved request is tied to the entity of the present, not to the one it came with.
    own.Entity = Entity();
    ChangeTo(std::move(own));
}

void ZoMaterialMultiDissolveBase::ChangeTo(MaterialParam param)
{
    param.CanPlay = true; // it plays now, also if it came as one that waits
    // Names the class on purpose: a virtual call would reach a derived Init(), which would take
    // its own values from the dissolve request.
    ZoMaterialModelDissolve::Init(param);
    InitMaterial();
}
