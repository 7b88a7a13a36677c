/*
 * Turns the effect's progress into one blend factor and writes it to copies of the renderers'
 * materials, which are switched to alpha blending on the way. UpdateMaterialParam() works out
 * mPower and UpdateMaterialProperty() writes it; InitFade() asks for a first write with a time
 * step of 0. Around that, callbacks show or hide the object: the direction of the fade decides how
 * it is left when the time runs out, HideWhenEnd what enabling and disabling do.
 */
#include "effects/material/kinds/zomaterialfade.h"

#include "effects/material/zomaterialutil.h"
#include "script/hook.h"

bool ZoMaterialFade::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    if (!ZoMaterialCreateNewBase::Init(param))
        return false;
    // IsFadeIn() and HideWhenEnd are read from mParam, not from param, so both have to follow the
    // base Init.
    if (IsFadeIn())
        ShowEntity();
    HideWhenEnd = mParam.FadeParam.HideWhenEnd;
    InitFade();
    return true;
}

void ZoMaterialFade::Play()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::Play(), this);
    ZoMaterialCreateNewBase::Play();
    InitFade();
}

void ZoMaterialFade::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnResetClass(), this);
    ZoMaterialCreateNewBase::OnResetClass();
    HideWhenEnd = false;
}

bool ZoMaterialFade::IsFadeIn() const
{
    HOOK(this);
    return mParam.FadeParam.IsFadeIn;
}

bool ZoMaterialFade::IsCloneSharedMaterialAsNew() const
{
    HOOK_OVER(ZoMaterialCreateNewBase::IsCloneSharedMaterialAsNew(), this);
    // Queue, keywords and blend state are changed on these materials, so they must be copies: a
    // change to a shared one would show on other models too.
    return true;
}

void ZoMaterialFade::OnEnabled()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnEnabled(), this);
    ZoMaterialCreateNewBase::OnEnabled();
    if (HideWhenEnd)
        ShowObject(true);
}

void ZoMaterialFade::OnDisabled()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnDisabled(), this);
    ZoMaterialCreateNewBase::OnDisabled();
    if (HideWhenEnd)
        ShowObject(false);
}

void ZoMaterialFade::OnTimeBegin()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnTimeBegin(), this);
    ShowObject(true);
}

void ZoMaterialFade::OnTimeFinish()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnTimeFinish(), this);
    ShowObject(IsFadeIn());
    Enable(false);
}

void ZoMaterialFade::UpdateMaterialParam(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialParam(deltaTime), this, deltaTime);
    ZoMaterialCreateNewBase::UpdateMaterialParam(deltaTime);
    if (!Entity() && IsTimeOver()) // shorter than its first frame, and a building has no manager to end it
        OnTimeFinish();
    // Progress acts as the share still to go: at 0.25 a fade in has a power of 0.75, a fade out
    // 0.25.
    mPower = IsFadeIn() ? 1 - GetProgress() : GetProgress();
}

void ZoMaterialFade::UpdateMaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(), this);
    mNewMatDic.ForEachMaterial(
        [&](engine::Material& material)
        {
            MakeSeeThrough(material);
            ZoMaterialUtil::SetFloat(&material, ZoMaterialUtil::Property_BlendFactorID, mPower);
        });
}

void ZoMaterialFade::InitFade()
{
    HOOK_VOID(this);
    if (CanUpdate())
        UpdateMaterialProperty(0);
}

void ZoMaterialFade::MakeSeeThrough(engine::Material& material)
{
    // Opaque, cut out, faded, transparent: they keep that order, just before all else that is see-through.
    static const engine::PropertyId modeId = "_Mode";
    constexpr int CUT_OUT = 1, LAST_MODE = 3;
    // A material without the property counts as fully transparent, mode 3.
    const float stored = material.Has(modeId) ? material.Float(modeId) : LAST_MODE;
    // Checked as a float before the cast, because converting a value that does not fit an int is
    // undefined; NaN fails the test too. Outside the range the queue stays as it is, but blending
    // is still set below.
    if (stored > -1 && stored < LAST_MODE + 1)
    {
        const int mode = static_cast<int>(stored);
        // Mode 0 lands three below TRANSPARENT_QUEUE, mode 1 two below, mode 3 exactly on it.
        material.Queue(engine::Shader::TRANSPARENT_QUEUE - LAST_MODE + mode);
        // An alpha test would cut pixels away once their alpha falls below its limit, instead of
        // letting them fade.
        if (mode == CUT_OUT)
            material.Keyword(AlphaTestKeyword, false);
    }
    // At a source alpha of 0.25, a quarter of the model's colour mixes with three quarters of what
    // lies behind it.
    ZoMaterialUtil::SetInt(&material, ZoMaterialUtil::s_SrcBlend, engine::BlendFactor::SOURCE_ALPHA);
    ZoMaterialUtil::SetInt(&material, ZoMaterialUtil::s_DstBlend, engine::BlendFactor::ONE_MINUS_SOURCE_ALPHA);
    material.Keyword(AlphaBlendKeyword, true);
}
