#pragma once

#include "attack/moves/zoattackactionmovebase.h"

/// A flight that leaves in a random direction away from the target, steers round, and ends on a straight line.
class ZoAttackActionCurvedMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void SetFlyAccSpeed(float acc) override { m_fAcc = acc; }
    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    static constexpr float ON_COURSE = 0.95f; // the cosine of about 18 degrees

    void Steer(const vec3& course, float seconds);

    float m_fAcc = 0;
    vec3 m_vVel{0};       // the velocity while it steers
    bool m_bLine = false; // it has stopped steering and flies straight
    float m_fLineSpeed = 0;
};

/// A flight round a centre, ever closer to it, while the centre flies straight at the target.
class ZoAttackActionHelixMove : public ZoAttackActionMoveBase
{
public:
    using ZoAttackActionMoveBase::ZoAttackActionMoveBase;

    void SetFlyAccSpeed(float acc) override { m_fAcc = acc; }
    void SetFlyAngelVel(float av) override { m_fAngleVel = av; }
    void SetFlyRadius(float radius) override { m_fRadius = radius; }
    void StartMove(const vec3& vHost, const vec3& vTarget) override;
    bool TickMove(float dwDeltaTime, const vec3& vHostPos, const vec3& vTargetPos) override;

private:
    void Circle(float radius);

    float m_fRadius = 1.5f; // at the launch
    float m_fAngle = 0, m_fAngleVel = 0;
    vec3 m_vCenter{0};
    float m_fSpeed = 0, m_fAcc = 0, m_fTotalFlyDis = 0; // of the centre
};
