/*
 * Binds MaterialParam and the parameter types of the single effects to script classes. For each
 * type a Describe overload lists constructors, fields and operations, and a constant at namespace
 * scope hands that overload to script::Class together with the script name. Nothing here reads
 * those constants: constructing them during static initialization is what registers the classes.
 * Within the file they are constructed from top to bottom, so MaterialParam comes before the types
 * named after its parts. Member pointers are checked by the compiler, but the strings are not, so
 * a changed string shows up only in the scripts that use the old name.
 */
#include "effects/material/materialparam.h"

#include "script/class.h"

namespace
{

// The fields fall into two groups: those that ZoMaterial itself reads, such as CanPlay, TotalTime
// and CopyTime, and one parameter block for each kind of effect. Age, which ZoMaterial::Init reads
// as well, has no entry, so scripts cannot reach it through this list.
void Describe(script::Members<MaterialParam>& c)
{
    // The template arguments pick the C++ constructor: a script can make a request for an entity
    // or an empty one and fill in the fields afterwards.
    c.Constructor<ZoEntity*>();
    c.Constructor<>();
    c.Field("MatType", &MaterialParam::MatType);
    c.Field("ReStart", &MaterialParam::ReStart);
    // ZoMaterial::Init copies this to mLasting. When it is true the remaining time is not counted
    // down, and TotalTime does not end the effect.
    c.Field("Continued", &MaterialParam::Continued);
    // Compared with the frame's deltaTime, so both use one unit. ZoMaterial::Init turns NaN into
    // 0.
    c.Field("TotalTime", &MaterialParam::TotalTime);
    // An effect whose MatObj is null switches itself off again as soon as it is enabled.
    c.Field("MatObj", &MaterialParam::MatObj);
    // With false the effect is enabled but puts no material on until ZoMaterial::Play is called.
    c.Field("CanPlay", &MaterialParam::CanPlay);
    c.Field("Entity", &MaterialParam::Entity);
    // When true, the look also reaches the renderers of attachments, and Play starts a copy on
    // each hung entity.
    c.Field("ContainsAttach", &MaterialParam::ContainsAttach);
    c.Field("IsSilver", &MaterialParam::IsSilver);
    c.Field("globalDark", &MaterialParam::globalDark);
    c.Field("FadeParam", &MaterialParam::FadeParam);
    c.Field("HighLightParam", &MaterialParam::HighLightParam);
    // The field names are shortened here: ModelDissParam and SceneDissParam, while the classes
    // below are registered as ModelDissolveParam and SceneDissolveParam.
    c.Field("ModelDissParam", &MaterialParam::ModelDissParam);
    c.Field("SceneDissParam", &MaterialParam::SceneDissParam);
    c.Field("ChangePropParam", &MaterialParam::ChangePropParam);
    c.Field("TransparentBlinkParam", &MaterialParam::TransparentBlinkParam);
    c.Field("BlendTexParam", &MaterialParam::BlendTexParam);
    c.Field("ScreenParam", &MaterialParam::ScreenParam);
    c.Field("ShieldParam", &MaterialParam::ShieldParam);
    c.Field("FresnelEffectParam", &MaterialParam::FresnelEffectParam);
    c.Field("RedCrystalShieldParam", &MaterialParam::RedCrystalShieldParam);
    c.Field("DissolveBornParam", &MaterialParam::DissolveBornParam);
    c.Field("FresnelGasfieldParam", &MaterialParam::FresnelGasfieldParam);
    c.Field("ScanParam", &MaterialParam::ScanParam);
    c.Field("HolographicParam", &MaterialParam::HolographicParam);
    c.Field("TransparentParam", &MaterialParam::TransparentParam);
    c.Field("PbsCartoonHolographicParam", &MaterialParam::PbsCartoonHolographicParam);
    c.Field("PbsCartoonHolographicFadeParam", &MaterialParam::PbsCartoonHolographicFadeParam);
    // 0 marks an entity's own look. A higher value marks a copy that came from a carrier, and it
    // becomes the carrier number under which overwritten material values are kept.
    c.Field("CopyTime", &MaterialParam::CopyTime);
    c.Operation("Reset", &MaterialParam::Reset);
    // An operation here, but a plain field of the same name in FadeParam: scripts call this one
    // and read or assign the other.
    c.Operation("CanHideEntity", &MaterialParam::CanHideEntity);
    // ZoMaterial::OnDisabled calls the same method, after the old materials are back.
    c.Operation("HideEntity", &MaterialParam::HideEntity);
    c.Operation("Clone", &MaterialParam::Clone);
}
// Describe is overloaded, and the type in script::Class selects the overload whose Members
// argument matches. That overload must be declared above this line.
const script::Class<MaterialParam> materialParam("MaterialParam", Describe);

// The bool constructor stands beside the empty one, so a script may pass the flag at once or set
// the fields later.
void Describe(script::Members<FadeParam>& c)
{
    c.Constructor<bool>();
    c.Constructor<>();
    c.Field("IsFadeIn", &FadeParam::IsFadeIn);
    c.Field("CanHideEntity", &FadeParam::CanHideEntity);
    c.Field("HideWhenEnd", &FadeParam::HideWhenEnd);
}
const script::Class<FadeParam> fadeParam("FadeParam", Describe);

// Reset is bound along with the fields, so a script can reuse one object instead of making a new
// one.
void Describe(script::Members<HighLightParam>& c)
{
    c.Constructor<>();
    c.Field("highLightType", &HighLightParam::highLightType);
    c.Field("intensity", &HighLightParam::intensity);
    c.Operation("Reset", &HighLightParam::Reset);
}
const script::Class<HighLightParam> highLightParam("HighLightParam", Describe);

// MODEL_ELEMENT_TYPE, which one constructor takes, gets its own script names in
// materialtypes.lua.cpp, so scripts can pass a named element instead of a bare number.
void Describe(script::Members<ModelDissolveParam>& c)
{
    c.Constructor<MODEL_ELEMENT_TYPE>();
    c.Constructor<>();
    c.Field("DissolveTime", &ModelDissolveParam::DissolveTime);
    c.Field("TintColor", &ModelDissolveParam::TintColor);
    c.Field("DissolveColor", &ModelDissolveParam::DissolveColor);
    c.Field("BeginRange", &ModelDissolveParam::BeginRange);
    c.Field("BlackSize", &ModelDissolveParam::BlackSize);
    c.Field("Illuminate", &ModelDissolveParam::Illuminate);
    c.Field("DissolveType", &ModelDissolveParam::DissolveType);
    c.Field("HideOnDissolveFinish", &ModelDissolveParam::HideOnDissolveFinish);
    c.Field("Revert", &ModelDissolveParam::Revert);
    c.Field("StartFactor", &ModelDissolveParam::StartFactor);
    c.Field("DownFactor", &ModelDissolveParam::DownFactor);
    c.Field("BlendColor", &ModelDissolveParam::BlendColor);
    // A script can apply a type to an object that already exists, without going through the
    // constructor that takes one.
    c.Operation("SetInfoByType", &ModelDissolveParam::SetInfoByType);
}
const script::Class<ModelDissolveParam> modelDissolveParam("ModelDissolveParam", Describe);

// The two path fields have no constructor that fills them, so a script assigns them after creating
// the object.
void Describe(script::Members<SceneDissolveParam>& c)
{
    c.Constructor<>();
    c.Field("DissolveMaterialPath", &SceneDissolveParam::DissolveMaterialPath);
    c.Field("DissolveEndTexturePath", &SceneDissolveParam::DissolveEndTexturePath);
    c.Operation("Reset", &SceneDissolveParam::Reset);
}
const script::Class<SceneDissolveParam> sceneDissolveParam("SceneDissolveParam", Describe);

void Describe(script::Members<ChangePropertyParam>& c)
{
    c.Constructor<>();
    // The script name repeats the C++ spelling "propertys"; scripts must use it in exactly this
    // form.
    c.Field("propertys", &ChangePropertyParam::propertys);
}
const script::Class<ChangePropertyParam> changePropertyParam("ChangePropertyParam", Describe);

void Describe(script::Members<TranparentBlinkParam>& c)
{
    // The three floats carry no names here, so their order is that of the C++ constructor. A
    // script that wants to be clear can use the empty constructor and set the fields by name.
    c.Constructor<float, float, float>();
    c.Constructor<>();
    c.Field("BlinkASpeed", &TranparentBlinkParam::BlinkASpeed);
    c.Field("BlinkAStart", &TranparentBlinkParam::BlinkAStart);
    c.Field("BlinkARange", &TranparentBlinkParam::BlinkARange);
}
// The class is registered as TranparentBlinkParam, without the "s", while the MaterialParam field
// is spelled TransparentBlinkParam. Scripts need each in its own spelling.
const script::Class<TranparentBlinkParam> tranparentBlinkParam("TranparentBlinkParam", Describe);

// As with ModelDissolveParam, an object can be made from a model element or empty.
void Describe(script::Members<BlendTexParam>& c)
{
    c.Constructor<MODEL_ELEMENT_TYPE>();
    c.Constructor<>();
    c.Field("BlendTex", &BlendTexParam::BlendTex);
    c.Field("BlendTexValue", &BlendTexParam::BlendTexValue);
    c.Field("BlendTexAlpha", &BlendTexParam::BlendTexAlpha);
    c.Field("TransTime", &BlendTexParam::TransTime);
    c.Field("DisappearTime", &BlendTexParam::DisappearTime);
}
const script::Class<BlendTexParam> blendTexParam("BlendTexParam", Describe);

void Describe(script::Members<ScreenDarkParam>& c)
{
    c.Constructor<>();
    c.Field("IsUseEffect", &ScreenDarkParam::IsUseEffect);
    c.Field("EffectPathName", &ScreenDarkParam::EffectPathName);
    c.Field("EffectType", &ScreenDarkParam::EffectType);
    c.Field("BiggestSize", &ScreenDarkParam::BiggestSize);
    c.Field("SmallestSize", &ScreenDarkParam::SmallestSize);
    c.Field("TimeOfChange", &ScreenDarkParam::TimeOfChange);
    c.Field("TextureColor", &ScreenDarkParam::TextureColor);
    c.Field("BiggestAlpha", &ScreenDarkParam::BiggestAlpha);
    c.Field("SmallestAlpha", &ScreenDarkParam::SmallestAlpha);
    c.Operation("Reset", &ScreenDarkParam::Reset);
    // Bound as an operation next to the field IsUseEffect, so scripts have both a call and direct
    // access.
    c.Operation("SetInUse", &ScreenDarkParam::SetInUse);
}
const script::Class<ScreenDarkParam> screenDarkParam("ScreenDarkParam", Describe);

// There are two pairs of rim color and power; the second is told apart by the suffix 1 alone.
void Describe(script::Members<ShieldParam>& c)
{
    c.Constructor<>();
    c.Field("rimColor", &ShieldParam::rimColor);
    c.Field("rimPower", &ShieldParam::rimPower);
    c.Field("rimColor1", &ShieldParam::rimColor1);
    c.Field("rimPower1", &ShieldParam::rimPower1);
}
const script::Class<ShieldParam> shieldParam("ShieldParam", Describe);

// The element constructor takes MODEL_ELEMENT_TYPE, not HIT_ELEMENT_TYPE; the two number their
// elements differently from 3 on.
void Describe(script::Members<FresnelEffectParam>& c)
{
    c.Constructor<MODEL_ELEMENT_TYPE>();
    c.Constructor<>();
    c.Field("FresnelColor", &FresnelEffectParam::FresnelColor);
    c.Field("FresnelThreshold", &FresnelEffectParam::FresnelThreshold);
    c.Field("IsFresnelVertexColor", &FresnelEffectParam::IsFresnelVertexColor);
    c.Field("IsFresnelFlicker", &FresnelEffectParam::IsFresnelFlicker);
    c.Field("FresnelFlickerFromColor", &FresnelEffectParam::FresnelFlickerFromColor);
    c.Field("FresnelFlickerToColor", &FresnelEffectParam::FresnelFlickerToColor);
    c.Field("FresnelFlickerTimeScale", &FresnelEffectParam::FresnelFlickerTimeScale);
    c.Field("CanRemoveFresnel", &FresnelEffectParam::CanRemoveFresnel);
}
const script::Class<FresnelEffectParam> fresnelEffectParam("FresnelEffectParam", Describe);

void Describe(script::Members<RedCrystalShieldParam>& c)
{
    c.Constructor<>();
    c.Field("color", &RedCrystalShieldParam::color);
    c.Field("heatTimeX", &RedCrystalShieldParam::heatTimeX);
    c.Field("heatTimeY", &RedCrystalShieldParam::heatTimeY);
    c.Field("strengthX", &RedCrystalShieldParam::strengthX);
    c.Field("strengthY", &RedCrystalShieldParam::strengthY);
}
const script::Class<RedCrystalShieldParam> redCrystalShieldParam("RedCrystalShieldParam", Describe);

void Describe(script::Members<ZoMaterialDissolveBornParam>& c)
{
    c.Constructor<>();
    c.Field("ColorA", &ZoMaterialDissolveBornParam::ColorA);
    c.Field("ColorB", &ZoMaterialDissolveBornParam::ColorB);
    c.Field("DissolveTime", &ZoMaterialDissolveBornParam::DissolveTime);
}
// The constant drops the prefix, but scripts see the full name ZoMaterialDissolveBornParam. The
// MaterialParam field is called DissolveBornParam.
const script::Class<ZoMaterialDissolveBornParam> dissolveBornParam("ZoMaterialDissolveBornParam", Describe);

void Describe(script::Members<ZoMaterialFresnelGasfieldParam>& c)
{
    c.Constructor<>();
    c.Field("LastTime", &ZoMaterialFresnelGasfieldParam::LastTime);
    c.Field("FresnelColor", &ZoMaterialFresnelGasfieldParam::FresnelColor);
    // "IsVexrtexColor" is the name scripts must use; the similar field of FresnelEffectParam is
    // IsFresnelVertexColor.
    c.Field("IsVexrtexColor", &ZoMaterialFresnelGasfieldParam::IsVexrtexColor);
}
const script::Class<ZoMaterialFresnelGasfieldParam> fresnelGasfieldParam("ZoMaterialFresnelGasfieldParam", Describe);

void Describe(script::Members<ZoMaterialScanParam>& c)
{
    c.Constructor<>();
    c.Field("LastTime", &ZoMaterialScanParam::LastTime);
    c.Field("DelayTime", &ZoMaterialScanParam::DelayTime);
}
const script::Class<ZoMaterialScanParam> scanParam("ZoMaterialScanParam", Describe);

// Has its own IsFadeIn, separate from the one in FadeParam; setting one does not touch the other.
void Describe(script::Members<ModelHolographicParam>& c)
{
    c.Constructor<>();
    c.Field("RimColor", &ModelHolographicParam::RimColor);
    c.Field("BlendColor", &ModelHolographicParam::BlendColor);
    c.Field("IsFadeIn", &ModelHolographicParam::IsFadeIn);
    c.Field("FadeTime", &ModelHolographicParam::FadeTime);
}
const script::Class<ModelHolographicParam> modelHolographicParam("ModelHolographicParam", Describe);

void Describe(script::Members<ZoMaterialTransparentParam>& c)
{
    c.Constructor<>();
    c.Field("color", &ZoMaterialTransparentParam::color);
}
const script::Class<ZoMaterialTransparentParam> transparentParam("ZoMaterialTransparentParam", Describe);

void Describe(script::Members<PBSCartoonHolographicParam>& c)
{
    c.Constructor<>();
    c.Field("showHolographic", &PBSCartoonHolographicParam::showHolographic);
    c.Field("emissionValue", &PBSCartoonHolographicParam::emissionValue);
    c.Field("holographicValue", &PBSCartoonHolographicParam::holographicValue);
    c.Field("noHolographicValue", &PBSCartoonHolographicParam::noHolographicValue);
}
// The class name starts with "PBS", the MaterialParam field with "Pbs".
const script::Class<PBSCartoonHolographicParam> pbsCartoonHolographicParam("PBSCartoonHolographicParam", Describe);

void Describe(script::Members<PBSCartoonHolographicFadeParam>& c)
{
    c.Constructor<>();
    c.Field("showFade", &PBSCartoonHolographicFadeParam::showFade);
}
// Same difference in case as above: class PBSCartoonHolographicFadeParam, field
// PbsCartoonHolographicFadeParam.
const script::Class<PBSCartoonHolographicFadeParam> pbsCartoonHolographicFadeParam("PBSCartoonHolographicFadeParam",
                                                                                   Describe);

} // namespace
