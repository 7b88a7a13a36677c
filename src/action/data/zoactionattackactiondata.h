#pragma once

#include "action/data/zoactiondata.h"

/// Starts a skill's attack on the request's target.
class ZoActionAttackActionData : public ActionDataKind<ZoActionAttackActionData, ZoActionDataType::AttackAction>
{
public:
    std::string AttackActionName;     // the asset path of the attack's file
    bool UsingBeginTargetPos = false; // hits show where the target stood when the action started
    bool UsingInEditor = false;       // and not in the game

    bool CanPlayAtt() const;

    void Describe(engine::Fields& f) override;
};
