#pragma once

#include "action/elements/zoactionbase.h"

/// Starts a material effect, which runs by its own clock. The stop ends the character's effect of that kind, whoever
/// started it.
class ZoMaterialEffectAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void OnStop() override;
};
