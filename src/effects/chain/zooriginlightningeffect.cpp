/*
 * Passes the start and the frame updates of a waving strand on to the script that mBeam keeps. A
 * start that comes before loading waits for OnEntityLoaded, and InitClass and OnDestroy drop the
 * link to the strand.
 */
#include "effects/chain/zooriginlightningeffect.h"

#include "script/hook.h"

void ZoOriginLightningEffect::BeginOriginLightningChain(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    mBeam.Begin(Stellet(), param);
}

void ZoOriginLightningEffect::UpdateOriginLightningChain(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    mBeam.Update(param);
}

void ZoOriginLightningEffect::InitClass()
{
    HOOK_OVER_VOID(ZoEffect::InitClass(), this);
    ZoEffect::InitClass();
    mBeam = {};
}

void ZoOriginLightningEffect::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEffect::OnEntityLoaded(), this);
    ZoEffect::OnEntityLoaded();
    mBeam.BeginIfAsked(Stellet());
}

void ZoOriginLightningEffect::OnDestroy()
{
    HOOK_OVER_VOID(ZoEffect::OnDestroy(), this);
    ZoEffect::OnDestroy();
    mBeam = {};
}
