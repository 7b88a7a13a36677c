/*
 * Passes the start and the changes of a jagged lightning on to the script that mBeam keeps.
 * OnEntityLoaded carries out a start that came too early, and InitClass and OnDestroy empty mBeam
 * between uses.
 */
#include "effects/chain/zolightningeffect.h"

#include "script/hook.h"

void ZoLightningEffect::BeginLightning(const ZoLightningParam& param)
{
    HOOK_VOID(this, param);
    mBeam.Begin(Stellet(), param);
}

void ZoLightningEffect::UpdateLightning(const ZoLightningParam& param)
{
    HOOK_VOID(this, param);
    mBeam.Update(param);
}

void ZoLightningEffect::InitClass()
{
    HOOK_OVER_VOID(ZoEffect::InitClass(), this);
    ZoEffect::InitClass();
    mBeam = {};
}

void ZoLightningEffect::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEffect::OnEntityLoaded(), this);
    ZoEffect::OnEntityLoaded();
    mBeam.BeginIfAsked(Stellet());
}

void ZoLightningEffect::OnDestroy()
{
    HOOK_OVER_VOID(ZoEffect::OnDestroy(), this);
    ZoEffect::OnDestroy();
    mBeam = {};
}
