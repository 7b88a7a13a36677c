#pragma once

#include "effects/material/kinds/zomaterialmodeldissolve.h"

/// The base of kinds whose look can dissolve together with the model: while such an effect is shown, it takes over a
/// request for a dissolve.
class ZoMaterialMultiDissolveBase : public ZoMaterialModelDissolve
{
public:
    static constexpr const char* _DISSOLVE_ON = "DISSOLVE_ON";

    bool HandleNewMaterial(const MaterialParam& param) override;
    bool HandleStop(ZoMaterialType type) override;
    void OnResetClass() override;

protected:
    ZoMaterialMultiDissolveBase(ZoMaterialType type, std::string shaderName)
        : ZoMaterialModelDissolve(type, std::move(shaderName))
    {
    }

    void SetMaterialParam(engine::Material* material) override;
    /// Ends the dissolve and goes back to its own request.
    void EndDissolve();

    bool mIsDissolve = false;

private:
    void ChangeToModelDissolve(const MaterialParam& param);
    void ChangeTo(MaterialParam param);

    MaterialParam mOwnRequest; // the request from before the dissolve, while that lasts
};
