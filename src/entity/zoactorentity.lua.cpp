#include "entity/zoactorentity.h"
#include "effects/material/zomaterialman.h"
#include "script/class.h"
#include "world/collision/zoraytrace.h"

namespace
{

using Actor = ZoActorEntity;

void Describe(script::Members<Actor>& c)
{
    c.Maker(&MakeComponent<Actor>);
    c.Operation("GetMotionAilityFlags", &Actor::GetMotionAilityFlags);
    c.Field("HasShadow", &Actor::HasShadow);
    c.Property("SqrDistForShadow", &Actor::SqrDistForShadow);
    c.Field("HighLightIntensity", &Actor::HighLightIntensity);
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
    c.Operation("GetAABBInWorld", &Actor::GetAABBInWorld);
    c.Operation("IntersectRay", &Actor::IntersectRay, script::Out<2>());
}
const script::Class<Actor> offeredActor("ZoActorEntity", Describe);

} // namespace
