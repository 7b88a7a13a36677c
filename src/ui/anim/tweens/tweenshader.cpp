/*
 * Writes a list of named shader numbers for each factor of a tween, to a renderer's material, a
 * shader texture or both. The ends in the list are read afresh at every update, so a change
 * through UpdateShaderParam shows from the next one on.
 */
#include "ui/anim/tweens/tweenshader.h"

#include "script/hook.h"

namespace
{

const auto shaderTweenType = engine::Register<TweenShader>("TweenShader").Base<engine::UITweener>();
// The number must equal the enumerator's value. A further enumerator needs an entry here and its
// own handling in SetParam, which skips whatever is not Float.
const bool shaderParamsAreNamed = engine::Enumeration::Enter<TweenShader::ShaderParam>({{"Float", 0}});

} // namespace

void TweenShader::value(float factor)
{
    HOOK_VOID(this, factor);
    mfactor = factor;
    for (const ParamData& param : ShaderParamLst)
        SetParam(factor, param);
}

void TweenShader::SetParam(float factor, const ParamData& param)
{
    HOOK_VOID(this, factor, param);
    if (param.paramType != ShaderParam::Float)
        return;
    // The factor is not limited here: a begin of 0 and an end of 10 give 11 at a factor of 1.1.
    const float number = glm::mix(param.begin, param.end, factor);
    if (engine::Material* material = MeshRender ? MeshRender->Material() : nullptr)
        material->Float(param.paramName, number);
    if (ShaderTexture)
        ShaderTexture->SetParam(param.paramName, number);
}

void TweenShader::UpdateShaderParam(int paramIndex, float begin, float end)
{
    HOOK_VOID(this, paramIndex, begin, end);
    // std::ssize is signed, so the comparison with an int holds for an empty list too, which turns
    // away every index. A list of two takes 0 and 1.
    if (paramIndex < 0 || paramIndex >= std::ssize(ShaderParamLst))
        return;
    ParamData& param = ShaderParamLst[static_cast<std::size_t>(paramIndex)];
    param.begin = begin;
    param.end = end;
}

void TweenShader::OnUpdate(float factor, bool isFinished)
{
    HOOK_VOID(this, factor, isFinished);
    value(factor);
}

void TweenShader::ParamData::Describe(engine::Fields& f)
{
    f("paramType", paramType);
    f("paramName", paramName);
    f("begin", begin);
    f("end", end);
}

void TweenShader::Describe(engine::Fields& f)
{
    UITweener::Describe(f);
    f("MeshRender", MeshRender);
    f("ShaderTexture", ShaderTexture);
    f("ShaderParamLst", ShaderParamLst);
}
