/*
 * Moves shader properties to the target values of the request while the time runs down.
 * UpdateMaterialParam turns the time left into mPower, the weight of the origin values, and
 * SetNewMatInfo applies each target with that weight to one renderer after another.
 */
#include "effects/material/kinds/zomaterialchangeproperty.h"

#include "engine/core/itemat.h"
#include "script/hook.h"

bool ZoMaterialChangeProperty::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialNoCreateBase::Init(param), this, param);
    mPercent = RateOf(param.TotalTime); // first: a building's look is on at once
    return ZoMaterialNoCreateBase::Init(param);
}

void ZoMaterialChangeProperty::StopMat()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::StopMat(), this);
    // With a rate of 0 the targets are due in full at once, so they are written here before the
    // base ends the effect.
    if (mPercent == 0) // the end of its carrier's effect may stop it before its only frame
        UpdateMaterialProperty();
    ZoMaterialNoCreateBase::StopMat();
}

ZoMaterialProperty* ZoMaterialChangeProperty::GetOriginPropertyByIndex(std::int32_t index) const
{
    HOOK(this, index);
    return engine::ItemAt(mOriginPropertys, index);
}

bool ZoMaterialChangeProperty::CanRecoverMaterial()
{
    HOOK_OVER(ZoMaterialNoCreateBase::CanRecoverMaterial(), this);
    if (!ZoMaterialNoCreateBase::CanRecoverMaterial())
        return false;
    // Without origin values there is nothing to put back, so the stored old values are dropped and
    // the recovery is refused.
    if (mOriginPropertys.empty())
        mOldMatDic.Clear();
    return !mOriginPropertys.empty();
}

void ZoMaterialChangeProperty::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialNoCreateBase::UpdateMaterialParam(deltaTime);
    // With a rate of 0.25 the weight is 0.75 when 3 seconds are left and 0.25 when 1 is left; at 0
    // the targets stand alone.
    mPower = mLeftTime * mPercent;
}

void ZoMaterialChangeProperty::UpdateMaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::UpdateMaterialProperty(), this);
    // Each pass over the renderers counts from the first origin again.
    mOriginPropertyIndex = 0;
    ZoMaterialNoCreateBase::UpdateMaterialProperty();
}

void ZoMaterialChangeProperty::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::SetNewMatInfo(info), this, info);
    const auto& targets = mParam.ChangePropParam.propertys;
    for (std::size_t i = 0; i < targets.size(); ++i)
    {
        // With three targets the first renderer takes the indices 0 to 2 and the second 3 to 5.
        // The index moves on for an empty target too, so the later ones keep their places.
        ZoMaterialProperty* origin = GetOriginPropertyByIndex(mOriginPropertyIndex++);
        if (const engine::Ref<ZoMaterialProperty> target = targets[i])
            target->ApplyToPropertyBlockTrans(info, origin, mPower);
    }
}

void ZoMaterialChangeProperty::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterialNoCreateBase::RecoverOldMatInfo(info), this, info);
    for (const engine::Ref<ZoMaterialProperty>& origin : mOriginPropertys)
        origin->ApplyToPropertyBlock(info);
}
