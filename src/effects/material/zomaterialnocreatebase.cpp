/*
 * Runs effects that write into the materials a renderer already has. An update passes each
 * recorded renderer through SetEachRendererNewProperty to SetNewMatInfo, and recovery ends in
 * RecoverOldMatInfo; derived kinds supply the values in these two.
 */
#include "effects/material/zomaterialnocreatebase.h"

#include "script/hook.h"

void ZoMaterialNoCreateBase::ResetCurMaterialsToOld()
{
    HOOK_OVER_VOID(ZoMaterial::ResetCurMaterialsToOld(), this);
    RecoverOldMaterial();
}

void ZoMaterialNoCreateBase::RecoverEachRendererOldMaterial(engine::Renderer* renderer, RenderMatInfo* info)
{
    HOOK_OVER_VOID(ZoMaterial::RecoverEachRendererOldMaterial(renderer, info), this, renderer, info);
    RecoverOldMatInfo(info);
}

void ZoMaterialNoCreateBase::UpdateMaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterial::UpdateMaterialProperty(), this);
    if (CanSetMaterialProperty())
        mOldMatDic.ForEach([&](engine::Renderer& renderer, RenderMatInfo& info)
                           { SetEachRendererNewProperty(&renderer, &info); });
}

// Both are needed: the look must have been put on, and at least one renderer must be recorded to
// write to.
bool ZoMaterialNoCreateBase::CanSetMaterialProperty() const
{
    HOOK(this);
    return mMatSeted && !mOldMatDic.IsEmpty();
}

void ZoMaterialNoCreateBase::SetEachRendererNewProperty(engine::Renderer* renderer, RenderMatInfo* info)
{
    HOOK_VOID(this, renderer, info);
    SetNewMatInfo(info);
}

// Writes nothing by itself, so a kind without an override leaves the materials as they are.
void ZoMaterialNoCreateBase::SetNewMatInfo(RenderMatInfo* info)
{
    HOOK_VOID(this, info);
}

void ZoMaterialNoCreateBase::RecoverOldMatInfo(RenderMatInfo* info)
{
    HOOK_VOID(this, info);
}
