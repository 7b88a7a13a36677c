#pragma once

#include "action/elements/zoactionbase.h"

/// Starts an attack on the request's target, once in a play. The attack runs on by itself, also when the action stops.
class ZoAttAction : public ZoActionBase
{
public:
    bool BeginAction() override;
    void PreLoad(LOADPRIORITY priority, ASSET_STAY_TYPE stayType) override;
};
