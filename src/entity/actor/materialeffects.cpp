/*
 * Turns calls for visual changes of an actor into MaterialParam requests for its one material
 * manager, which is made when first needed. The methods for the kinds build a request with
 * TimedRequest or LastingRequest, fill in the part for their kind and hand it to SetMaterial,
 * while the Stop methods go through StopMaterial. Another group undoes what a carrier has left on
 * the actor and, step by step, on all that hangs on it. mInShadow remembers that the actor should
 * be dark, so that this can be renewed after the carrier's changes have ended.
 */
#include "effects/material/kinds/zomaterialblendtex.h"
#include "effects/material/materialparam.h"
#include "effects/material/zomaterialman.h"
#include "entity/zoactorentity.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

namespace
{

constexpr const char* SHADOW_FACTOR = "_shadowFactor";

MaterialParam TimedRequest(ZoEntity* entity, ZoMaterialType type, float seconds)
{
    MaterialParam param(entity);
    param.MatType = type;
    param.TotalTime = seconds;
    return param;
}

// Starts from a timed request of 0 seconds and sets Continued. A kind that needs a total time as
// well, such as Scan, sets it afterwards.
MaterialParam LastingRequest(ZoEntity* entity, ZoMaterialType type)
{
    MaterialParam param = TimedRequest(entity, type, 0);
    param.Continued = true;
    return param;
}

float SecondsOf(std::uint32_t milliseconds)
{
    // The cast comes before the division, so 1500 gives 1.5. Dividing the integers would give 1.
    return static_cast<float>(milliseconds) / 1000;
}

} // namespace

// The manager. Each call holds it, since a callback may give it back with the entity.

engine::Ref<ZoMaterialMan> ZoActorEntity::MaterialMan()
{
    // Makes a manager if there is none. Code that merely looks or cleans up uses FindMaterialMan
    // instead, which may return null.
    HOOK(this);
    if (!mMaterialMan)
    {
        // The member is set before the two calls below, so a call from them back into this method
        // finds the manager and does not make a second one.
        mMaterialMan = ZoDraxHelperUtil::GetMaterialManClass();
        mMaterialMan->HeldBy(this);
        mMaterialMan->SetEntity(this);
    }
    return mMaterialMan;
}

engine::Ref<ZoMaterialMan> ZoActorEntity::FindMaterialMan() const
{
    return mMaterialMan;
}

void ZoActorEntity::ReleaseMaterialMan()
{
    mInShadow = false;
    // The member is cleared first, so that FindMaterialMan returns null to whatever the release
    // calls. The local reference keeps the manager alive for the steps below.
    const engine::Ref<ZoMaterialMan> manager = std::exchange(mMaterialMan, nullptr);
    if (!manager)
        return;
    ZoDraxHelperUtil::ReleaseMaterialManClass(manager);
    if (!manager->IsGivenBack()) // the editor keeps none
        manager->Destroy();
    // Comes last, so the actor is still entered as the holder while the manager is given back or
    // destroyed.
    manager->HeldBy(nullptr);
}

// False means that the request was refused. InUse is tested first, so that an actor out of use
// does not get a new manager just by being asked.
bool ZoActorEntity::SetMaterial(const MaterialParam& param)
{
    HOOK(this, param);
    return InUse && MaterialMan()->SetMaterial(param); // an actor in its pool takes none
}

void ZoActorEntity::StopMaterial(ZoMaterialType type)
{
    MaterialMan()->StopMaterial(type);
}

void ZoActorEntity::StopAllMaterialChanges()
{
    HOOK_VOID(this);
    // Forgotten along with the changes, or EndPassedOnMaterialChanges would later bring the dark
    // back.
    mInShadow = false;
    MaterialMan()->StopAllMaterial();
}

// The order matters: the passed-on effects end first, then the materials are put back, and after
// that the actor's own dark is asked for again. Done earlier, the dark could be undone by the
// steps before it.
void ZoActorEntity::EndPassedOnMaterialChanges()
{
    HOOK_VOID(this);
    if (const auto manager = FindMaterialMan())
        manager->EndPassedOn();
    // The number is the distance up to the carrier. It is 1 for this actor, 2 for what hangs on it
    // and 3 for what hangs on that, so each level means the same carrier.
    PutBackOverwritten(1);
    // The flag must be false when ModelDark(true) runs. Were it still true with Ambient active,
    // ModelDark would take the actor for dark already and return without a request.
    if (std::exchange(mInShadow, false)) // refused if the carrier's was on it already
        ModelDark(true);
    ShowWithoutCarrier();
}

/// Puts back what effects of this carrier, and of those that carry it, have left on the materials of the actor and of
/// all that hang on it.
void ZoActorEntity::PutBackOverwritten(int carrier)
{
    if (const auto manager = FindMaterialMan())
        manager->PutBackOverwritten(carrier);
    // Held through the loop, since the calls below may reach code that changes the actor's model.
    const engine::Ref<ZoEntityModel> model = mModel;
    if (!model)
        return;
    // Follows the manager's own putting back, so that the values kept by the model have the last
    // word.
    model->ApplyMaterialValues(); // which its own user may have set meanwhile to what an effect had written
    // Goes down through everything that hangs on the actor and ends where an actor has no model or
    // nothing attached.
    for (const engine::Ref<ZoActorEntity>& hung : model->GetModelAllAttacherEntity())
        hung->PutBackOverwritten(carrier + 1);
}

/// Shows again what looks and actions of a carrier that is gone have hidden of the actor and of all that hang on it.
void ZoActorEntity::ShowWithoutCarrier()
{
    if (const engine::Ref<ZoEntityModel> model = mModel)
    {
        // The body hiding goes by its own reason, apart from the hiding of the whole actor that is
        // dealt with below.
        model->HideBody(ZoEntityModel::CARRIERS_LOOK, false);
        for (const engine::Ref<ZoActorEntity>& hung : model->GetModelAllAttacherEntity())
            hung->ShowWithoutCarrier();
    }
    if (!IsHiddenByCarrier() || (Carrier && Carrier->IsHidden())) // by the next one, which is still there
        return;
    // The flag is cleared before the visibility is applied, so that the latter works from the new
    // state.
    HideByCarrier(false);
    ApplyStelletVisible();
}

void ZoActorEntity::ResetMaterial()
{
    // Renews outlines and model values first and lets the manager reset its materials after that.
    // An actor without a manager does not get one here.
    HOOK_VOID(this);
    UpdateBlockOutline();
    UpdateOutline();
    if (mModel)
        mModel->ApplyMaterialValues();
    if (const auto manager = FindMaterialMan())
        manager->ResetAllMaterial();
}

// The kinds

void ZoActorEntity::FresnelEffect(const engine::Color& fresnelColor, float fresnelThreshold, bool isFresnelVertexColor,
                                  bool isFresnelFlicker, const engine::Color& fresnelFlickerFromColor,
                                  const engine::Color& fresnelFlickerToColor, float fresnelFlickerTimeScale,
                                  bool canRemoveFresnel)
{
    HOOK_VOID(this, fresnelColor, fresnelThreshold, isFresnelVertexColor, isFresnelFlicker, fresnelFlickerFromColor,
              fresnelFlickerToColor, fresnelFlickerTimeScale, canRemoveFresnel);
    // ReStart is not set here, so the default of MaterialParam decides what happens when the
    // effect is already running.
    MaterialParam param = LastingRequest(this, ZoMaterialType::Fresnel);
    FresnelEffectParam& fresnel = param.FresnelEffectParam;
    fresnel.FresnelColor = fresnelColor;
    fresnel.FresnelThreshold = fresnelThreshold;
    fresnel.IsFresnelVertexColor = isFresnelVertexColor;
    fresnel.IsFresnelFlicker = isFresnelFlicker;
    fresnel.FresnelFlickerFromColor = fresnelFlickerFromColor;
    fresnel.FresnelFlickerToColor = fresnelFlickerToColor;
    fresnel.FresnelFlickerTimeScale = fresnelFlickerTimeScale;
    fresnel.CanRemoveFresnel = canRemoveFresnel;
    SetMaterial(param);
}

void ZoActorEntity::StopFresnelEffect()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::Fresnel);
}

void ZoActorEntity::RedCrystalShield(const engine::Color& color, float heatTimeX, float heatTimeY, float strengthX,
                                     float strengthY)
{
    HOOK_VOID(this, color, heatTimeX, heatTimeY, strengthX, strengthY);
    MaterialParam param = LastingRequest(this, ZoMaterialType::RedCrystalShield);
    param.ReStart = true;
    // Leaves out what hangs on the actor. Fade uses the same field for its influencechild
    // argument.
    param.ContainsAttach = false;
    // The braces fill the fields in the order of their declaration, here and in the requests
    // below. Two swapped floats would still compile.
    param.RedCrystalShieldParam = {color, heatTimeX, heatTimeY, strengthX, strengthY};
    SetMaterial(param);
}

void ZoActorEntity::StopRedCrystalShield()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::RedCrystalShield);
}

void ZoActorEntity::DissolveBorn(const engine::Color& colorA, const engine::Color& colorB, float totalTime,
                                 bool isContainsAttach)
{
    HOOK_VOID(this, colorA, colorB, totalTime, isContainsAttach);
    MaterialParam param = TimedRequest(this, ZoMaterialType::DissolveBorn, totalTime);
    param.ReStart = true;
    param.ContainsAttach = isContainsAttach;
    // The time goes into the request and again into the part for this kind, and both must agree.
    param.DissolveBornParam = {colorA, colorB, totalTime};
    SetMaterial(param);
}

void ZoActorEntity::StopDissolveBorn()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::DissolveBorn);
}

void ZoActorEntity::ChangeToGray(bool enable, bool restart)
{
    HOOK_VOID(this, enable, restart);
    // When gray is switched off, restart has no meaning and is ignored.
    if (!enable)
        return StopMaterial(ZoMaterialType::Gray);
    MaterialParam param = LastingRequest(this, ZoMaterialType::Gray);
    param.ReStart = restart;
    SetMaterial(param);
}

void ZoActorEntity::ModelDark(bool isDark)
{
    HOOK_VOID(this, isDark);
    if (!InUse)
        return;
    // Whoever has the manager may have ended it there.
    const bool wasDark = std::exchange(mInShadow, isDark) && MaterialMan()->IsMaterialActive(ZoMaterialType::Ambient);
    // Nothing to do if the wish matches what is really shown. If the flag was true but Ambient has
    // been ended in the manager, wasDark is false: a call with true then sends a new request, and
    // a call with false returns here. If the flag was false, the manager is not even asked.
    if (wasDark == isDark)
        return;
    if (!isDark)
        return StopMaterial(ZoMaterialType::Ambient);
    MaterialParam param = LastingRequest(this, ZoMaterialType::Ambient);
    param.globalDark = 0.8f;
    SetMaterial(param);
}

void ZoActorEntity::SelfShadow(bool enable)
{
    HOOK_VOID(this, enable);
    // The model keeps the value too, so that it can be written again after materials are put back.
    // Without a model, the request below is all that happens.
    if (mModel)
        mModel->KeepMaterialValue(SHADOW_FACTOR, enable ? 1.0f : 0.0f);
    // Made once and then changed in place, so later calls send the same property object with a new
    // value.
    if (!mSelfShadow)
        mSelfShadow = engine::Make<ZoMaterialProperty>(SHADOW_FACTOR, 0, engine::vec4(0));
    // The bool becomes 1 or 0, the same number that the model was given above.
    mSelfShadow->value.x = enable;
    MaterialParam param = TimedRequest(this, ZoMaterialType::ChangeProperty, 0);
    param.ChangePropParam.propertys = {mSelfShadow};
    SetMaterial(param);
}

void ZoActorEntity::Fade(std::uint32_t fadetime, bool fadein, bool restart, bool influencechild, bool hideWhenEnd)
{
    HOOK_VOID(this, fadetime, fadein, restart, influencechild, hideWhenEnd);
    MaterialParam param = TimedRequest(this, ZoMaterialType::Fade, SecondsOf(fadetime));
    param.ReStart = restart;
    param.ContainsAttach = influencechild;
    param.FadeParam.IsFadeIn = fadein;
    // A fade out may hide the entity, a fade in may not. What happens at the end is set apart from
    // this by hideWhenEnd.
    param.FadeParam.CanHideEntity = !fadein;
    param.FadeParam.HideWhenEnd = hideWhenEnd;
    SetMaterial(param);
}

void ZoActorEntity::NoMaterialFade(std::uint32_t fadetime, bool fadein, bool restart)
{
    HOOK_VOID(this, fadetime, fadein, restart);
    MaterialParam param = TimedRequest(this, ZoMaterialType::NoMaterialFade, SecondsOf(fadetime));
    param.ReStart = restart;
    // Shares FadeParam with Fade, but leaves HideWhenEnd and ContainsAttach at their defaults.
    param.FadeParam.IsFadeIn = fadein;
    param.FadeParam.CanHideEntity = !fadein;
    SetMaterial(param);
}

void ZoActorEntity::ModelDissolve(MODEL_ELEMENT_TYPE type, DISSOLVE_TYPE dissolveType, std::uint32_t dissolveTime,
                                  bool revert, bool hideOnDissolveFinish)
{
    HOOK_VOID(this, type, dissolveType, dissolveTime, revert, hideOnDissolveFinish);
    MaterialParam param = TimedRequest(this, ZoMaterialType::ModelDissolve, SecondsOf(dissolveTime));
    param.ReStart = true;
    // Replaces the whole part, so it has to come before the fields below, which would otherwise be
    // lost.
    param.ModelDissParam = ModelDissolveParam(type);
    // Already in seconds: a dissolveTime of 2000 gives 2 here and in TotalTime.
    param.ModelDissParam.DissolveTime = param.TotalTime;
    param.ModelDissParam.DissolveType = dissolveType;
    param.ModelDissParam.HideOnDissolveFinish = hideOnDissolveFinish;
    param.ModelDissParam.Revert = revert;
    SetMaterial(param);
}

void ZoActorEntity::StopModelDissolve()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::ModelDissolve);
}

void ZoActorEntity::TransparentBlink(float blinkASpeed, float blinkAStart, float blinkAEnd)
{
    HOOK_VOID(this, blinkASpeed, blinkAStart, blinkAEnd);
    MaterialParam param = LastingRequest(this, ZoMaterialType::TransparentBlink);
    // The third value is the distance from start to end, not the end itself. A start of 0.25 and
    // an end of 1 give 0.75, and an end below the start gives a negative number.
    param.TransparentBlinkParam = {blinkASpeed, blinkAStart, blinkAEnd - blinkAStart};
    SetMaterial(param);
}

void ZoActorEntity::StopTransparentBlink()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::TransparentBlink);
}

void ZoActorEntity::Shield(const engine::Color& rimColor, float rimPower, const engine::Color& rimColor1,
                           float rimPower1)
{
    HOOK_VOID(this, rimColor, rimPower, rimColor1, rimPower1);
    MaterialParam param = LastingRequest(this, ZoMaterialType::Shield);
    param.ShieldParam = {rimColor, rimPower, rimColor1, rimPower1};
    SetMaterial(param);
}

void ZoActorEntity::StopShield()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::Shield);
}

void ZoActorEntity::BlendTex(const std::string& blendTexPath, float blendTexValue, float blendTexAlpha, float transTime,
                             float disappearTime)
{
    HOOK_VOID(this, blendTexPath, blendTexValue, blendTexAlpha, transTime, disappearTime);
    MaterialParam param = LastingRequest(this, ZoMaterialType::BlendTex);
    param.BlendTexParam.BlendTex = blendTexPath;
    param.BlendTexParam.BlendTexValue = blendTexValue;
    param.BlendTexParam.BlendTexAlpha = blendTexAlpha;
    param.BlendTexParam.TransTime = transTime;
    param.BlendTexParam.DisappearTime = disappearTime;
    // Looked up before the new request goes out, as it is the state of the earlier blend that
    // counts. Null means that there is none, and ReStart is then false.
    const auto* const last = dynamic_cast<ZoMaterialBlendTex*>(MaterialMan()->GetMaterial(ZoMaterialType::BlendTex));
    param.ReStart = last && last->IsBlendingOut(); // who thaws can freeze again
    SetMaterial(param);
}

void ZoActorEntity::StopBlendTex()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::BlendTex);
}

void ZoActorEntity::Invincible(float time)
{
    HOOK_VOID(this, time);
    SetMaterial(TimedRequest(this, ZoMaterialType::Invincible, time));
}

void ZoActorEntity::Transparent(const engine::Color& color, bool restart)
{
    HOOK_VOID(this, color, restart);
    MaterialParam param = LastingRequest(this, ZoMaterialType::Transparent);
    param.ReStart = restart;
    param.TransparentParam.color = color;
    SetMaterial(param);
}

void ZoActorEntity::StopTransparent()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::Transparent);
}

void ZoActorEntity::Highlight(float time, HIT_ELEMENT_TYPE eleType)
{
    HOOK_VOID(this, time, eleType);
    MaterialParam param = TimedRequest(this, ZoMaterialType::HighLight, time);
    // A hit with an element asks for a restart of a highlight that is still running, while one
    // with NONE does not.
    param.ReStart = eleType != HIT_ELEMENT_TYPE::NONE;
    param.HighLightParam = {eleType, HighLightIntensity};
    SetMaterial(param);
}

void ZoActorEntity::FresnelGasfield(float totalTime)
{
    HOOK_VOID(this, totalTime);
    MaterialParam param = TimedRequest(this, ZoMaterialType::FresnelGasfield, totalTime);
    param.ReStart = true;
    param.FresnelGasfieldParam = {totalTime, {0.5f, 0.5f, 0.5f, 1}, false};
    SetMaterial(param);
}

void ZoActorEntity::StopFresnelGasfield()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::FresnelGasfield);
}

void ZoActorEntity::Scan(float delayTime, float lastTime)
{
    HOOK_VOID(this, delayTime, lastTime);
    MaterialParam param = LastingRequest(this, ZoMaterialType::Scan);
    param.ReStart = true;
    // Replaces the 0 of LastingRequest with the wait and the scan together: a delay of 0.5 and a
    // scan of 2 give 2.5. The line below takes the scan time first, in the opposite order to the
    // arguments.
    param.TotalTime = delayTime + lastTime;
    param.ScanParam = {lastTime, delayTime};
    SetMaterial(param);
}

void ZoActorEntity::StopScan()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::Scan);
}

void ZoActorEntity::SetHolographicEffect(bool isFadeIn, const engine::Color& rimColor, const engine::Color& blendColor,
                                         float fadeTime)
{
    HOOK_VOID(this, isFadeIn, rimColor, blendColor, fadeTime);
    // Without an active hologram there is nothing to fade out, and a request would start one.
    if (!isFadeIn && !MaterialMan()->IsMaterialActive(ZoMaterialType::Holographic))
        return;
    MaterialParam param = LastingRequest(this, ZoMaterialType::Holographic);
    // The fade out is itself a new request of the same type, so it has to be able to replace the
    // one that is running.
    param.ReStart = true;
    param.HolographicParam = {rimColor, blendColor, isFadeIn, fadeTime};
    SetMaterial(param);
}

void ZoActorEntity::ModelRim()
{
    HOOK_VOID(this);
    MaterialParam param = LastingRequest(this, ZoMaterialType::ModelRim);
    param.ReStart = true;
    param.ContainsAttach = false;
    SetMaterial(param);
}

void ZoActorEntity::StopModelRim()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::ModelRim);
}

void ZoActorEntity::MonsterRankChange(bool isSilver, bool restart)
{
    HOOK_VOID(this, isSilver, restart);
    MaterialParam param = LastingRequest(this, ZoMaterialType::GoldSilverRank);
    param.ReStart = restart;
    // Lies on the request itself, not in a part of its own as with most other kinds.
    param.IsSilver = isSilver;
    SetMaterial(param);
}

void ZoActorEntity::Chill()
{
    HOOK_VOID(this);
    SetMaterial(LastingRequest(this, ZoMaterialType::CHILL));
}

void ZoActorEntity::StopChill()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::CHILL);
}

void ZoActorEntity::ReflectDamage()
{
    HOOK_VOID(this);
    SetMaterial(LastingRequest(this, ZoMaterialType::ReflectDamage));
}

void ZoActorEntity::StopReflectDamage()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::ReflectDamage);
}

void ZoActorEntity::Immune()
{
    HOOK_VOID(this);
    SetMaterial(LastingRequest(this, ZoMaterialType::Immune));
}

void ZoActorEntity::StopImmune()
{
    HOOK_VOID(this);
    StopMaterial(ZoMaterialType::Immune);
}
