/*
 * Writes the rim's colours, threshold and flicker into the materials, on top of what the base
 * writes for a dissolve. CanRemoveFresnel guards the ways to end it: without it, Pause() and
 * StopMat() do nothing and IsTimeOver() stays false. Update() then has to end a dissolve that was
 * taken over, after which the rim goes on alone.
 */
#include "effects/material/kinds/zomaterialfresnel.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialFresnel::ZoMaterialFresnel()
    : ZoMaterialMultiDissolveBase(ZoMaterialType::Fresnel,
                                  "Assets&Resources&shader&Model&Hidden&Model_FresnelGasfield.shader")
{
}

bool ZoMaterialFresnel::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialMultiDissolveBase::Init(param), this, param);
    // A dissolve taken over goes through ZoMaterialModelDissolve::Init() and passes this override
    // by, so the copy keeps the rim's own values.
    mFresnel = param.FresnelEffectParam;
    return ZoMaterialMultiDissolveBase::Init(param);
}

void ZoMaterialFresnel::Pause()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::Pause(), this);
    if (mFresnel.CanRemoveFresnel)
        ZoMaterialMultiDissolveBase::Pause();
}

void ZoMaterialFresnel::Update(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::Update(deltaTime), this, deltaTime);
    ZoMaterialMultiDissolveBase::Update(deltaTime);
    // Asks the base directly, because this class's IsTimeOver() is false here whatever the time,
    // and the dissolve would not end. With CanRemoveFresnel set, running out of time concerns the
    // whole effect and is left to IsTimeOver().
    if (mIsDissolve && !mFresnel.CanRemoveFresnel && ZoMaterialMultiDissolveBase::IsTimeOver())
        EndDissolve();
}

bool ZoMaterialFresnel::IsTimeOver() const
{
    HOOK_OVER(ZoMaterialMultiDissolveBase::IsTimeOver(), this);
    return mFresnel.CanRemoveFresnel && ZoMaterialMultiDissolveBase::IsTimeOver();
}

void ZoMaterialFresnel::StopMat()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::StopMat(), this);
    if (mFresnel.CanRemoveFresnel)
        ZoMaterialMultiDissolveBase::StopMat();
}

void ZoMaterialFresnel::SetMaterialParam(engine::Material* material)
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::SetMaterialParam(material), this, material);
    ZoMaterialMultiDissolveBase::SetMaterialParam(material);
    if (!material)
        return;
    ZoMaterialUtil::SetColor(material, "_Color", mFresnel.FresnelColor);
    ZoMaterialUtil::SetFloat(material, ZoMaterialUtil::Property_ThresholdID, mFresnel.FresnelThreshold);
    // Both keywords are written in either state, so that a material used before does not keep the
    // last request's setting.
    material->Keyword("VERTEX_COLOR", mFresnel.IsFresnelVertexColor);
    material->Keyword("FLICKER_ON", mFresnel.IsFresnelFlicker);
    // Without flicker its colours and time scale are left as they are.
    if (!mFresnel.IsFresnelFlicker)
        return;
    ZoMaterialUtil::SetColor(material, "_FromColor", mFresnel.FresnelFlickerFromColor);
    ZoMaterialUtil::SetColor(material, "_ToColor", mFresnel.FresnelFlickerToColor);
    ZoMaterialUtil::SetFloat(material, "_TimeScale", mFresnel.FresnelFlickerTimeScale);
}
