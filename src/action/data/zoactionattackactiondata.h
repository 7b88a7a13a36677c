#pragma once

#include "action/data/zoactiondata.h"

/// Starts a skill's attack on the target of the play request.
class ZoActionAttackActionData : public ActionDataKind<ZoActionAttackActionData, ZoActionDataType::AttackAction>
{
public:
    std::string AttackActionName;     // the asset path of the attack's file
    bool UsingBeginTargetPos = false; // hits show where the target stood when the action started
    bool UsingInEditor = false;       // the attack plays in the editor, but not in the game

    bool CanPlayAtt() const;

    void Describe(engine::Fields& f) override;
};
