#pragma once

#include "effects/material/kinds/zomaterialmultidissolvebase.h"

/// A coloured rim, which may flicker. One that cannot be removed stays, also under a higher kind, until its channel is
/// reset.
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
    FresnelEffectParam mFresnel; // a dissolve that it takes over replaces the request
};
