#pragma once

#include "effects/material/kinds/zomaterialmodeldissolve.h"

/// The kinds with a look of their own that, while they are shown, take a dissolve over and dissolve that look.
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
    /// Back to its own request.
    void EndDissolve();

    bool mIsDissolve = false;

private:
    void ChangeToModelDissolve(const MaterialParam& param);
    void ChangeTo(MaterialParam param);

    MaterialParam mOwnRequest; // while it dissolves
};
