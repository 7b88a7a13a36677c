#pragma once

#include "effects/chain/flickeringarc.h"

/// A lightning between two points: the middle of the line is pushed aside, then that of each half by half as much.
class MidPointArc : public FlickeringArc
{
public:
    float StepLength = 1; // a smaller push is not made
    engine::vec3 StartPos{0}, EndPos{0};
    bool NoTarget = false; // it runs forward from the node instead
    float NoTargetExtendLength = 5;

    engine::vec3 StartP() const;
    engine::vec3 EndP() const;
    void Describe(engine::Fields& f) override;

protected:
    void DrawArc(const engine::vec3& displacement);

private:
    void CollectLinPos(const engine::vec3& start, const engine::vec3& end, const engine::vec3& displacement);
};
