/*
 * Gives an updater steps that depend on the edition: the base does nothing, while the Kalmire one
 * calls an empty movie step at the start logo and frees its render texture on release.
 */
#include "update/zoupdateregion.h"

#include "engine/rendering/assets/rendertexture.h"
#include "foundation/nodes/zostelletutil.h"
#include "script/hook.h"

void ZoUpdateRegionBase::PrepareResourceOnStartLogo()
{
    HOOK_VOID(this);
}

void ZoUpdateRegionBase::OnRelease()
{
    HOOK_VOID(this);
}

ZoUpdateRegionKalmire::ZoUpdateRegionKalmire() = default;
ZoUpdateRegionKalmire::~ZoUpdateRegionKalmire() = default;

void ZoUpdateRegionKalmire::PrepareResourceOnStartLogo()
{
    HOOK_OVER_VOID(ZoUpdateRegionBase::PrepareResourceOnStartLogo(), this);
    PrepareMovieInIphone();
}

void ZoUpdateRegionKalmire::OnRelease()
{
    HOOK_OVER_VOID(ZoUpdateRegionBase::OnRelease(), this);
    if (!mRenderTexture)
        return;
    // The texture is released before it is destroyed. The reference is cleared last, so a second
    // OnRelease returns at the test above.
    mRenderTexture->Release();
    ZoStelletUtil::Destroy(mRenderTexture);
    mRenderTexture = nullptr;
}

void ZoUpdateRegionKalmire::PrepareMovieInIphone()
{
    HOOK_VOID(this);
}

engine::RenderTexture* ZoUpdateRegionKalmire::GetRenderTexture() const
{
    HOOK(this);
    return mRenderTexture;
}
