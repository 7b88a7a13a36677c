/*
 * Puts a material effect on the character and takes it off at the stop. BeginAction picks the
 * effect type from the record, lets the matching FillMaterialRequest overload copy that type's
 * settings, and gives the request to the actor's material manager. OnStop works out the type again
 * from the record instead of remembering it, so the record's type has to stay the same in between.
 */
#include "action/elements/zomaterialeffectaction.h"

#include "action/data/zoactionmaterialeffectdata.h"
#include "effects/material/materialparam.h"
#include "effects/material/zomaterialman.h"
#include "entity/zoactorentity.h"
#include "script/hook.h"

namespace
{

ZoMaterialType MaterialTypeOf(const ZoActionMaterialEffectData& data)
{
    using enum ZoMaterialType;
    // The order has to follow the numbers of CurEffectType: 1 gives Fresnel, for instance. A
    // number past the end gives None, and so does a negative one, since the cast makes it huge.
    constexpr ZoMaterialType TYPES[] = {ModelDissolve, Fresnel, FresnelGasfield, PBSCartoonHolographic,
                                        PBSCartoonHolographicFade};
    const auto kind = static_cast<std::size_t>(data.CurEffectType());
    return kind < std::size(TYPES) ? TYPES[kind] : None;
}

void FillMaterialRequest(MaterialParam& request, const DissolveData& set)
{
    request.TotalTime = set.EffectTime;
    // The block refers to the request's own member, so the settings written below reach the
    // manager. With a copy they would be lost.
    ModelDissolveParam& block = request.ModelDissParam = ModelDissolveParam(MODEL_ELEMENT_TYPE::ELEMENT_NONE);
    block.DissolveTime = set.EffectTime;
    block.DissolveType = DISSOLVE_TYPE::RANDOM;
    block.HideOnDissolveFinish = false;
    block.Revert = set.IsDissIn;
    block.DissolveColor = set.DissolveColor;
    block.TintColor = set.TintColor;
    // For example, RandFactor 0.7 and StartFactor 0.2 in the record become StartFactor 0.7 and
    // BeginRange 0.2 in the block.
    block.StartFactor = set.RandFactor; // not the one of the same name
    block.BeginRange = set.StartFactor;
    block.BlackSize = set.ParamFactor;
    block.Illuminate = set.Illuminate;
}

void FillMaterialRequest(MaterialParam& request, const FresnelData& set)
{
    // Takes back the true that BeginAction has set, so BeginAction has to set its value before it
    // calls this.
    request.ReStart = false;
    request.Continued = true;
    FresnelEffectParam& block = request.FresnelEffectParam;
    block.FresnelColor = set.FresnelColor;
    block.FresnelThreshold = set.FresnelThreshold;
    block.IsFresnelVertexColor = set.IsFresnelVertexColor;
    block.IsFresnelFlicker = set.IsFresnelFlicker;
    block.FresnelFlickerFromColor = set.FresnelFlickerFromColor;
    block.FresnelFlickerToColor = set.FresnelFlickerToColor;
    block.FresnelFlickerTimeScale = set.FresnelFlickerTimeScale;
    block.CanRemoveFresnel = set.CanRemoveFresnel;
}

void FillMaterialRequest(MaterialParam& request, const FresnelGasfieldData& set)
{
    request.TotalTime = set.TotalTime;
    // Filled by position, so the order has to match the fields of the parameter type.
    request.FresnelGasfieldParam = {set.TotalTime, set.FresnelColor, set.IsVertexColor};
}

void FillMaterialRequest(MaterialParam& request, const PBSCartoonHolographicData& set)
{
    request.Continued = true;
    request.TotalTime = set.TotalTime;
    request.PbsCartoonHolographicParam = {set.IsShowHolographic, set.EmissionValue, set.HolographicValue,
                                          set.NoHolographicValue};
}

void FillMaterialRequest(MaterialParam& request, const PBSCartoonHolographicFadeData& set)
{
    request.Continued = true;
    request.TotalTime = set.TotalTime;
    request.PbsCartoonHolographicFadeParam.showFade = set.IsShowFade;
}

} // namespace

bool ZoMaterialEffectAction::BeginAction()
{
    HOOK_OVER(ZoActionBase::BeginAction(), this);
    const auto* const data = GetData<ZoActionMaterialEffectData>();
    if (!ZoActionBase::BeginAction() || !data || !ActorEntity())
        return false;

    MaterialParam request(ActorEntity());
    request.MatType = MaterialTypeOf(*data);
    request.ReStart = true;
    switch (request.MatType)
    {
    case ZoMaterialType::ModelDissolve:
        FillMaterialRequest(request, data->Dissolve);
        break;
    case ZoMaterialType::Fresnel:
        FillMaterialRequest(request, data->Fresnel);
        break;
    case ZoMaterialType::FresnelGasfield:
        FillMaterialRequest(request, data->FresnelGasfield);
        break;
    case ZoMaterialType::PBSCartoonHolographic:
        FillMaterialRequest(request, data->Holographicfield);
        break;
    case ZoMaterialType::PBSCartoonHolographicFade:
        FillMaterialRequest(request, data->HolographicFadeField);
        break;
    // A type without an overload sends nothing to the manager, but the element still counts as
    // begun.
    default:
        return true;
    }
    ActorEntity()->MaterialMan()->SetMaterial(request);
    return true;
}

void ZoMaterialEffectAction::OnStop()
{
    HOOK_OVER_VOID(ZoActionBase::OnStop(), this);
    ZoActionBase::OnStop();
    // The base stop leaves the record and the bar in place, so both can still be read here.
    const auto* const data = GetData<ZoActionMaterialEffectData>();
    // An actor that is being reset has given its manager back, and is not to get a new one.
    if (const auto manager = data && ActorEntity() ? ActorEntity()->FindMaterialMan() : nullptr)
        manager->StopMaterial(MaterialTypeOf(*data));
}
