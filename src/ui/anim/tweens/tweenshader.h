#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "engine/widgets/tween/uitweener.h"
#include "ui/toolkit/uishadertexture.h"

/// Changes numbers of a shader: in a renderer's own material, in a shader texture, or in both. The numbers overshoot
/// where the tween's curve does.
class TweenShader : public engine::UITweener
{
public:
    enum class ShaderParam
    {
        Float
    };
    struct ParamData
    {
        ShaderParam paramType = ShaderParam::Float;
        std::string paramName;
        float begin = 0, end = 0;

        void Describe(engine::Fields& f);
    };

    engine::Ref<engine::MeshRenderer> MeshRender;
    engine::Ref<UIShaderTexture> ShaderTexture;
    std::vector<ParamData> ShaderParamLst;

    /// The factor that is shown.
    float value() const { return mfactor; }
    void value(float factor);
    /// Sets the start and the end of one of the numbers; does nothing for an index that the list does not have.
    void UpdateShaderParam(int paramIndex, float begin, float end);

    void Describe(engine::Fields& f) override;

protected:
    void OnUpdate(float factor, bool isFinished) override;

private:
    void SetParam(float factor, const ParamData& param);

    float mfactor = 0;
};
