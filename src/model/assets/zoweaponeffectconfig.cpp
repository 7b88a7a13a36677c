/*
 * Requests an effect when the node starts, hangs a copy of it below the node and removes both copy
 * and asset at the end. The copy exists only after OnEffectLoaded has run.
 */
#include "model/assets/zoweaponeffectconfig.h"

#include "engine/core/fields.h"
#include "entity/zorenderlayerdef.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

namespace
{

const auto weaponEffectRegistered = engine::Register<ZoWeaponEffectConfig>("ZoWeaponEffectConfig");

} // namespace

void ZoWeaponEffectConfig::First()
{
    HOOK_VOID(this);
    mEffect.Request(EffectPath, {this, &ZoWeaponEffectConfig::OnEffectLoaded});
}

void ZoWeaponEffectConfig::Destroyed()
{
    HOOK_VOID(this);
    // The copy goes before the asset it was made from is released.
    ZoStelletUtil::Destroy(std::exchange(mCCObj, nullptr));
    mEffect.Release();
}

void ZoWeaponEffectConfig::Describe(engine::Fields& f)
{
    f("EffectPath", EffectPath);
}

void ZoWeaponEffectConfig::OnEffectLoaded(const std::string& path, engine::Object* asset)
{
    HOOK_VOID(this, path, asset);
    mCCObj = ZoStelletUtil::Instantiate(engine::Ref(dynamic_cast<engine::Node*>(asset)));
    // Without a copy there is no use for the asset, so it is given back at once.
    if (!mCCObj)
        return mEffect.Release();
    ZoStelletUtil::SetLayer(mCCObj, ZoRenderLayerDef::RL_EFFECT);
    mCCObj->Parent(GetNode(), false); // it grows with the weapon's owner, who may just be appearing from nothing
    engine::Transform& effect = mCCObj->GetTransform();
    // Dividing cancels the weapon's own scale: an effect of scale 2 on a weapon of scale 4 gets
    // 0.5, and 4 times 0.5 is 2 again.
    effect.SetLocal(engine::vec3(0), engine::IDENTITY, effect.LocalScale() / GetTransform().LocalScale());
}
