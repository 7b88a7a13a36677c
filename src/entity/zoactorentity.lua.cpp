/*
 * Exposes ZoActorEntity to the script layer under that same name. The file-scope object at the end
 * pairs the name with Describe, which registers the maker and the core members, then passes one
 * script::Members collector through five helpers split by subject. Each member entry ties a
 * script-side string to a member pointer, so behaviour stays in the class and this table settles
 * only what scripts can reach and how overloads, outputs and defaults look to them.
 */
#include "entity/zoactorentity.h"
#include "action/zologicactionbarman.h"
#include "effects/material/zomaterialman.h"
#include "engine/rendering/assets/material.h"
#include "engine/rendering/renderers/renderer.h"
#include "entity/animator/zoentityanimator.h"
#include "entity/components/zoentityragdoll.h"
#include "model/data/zoeyemovementsparam.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/class.h"
#include "world/collision/zoraytrace.h"

namespace
{

using Actor = ZoActorEntity;

void DescribeActions(script::Members<Actor>& c)
{
    c.Property("ActionMan", &Actor::ActionMan);
    // A bare member pointer compiles only while the method has a single overload. A second
    // PlayAction would make the address ambiguous, and the entry would then need script::pick, as
    // StopChannelAction does below.
    c.Operation("PlayAction", &Actor::PlayAction);
    c.Operation("QueueAction", &Actor::QueueAction);
    c.Operation("PlayAnimationOnLoad", &Actor::PlayAnimationOnLoad);
    c.Operation("ResetActionAnimSpeed", &Actor::ResetActionAnimSpeed);
    c.Operation("PreLoadAction", &Actor::PreLoadAction);
    c.Operation("PreLoadActionByBranch", &Actor::PreLoadActionByBranch);

    c.Operation("StopActionByNameHashCode", &Actor::StopActionByNameHashCode);
    c.Operation("StopActionByName", &Actor::StopActionByName);
    c.Operation("StopChannelActionImmediately", &Actor::StopChannelActionImmediately);
    // Both overloads share one script name, so the arguments decide: a layer alone means the
    // first, a layer and a bool the second. pick spells out the parameter list because the address
    // of an overloaded method is ambiguous without it.
    c.Operation("StopChannelAction", script::pick<ZoACTIONLAYER>(&Actor::StopChannelAction));
    c.Operation("StopChannelAction", script::pick<ZoACTIONLAYER, bool>(&Actor::StopChannelAction));
    c.Operation("StopAllChannelAction", &Actor::StopAllChannelAction);
    c.Operation("StopChannelExceptDeath", &Actor::StopChannelExceptDeath);

    c.Operation("IsActionPlaying", &Actor::IsActionPlaying);
    c.Operation("HasAction", &Actor::HasAction);
    c.Operation("GetMoveLeftTime", &Actor::GetMoveLeftTime);
    c.Operation("GetActionLiftTime", &Actor::GetActionLiftTime);
    // Out marks, by position, a parameter that the method fills in for the caller. The number
    // depends on the C++ signature, so inserting or moving a parameter there means changing it
    // here too.
    c.Operation("GetActionInfo", &Actor::GetActionInfo, script::Out<1>());
    c.Operation("GetActiveActionInfo", &Actor::GetActiveActionInfo);

    c.Operation("PreLoadAtt", &Actor::PreLoadAtt);
    c.Operation("PlayAttackActionByName", &Actor::PlayAttackActionByName);
    c.Operation("RemoveAttackAction", &Actor::RemoveAttackAction);
}

void DescribeAnimation(script::Members<Actor>& c)
{
    c.Property("AnimatorComp", &Actor::AnimatorComp);
    c.Operation("Pause", &Actor::Pause);
    c.Operation("GetModelAnimatorCullingMode", &Actor::GetModelAnimatorCullingMode);
    c.Operation("SetModelAnimatorCullingMode", &Actor::SetModelAnimatorCullingMode);
    // Default arguments are not part of a member pointer's type, so a default in the C++
    // declaration cannot carry over. The trailing 0 is stated here to let scripts leave out the
    // last argument.
    c.Operation("PlayAnimation", &Actor::PlayAnimation, script::Default(0));
    c.Operation("StopAnimation", &Actor::StopAnimation);
    c.Operation("GetAnimInfo", &Actor::GetAnimInfo, script::Out<1>());

    // Getter and setter are overloads of one name, and the two parameters of Property each select
    // the one that fits. Entries with a single accessor, such as AnimatorComp, hand over no
    // setter.
    c.Property("EnableVellux", &Actor::EnableVellux, &Actor::EnableVellux);
    c.Operation("PlayVelluxAnimation", &Actor::PlayVelluxAnimation);
    c.Operation("StopVelluxAnimation", &Actor::StopVelluxAnimation);

    c.Property("RagdollComp", &Actor::RagdollComp);
    c.Operation("ShowRagDollEffect", &Actor::ShowRagDollEffect);
    c.Operation("SetMess", &Actor::SetMess);
    c.Operation("SetDrag", &Actor::SetDrag);
}

void DescribeOutfit(script::Members<Actor>& c)
{
    c.Operation("IsResLoaded", &Actor::IsResLoaded);
    c.Operation("HasDefaultSkinInModel", &Actor::HasDefaultSkinInModel);
    c.Operation("GetSkinSet", &Actor::GetSkinSet);
    c.Operation("SetSkinSet", &Actor::SetSkinSet);
    c.Operation("SetModelSkin", &Actor::SetModelSkin);
    c.Operation("GetCurModelSkin", &Actor::GetCurModelSkin);
    c.Operation("RemoveSkin", &Actor::RemoveSkin);
    c.Operation("FashionDyeing", &Actor::FashionDyeing);
    c.Operation("GetSkinInstanceMaterials", &Actor::GetSkinInstanceMaterials);

    c.Operation("SetDefaultAttacher", &Actor::SetDefaultAttacher);
    c.Operation("RemoveDefaultAttacher", &Actor::RemoveDefaultAttacher);
    c.Operation("EquipAttacher", &Actor::EquipAttacher);
    c.Operation("AddEntityAttacher", &Actor::AddEntityAttacher);
    c.Operation("ChangeAttacherHangPoint", &Actor::ChangeAttacherHangPoint);
    c.Operation("GetModelAttacher", &Actor::GetModelAttacher);
    c.Operation("GetModelAttacherEntity", &Actor::GetModelAttacherEntity);
    c.Operation("RemoveAttacher", &Actor::RemoveAttacher);
    // Scripts find a method by this exact string, so the spelling is part of the script interface,
    // as it is for SetEyeMoventsWeight. Renaming the C++ method is harmless to scripts only if the
    // string stays.
    c.Operation("DettachEntityHanger", &Actor::DettachEntityHanger);
}

void DescribeBody(script::Members<Actor>& c)
{
    using script::pick, script::Out;
    c.Operation("GetModelTransform", pick<BONE_DEFINE_ID>(&Actor::GetModelTransform));
    // The types given to pick must match the declaration exactly, const and reference included; a
    // plain std::string would select no overload and fail to compile.
    c.Operation("GetModelTransform", pick<const std::string&, const std::string&, bool>(&Actor::GetModelTransform));
    c.Operation("GetModelTransformPositionFloat3", &Actor::GetModelTransformPositionFloat3, Out<2, 3, 4>());
    c.Operation("GetNearestBJHangPoint", &Actor::GetNearestBJHangPoint);
    c.Operation("GetNearestBJHangPointPositionFloat3", &Actor::GetNearestBJHangPointPositionFloat3, Out<2, 3, 4>());
    c.Operation("AddSwingBone", &Actor::AddSwingBone);
    c.Operation("RemoveSwingBone", &Actor::RemoveSwingBone);

    c.Operation("GetEntityRender", &Actor::GetEntityRender);
    c.Operation("SetUpdateWhenOffscreen", &Actor::SetUpdateWhenOffscreen);
    c.Operation("EnableCustomLightDir", &Actor::EnableCustomLightDir);
    c.Operation("DisableCustomLightDir", &Actor::DisableCustomLightDir);
    c.Operation("DoCastShadow", &Actor::DoCastShadow);
    c.Property("HasOutline", &Actor::HasOutline, &Actor::HasOutline);
    c.Operation("UpdateOutline", &Actor::UpdateOutline);
    c.Property("HasBlockOutline", &Actor::HasBlockOutline, &Actor::HasBlockOutline);
    c.Operation("UpdateBlockOutline", &Actor::UpdateBlockOutline);

    c.Operation("OpenEyeMovementControl", &Actor::OpenEyeMovementControl);
    c.Operation("OpenEyeMovementsCamControl", &Actor::OpenEyeMovementsCamControl);
    c.Operation("EnableEyeMovementsComponent", &Actor::EnableEyeMovementsComponent);
    c.Operation("SetEyeMoventsWeight", &Actor::SetEyeMoventsWeight);
    c.Operation("GetEyeMovementsCenter", &Actor::GetEyeMovementsCenter);
    c.Operation("SetEyeMovementsCenter", &Actor::SetEyeMovementsCenter);
    c.Operation("SetEyeMovementsParam", &Actor::SetEyeMovementsParam);
    c.Operation("ResetEyeMovementsParam", &Actor::ResetEyeMovementsParam);
}

// Most effects here have a start entry and a Stop entry, for example Chill and StopChill.
// ChangeToGray, ModelDark, SelfShadow, Fade, NoMaterialFade, Invincible, Highlight,
// SetHolographicEffect and MonsterRankChange have no Stop entry of their own.
void DescribeMaterialEffects(script::Members<Actor>& c)
{
    c.Property("MaterialMan", &Actor::MaterialMan);
    c.Operation("StopAllMaterialChanges", &Actor::StopAllMaterialChanges);
    c.Operation("FresnelEffect", &Actor::FresnelEffect);
    c.Operation("StopFresnelEffect", &Actor::StopFresnelEffect);
    c.Operation("RedCrystalShield", &Actor::RedCrystalShield);
    c.Operation("StopRedCrystalShield", &Actor::StopRedCrystalShield);
    c.Operation("DissolveBorn", &Actor::DissolveBorn);
    c.Operation("StopDissolveBorn", &Actor::StopDissolveBorn);
    c.Operation("ChangeToGray", &Actor::ChangeToGray);
    c.Operation("ModelDark", &Actor::ModelDark);
    c.Operation("SelfShadow", &Actor::SelfShadow);
    c.Operation("Fade", &Actor::Fade);
    c.Operation("NoMaterialFade", &Actor::NoMaterialFade);
    c.Operation("ModelDissolve", &Actor::ModelDissolve);
    c.Operation("StopModelDissolve", &Actor::StopModelDissolve);
    c.Operation("TransparentBlink", &Actor::TransparentBlink);
    c.Operation("StopTransparentBlink", &Actor::StopTransparentBlink);
    c.Operation("Shield", &Actor::Shield);
    c.Operation("StopShield", &Actor::StopShield);
    c.Operation("BlendTex", &Actor::BlendTex);
    c.Operation("StopBlendTex", &Actor::StopBlendTex);
    c.Operation("Invincible", &Actor::Invincible);
    c.Operation("Transparent", &Actor::Transparent);
    c.Operation("StopTransparent", &Actor::StopTransparent);
    c.Operation("Highlight", &Actor::Highlight);
    c.Operation("FresnelGasfield", &Actor::FresnelGasfield);
    c.Operation("StopFresnelGasfield", &Actor::StopFresnelGasfield);
    c.Operation("Scan", &Actor::Scan);
    c.Operation("StopScan", &Actor::StopScan);
    c.Operation("SetHolographicEffect", &Actor::SetHolographicEffect);
    c.Operation("ModelRim", &Actor::ModelRim);
    c.Operation("StopModelRim", &Actor::StopModelRim);
    c.Operation("MonsterRankChange", &Actor::MonsterRankChange);
    c.Operation("Chill", &Actor::Chill);
    c.Operation("StopChill", &Actor::StopChill);
    c.Operation("ReflectDamage", &Actor::ReflectDamage);
    c.Operation("StopReflectDamage", &Actor::StopReflectDamage);
    c.Operation("Immune", &Actor::Immune);
    c.Operation("StopImmune", &Actor::StopImmune);
}

void Describe(script::Members<Actor>& c)
{
    // Actors created by scripts take the same route as those made in C++, so InitClass runs for
    // them too. An actor built by its constructor alone would keep the GUID 0.
    c.Maker(&MakeComponent<Actor>);
    c.Property("Model", &Actor::Model);
    c.Property("ModelScale", &Actor::ModelScale);
    c.Operation("LoadModel", &Actor::LoadModel);
    c.Operation("LoadResourceInEditor", &Actor::LoadResourceInEditor);
    c.Operation("GetMotionAilityFlags", &Actor::GetMotionAilityFlags);
    // Field binds the data member itself, so script access runs no accessor. HasOutline, by
    // contrast, goes through a getter and a setter.
    c.Field("HasShadow", &Actor::HasShadow);
    c.Property("SqrDistForShadow", &Actor::SqrDistForShadow);
    c.Field("HighLightIntensity", &Actor::HighLightIntensity);
    c.Operation("SetElementEffectInfo", &Actor::SetElementEffectInfo);
    c.Operation("GetAABBInWorld", &Actor::GetAABBInWorld);
    c.Operation("IntersectRay", &Actor::IntersectRay, script::Out<2>());
    // The helpers add to the collector they receive by reference, so their members all land in
    // this one class. A new helper has no effect until it is called from here.
    DescribeAnimation(c);
    DescribeActions(c);
    DescribeOutfit(c);
    DescribeBody(c);
    DescribeMaterialEffects(c);
}
// No code refers to this object by name; constructing it during static initialization is what
// offers the class. Its order against static objects in other source files is unspecified, so code
// running that early must not count on the class being there.
const script::Class<Actor> offeredActor("ZoActorEntity", Describe);

} // namespace
