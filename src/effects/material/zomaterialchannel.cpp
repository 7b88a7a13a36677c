/*
 * Runs at most one effect at a time and hands each one that it drops back to its pool. PlayMat
 * puts the new effect in mActiveMat before Init, and Update drops it once it is switched off or
 * its time is over. Replace is the one place where mActiveMat changes.
 */
#include "effects/material/zomaterialchannel.h"

#include "effects/material/zomaterialman.h"
#include "entity/zodraxhelperutil.h"
#include "script/hook.h"

bool ZoMaterialChannel::IsMatPlaying() const
{
    HOOK(this);
    return mActiveMat && mActiveMat->Enable();
}

bool ZoMaterialChannel::PlayMat(const engine::Ref<ZoMaterial>& mat, const MaterialParam& param)
{
    HOOK(this, mat, param);
    if (!mat)
        return false;
    if (IsMatPlaying() && !param.ReStart)
    {
        ZoDraxHelperUtil::ReleaseMaterialClass(mat);
        return true;
    }
    Replace(mat);
    if (mat->Init(param))
        mParent->OnMaterialChanged();
    return true;
}

void ZoMaterialChannel::StopMat()
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoMaterial> mat = mActiveMat)
        mat->StopMat();
}

void ZoMaterialChannel::ResetMat()
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoMaterial> mat = mActiveMat; IsMatPlaying())
        mat->ResetMaterial();
}

void ZoMaterialChannel::Update(float deltatime)
{
    HOOK_VOID(this, deltatime);
    // The local reference keeps the effect alive while its own callbacks may replace it.
    const engine::Ref<ZoMaterial> mat = mActiveMat;
    if (!mat)
        return;
    mat->Update(deltatime);
    if (mActiveMat != mat || (mat->Enable() && !mat->IsTimeOver()))
        return;
    mat->StopMat();
    if (mActiveMat != mat) // a callback has started the next one
        return;
    Replace(nullptr);
    mParent->OnMaterialChanged();
}

void ZoMaterialChannel::OnResetClass()
{
    HOOK_VOID(this);
    Replace(nullptr);
}

void ZoMaterialChannel::Replace(ZoMaterial* next)
{
    // mActiveMat changes first, so a callback during the clean-up finds the next effect and not
    // the one being dropped.
    const engine::Ref<ZoMaterial> old = std::exchange(mActiveMat, next);
    if (!old)
        return;
    mParent->Forget(old);
    ZoDraxHelperUtil::ReleaseMaterialClass(old);
    if (!old->IsGivenBack()) // the editor keeps none
        old->OnDestroy();
}
