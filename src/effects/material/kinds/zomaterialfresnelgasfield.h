/*
 * Declares an added glow whose look depends on one threshold that rises with the effect's age.
 */
#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// A glow over the model that draws back to its rim.
class ZoMaterialFresnelGasfield : public ZoMaterialCreateNewBase
{
public:
    // The ends of the sweep: it starts at the minimum and rests at the maximum.
    static constexpr float THRESHOLD_MIN = -2, THRESHOLD_MAX = 4;

    ZoMaterialFresnelGasfield();

    bool Init(const MaterialParam& param) override;

protected:
    bool IsAddMaterials() const override;
    void InitMaterial() override;
    void UpdateMaterialProperty(float deltaTime) override;
    void UpdateMaterialProperty() override;

private:
    void SetMaterialProgress(float progress);

    ZoMaterialFresnelGasfieldParam mFresnelParam;
};
