/*
 * Moves a dissolve factor over the model's materials in step with the elapsed time, forwards or,
 * with Revert, backwards. Init() takes the request's flags, InitMaterial() writes the look, and
 * InitaterialProperty() requests the pattern texture; until that is held, the factor waits at its
 * start. Each update goes through ShowProgress() to SetMaterialPower(), and disabling ends in
 * FinishDissolve(), which settles whether the model is shown. Derived kinds share all this, but
 * IsDissolveRequest() keeps the dissolve values out of their materials while they run a request of
 * another type.
 */
#include "effects/material/kinds/zomaterialmodeldissolve.h"

#include "effects/material/zomaterialutil.h"
#include "engine/core/console.h"
#include "script/hook.h"

ZoMaterialModelDissolve::ZoMaterialModelDissolve()
    : ZoMaterialModelDissolve(ZoMaterialType::ModelDissolve,
                              "Assets&Resources&shader&Model&Hidden&Model_Dissolve.shader")
{
}

bool ZoMaterialModelDissolve::Init(const MaterialParam& param)
{
    HOOK_OVER(ZoMaterialCreateNewBase::Init(param), this, param);
    // Comes first, so that the flags and the entity's mark belong to this request before the base
    // starts on it. That is why it gets param and does not look at mParam.
    InitDissolve(param);
    return ZoMaterialCreateNewBase::Init(param);
}

void ZoMaterialModelDissolve::OnResetClass()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnResetClass(), this);
    // Tested before the base reset, as the request type and the entity are still needed here.
    if (IsDissolveRequest() && Entity()) // cut short, it was never disabled
        Entity()->IsDissolving = false;
    ZoMaterialCreateNewBase::OnResetClass();
    HideOnDissolveFinish = Revert = false;
    mDissolveTime = 0;
}

void ZoMaterialModelDissolve::InitMaterial()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitMaterial(), this);
    InitOriMaterial();
    InitCurMaterial();
}

void ZoMaterialModelDissolve::InitaterialProperty()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::InitaterialProperty(), this);
    RequestTexture(mDissolveTexture, ModelDissolveParam::DissolveTexture,
                   {this, &ZoMaterialModelDissolve::OnLoadTexture});
}

void ZoMaterialModelDissolve::ReleaseNewMaterialTextures()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::ReleaseNewMaterialTextures(), this);
    mDissolveTexture.Release();
}

void ZoMaterialModelDissolve::UpdateMaterialProperty(float deltaTime)
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime), this, deltaTime);
    ZoMaterialCreateNewBase::UpdateMaterialProperty(deltaTime);
    ShowProgress();
}

void ZoMaterialModelDissolve::ShowProgress()
{
    // With 3 in total and 2 left, 1 has passed, and that is measured against mDissolveTime.
    // Without the pattern an amount of 0 is written: a normal dissolve stays whole, a reverted one
    // stays dissolved.
    if (IsDissolveRequest()) // it begins once its pattern is there
        SetMaterialPower(mDissolveTexture.IsHeld() ? ShareOf(mTotalTime - mLeftTime, mDissolveTime) : 0);
}

void ZoMaterialModelDissolve::OnTimeBegin()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnTimeBegin(), this);
    if (Revert) // an earlier dissolve may have hidden it
        ShowObject(true);
}

void ZoMaterialModelDissolve::OnDisabled()
{
    HOOK_OVER_VOID(ZoMaterialCreateNewBase::OnDisabled(), this);
    // Has to run before the base takes the materials back, or a dissolved model would show whole
    // for a moment before it is hidden.
    FinishDissolve();
    ZoMaterialCreateNewBase::OnDisabled();
}

void ZoMaterialModelDissolve::FinishDissolve()
{
    if (Entity())
        Entity()->IsDissolving = false;
    // Hiding wins over Revert when both are set.
    if (HideOnDissolveFinish)
        ShowObject(false);
    else if (Revert && mLeftTime == mTotalTime) // what comes back is shown, also without a single frame
        ShowObject(true);
}

void ZoMaterialModelDissolve::SetMaterialParam(engine::Material* material)
{
    HOOK_VOID(this, material);
    // A derived kind passes through here for its own look too, and then has no dissolve values to
    // write.
    if (!IsDissolveRequest())
        return;
    const ModelDissolveParam& dissolve = mParam.ModelDissParam;
    // May come before the texture has loaded; OnLoadTexture() hands it to the materials later.
    ZoMaterialUtil::SetTexture(material, DISSOLVE_IMAGE, mDissolveTexture.Get<engine::Texture2D>());
    ZoMaterialUtil::SetColor(material, DISSOLVE_COLOR, dissolve.DissolveColor);
    ZoMaterialUtil::SetColor(material, DISSOLVE_BACK_COLOR, dissolve.TintColor);
    // The names cross here: StartFactor goes to the property "_DissolveRandFactor", while
    // "_StartFactor" gets BeginRange.
    ZoMaterialUtil::SetFloat(material, DISSOLVE_RAND_FACTOR, dissolve.StartFactor);
    ZoMaterialUtil::SetFloat(material, DISSOLVE_DOWN_FACTOR, dissolve.DownFactor);
    ZoMaterialUtil::SetFloat(material, DISSOLVE_START_RANGE, dissolve.BeginRange);
    ZoMaterialUtil::SetFloat(material, DISSOLVE_BLACK_SIZE, dissolve.BlackSize);
    ZoMaterialUtil::SetFloat(material, ILLUMINATE, dissolve.Illuminate);
    ZoMaterialUtil::SetColor(material, DISSOLVE_BLENDCOLOR, dissolve.BlendColor);
    SetKeyWord(material, dissolve.DissolveType);
}

void ZoMaterialModelDissolve::InitDissolve(const MaterialParam& param)
{
    HOOK_VOID(this, param);
    const bool isDissolve = param.MatType == ZoMaterialType::ModelDissolve;
    // Other request types clear the mark, so going back from a dissolve does not leave it set.
    if (param.Entity)
        param.Entity->IsDissolving = isDissolve;
    HideOnDissolveFinish = isDissolve && param.ModelDissParam.HideOnDissolveFinish;
    Revert = isDissolve && param.ModelDissParam.Revert;
    mDissolveTime = param.ModelDissParam.DissolveTime;
}

void ZoMaterialModelDissolve::InitOriMaterial()
{
    HOOK_VOID(this);
    SetMaterialParam(mOriMaterial);
}

void ZoMaterialModelDissolve::InitCurMaterial()
{
    HOOK_VOID(this);
    // Copies that exist already do not follow a change to mOriMaterial, which matters when a
    // request is swapped while the effect runs.
    mNewMatDic.ForEachMaterial([&](engine::Material& material) { SetMaterialParam(&material); });
}

void ZoMaterialModelDissolve::SetKeyWord(engine::Material* material, DISSOLVE_TYPE pattern)
{
    HOOK_VOID(material, pattern);
    if (!material)
        return engine::Console::Error("材质为空!");
    // All three are written each time, so at most one is on and a change of pattern leaves none of
    // the others behind.
    material->Keyword("RANDOM", pattern == DISSOLVE_TYPE::RANDOM);
    material->Keyword("TOP_2_BOTTOM", pattern == DISSOLVE_TYPE::TOP_2_BOTTOM);
    material->Keyword("BOTTOM_2_TOP", pattern == DISSOLVE_TYPE::BOTTOM_2_TOP);
}

void ZoMaterialModelDissolve::OnLoadTexture(const std::string& name, const engine::Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    SetNewMaterialTexture(ZoMaterialUtil::Property_ChannelTexID, engine::Cast<engine::Texture2D>(asset));
}

void ZoMaterialModelDissolve::SetMaterialPower(float amount)
{
    HOOK_VOID(this, amount);
    // The elapsed time can outrun mDissolveTime when the effect lasts longer. After the clamp, an
    // amount of 0.25 is written as 0.25, or as 0.75 with Revert.
    amount = std::clamp(amount, 0.0f, 1.0f);
    mNewMatDic.SetFloat(ZoMaterialUtil::Property_DissolveRandFactorID, Revert ? 1 - amount : amount);
}
