/*
 * Adds a glow material to the model and moves its threshold from THRESHOLD_MIN to THRESHOLD_MAX as
 * the effect ages. The overload with a time step runs the base update and then writes the
 * threshold; the one without writes the colour and keyword, which do not depend on time. Both
 * reach the materials through mNewMatDic.
 */
#include "effects/material/kinds/zomaterialfresnelgasfield.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialFresnelGasfield::ZoMaterialFresnelGasfield()
    : ZoMaterialCreateNewBase(ZoMaterialType::FresnelGasfield,
                              "Assets&Resources&shader&Effect&Effect_FresnelGasfield.shader")
{
}

bool ZoMaterialFresnelGasfield::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    mFresnelParam = param.FresnelGasfieldParam;
    return ZoMaterialCreateNewBase::Init(param);
}

bool ZoMaterialFresnelGasfield::IsAddMaterials() const
{
    HOOK_OVER(ZoMaterialCreateNewBase::IsAddMaterials(), this);
    // The glow lies over the model, so its material joins the model's own instead of taking their
    // place.
    return true;
}

void ZoMaterialFresnelGasfield::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    ZoMaterialCreateNewBase::InitMaterial();
}

void ZoMaterialFresnelGasfield::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime);
    // Measured against the request's LastTime, which is separate from the effect's total time.
    SetMaterialProgress(ShareOf(mAge, mFresnelParam.LastTime));
}

void ZoMaterialFresnelGasfield::UpdateMaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(), this);
    static const engine::PropertyId color = "_FresnelColor", vertexColor = "VERTEX_COLOR";
    mNewMatDic.ForEach(
        [&](engine::Renderer&, RenderMatInfo& info)
        {
            info.SetColor(color, mFresnelParam.FresnelColor);
            info.EnableKeyword(vertexColor);
        });
}

void ZoMaterialFresnelGasfield::SetMaterialProgress(float progress)
{
    HOOK_VOID(this, progress);
    // Progress 0 gives -2, 0.5 gives 1 and 1 gives 4. The clamp holds the threshold at 4 when the
    // effect outlives LastTime.
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_ThresholdID,
                        glm::mix(THRESHOLD_MIN, THRESHOLD_MAX, std::clamp(progress, 0.0f, 1.0f)));
}
