/*
 * Dissolves a building by lowering a factor on its renderers from 1 towards 0 as the time runs
 * out. The effect needs a dissolve material, which comes either from Init or from
 * OnLoadDissolveMaterial, and CanUpdate holds the updates back without it. When the effect is
 * disabled, the old materials can get another main texture; the first ones are kept in
 * mOrgTextures until OnResetClass or OnDestroy puts them back through GiveAllBack.
 */
#include "effects/material/kinds/zomaterialscenedissolve.h"

#include "diagnostics/zologman.h"
#include "effects/material/zomaterialutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "script/hook.h"

namespace
{

// Also false while there is no resource manager, so callers skip the load in both cases.
bool IsKnownAsset(const std::string& path)
{
    return ZoEngineRoot::ResMgr() && ZoEngineRoot::ResMgr()->HasAsset(path);
}

} // namespace

bool ZoMaterialSceneDissolve::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialNoCreateBase::Init(param), this, param);
    // A total time of zero has no rate, so mPercent then keeps the value it had.
    if (param.TotalTime != 0)
        mPercent = RateOf(param.TotalTime);
    const std::string& path = param.SceneDissParam.DissolveMaterialPath;
    // Leaves before the base class's Init, which therefore never sees a request whose material
    // does not exist.
    if (!IsKnownAsset(path))
        return false;
    mOriMaterial = engine::Cast<engine::Material>(mMaterialHold.Load(path));
    return ZoMaterialNoCreateBase::Init(param);
}

void ZoMaterialSceneDissolve::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnResetClass(), this);
    GiveAllBack();
    ZoMaterialNoCreateBase::OnResetClass();
    mPercent = 1;
}

void ZoMaterialSceneDissolve::OnDestroy()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnDestroy(), this);
    GiveAllBack();
    ZoMaterialNoCreateBase::OnDestroy();
}

void ZoMaterialSceneDissolve::OnLoadDissolveMaterial(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    mOriMaterial = engine::Cast<engine::Material>(asset);
    // Init may have run long before this point, so the material is applied from here. Without one
    // the effect is switched off instead of waiting on.
    if (mOriMaterial)
        return SetMaterial();
    ZoLogMan::LogError({"OnLoadDissolveMaterial Load Dissolve material error! ", name});
    Enable(false);
}

bool ZoMaterialSceneDissolve::CanUpdate() const
{
    HOOK_OVER(ZoMaterialNoCreateBase::CanUpdate(), this);
    return ZoMaterialNoCreateBase::CanUpdate() && mOriMaterial && mMatSeted;
}

void ZoMaterialSceneDissolve::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime);
    // The factor falls with the time left: of 4 seconds, 4 left give 1 and 1 left gives 0.25.
    mPower = mLeftTime * mPercent;
}

void ZoMaterialSceneDissolve::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    info->SetFloat(ZoMaterialUtil::Property_DissolveRandFactorID, mPower);
}

void ZoMaterialSceneDissolve::OnDisabled()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::OnDisabled(), this);
    // An empty or unknown path leaves the main textures as they are.
    if (const std::string& path = mParam.SceneDissParam.DissolveEndTexturePath; IsKnownAsset(path))
        SetTextureToOldMaterial(engine::Cast<engine::Texture>(mEndTexture.Load(path)));
    ZoMaterialNoCreateBase::OnDisabled();
}

void ZoMaterialSceneDissolve::SetTextureToOldMaterial(engine::Texture* texture)
{
    HOOK_VOID(this, texture);
    if (!texture)
        return;
    mOldMatDic.ForEachMaterial(
        [&](engine::Material& material)
        {
            // Only the first texture of a material is recorded. If the effect ends twice before a
            // reset, the second pass would otherwise store the end texture as the original and the
            // building could not get its own back.
            if (std::ranges::none_of(mOrgTextures,
                                     [&](const FirstTexture& first) { return first.material == &material; }))
                mOrgTextures.push_back({&material, material.MainTexture()});
            material.MainTexture(texture);
        });
}

void ZoMaterialSceneDissolve::ResetTextureWhenDestroy()
{
    HOOK_VOID(this);
    // The exchange empties the list before the loop, so a later call, such as OnDestroy after
    // OnResetClass, does not set the textures a second time.
    for (const auto& [material, texture] : std::exchange(mOrgTextures, {}))
        if (material)
            material->MainTexture(texture);
}

void ZoMaterialSceneDissolve::GiveAllBack()
{
    mOriMaterial = nullptr;
    mMaterialHold.Release();
    // The materials must have their first textures again before the hold on the end texture is
    // released, since until then they still show it.
    ResetTextureWhenDestroy();
    mEndTexture.Release();
}
