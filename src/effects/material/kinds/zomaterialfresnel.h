#pragma once

#include "effects/material/kinds/zomaterialmultidissolvebase.h"

/// Gives the model a coloured rim, which may flicker. Without CanRemoveFresnel nobody can stop it: it stays, even under
/// a higher kind of effect, until its channel is reset.
class ZoMaterialFresnel : public ZoMaterialMultiDissolveBase
{
public:
    ZoMaterialFresnel();

    bool Init(const MaterialParam& param) override;
    void Pause() override;
    void Update(float deltaTime) override;
    bool IsTimeOver() const override;
    void StopMat() override;

protected:
    void SetMaterialParam(engine::Material* material) override;

private:
    FresnelEffectParam mFresnel; // a copy, since a dissolve that it takes over replaces mParam
};
