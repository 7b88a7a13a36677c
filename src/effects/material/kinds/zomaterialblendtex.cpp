/*
 * Blends a texture over the model by a clock, mCurTime, that runs up while the effect lasts and
 * down after a stop. UpdateMaterialProperty moves the clock and writes the resulting share into
 * the new material, and switches the effect off when the clock has run out. A dissolve that runs
 * on this effect delays that end: StopMat only notes the stop, and HandleStop takes it up again
 * afterwards.
 */
#include "effects/material/kinds/zomaterialblendtex.h"

#include "diagnostics/zologman.h"
#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

ZoMaterialBlendTex::ZoMaterialBlendTex()
    : ZoMaterialMultiDissolveBase(ZoMaterialType::BlendTex,
                                  "Assets&Resources&shader&Model&Hidden&Model_BlendTex.shader")
{
}

bool ZoMaterialBlendTex::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialMultiDissolveBase::Init(param), this, param);
    // InitMaterial and InitaterialProperty read mBlend, so it is filled before the base Init runs.
    mBlend = param.BlendTexParam;
    mShowTotalTime = mBlend.TransTime;
    // An effect that already has an age starts partway through its blend.
    mCurTime = param.Age;
    mIsForward = true;
    return ZoMaterialMultiDissolveBase::Init(param);
}

void ZoMaterialBlendTex::StopMat()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::StopMat(), this);
    if (!CanPlay) // under a higher effect it ends at once, without blending out
        return ZoMaterialMultiDissolveBase::StopMat();
    if (mIsDissolve)
    {
        // The dissolve still needs this material, so the stop is only noted, unless the time of
        // the effect is over too.
        mStopsAfterDissolve = true;
        if (IsTimeOver())
            ZoMaterialMultiDissolveBase::StopMat();
        return;
    }
    // Both values become DisappearTime, so the share starts full and falls: with 2 seconds, 1.5
    // are left after half a second, which is 0.75.
    if (std::exchange(mIsForward, false)) // a second stop does not begin anew
        mShowTotalTime = mCurTime = mBlend.DisappearTime;
    StopAttachMat();
}

bool ZoMaterialBlendTex::HandleStop(ZoMaterialType type)
{
    HOOK_OVER(ZoMaterialMultiDissolveBase::HandleStop(type), this, type);
    const bool hasEnded = ZoMaterialMultiDissolveBase::HandleStop(type);
    // The note is cleared before StopMat runs, because StopMat sets it again if a dissolve is
    // still running.
    if (hasEnded && std::exchange(mStopsAfterDissolve, false))
        StopMat();
    return hasEnded;
}

void ZoMaterialBlendTex::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::OnResetClass(), this);
    ZoMaterialMultiDissolveBase::OnResetClass();
    mBlend = {};
    mShowTotalTime = mCurTime = 0;
    // StopMat starts the blend out only from the forward state, so the next use must begin with
    // it. A noted stop must not reach that use either.
    mIsForward = true;
    mStopsAfterDissolve = false;
}

void ZoMaterialBlendTex::OnDestroy()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::OnDestroy(), this);
    ZoMaterialMultiDissolveBase::OnDestroy();
    ReleaseNewMaterialTextures();
}

void ZoMaterialBlendTex::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::InitMaterial(), this);
    ZoMaterialMultiDissolveBase::InitMaterial();
    ZoMaterialUtil::SetFloat(mOriMaterial, BLEND_TEX_VALUE, mBlend.BlendTexValue);
    ZoMaterialUtil::SetFloat(mOriMaterial, BLEND_TEX_ALPHA, mBlend.BlendTexAlpha);
    // The texture stays unseen until the first update writes a share.
    ZoMaterialUtil::SetFloat(mOriMaterial, ZoMaterialUtil::Property_ProcessID, 0);
}

void ZoMaterialBlendTex::InitaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::InitaterialProperty(), this);
    ZoMaterialMultiDissolveBase::InitaterialProperty();
    // The textures are put into the material by the callbacks, and until the blend texture is held
    // the update writes 0.
    RequestTexture(mBlendTexture, mBlend.BlendTex, {this, &ZoMaterialBlendTex::OnLoadTexture});
    RequestTexture(mRampTexture, TOON_RAMP, {this, &ZoMaterialBlendTex::OnLoadRampTexture});
}

void ZoMaterialBlendTex::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    ZoMaterialMultiDissolveBase::UpdateMaterialProperty(deltaTime);
    mCurTime += mIsForward ? deltaTime : -deltaTime;
    const bool hasBlendedOut = !mIsForward && mCurTime <= 0;
    // With a dissolve running, the share stays at 0 and the effect remains enabled.
    if (hasBlendedOut && !mIsDissolve) // else it ends with the dissolve
        Enable(false);
    else // without its texture it would be white
        SetBlendTexMaterialPower(hasBlendedOut || !mBlendTexture.IsHeld() ? 0 : ShareOf(mCurTime, mShowTotalTime));
}

void ZoMaterialBlendTex::RecoverOldMaterial()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::RecoverOldMaterial(), this);
    // The zero has to be in the old values before the base recovers the material with them.
    mOldMatDic.SetFloat(ZoMaterialUtil::Property_ProcessID, 0);
    ZoMaterialMultiDissolveBase::RecoverOldMaterial();
}

void ZoMaterialBlendTex::ReleaseNewMaterialTextures()
{
    HOOK_OVER_VOID(ZoMaterialMultiDissolveBase::ReleaseNewMaterialTextures(), this);
    ZoMaterialMultiDissolveBase::ReleaseNewMaterialTextures();
    mBlendTexture.Release();
    mRampTexture.Release();
}

void ZoMaterialBlendTex::OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    PutTexture(ZoMaterialUtil::Property_BlendTexID, asset, {"Load Blend Texture error! ", name});
}

void ZoMaterialBlendTex::OnLoadRampTexture(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    PutTexture(ZoMaterialUtil::Property_RampTexID, asset, {"Load Ramp Texture error! ", name});
}

void ZoMaterialBlendTex::PutTexture(engine::PropertyId id, engine::Object* asset, const LogText& error)
{
    // The cast gives null for a missing asset as well as for one that is not a texture; both are
    // logged and switch the whole effect off, even if only the ramp failed.
    if (auto* texture = dynamic_cast<engine::Texture*>(asset))
        return mNewMatDic.SetTexture(id, texture);
    ZoLogMan::LogError(error);
    Enable(false);
}

void ZoMaterialBlendTex::SetBlendTexMaterialPower(float process)
{
    HOOK_VOID(this, process);
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_ProcessID, process);
}
