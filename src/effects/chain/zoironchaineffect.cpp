/*
 * Passes the start and the frame updates of an iron chain on to the chain script that mBeam keeps.
 * A start asked for before loading is made up for in OnEntityLoaded, and InitClass and OnDestroy
 * empty mBeam so that no former chain is reached.
 */
#include "effects/chain/zoironchaineffect.h"

#include "script/hook.h"

void ZoIronChainEffect::BeginIronChain(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    mBeam.Begin(Stellet(), param);
}

void ZoIronChainEffect::UpdateIronChain(const ZoChainParam& param)
{
    HOOK_VOID(this, param);
    mBeam.Update(param);
}

void ZoIronChainEffect::InitClass()
{
    HOOK_OVER_VOID(ZoEffect::InitClass(), this);
    ZoEffect::InitClass();
    mBeam = {};
}

void ZoIronChainEffect::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoEffect::OnEntityLoaded(), this);
    ZoEffect::OnEntityLoaded();
    mBeam.BeginIfAsked(Stellet());
}

void ZoIronChainEffect::Reset(engine::Transform* parent)
{
    HOOK_OVER_VOID(ZoEffect::Reset(parent), this, parent);
    ZoEffect::Reset(parent);
    // There may be no script yet, as before a start.
    if (ZoIronChain* chain = mBeam.Script())
        chain->Reset();
}

void ZoIronChainEffect::OnDestroy()
{
    HOOK_OVER_VOID(ZoEffect::OnDestroy(), this);
    ZoEffect::OnDestroy();
    mBeam = {};
}
