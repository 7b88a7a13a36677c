#pragma once

#include "attack/moves/zoattackactionmovebase.h"

// Both flights fix their arc at the launch, and carry it along when the target moves.

/// A flight on an arc in the upright plane through start and target.
class ZoAttackActionParabolicMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    vec3 mPreTargetPos{0};             // where the target was at the launch
    vec3 m_vDownPos{0}, m_vDownDir{0}; // place and direction along the ground
    float mY = 0;
    float mXVel = 0, mYVel = 0, mZVel = 0;
};

/// A flight on an arc that is tilted by two random angles, to a random place near the target.
class ZoAttackActionMultiDirParabolicMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void SetAngleZAxisStart(float degrees) override { mAngleZAxisStart = glm::radians(degrees); }
    void SetAngleXAxisStart(float degrees) override { mAngleXAxisStart = glm::radians(degrees); }
    void SetAngleZAxisEnd(float degrees) override { mAngleZAxisEnd = glm::radians(degrees); }
    void SetAngleXAxisEnd(float degrees) override { mAngleXAxisEnd = glm::radians(degrees); }
    void SetOffSetDistance(float distance) override { mOffsetDistance = distance; }
    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    void Tilt(const vec3& forward, float angleZ, float angleX);

    vec3 mPreTargetPos{0}; // the place at which it aimed at the launch
    vec3 m_vDownPos{0};    // the place without the lift of the arc
    vec3 m_vUpDir{0}, m_vForwardDir{0};
    float m_fForwardSpeed = 0;
    float mDisplace = 0, mDisplaceVel = 0;            // the lift of the arc
    float m_fUpDeltaDisplay = 0, m_fDeltaUpSpeed = 0; // the same for the straight line below the arc
    float mAngleZAxisStart = 0, mAngleXAxisStart = 0, mAngleZAxisEnd = 0, mAngleXAxisEnd = 0;
    float mOffsetDistance = 0;
};
