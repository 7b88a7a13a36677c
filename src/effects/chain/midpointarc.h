#pragma once

#include "effects/chain/flickeringarc.h"

/// A lightning between two points. The middle of the line is pushed aside, then the middle of each half by half as
/// much, and so on.
class MidPointArc : public FlickeringArc
{
public:
    float StepLength = 1; // the line is not broken further when the next push would be smaller than this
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
