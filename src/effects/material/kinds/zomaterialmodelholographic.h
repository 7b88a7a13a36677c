#pragma once

#include "effects/material/zomaterialcreatenewbase.h"

/// The model turns into a hologram and stays one, or turns back and ends the effect.
class ZoMaterialModelHolographic : public ZoMaterialCreateNewBase
{
public:
    ZoMaterialModelHolographic();

    void OnResetClass() override;

protected:
    using ZoMaterialCreateNewBase::UpdateMaterialProperty;

    void InitaterialProperty() override;
    void UpdateMaterialProperty(float deltaTime) override;

private:
    /// Writes how far the fade has come, from 0 to 1.
    void SetMaterialPower(float power);
};
